/*
 * Carries one boss fight from the covered map to the way back. Enter prepares arena and party,
 * Start puts the boss there, OnDamaged gathers its damage, and Report hands the sum to the
 * manager. Win and End finish the fight, and boss_ tells them how far it has come: null before
 * Start, released after a win.
 */
#include "world/bosses/boss_fight.h"

#include "base/time_helper.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "world/maps/map_manager.h"
#include "world/party/team.h"

namespace game {

void BossFight::Enter(const engine::Template& arena, engine::Action<> start) {
  map_.Take();
  map_.Cover([this, arena, start] {
    MapManager::GetInstance().OpenMap(arena);
    TeamManager& party = TeamManager::GetInstance();
    party.SpawnPartyInFormation(0, 0, 0);
    party.ShowPartyWithPets();
    map_.Later(1, start);
  });
}

void BossFight::Start(const FighterTemplate& boss) {
  if (boss_) boss_->ReleaseAndDestroy();
  boss_ = CombatSpawner::GetInstance().SpawnMonster(boss, {0, 2, 0}).GetCombat();
  boss_->hpLocked = true;
  boss_->AddDamageTakenListener({this, &BossFight::OnDamaged});
  // The clock starts with the boss, so hits of 100 and 200 in the first two seconds wait for a
  // later hit of 50 and go out as one report of 350.
  damage_ = 0;
  lastReport_ = TimeHelper::GetInstance().ElapsedMillis();
}

void BossFight::Win(engine::Action<> end) {
  if (!boss_) return end();
  if (boss_->IsReleased()) return;  // told twice
  // Dropped, so that leaving while the boss falls reports nothing more.
  damage_ = 0;
  boss_->Release();
  map_.EndWon(std::move(end));
}

void BossFight::End(bool travelBack) {
  if (boss_) std::exchange(boss_, nullptr)->ReleaseAndDestroy();  // it falls only by our hands
  map_.GiveBack(travelBack);
}

engine::Action<bool> BossFight::LeftBy(engine::Action<bool> end) {
  return [this, end](bool travelBack) {
    // This must come before `end`, since the managers' reports read the boss's data that `end`
    // clears.
    if (boss_ && travelBack) Report();
    end(travelBack);
  };
}

void BossFight::Report() {
  if (damage_ < 1) return;
  lastReport_ = TimeHelper::GetInstance().ElapsedMillis();
  report_(std::exchange(damage_, 0));
}

void BossFight::OnDamaged(CombatModule*, const UnitRef&, int, int damage) {
  constexpr std::int64_t kReportInterval = 2001;  // milliseconds
  damage_ += damage;
  if (TimeHelper::GetInstance().ElapsedMillis() - lastReport_ >= kReportInterval) Report();
}

}  // namespace game
