#pragma once

#include <vector>

#include "core/data/charge_records.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "ui/base_panel.h"
#include "ui/list_adapter.h"

namespace game {

// A skill of the role's job, learned or not. A tap opens its details.
class UiSkillItem : public engine::Component {
 public:
  void SetData(const RoleSkillSlot& slot);

  void OnStart() override;

  engine::Handle<engine::Button> button;
  engine::Handle<engine::Image> itemIcon;
  engine::Handle<engine::Label> txNameAndDesc;
  engine::Handle<engine::Label> txDesc;
  engine::Handle<engine::Image> imgTag;     // shown while the skill is switched off
  engine::Handle<engine::Slider> slLearn;   // levels learned
  engine::Handle<engine::Slider> slUnlock;  // levels still locked
  engine::Handle<engine::Image> imgBook;    // opens the next level, if that is closed
  engine::Handle<engine::Image> skillType;
  std::vector<engine::Sprite> sprites;  // of skills used by themselves, and of charged ones

  FIELDS(button, itemIcon, txNameAndDesc, txDesc, imgTag, slLearn, slUnlock, imgBook, skillType,
         sprites)

 private:
  RoleSkillSlot skillSlot_;
};

class UiSkillAdapter : public BaseListAdapter<RoleSkillSlot, UiSkillItem> {
 public:
  engine::Template GetItemTemplate(int) override { return uiSkillItemTemplate; }

  engine::Template uiSkillItemTemplate;

  FIELDS(uiSkillItemTemplate)
};

// The skills of the role being played, and the points left to learn more.
class RoleSkillPanel : public BasePanel {
 public:
  void Show() override;
  void Refresh();

  engine::Handle<engine::Label> txSkillPoint;
  engine::Handle<UiSkillAdapter> uiSkillAdapter;

  FIELDS(txSkillPoint, btClose, uiSkillAdapter)

 protected:
  void InitPanel() override;
};

}  // namespace game
