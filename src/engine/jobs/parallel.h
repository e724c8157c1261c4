#pragma once

#include <functional>

#include "engine/text/log.h"

namespace engine {

// Jobs: plain computation over arrays that the caller owns, spread over the cores while the caller
// waits. A job that throws is logged and ends only itself.

// Runs one job and returns when it has ended. The waiting caller is itself the worker: handing the
// job to another thread would only add the way there and back.
template <class F>
void RunOnWorker(F&& job) {
  try {
    job();
  } catch (...) {
    LogCaught("A job");
  }
}

// Calls run(first, end) for each batch of the indices from 0 to count - 1.
void RunBatches(int count, int batch, const std::function<void(int first, int end)>& run);

// Calls body(i) for every i from 0 to count - 1; short work stays on the calling thread. One thread
// takes the `batch` indices of a batch in their order, so what a body gathers by batch is the same
// for any number of threads.
template <class F>
void ParallelFor(int count, int batch, F&& body) {
  RunBatches(count, batch, [&body](int first, int end) {
    for (int i = first; i < end; ++i) {
      RunOnWorker([&] { body(i); });
    }
  });
}

// How many threads share a loop, the caller among them; 0 means one for each core. Not to be called
// while a loop runs.
void SetJobThreads(int count);

}  // namespace engine
