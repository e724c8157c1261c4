/*
 * Clears the role's map for a fight and hands it back afterwards. Steps that wait for the curtain
 * or a timer go through InThisTurn, which ties them to the current Turn; GiveBack replaces that
 * Turn, so steps still waiting do nothing when their time comes.
 */
#include "world/fights/borrowed_map.h"

#include <utility>

#include "base/value_animation.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_targets.h"
#include "stores/roles.h"
#include "ui/scene_curtain.h"
#include "world/fights/own_side.h"
#include "world/fragments/map_fragments.h"
#include "world/mobs/mob_spawner.h"
#include "world/party/party_members.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {

void BorrowedMap::Take() {
  TeamManager::GetInstance().Arrive();
  BattleModes::GetInstance().EndOthers(mode_);
  MapEntryManager::GetInstance().StopTravelling();
  MobSpawnManager& mobs = MobSpawnManager::GetInstance();
  // Spawning stops first, so that no new monsters follow the clearing.
  mobs.SetSpawningActive(false);
  mobs.ClearSpawnedMobs();
  EffectManager::GetInstance().ClearCache();
}

void BorrowedMap::Cover(engine::Action<> step) {
  UiSwitchScene::GetInstance().StartAnimation(InThisTurn([this, step] {
    // Set before the step runs, so that whatever it calls already finds IsOpen() true.
    isOpen_ = true;
    AdventureMapFragmentManager::GetInstance().ClearGround();
    step();
    // Last: also a fight that has given way for this one may have shown something.
    BattleModes::GetInstance().onFightComes.Fire();
  }));
}

void BorrowedMap::Later(float seconds, engine::Action<> step) {
  ValueAnimationSupport::GetInstance().DelayCall(seconds, InThisTurn(std::move(step)), tag_);
}

void BorrowedMap::EndWon(engine::Action<> end) {
  constexpr float kSeen = 1.5f;  // seconds
  // EndFighting goes through the two hero tags only, so monsters are dealt with here.
  CombatTargetManager::GetInstance().ClearCombatTag(CombatTag::Mob);
  EndFighting();
  Later(kSeen, std::move(end));
}

void BorrowedMap::GiveBack(bool travelBack) {
  // With the old Turn gone, the weak pointers in all waiting steps expire.
  turn_ = std::make_shared<Turn>();
  isOpen_ = false;
  TeamManager::GetInstance().Arrive();
  EffectManager::GetInstance().ClearCache();
  PartyCombatMembers::GetInstance().SetPartyMembers({});
  TeamManager::GetInstance().RestoreParty();
  if (!travelBack) return;
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  MapEntryManager::GetInstance().RequestMapChange(role->mapId.Value());
}

engine::Action<> BorrowedMap::InThisTurn(engine::Action<> step) const {
  // Holds the Turn weakly: a shared pointer would keep it alive, and GiveBack could no longer drop
  // the step.
  return [turn = std::weak_ptr(turn_), step] {
    if (!turn.expired()) step();
  };
}

}  // namespace game
