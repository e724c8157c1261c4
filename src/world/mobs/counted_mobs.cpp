/*
 * Spawns monsters for entries of a server message and counts their deaths back into them. Spawn
 * listens to the actor and records its unit; when the actor reports a death, the record is found
 * by unit, marked, its entry lowered and onKill_ called.
 */
#include "world/mobs/counted_mobs.h"

#include <algorithm>
#include <utility>

#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/data_store.h"
#include "core/data/monster_template.h"

namespace game {

CountedMobs::CountedMobs(engine::Action<> on_kill) : onKill_(std::move(on_kill)) {}

CombatModule* CountedMobs::Spawn(Entry entry, const engine::Vec3& position) {
  // The dead fill places too, as they stay listed until Clear.
  if (std::ssize(mobs_) >= kMost) return nullptr;
  const MonsterTemplate* monster =
      ScriptObjectManager::GetInstance().GetMonsterTemplate(entry->mobindex());
  if (!monster) return nullptr;
  CombatModule& actor = CombatSpawner::GetInstance().SpawnMonster(*monster, position);
  actor.AddCombatActionStateListener({this, &CountedMobs::OnActionState});
  mobs_.push_back({actor.GetCombat(), std::move(entry)});
  return &actor;
}

void CountedMobs::Clear() {
  // None is known any more when they tell of their death.
  for (const Mob& mob : std::exchange(mobs_, {})) mob.unit->Release();
}

void CountedMobs::EndKind(int mob_index) {
  const auto first = std::ranges::find_if(
      mobs_, [mob_index](const Mob& mob) { return mob.entry->mobindex() == mob_index; });
  if (first == mobs_.end()) return;
  first->entry->set_mobleftnum(0);
  // Set before the release, so a death told on the way isn't taken for a kill.
  first->counted = true;
  first->unit->Release();
}

bool CountedMobs::AreDead() const {
  return std::ranges::all_of(mobs_, [](const Mob& mob) { return mob.unit->IsDeadOrInactive(); });
}

void CountedMobs::OnActionState(CombatModule* actor, ActionState state) {
  if (state != ActionState::Dead) return;
  const auto killed = std::ranges::find(mobs_, actor->GetCombat(), &Mob::unit);
  // The exchange returns the old flag, so a second report for the same unit ends here.
  if (killed == mobs_.end() || std::exchange(killed->counted, true)) return;
  // An entry at 0 stays there, but the kill is still told.
  if (const int left = killed->entry->mobleftnum(); left > 0)
    killed->entry->set_mobleftnum(left - 1);
  onKill_();
}

}  // namespace game
