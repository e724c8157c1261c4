#pragma once

#include <vector>

#include "base/key_values.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"

namespace game {

// The health bar of one actor, in the colour of its side, with its combo points where the figure
// has a place for them. Works through listeners alone.
class HpBarModule : public engine::Component {
 public:
  void OnCreate() override;

  std::vector<KeyValue<CombatTag, engine::Sprite>> sprites;
  engine::Handle<engine::SpriteView> cpSpriteRenderer;
  std::vector<engine::Sprite> cpSprites;  // for 1, 2, ... points, and again from the first

  FIELDS(sprites, cpSpriteRenderer, cpSprites)

 private:
  void OnUnitSpawned();
  void OnActionStateChanged(CombatModule* actor, ActionState state);
  void OnFlipX(int factor);
  void RefreshBar();

  engine::SpriteView* barRenderer_ = nullptr;
  CombatModule* combatModule_ = nullptr;
};

}  // namespace game
