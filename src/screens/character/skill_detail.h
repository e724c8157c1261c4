#pragma once

#include <string>
#include <vector>

#include "core/data/charge_records.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "ui/base_dialog.h"

namespace game {

// Two for each level of the role, less those that its skills have taken. The server may have given
// more away than there were.
int SkillPointsLeft();

// The small picture of how a skill comes to be used. `sprites`: by itself, or charged; a passive
// one shows none.
void ShowSkillKind(SkillUseType type, const std::vector<engine::Sprite>& sprites,
                   engine::Image& image);

// All about a skill of the role, with the buttons that raise it and switch it off.
class SkillDetailDialog : public BaseDialog<SkillDetailDialog> {
 public:
  using BaseDialog::Show;
  void Show(const RoleSkillSlot& slot);

  engine::Handle<engine::Image> imgicon;
  engine::Handle<engine::Label> txTitle;
  engine::Handle<engine::Image> imgSkillType;
  engine::Handle<engine::Label> txSkillType;
  engine::Handle<engine::Label> txDesc;
  engine::Handle<engine::Image> imgTag;
  engine::Handle<engine::Label> txTag;
  engine::Handle<engine::Label> txOpener;    // what opens a level that is closed
  engine::Handle<engine::Button> btUpgrade;  // stands in the area that shows with it
  engine::Handle<engine::Box> content;
  engine::Handle<engine::Box> content2;
  engine::Handle<engine::Toggle> tgDisable;
  engine::Handle<engine::Label> txDisable;

  FIELDS(btClose, imgicon, txTitle, imgSkillType, txSkillType, txDesc, imgTag, txTag, txOpener,
         btUpgrade, content, content2, tgDisable, txDisable)

 protected:
  void InitDialog() override;

 private:
  void ShowLevel();
  void FollowLevel();
  void ShowUpgrade();
  std::string TellOpener() const;
  void ShowDisabled(bool disabled);
  void UpgradeSkill();
  void ToggleSkillDisabled(bool disabled);
  void UnlockDisableToggle() { tgDisable->SetInteractable(true); }
  RoleSkillSlot SlotNow() const;

  RoleSkillSlot skillSlot_;
};

}  // namespace game
