/*
 * Shows how far an adventure has come, how many monsters are left and what the current door adds,
 * and lets the player leave after a question. Refresh redraws all of it from one status message;
 * icon and colour come from AdventureDoorManager, so they match the doors on the map.
 */
#include "world/adventures/adventure_progress.h"

#include <string>
#include <string_view>

#include "core/enums.h"
#include "core/text/language.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "ui/confirm_dialog.h"
#include "world/adventures/adventure_doors.h"
#include "world/adventures/adventure_run.h"

namespace game {

namespace {

std::string DescribeBonus(const proto::AdventureDoorData& door) {
  const auto bonus = [&door](std::string_view what, int percent) {
    // Rarity counts from 0, so the lowest still gives the base: 25 at rarity 2 makes 75%.
    return engine::Format("{0} +{1}%", what, percent * (door.doorrarity() + 1));
  };
  switch (static_cast<AdventureNodeType>(door.doortype())) {
    case AdventureNodeType::Material:
      return bonus(Word("材料"), 25);
    case AdventureNodeType::Exp:
      return bonus(Word("经验"), 25);
    case AdventureNodeType::SoulStone:
      return bonus(Word("魂石"), 50);
    case AdventureNodeType::Equipment:
      break;  // its sign says all
  }
  // Equipment and types not listed above end here, and the label is left empty.
  return {};
}

}  // namespace

void AdventureProgressDialog::InitDialog() {
  btExit->on_click.Add({this, &AdventureProgressDialog::ConfirmExit});
}

void AdventureProgressDialog::Refresh(const proto::AdventureStatus& status) {
  int left = 0;
  for (const auto* group : {&status.normalmobdamages(), &status.specialmobdamages(),
                            &status.globalmobdamages(), &status.bossmobdamages()}) {
    // Adds up the monsters left of every kind in all four groups.
    for (const proto::MobDamage& kind : *group) left += kind.mobleftnum();
  }
  // The status carries whole percent, but P0 expects a fraction: 45 becomes 0.45 and is shown as
  // 45 percent.
  const float progress = static_cast<float>(status.progress()) / 100;
  txProgress->SetText(engine::Format("{0}:{1:P0}[{2}]", Word("进度"), progress, left));
  // Without a current door the panel is only hidden; its old contents stay until ShowDoor replaces
  // them.
  doorPanel->SetShown(status.has_currentadventuredoordata());
  if (status.has_currentadventuredoordata()) ShowDoor(status.currentadventuredoordata());
}

void AdventureProgressDialog::ShowDoor(const proto::AdventureDoorData& door) {
  const AdventureDoorManager& doors = AdventureDoorManager::GetInstance();
  doorTypeIcon->SetSprite(doors.GetDoorIcon(door.doortype()));
  txAddition->SetText(DescribeBonus(door));
  txAddition->SetColour(doors.GetDoorColor(door.doorrarity()));
}

void AdventureProgressDialog::ConfirmExit() {
  // The run ends in the action given to Ask, not in the click. It captures nothing, so it doesn't
  // depend on this dialog.
  Ask(*this, Word("确定退出吗?"), [] { AdventureRunManager::GetInstance().EndAdventureRun(true); });
}

}  // namespace game
