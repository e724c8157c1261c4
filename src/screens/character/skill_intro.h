#pragma once

#include "core/data/enums.h"
#include "core/data/fwd.h"
#include "engine/scene/handle.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// Explains a skill at one level, and what the next level would bring.
class SkillIntroDialog : public BaseDialog<SkillIntroDialog> {
 public:
  engine::Handle<engine::Button> btClose;
  engine::Handle<engine::Image> imgicon;
  engine::Handle<engine::Label> txTitle;
  engine::Handle<engine::Image> imgSkillType;
  engine::Handle<engine::Label> txSkillType;
  engine::Handle<engine::Label> txDesc;
  engine::Handle<engine::Box> content;
  engine::Handle<engine::Box> content2;

  using BaseDialog::Show;
  // Level 0, a skill that is not learned, is explained at level 1 and without the next level. No
  // skill leaves the last one standing.
  void Show(const SkillTemplate* skill, int level);

  template <class F>
  void Fields(F&& field) {
    field("btClose", btClose);
    field("imgicon", imgicon);
    field("txTitle", txTitle);
    field("imgSkillType", imgSkillType);
    field("txSkillType", txSkillType);
    field("txDesc", txDesc);
    field("content", content);
    field("content2", content2);
  }

 protected:
  void InitDialog() override;

 private:
  void ShowSkillType(SkillUseType type);
};

}  // namespace game
