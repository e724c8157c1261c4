#pragma once

#include <string_view>

#include "base/values.h"
#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/label.h"

namespace game {

// What one of the player's side has dealt in this fight.
class UiTeamMemberDamage : public engine::Component {
 public:
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txDamage;

  // Mode 1 shows the whole damage, 2 the damage per second; others leave that line alone.
  void SetData(std::string_view displayName, int mode, int damage, LongValue damagePerSecond);

  FIELDS(txName, txDamage)
};

}  // namespace game
