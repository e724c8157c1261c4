#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <optional>
#include <source_location>
#include <string>
#include <string_view>

#include "app/client.h"
#include "core/enums.h"
#include "engine/scene/scene.h"
#include "engine/text/vectors.h"
#include "engine/ui/control.h"
#include "server/net/game_server.h"
#include "support/kept_port.h"

namespace game {

class InGamePanel;

// When an evening of tests begins, in milliseconds: far from midnight, when much is counted anew.
constexpr std::int64_t kNoon = 1'700'049'600'000;

// Somebody who plays: a whole client, used through the screen alone.
class Guest : public ClientServices {
 public:
  using Line = std::source_location;  // where the test calls; failures name it

  // Comes to a server that stands already, and whose clock shows `now`.
  Guest(std::uint16_t http_port, std::uint16_t tcp_port, std::int64_t now);

  void Steps(int count);
  // Plays on until it is so. Fails the test after some seconds of the client's clock, before a lost
  // request is sent again.
  void Await(const std::function<bool()>& condition, Line line = Line::current());
  // The same for what takes its time: journeys, fights, a line that was cut.
  void AwaitLong(const std::function<bool()>& condition, Line line = Line::current());

  // From the title, with a new role, until its HUD is there.
  InGamePanel& Begin(const std::string& name, int job = 1);
  // The same with the role that the account has.
  InGamePanel& ComeBack();
  // As Begin, and the guide is passed over.
  InGamePanel& EnterWorld(const std::string& name = "Alba", int job = 1);
  // Ends the newbie guide, step by step.
  void PassOverGuide();

  // In the middle, like a finger: fails the test when something lies over it.
  void Tap(const engine::Control& control);
  // The second one meets whatever the first one has opened there.
  void TapTwice(const engine::Control& control);
  bool CanTap(const engine::Control& control);
  // The open ground at a place of the world.
  void TapGround(engine::Vec2 place);
  // Into the field that was tapped, with the confirm key at the end.
  void Type(std::string_view text);

  // Where one of its class lies on the ground; none while nothing does.
  template <class T>
  std::optional<engine::Vec2> FindOnGround() const {
    for (const auto& top : runtime.scene.tops()) {
      const T* found = top->shown() ? top->Find<T>() : nullptr;
      if (!found) continue;
      const engine::Vec3 place = found->object().world_position();
      return engine::Vec2{place.x, place.y};
    }
    return std::nullopt;
  }

  // The one of its class in the scene, hidden or not.
  template <class T>
  T& Find() {
    for (const auto& top : runtime.scene.tops()) {
      if (T* found = FindIn<T>(*top)) return *found;
    }
    throw engine::MissingObject("the scene has no " + engine::ClassName<T>());
  }

 protected:
  // Without a server so far.
  Guest(const std::string& folder, std::int64_t now);
  // Before the title, which is connected.
  void Come(std::uint16_t http_port, std::uint16_t tcp_port, const std::function<void()>& prepare);

  std::atomic<std::int64_t> now_;  // of its clock, for the threads of a server

 private:
  void SignIn();
  InGamePanel& Join();
  void Step();
  void PlayUntil(const std::function<bool()>& condition, double longest, const Line& line);
  void AwaitAnswer(const engine::Control* control, const std::function<engine::Vec2()>& at);
  void TapAt(engine::Vec2 pixel);

  template <class T>
  static T* FindIn(const engine::Object& object) {
    if (T* found = object.Find<T>()) return found;
    for (std::size_t i = 0; i < object.child_count(); ++i) {
      if (T* found = FindIn<T>(object.child(i))) return found;
    }
    return nullptr;
  }
};

// A guest with a game server of its own. The server's clock moves with the client's steps, much
// faster than real ones.
//
//   Player player;
//   player.Tap(*player.Find<MainPenal>().btTapTapLogin);
//   player.Await([&] { return player.Find<RoleListPanel>().object().shown(); });
class Player : public Guest {
  const KeptPort port_;

 public:
  // Before the title, which is connected to the server. `prepare` runs before the game is built:
  // for the device, which speaks Chinese, settings of an earlier run, or GameManager::config().
  // Game and server keep their files in `folder`; without one they keep nothing.
  explicit Player(const std::function<void()>& prepare = {}, const std::string& folder = {});

  GameServer server;
};

}  // namespace game
