/*
 * Holds the main function of the benchmark programs. Goals enter a common list during static
 * initialization; main then runs the benchmarks with a reporter that keeps the lowest figures, and
 * finally prints each goal it has figures for. Limits are only printed, not compared. Started with
 * --child, the program runs the child function instead.
 */
#include "goal.h"

#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <map>
#include <vector>

namespace {

// The empty strings tell the kinds apart: a counter name means a counter, a compared name a ratio,
// and neither means milliseconds.
struct Wanted {
  std::string name;
  std::string measured;
  std::string compared;
  std::string counter;
  double limit;
};

// A static inside the function is made at first use, so goals of other source files can register
// before main, in whatever order they are initialized.
std::vector<Wanted>& AllWanted() {
  static std::vector<Wanted> all;
  return all;
}

// Keeps the best of all repetitions: everything else that runs on the machine only adds time.
class BestReporter : public benchmark::ConsoleReporter {
 public:
  BestReporter() : ConsoleReporter(OO_None) {}

  void ReportRuns(const std::vector<Run>& runs) override {
    for (const Run& run : runs) {
      // Leaves out failed runs and the means and medians that the library adds for repetitions.
      if (run.run_type != Run::RT_Iteration || run.error_occurred) continue;
      // Without arguments or other suffixes, so a goal can name just what was given to Name.
      const std::string name = run.run_name.function_name;
      // The library gives the sum over all iterations; the max keeps a count of 0 from dividing.
      const double seconds =
          run.cpu_accumulated_time / static_cast<double>(std::max<int64_t>(run.iterations, 1));
      KeepBest(seconds_, name, seconds);
      for (const auto& [counter, value] : run.counters) {
        KeepBest(counters_, name + "/" + counter, value.value);
      }
    }
    ConsoleReporter::ReportRuns(runs);
  }

  void TellGoals() const {
    for (const Wanted& goal : AllWanted()) {
      const double figure = Figure(goal);
      // A program run with a filter prints only the goals whose benchmarks took part.
      if (figure >= 0) std::printf("goal %s %.4g %g\n", goal.name.c_str(), figure, goal.limit);
    }
  }

 private:
  using Figures = std::map<std::string, double>;

  static void KeepBest(Figures& figures, const std::string& name, double figure) {
    const auto [place, isNew] = figures.try_emplace(name, figure);
    if (!isNew) place->second = std::min(place->second, figure);
  }

  // Below 0 when the benchmark was not run.
  double Figure(const Wanted& goal) const {
    if (!goal.counter.empty()) {
      const auto found = counters_.find(goal.measured + "/" + goal.counter);
      return found == counters_.end() ? -1 : found->second;
    }
    const auto measured = seconds_.find(goal.measured);
    if (measured == seconds_.end()) return -1;
    if (goal.compared.empty()) return measured->second * 1000;
    const auto compared = seconds_.find(goal.compared);
    return compared == seconds_.end() ? -1 : measured->second / compared->second;
  }

  Figures seconds_;
  Figures counters_;
};

}  // namespace

// The returned object is empty; it lets a constant at namespace scope do the registering.
Goal Goal::Ratio(std::string name, std::string measured, std::string compared, double limit) {
  AllWanted().push_back({std::move(name), std::move(measured), std::move(compared), {}, limit});
  return {};
}

Goal Goal::Milliseconds(std::string name, std::string measured, double limit) {
  AllWanted().push_back({std::move(name), std::move(measured), {}, {}, limit});
  return {};
}

Goal Goal::Counter(std::string name, std::string measured, std::string counter, double limit) {
  AllWanted().push_back({std::move(name), std::move(measured), {}, std::move(counter), limit});
  return {};
}

int RunChild() {
  char program[] = "/proc/self/exe";
  char argument[] = "--child";
  char* words[] = {program, argument, nullptr};
  pid_t process = 0;
  int status = 0;
  // Passing environ hands on variables set just before, which is how a child can learn ports.
  posix_spawn(&process, program, nullptr, nullptr, words, environ);
  waitpid(process, &status, 0);
  // An exit code has only eight bits, 0 to 255; a child ended by a signal gives -1.
  return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

int main(int argc, char** argv) {
  // Comes before Initialize, so the library never sees --child.
  if (argc == 2 && std::strcmp(argv[1], "--child") == 0) {
    child();
    return 0;
  }
  benchmark::Initialize(&argc, argv);
  BestReporter reporter;
  benchmark::RunSpecifiedBenchmarks(&reporter);
  reporter.TellGoals();
}
