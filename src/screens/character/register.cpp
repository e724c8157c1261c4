#include "screens/character/register.h"

#include "engine/data/views.h"
#include "screens/character/skill_intro.h"
#include "screens/character/skin_dialog.h"

namespace game {

void RegisterCharacter(engine::Views& views) {
  views.Register<SkillIntroDialog>();
  views.Register<ChangeSkinDialog>();
  views.Register<ChangeSkinItem>();
}

}  // namespace game
