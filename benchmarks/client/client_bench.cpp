/*
 * Times a fresh process up to its first frame, and counts the allocations of lookups in a client
 * that is already set up. Start calls RunChild, which launches this same program again, and
 * ShowFirstPicture runs there instead of the benchmarks.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>

#include "allocations.h"
#include "app/client.h"
#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/draw/canvas.h"
#include "goal.h"

namespace game {
namespace {

// What the game does until its first picture stands.
void ShowFirstPicture() {
  const auto canvas = engine::Canvas::InMemory(1080, 1920);
  ClientServices client(GAME_ROOT, {});
  SetUpClient();
  client.runtime.Frame(0.02, 0);
  // Leaves without running destructors, so that tearing the client down is not timed; the 0 is
  // what Start checks for.
  std::_Exit(0);
}
// The comma expression sets child during static initialization, before main can look for --child.
const bool kChild = (child = &ShowFirstPicture, true);

void Start(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  double seconds = 0;
  for (auto _ : state) {
    const Clock::time_point begin = Clock::now();
    if (RunChild() != 0) state.SkipWithError("the client did not start");
    // Overwritten in each pass, so the counter holds the last of the three starts.
    seconds = std::chrono::duration<double>(Clock::now() - begin).count();
  }
  state.counters["seconds"] = seconds;
}
BENCHMARK(Start)->Name("start")->Iterations(3);
const Goal kStart = Goal::Counter("start", "start", "seconds", 0.5);

void Lookup(benchmark::State& state) {
  ClientServices client(GAME_ROOT, {});
  SetUpClient();
  LanguageManager& language = LanguageManager::GetInstance();
  language.SetLanguageType(LanguageType::EN);
  ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  const std::string key = "提示";
  // Taken after the setup and after the key is made. The sum is not divided by the passes, so a
  // single allocation breaks the goal of 0.
  const std::size_t before = allocations;
  for (auto _ : state) {
    benchmark::DoNotOptimize(data.GetSkillTemplate(1));
    benchmark::DoNotOptimize(data.GetMapNodeTemplate(-1));
    benchmark::DoNotOptimize(language.GetWord(key));
  }
  state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(Lookup)->Name("lookup");
const Goal kLookup = Goal::Counter("lookup", "lookup", "allocations", 0);

}  // namespace
}  // namespace game
