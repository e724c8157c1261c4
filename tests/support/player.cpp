/*
 * Drives a whole client with simulated touches and keys, one step of the runtime at a time. Each
 * Step copies the client's clock to now_, which a Player's server reads as its own time, so both
 * sides age together. Waiting goes through PlayUntil, which lets the other threads fall quiet and
 * then steps, until a condition holds. Come has to build the client before panels can be found or
 * tapped; from there SignIn and Join lead from the title over the role list to the HUD.
 */
#include "support/player.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "core/game_manager.h"
#include "engine/draw/camera.h"
#include "engine/ui/box.h"
#include "engine/ui/label.h"
#include "screens/hud/in_game_panel.h"
#include "screens/login/role_creation.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "server/topics.h"
#include "support/quiet.h"
#include "ui/notice_dialog.h"
#include "world/guide/newbie_guide.h"

namespace game {

namespace {

// All that is written on panels and dialogs that are open.
std::string WhatShows(const engine::Scene& scene) {
  std::string texts;
  // Takes itself as `self`, since a lambda can't call itself by name. An inactive object ends its
  // branch, so labels below it stay out.
  const auto read = [&texts](const engine::Object& object, const auto& self) -> void {
    if (!object.active()) return;
    const auto* label = object.Find<engine::Label>();
    if (label && !label->text().empty()) texts += " \"" + label->text() + '"';
    for (std::size_t i = 0; i < object.child_count(); ++i) self(object.child(i), self);
  };
  std::string shown;
  for (const auto& top : scene.tops()) {
    for (std::size_t i = 0; i < top->child_count(); ++i) {
      texts.clear();
      read(top->child(i), read);
      // A panel named Title with the labels Start and Exit gives the line Title: "Start" "Exit";
      // one without any text gives none.
      if (!texts.empty()) shown += "\n" + top->child(i).name() + ":" + texts;
    }
  }
  return shown;
}

// In the screen's own units, as FindControl and Answers take them. TapAt wants pixels, so Tap
// converts.
engine::Vec2 MiddleOf(const engine::Control& control) {
  const engine::Rect rect = engine::Box::Of(control).world_rect();
  return {rect.x + rect.width / 2, rect.y + rect.height / 2};
}

// Without a folder the slash alone would lead to the root of the disk, hence the empty name.
std::string FileIn(const std::string& folder, const std::string& name) {
  return folder.empty() ? "" : folder + "/" + name;
}

}  // namespace

Guest::Guest(const std::string& folder, std::int64_t now)
    : ClientServices(GAME_ROOT, FileIn(folder, "settings.json")), now_(now) {
  // A fixed seed, a given time and a zone without offset make runs repeatable on any machine.
  runtime.random = engine::Random(1);
  runtime.clocks.SetUnixMillis(now);
  runtime.clocks.zone_offset = [](std::int64_t) { return 0; };
  device.language = "zh";
  device.app_version = "1.2.3";
  device.browser = [](const std::string&) {};
  device.stay_awake = [] {};
}

Guest::Guest(std::uint16_t http_port, std::uint16_t tcp_port, std::int64_t now)
    : Guest(std::string(), now) {
  Come(http_port, tcp_port, {});
}

void Guest::Come(std::uint16_t http_port, std::uint16_t tcp_port,
                 const std::function<void()>& prepare) {
  ClientConfig& config = GameManager::config();
  config.host = "127.0.0.1";
  config.http_port = http_port;
  config.tcp_port = tcp_port;
  // After the ports, so that it may replace them, as BadLine::StepBetween does, and before the
  // client is built from them.
  if (prepare) prepare();
  SetUpClient();
  Steps(1);
  if (device.reachability == engine::Device::Reachability::kNone) return;
  Await([] { return !RequestTextDialog::GetInstance().object().shown(); });
}

// Guest is built before port_ and server, so its constructor can't connect yet: the one used here
// only prepares, and Come follows in the body, once the server stands. port_ is declared before
// server, which needs its number.
Player::Player(const std::function<void()>& prepare, const std::string& folder)
    : Guest(folder, kNoon),
      server(server::AllTopics(), {.tcpPort = port_,
                                   .file = FileIn(folder, "world"),
                                   .clock = [this] { return now_.load(); },
                                   .areReceiptsGood = true}) {
  Come(server.http_port(), server.tcp_port(), prepare);
  if (device.reachability == engine::Device::Reachability::kNone) return;
  // The notice has gone on the client's side only. A test may look into the server's world at
  // once, so the client must be listed there too.
  Await([this] { return server.With([](auto& world) { return !world.clients.empty(); }); });
}

void Guest::Step() {
  runtime.Step();
  // Atomic, because the server's threads read it while this one writes.
  now_ = runtime.clocks.UnixMillis();
}

// Steps(12) waits for quiet before the steps 0, 5 and 10, Steps(2) before the first alone.
void Guest::Steps(int count) {
  constexpr int kLongestWay = 5;  // that messages take; to wait at every step would cost too much
  for (int i = 0; i < count; ++i) {
    if (i % kLongestWay == 0) WaitForQuiet();
    Step();
  }
}

void Guest::Await(const std::function<bool()>& condition, Line line) {
  PlayUntil(condition, 4, line);
}

void Guest::AwaitLong(const std::function<bool()>& condition, Line line) {
  PlayUntil(condition, 600, line);
}

// Asks first, so a condition that holds already costs no step. `longest` counts seconds of the
// client's clock. A failure is noted at the caller's line but throws nothing: the test goes on
// with the condition unmet.
void Guest::PlayUntil(const std::function<bool()>& condition, double longest, const Line& line) {
  const double end = runtime.clocks.RealTime() + longest;
  while (!condition()) {
    if (runtime.clocks.RealTime() > end) {
      ADD_FAILURE_AT(line.file_name(), static_cast<int>(line.line()))
          << "waited in vain before:" << WhatShows(runtime.scene);
      return;
    }
    // A step moves the client's clock only; this gives other threads real time to wake before
    // WaitForQuiet looks at them.
    std::this_thread::sleep_for(std::chrono::microseconds(200));
    WaitForQuiet();
    Step();
  }
}

InGamePanel& Guest::Begin(const std::string& name, int job) {
  SignIn();
  Tap(*Find<RoleListPanel>().btCreate);
  const RoleCreatePanel& creation = Find<RoleCreatePanel>();
  Tap(*creation.inputName);
  Type(name);
  // Job 1 needs no press, job 3 needs two.
  for (; job > 1; --job) Tap(*creation.btRight);
  Tap(*creation.btCreate);
  return Join();
}

InGamePanel& Guest::ComeBack() {
  SignIn();
  return Join();
}

void Guest::SignIn() {
  const MainPenal& title = Find<MainPenal>();
  if (!title.tgUserAgreement->on()) Tap(*title.tgUserAgreement);
  Tap(*title.btTapTapLogin);
  const engine::Object& roles = Find<RoleListPanel>().object();
  AwaitLong([&] { return roles.shown(); });  // web requests take real time
}

InGamePanel& Guest::Join() {
  const engine::Button& join = *Find<RoleListPanel>().btJoinGame;
  const engine::Object& notice = RequestTextDialog::GetInstance().object();
  AwaitLong([&] { return join.usable() && !notice.shown(); });
  Tap(join);
  InGamePanel& hud = Find<InGamePanel>();
  Await([&] { return hud.object().shown() && !notice.shown(); });
  return hud;
}

InGamePanel& Guest::EnterWorld(const std::string& name, int job) {
  InGamePanel& hud = Begin(name, job);
  PassOverGuide();
  return hud;
}

void Guest::PassOverGuide() {
  for (const auto& [key, step] : NewbieGuideManager::GetInstance().newbieGuideModules) {
    // Asked at each one's turn, after the steps played for the one before, so a guide step that
    // opens meanwhile is caught if it comes later in the map.
    if (!step->object().shown()) continue;
    step->btSkip->on_click.Fire();  // also from behind the opening picture: no time passes
    Steps(2);
  }
}

// AwaitAnswer may give up without a word, so the check here names what lies in the way. It isn't
// fatal: the tap is made all the same. The middle is measured again after the wait, as the control
// may have moved.
void Guest::Tap(const engine::Control& control) {
  AwaitAnswer(&control, [&] { return MiddleOf(control); });
  const engine::Vec2 middle = MiddleOf(control);
  const engine::Control* found = screen.FindControl(middle);
  EXPECT_EQ(found, &control) << control.object().name() << " lies under "
                             << (found ? found->object().name() : "nothing");
  TapAt(screen.ToPixels(middle));
}

void Guest::TapTwice(const engine::Control& control) {
  Tap(control);
  // At the same pixel, without waiting or looking for the control again.
  TapAt(input.position());
}

// Plays no steps, so the answer holds for this moment, while Tap would wait for the control.
bool Guest::CanTap(const engine::Control& control) {
  screen.LayOut();
  const engine::Vec2 middle = MiddleOf(control);
  return control.usable() && input.Answers(&control, middle) &&
         screen.FindControl(middle) == &control;
}

void Guest::TapGround(engine::Vec2 place) {
  // Worked out anew at each call, because the camera may move during the steps that AwaitAnswer
  // plays.
  const auto pixel = [&] { return painter.main_camera()->ToScreen(place); };
  AwaitAnswer(nullptr, [&] { return screen.FromPixels(pixel()); });
  const engine::Control* control = screen.FindControl(screen.FromPixels(pixel()));
  // The message is put together only on failure, when control isn't null.
  EXPECT_EQ(control, nullptr) << control->object().name();
  TapAt(pixel());
}

// Lays out before each question, since `at` reads places that a step may have changed. Returns in
// silence after 50 steps; the callers check what they hit.
void Guest::AwaitAnswer(const engine::Control* control, const std::function<engine::Vec2()>& at) {
  constexpr int kLongest = 50;  // steps; who taps has seen what has opened or closed
  screen.LayOut();
  for (int i = 0; i < kLongest && !input.Answers(control, at()); ++i) {
    Step();
    screen.LayOut();
  }
}

// Press and release need a step each, so that the game sees the pointer down before it goes up.
void Guest::TapAt(engine::Vec2 pixel) {
  input.PressAt(pixel);
  Step();
  input.Release();
  Step();
}

void Guest::Type(std::string_view text) {
  input.Type(text);
  input.PressKey(engine::Key::kConfirm);
  Step();
}

}  // namespace game
