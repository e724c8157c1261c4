#include "engine/device/ping.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace engine {
namespace {

TEST(Ping, MeasuresTheWayToAServer) {
  Ping ping;
  const std::shared_ptr<const Echo> echo = ping.Send("127.0.0.1");
  for (int i = 0; i < 500 && echo->milliseconds < 0; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_GE(echo->milliseconds, 0);
  EXPECT_LT(echo->milliseconds, 1000);
}

}  // namespace
}  // namespace engine
