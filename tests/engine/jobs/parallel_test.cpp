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

// One rounded sum for each batch: it comes out the same only if a batch goes through in order.
std::vector<float> SumsByBatch(int count, int batch) {
  std::vector<float> sums(count / batch + 1);
  ParallelFor(count, batch, [&](int i) { sums[i / batch] += 1.0f / static_cast<float>(i + 1); });
  return sums;
}

TEST_F(JobTest, GivesTheSameForAnyNumberOfThreads) {
  for (const int count : {0, 1, 63, 64, 65, 10'000}) {
    std::vector<float> expected(count / 64 + 1);
    for (int i = 0; i < count; ++i) {
      expected[i / 64] += 1.0f / static_cast<float>(i + 1);
    }
    for (const int threads : {1, 8}) {
      SetJobThreads(threads);
      EXPECT_EQ(SumsByBatch(count, 64), expected) << count << " on " << threads;
    }
  }
}

TEST_F(JobTest, SharesTheBatchesOut) {
  SetJobThreads(2);
  std::atomic<int> running = 0;
  std::atomic<bool> met = false;
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(10);
  ParallelFor(2, 1, [&](int) {
    ++running;
    while (!met && std::chrono::steady_clock::now() < deadline) {
      met = met || running == 2;
      std::this_thread::yield();
    }
  });
  EXPECT_TRUE(met);
}

TEST_F(JobTest, ThrowingJobEndsOnlyItself) {
  std::atomic<int> logged = 0;
  SetLogSink([&](std::string_view) { ++logged; });
  std::vector<int> done(1000);
  ParallelFor(1000, 32, [&](int i) { done.at(i % 100 == 7 ? 1000 : i) = 1; });
  EXPECT_EQ(std::accumulate(done.begin(), done.end(), 0), 990);
  EXPECT_EQ(logged, 10);

  RunOnWorker([] { throw std::runtime_error("broken"); });
  EXPECT_EQ(logged, 11);
}

}  // namespace
}  // namespace engine
