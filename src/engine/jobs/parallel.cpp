#include "engine/jobs/parallel.h"

#include <tbb/parallel_for.h>
#include <tbb/task_arena.h>

#include <algorithm>
#include <chrono>

namespace engine {
namespace {

// The other threads sleep between two frames. Less work than this is done before they are awake.
constexpr std::chrono::microseconds kWorthSharing(200);

tbb::task_arena arena;

}  // namespace

void RunBatches(int count, int batch, const std::function<void(int, int)>& run) {
  const int batches = (count + batch - 1) / batch;
  const auto run_batch = [&](int index) {
    run(index * batch, std::min(index * batch + batch, count));
  };
  const auto start = std::chrono::steady_clock::now();
  for (int done = 0; done < batches;) {
    run_batch(done++);
    // What the rest will take, judged by the batches so far.
    const auto rest = (std::chrono::steady_clock::now() - start) * (batches - done) / done;
    if (rest > kWorthSharing) {
      arena.execute([&] { tbb::parallel_for(done, batches, run_batch); });
      return;
    }
  }
}

void SetJobThreads(int count) {
  arena.terminate();
  arena.initialize(count > 0 ? count : tbb::task_arena::automatic);
}

}  // namespace engine
