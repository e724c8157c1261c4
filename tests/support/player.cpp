#include "support/player.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "core/game_manager.h"
#include "engine/draw/camera.h"
#include "engine/ui/box.h"
#include "screens/hud/in_game_panel.h"
#include "screens/login/role_creation.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "ui/notice_dialog.h"
#include "world/guide/newbie_guide.h"

namespace game {

namespace {

std::int64_t UnixMillis() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

engine::Vec2 MiddleOf(const engine::Control& control) {
  const engine::Rect rect = engine::Box::Of(control).world_rect();
  return {rect.x + rect.width / 2, rect.y + rect.height / 2};
}

std::string FileIn(const std::string& folder, const std::string& name) {
  return folder.empty() ? "" : folder + "/" + name;
}

}  // namespace

Player::Player(const std::function<void()>& prepare, const std::string& folder)
    : ClientServices(GAME_ROOT, FileIn(folder, "settings.json")),
      now_(UnixMillis()),
      server({.tcpPort = port_, .file = FileIn(folder, "world"), .clock = [this] {
                return now_.load();
              }}) {
  runtime.random = engine::Random(1);
  runtime.clocks.SetUnixMillis(now_);
  device.language = "zh";
  device.app_version = "1.2.3";
  device.browser = [](const std::string&) {};
  device.stay_awake = [] {};
  ClientConfig& config = GameManager::config();
  config.host = "127.0.0.1";
  config.http_port = server.http_port();
  config.tcp_port = server.tcp_port();
  if (prepare) prepare();
  SetUpClient();
  Steps(1);
  if (device.reachability == engine::Device::Reachability::kNone) return;
  Await([this] {
    const bool connected = server.With([](auto& world) { return !world.clients.empty(); });
    return connected && !RequestTextDialog::GetInstance().object().shown();
  });
}

void Player::Step() {
  runtime.Step();
  now_ = runtime.clocks.UnixMillis();
}

void Player::Steps(int count) {
  for (int i = 0; i < count; ++i) Step();
}

void Player::Await(const std::function<bool()>& condition) {
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (!condition()) {
    if (std::chrono::steady_clock::now() > deadline) {
      ADD_FAILURE() << "waited in vain";
      return;
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Step();
  }
}

InGamePanel& Player::EnterWorld(const std::string& name) {
  const MainPenal& title = Find<MainPenal>();
  if (!title.tgUserAgreement->on()) Tap(*title.tgUserAgreement);
  Tap(*title.btTapTapLogin);
  const RoleListPanel& roles = Find<RoleListPanel>();
  Await([&] { return roles.object().shown(); });
  Tap(*roles.btCreate);
  const RoleCreatePanel& creation = Find<RoleCreatePanel>();
  Tap(*creation.inputName);
  Type(name);
  Tap(*creation.btCreate);
  const engine::Object& notice = RequestTextDialog::GetInstance().object();
  Await([&] { return roles.btJoinGame->usable() && !notice.shown(); });
  Tap(*roles.btJoinGame);
  InGamePanel& hud = Find<InGamePanel>();
  Await([&] { return hud.object().shown() && !notice.shown(); });
  PassOverGuide();
  return hud;
}

void Player::PassOverGuide() {
  for (const auto& [event, step] : NewbieGuideManager::GetInstance().newbieGuideModules) {
    if (step->object().active()) Tap(*step->btSkip);
    Steps(2);
  }
}

void Player::Tap(const engine::Control& control) {
  screen.LayOut();
  const engine::Vec2 middle = MiddleOf(control);
  EXPECT_EQ(screen.FindControl(middle), &control) << control.object().name();
  TapAt(screen.ToPixels(middle));
}

bool Player::CanTap(const engine::Control& control) {
  screen.LayOut();
  return control.usable() && screen.FindControl(MiddleOf(control)) == &control;
}

void Player::TapGround(engine::Vec2 place) {
  const engine::Vec2 pixel = painter.main_camera()->ToScreen(place);
  const engine::Control* control = screen.FindControl(screen.FromPixels(pixel));
  EXPECT_EQ(control, nullptr) << control->object().name();
  TapAt(pixel);
}

void Player::TapAt(engine::Vec2 pixel) {
  input.PressAt(pixel);
  Step();
  input.Release();
  Step();
}

void Player::Type(std::string_view text) {
  input.Type(text);
  input.PressKey(engine::Key::kConfirm);
  Step();
}

}  // namespace game
