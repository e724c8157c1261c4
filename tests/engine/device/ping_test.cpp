/*
 * Sends one ping to the loopback address and polls the shared echo until its time is no longer
 * negative, then checks that time against what the test's own clock measured.
 */
#include "engine/device/ping.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace engine {
namespace {

TEST(Ping, MeasuresTheWayToAServer) {
  using Clock = std::chrono::steady_clock;
  const Clock::time_point start = Clock::now();
  Ping ping;
  const std::shared_ptr<const Echo> echo = ping.Send("127.0.0.1");
  while (echo->milliseconds < 0 && Clock::now() - start < std::chrono::seconds(30)) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_GE(echo->milliseconds, 0);
  EXPECT_LE(std::chrono::milliseconds(echo->milliseconds), Clock::now() - start);
}

}  // namespace
}  // namespace engine
