/*
 * Holds back a role's next scene until the curtain of the last one is open. ShowScene tries at
 * once, and ShowScenes tries again as time passes.
 */
#include "server/base/scenes.h"

#include <utility>

#include "server/fights/map_battles.h"

namespace game::server {

namespace {

// How long it surely takes the client to close it, and to open it again.
constexpr std::int64_t kClosing = 1500;
constexpr std::int64_t kCurtain = 4000;

void ShowNext(World& world, Role& role) {
  if (!role.nextScene || world.Now() < role.curtainUntil) return;
  // Drawn before the scene is sent, so that another one asked for during the call waits its turn.
  DrawCurtain(world, role);
  role.isAway = true;
  std::exchange(role.nextScene, nullptr)();
}

void ShowScenes(World& world) {
  for (auto& [id, role] : world.roles) ShowNext(world, role);
}

}  // namespace

void ShowScene(World& world, Role& role, std::function<void()> send) {
  // Replaces a scene that still waits, whose `send` is then never called.
  role.nextScene = std::move(send);
  ShowNext(world, role);
}

bool IsCurtainClosing(const World& world, const Role& role) {
  // A curtain drawn at 10000 has curtainUntil at 14000 and counts as closing until 11500.
  return world.Now() < role.curtainUntil - kCurtain + kClosing;
}

bool IsSurprised(World& world, const Role& role) {
  const bool isInFight = IsInMapBattle(world, role) || (role.isAway && !role.nextScene);
  return isInFight && world.Now() < role.curtainUntil;
}

void DrawCurtain(const World& world, Role& role) {
  role.curtainUntil = world.Now() + kCurtain;
}

Topic SceneTopic() {
  return {.routes = {}, .passTime = &ShowScenes};
}

}  // namespace game::server
