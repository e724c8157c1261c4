#pragma once

#include <time.h>

#include <functional>
#include <string>

// What a benchmark must reach. Every program of this folder ends with one line for each of its
// goals: "goal", its name, what was measured, the limit.
//
//   const Goal kDraw = Goal::Ratio("draw", "draw/ours", "draw/bare", 1.5);
class Goal {
 public:
  // The time of one benchmark over that of another.
  static Goal Ratio(std::string name, std::string measured, std::string compared, double limit);
  // The time of one pass in milliseconds.
  static Goal Milliseconds(std::string name, std::string measured, double limit);
  // A counter that the benchmark sets itself, such as its allocations.
  static Goal Counter(std::string name, std::string measured, std::string counter, double limit);
};

// For what a whole process must be measured for: the program started anew with --child runs this
// and nothing else.
inline std::function<void()> child;

// Runs it and returns its exit code.
int RunChild();

// The processor time of this thread alone, so that what else runs on the machine does not count.
inline double Milliseconds() {
  timespec spent = {};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &spent);
  return static_cast<double>(spent.tv_sec) * 1e3 + static_cast<double>(spent.tv_nsec) * 1e-6;
}
