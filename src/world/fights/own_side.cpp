/*
 * Puts the heroes of a borrowed fight on the map and stops them when it ends. OwnSide also enters
 * its heroes in the statistics and collects them until Show makes them the party, while OtherSide
 * only spawns and numbers its own.
 */
#include "world/fights/own_side.h"

#include <utility>

#include "combat/ai/unit_ai.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/skills/area_effects.h"
#include "world/party/combat_stats.h"

namespace game {

CombatModule* OwnSide::Bring(const MemberSnapshot& member, float x, float y_spread) {
  // Counted before the spawn can fail: if the second of three members can't come, the others still
  // have places 0 and 2.
  const int place = places_++;
  CombatModule* hero = CombatSpawner::GetInstance().SpawnHero(*member, x, y_spread);
  if (!hero) return nullptr;
  hero->SetTeamIndex(place);
  hero->SetCombatName(member->encryptionRoleStateData.name);
  CombatStatsManager::GetInstance().AddCombatant(*hero);
  members_.push_back({member, hero});
  return hero;
}

CombatModule* OtherSide::Bring(const MemberSnapshot& member, float x, float y_spread) {
  const int place = places_++;
  CombatModule* hero = CombatSpawner::GetInstance().SpawnEnemy(*member, x, y_spread);
  if (hero) hero->SetTeamIndex(place);
  return hero;
}

void OwnSide::Show() {
  // Moves the list out, so this belongs after the last Bring.
  PartyCombatMembers::GetInstance().SetPartyMembers(std::move(members_));
}

void EndFighting() {
  constexpr CombatTag kSides[] = {CombatTag::PlayerHero, CombatTag::EnemyHero};
  for (const UnitRef& hero : CombatTargetManager::GetInstance().GetUnitsOfTags(kSides)) {
    hero->hpLocked = true;
    hero->combatModule->GetAiModule()->StopBattle();
  }
  AOEManager::GetInstance().Clear();  // the ground burns on after whoever has set it on fire
}

}  // namespace game
