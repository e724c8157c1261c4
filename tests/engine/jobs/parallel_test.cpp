/*
 * Checks that loops shared among threads give the same results as a plain loop, really do run side
 * by side, and survive jobs that throw. The fixture puts the thread count and the log sink back
 * after each test, since both outlive it and the sink refers to a local counter.
 */
#include "engine/jobs/parallel.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <numeric>
#include <stdexcept>
#include <thread>

namespace engine {
namespace {

struct JobTest : testing::Test {
  ~JobTest() override {
    SetJobThreads(0);
    SetLogSink({});
  }
};

// Slow enough for a long loop to be worth sharing.
float Slow(int i) {
  float sum = 0;
  for (int k = 1; k < 200; ++k) {
    sum += 1.0f / static_cast<float>(i + k);
  }
  return sum;
}

TEST_F(JobTest, GivesTheSameForAnyNumberOfThreads) {
  for (const int count : {0, 1, 63, 64, 65, 10'000}) {
    // A rounded sum for each batch comes out the same only if the batch is taken in order.
    std::vector<float> expected(count / 64 + 1);
    for (int i = 0; i < count; ++i) {
      expected[i / 64] += Slow(i);
    }
    for (const int threads : {1, 8}) {
      SetJobThreads(threads);
      std::vector<float> sums(expected.size());
      // Indices of one batch of 64 share a sum without a lock, so a batch has to stay on one
      // thread.
      ParallelFor(count, 64, [&](int i) { sums[i / 64] += Slow(i); });
      EXPECT_EQ(sums, expected) << count << " on " << threads;
    }
  }
}

TEST_F(JobTest, SharesLongWork) {
  SetJobThreads(2);
  std::atomic<int> running = 0;
  ParallelFor(3, 1, [&](int i) {
    const auto start = std::chrono::steady_clock::now();
    if (i == 0) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      return;
    }
    ++running;
    // Jobs 1 and 2 each wait for the other, and can meet only if two threads run them at once. The
    // time limit turns a failure into a wrong count instead of a hang.
    while (running < 2 && std::chrono::steady_clock::now() - start < std::chrono::seconds(10)) {
      std::this_thread::yield();
    }
    EXPECT_EQ(running, 2);
  });
}

TEST_F(JobTest, ThrowingJobEndsOnlyItself) {
  std::atomic<int> logged = 0;
  SetLogSink([&](std::string_view) { ++logged; });
  std::vector<int> done(1000);
  // Index 1000 is out of range, so at() throws for 7, 107 and so on up to 907. That makes ten
  // failures, and the other 990 entries must still be set, including those behind a failure in the
  // same batch.
  ParallelFor(1000, 32, [&](int i) { done.at(i % 100 == 7 ? 1000 : i) = 1; });
  EXPECT_EQ(std::accumulate(done.begin(), done.end(), 0), 990);
  EXPECT_EQ(logged, 10);

  RunOnWorker([] { throw std::runtime_error("broken"); });
  EXPECT_EQ(logged, 11);
}

}  // namespace
}  // namespace engine
