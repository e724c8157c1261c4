/*
 * Hangs the bar on its actor: OnCreate finds both and adds the lasting listeners, each spawn adds
 * one to the new unit, and death takes that one away again. From then on each change of the unit's
 * state redraws bar and points.
 */
#include "combat/display/health_bar.h"

#include <algorithm>

#include "combat/effects/animation.h"
#include "combat/effects/ground_order.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "engine/scene/object.h"

namespace game {

void HpBarModule::OnCreate() {
  barRenderer_ = object().FindBelow<engine::SpriteView>();
  combatModule_ = object().FindAbove<CombatModule>();
  // Without either, no listener is added, so the handlers below may use both pointers unchecked.
  if (!barRenderer_ || !combatModule_) return;
  combatModule_->AddCombatActionStateListener({this, &HpBarModule::OnActionStateChanged});
  combatModule_->GetAnimationModule()->AddFlipXListener({this, &HpBarModule::OnFlipX});
  combatModule_->AddCombatSpawnListener({this, &HpBarModule::OnUnitSpawned});
}

void HpBarModule::OnUnitSpawned() {
  CombatUnit& unit = *combatModule_->GetCombat();
  unit.AddStateChangedListener({this, &HpBarModule::RefreshBar});
  const auto own =
      std::ranges::find(sprites, unit.GetCombatTag(), &KeyValue<CombatTag, engine::Sprite>::key);
  // A side without an entry keeps the picture that the bar already has.
  if (own != sprites.end()) barRenderer_->sprite = own->value;
}

void HpBarModule::OnActionStateChanged(CombatModule* actor, ActionState) {
  if (!actor->GetCombat()->IsDeadOrInactive()) return;
  // The counterpart of the listener added at the spawn.
  combatModule_->GetCombat()->RemoveStateChangedListener({this, &HpBarModule::RefreshBar});
}

void HpBarModule::OnFlipX(int factor) {
  barRenderer_->SetLook("_FaceDirection", static_cast<float>(factor));
}

void HpBarModule::RefreshBar() {
  const CombatUnit& unit = *combatModule_->GetCombat();
  const int highest = unit.GetState(StateType::MaxHp);
  const float hp = static_cast<float>(unit.vitals.hp.Value());
  // 30 of 120 gives 0.25; a maximum of 0 shows an empty bar instead of dividing by it.
  barRenderer_->SetLook("_Value", highest == 0 ? 0 : hp / static_cast<float>(highest));
  // In a crowd the player wants to see those of the wounded.
  if (GroundOrder* order = combatModule_->GetGroundOrder()) {
    order->SetMarksForward(unit.vitals.hp.Value() < highest);
  }
  if (!cpSpriteRenderer) return;
  const int points = unit.vitals.cp.Value();
  // With 5 pictures, 1 point takes index 0 and 6 points take it again. There must be at least one
  // picture by then, as the remainder divides by their number.
  cpSpriteRenderer->sprite =
      points < 1 ? engine::Sprite()
                 : cpSprites.at(static_cast<std::size_t>(points - 1) % cpSprites.size());
}

}  // namespace game
