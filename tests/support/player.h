#pragma once

#include <functional>
#include <string_view>

#include "app/client.h"
#include "core/data/enums.h"
#include "engine/scene/scene.h"
#include "engine/ui/control.h"
#include "server/game_server.h"

namespace game {

// Somebody who plays: a whole client on the local game server, used through the screen alone.
//
//   Player player;
//   player.Tap(*player.Find<MainPenal>().btTapTapLogin);
//   player.Await([&] { return player.Find<RoleListPanel>().object().shown(); });
class Player : public ClientServices {
 public:
  // `prepare` runs before the game is built: for the device, settings of an earlier run, or
  // GameManager::config(). Without a word the device speaks Chinese.
  explicit Player(const std::function<void()>& prepare = {});

  GameServer server;

  void Steps(int count);
  // Plays on until it is so. Fails the test after some seconds.
  void Await(const std::function<bool()>& condition);

  // In the middle, like a finger: fails the test when something lies over it.
  void Tap(const engine::Control& control);
  // Into the field that was tapped, with the confirm key at the end.
  void Type(std::string_view text);

  // The one of its class in the scene, hidden or not.
  template <class T>
  T& Find() {
    for (const auto& top : runtime.scene.tops()) {
      if (T* found = FindIn<T>(*top)) return *found;
    }
    throw engine::MissingObject();
  }

 private:
  template <class T>
  static T* FindIn(const engine::Object& object) {
    if (T* found = object.Find<T>()) return found;
    for (std::size_t i = 0; i < object.child_count(); ++i) {
      if (T* found = FindIn<T>(object.child(i))) return found;
    }
    return nullptr;
  }
};

}  // namespace game
