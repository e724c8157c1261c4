/*
 * Registers the panels, dialogs and list items about a role's attributes, skills and looks with
 * the view registry. A new component of these screens that a view file is to use needs its line
 * here.
 */
#include "screens/character/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/character/attribute_panel.h"
#include "screens/character/skill_detail.h"
#include "screens/character/skill_intro.h"
#include "screens/character/skill_panel.h"
#include "screens/character/skin_dialog.h"

namespace game {

void RegisterCharacter(engine::Views& views) {
  views.Register<RoleStatePanel>();
  views.Register<RoleSkillPanel>();
  views.Register<UiSkillAdapter>();
  views.Register<UiSkillItem>();
  views.Register<SkillDetailDialog>();
  views.Register<SkillIntroDialog>();
  views.Register<ChangeSkinDialog>();
  views.Register<ChangeSkinItem>();
}

}  // namespace game
