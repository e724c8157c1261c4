/*
 * Runs a duel through its phases: Stage puts both sides on the arena, a fall or a call to Decide
 * fixes the result, and onOver_ follows once it has been shown. own_ and others_ hold who still
 * stands; OnActionState strikes off the fallen, and the first side to run empty loses.
 */
#include "world/duels/duel.h"

#include <utility>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/game_manager.h"
#include "world/duels/duel_exit.h"
#include "world/duels/duel_result.h"
#include "world/fights/own_side.h"
#include "world/maps/map_manager.h"
#include "world/party/combat_stats.h"
#include "world/party/team.h"

namespace game {

Duel::Duel(BattleMode mode, std::string tag, engine::Action<bool> decided, engine::Action<> over)
    : map_(mode, std::move(tag)), onDecided_(std::move(decided)), onOver_(std::move(over)) {}

void Duel::Stage(const Side& own, const Side& others, float distance) {
  // Those who go now have not fallen.
  own_.clear();
  others_.clear();
  phase_ = Phase::kFight;
  map_.Take();
  PkProgressDialog::GetInstance().Show();
  TeamManager::GetInstance().ClearPartyUnits();
  if (const engine::Template& arena = PrefabManager::GetInstance().GetPkMapModule()) {
    MapManager::GetInstance().OpenMap(arena);
  }
  CombatStatsManager::GetInstance().ResetStats();

  OwnSide side;
  // With a distance of 6 the sides stand at -6 and 6, so 12 apart.
  for (const MemberSnapshot& member : own) Watch(side.Bring(member, -distance, 0), own_);
  side.Show();
  OtherSide enemies;
  for (const MemberSnapshot& member : others) Watch(enemies.Bring(member, distance, 0), others_);
}

void Duel::Watch(CombatModule* fighter, Fighters& side) {
  if (!fighter) return;
  fighter->AddCombatActionStateListener({this, &Duel::OnActionState});
  side.push_back(fighter->GetCombat());
}

void Duel::OnActionState(CombatModule* fighter, ActionState) {
  const UnitRef unit = fighter->GetCombat();
  if (!unit->IsDeadOrInactive()) return;
  // Further states of a unit that is struck off already, or was cleared with its duel, end here.
  if (std::erase(own_, unit) + std::erase(others_, unit) == 0) return;
  if (own_.empty() || others_.empty()) Decide(others_.empty());
}

void Duel::Decide(bool won) {
  if (phase_ != Phase::kFight) return;
  // Set before ConcludeDuel, which calls the step at once if the map isn't open; the step does
  // nothing in another phase.
  phase_ = Phase::kResult;
  onDecided_(won);
  ConcludeDuel(map_, won, [this] {
    if (!ShowsResult()) return;  // another duel has taken its place
    phase_ = Phase::kOver;
    onOver_();
  });
}

void Duel::End(bool travelBack) {
  own_.clear();
  others_.clear();
  PkProgressDialog::GetInstance().Hide();
  if (map_.IsOpen()) EndFighting();
  map_.GiveBack(travelBack);
}

}  // namespace game
