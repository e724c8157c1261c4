#pragma once

#include <memory>

#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "proto/game_data.pb.h"
#include "ui/item_cell.h"

namespace game {

// What another player wears in one place. A tap shows the piece closer.
class EquipmentSlotView : public engine::Component {
 public:
  EquipmentSlotType equipmentType{};
  engine::Handle<engine::Button> btClick;
  engine::Handle<ItemCell> icon;

  void Clear();
  void SetData(const proto::RoleEquipmentValue& piece);

  void OnStart() override;

  FIELDS(equipmentType, btClick, icon)

 private:
  void OnSlotClick();

  ItemSnapshot piece_;
};

// Shows each piece in the view of its place; one without a place is left out.
void ShowWornPieces(const std::vector<engine::Handle<EquipmentSlotView>>& views,
                    const proto::RoleEquipmentData& worn);

}  // namespace game
