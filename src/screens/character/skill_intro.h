#pragma once

#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"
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

  FIELDS(btClose, imgicon, txTitle, imgSkillType, txSkillType, txDesc, content, content2)
};

}  // namespace game
