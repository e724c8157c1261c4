#include "support/player.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "core/game_manager.h"
#include "engine/ui/box.h"

namespace game {

namespace {

std::int64_t UnixMillis() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace

Player::Player(const std::function<void()>& prepare) : ClientServices(GAME_ROOT, {}) {
  runtime.random = engine::Random(1);
  runtime.clocks.SetUnixMillis(UnixMillis());
  device.language = "zh";
  device.browser = [](const std::string&) {};
  device.stay_awake = [] {};
  ClientConfig& config = GameManager::config();
  config.host = "127.0.0.1";
  config.http_port = server.http_port();
  config.tcp_port = server.tcp_port();
  if (prepare) prepare();
  SetUpClient();
  Steps(1);
}

void Player::Steps(int count) {
  for (int i = 0; i < count; ++i) runtime.Step();
}

void Player::Await(const std::function<bool()>& condition) {
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (!condition()) {
    if (std::chrono::steady_clock::now() > deadline) {
      ADD_FAILURE() << "waited in vain";
      return;
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    runtime.Step();
  }
}

void Player::Tap(const engine::Control& control) {
  const engine::Rect rect = engine::Box::Of(control).world_rect();
  const engine::Vec2 middle = {rect.x + rect.width / 2, rect.y + rect.height / 2};
  EXPECT_EQ(screen.FindControl(middle), &control) << control.object().name();
  input.PressAt(screen.ToPixels(middle));
  runtime.Step();
  input.Release();
  runtime.Step();
}

void Player::Type(std::string_view text) {
  input.Type(text);
  input.PressKey(engine::Key::kConfirm);
  runtime.Step();
}

}  // namespace game
