#include "engine/jobs/parallel.h"

#include <tbb/parallel_for.h>
#include <tbb/task_arena.h>

#include <algorithm>

namespace engine {
namespace {

tbb::task_arena arena;

}  // namespace

void RunBatches(int count, int batch, const std::function<void(int, int)>& run) {
  if (count <= batch) {
    // A single batch has nothing to share.
    run(0, count);
    return;
  }
  const int batches = (count - 1) / batch + 1;
  arena.execute([&] {
    tbb::parallel_for(0, batches, [&](int index) {
      const int first = index * batch;
      run(first, first + std::min(batch, count - first));
    });
  });
}

void SetJobThreads(int count) {
  arena.terminate();
  arena.initialize(count > 0 ? count : tbb::task_arena::automatic);
}

}  // namespace engine
