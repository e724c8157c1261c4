#pragma once

#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/animator.h"
#include "engine/scene/handle.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "screens/items/equipment_slot.h"

namespace game {

// What every card of a role shows: who it is, how it looks, and what it wears.
struct RoleCard {
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Label> txRoleId;
  engine::Handle<engine::Animator> animator;
  engine::Handle<engine::Animator> petAnimator;  // stands in what shows and hides with it
  std::vector<engine::Handle<EquipmentSlotView>> equipmentSlotViews;

 protected:
  void ShowCard(const proto::TeamMemberValue& member);
};

}  // namespace game
