/*
 * Fires an event at eight listeners and counts the allocations of all passes together, which must
 * stay at 0.
 */
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "engine/scene/event.h"
#include "engine/scene/runtime.h"
#include "goal.h"

namespace {

struct Listener : engine::Component {
  void OnValue(int value) { sum += value; }
  int sum = 0;
};

void FireEvent(benchmark::State& state) {
  engine::Runtime runtime;
  engine::Event<int> event;
  for (int i = 0; i < 8; ++i) {
    event.Add({&runtime.scene.Make("listener").Add<Listener>(), &Listener::OnValue});
  }
  // Read after the listeners are made and added, so that whatever this allocates does not count.
  const std::size_t before = allocations;
  for (auto _ : state) event.Fire(1);
  state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(FireEvent)->Name("event");
const Goal kEvent = Goal::Counter("event", "event", "allocations", 0);

}  // namespace
