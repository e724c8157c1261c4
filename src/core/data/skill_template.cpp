#include "core/data/skill_template.h"

#include "core/text/text_markers.h"
#include "engine/scene/runtime.h"

namespace game {

std::string SkillTemplate::GetLevelDescription(int level) const {
  return NoticeTextFormatter::GetInstance().FormatLevelText(GetDescription(), level);
}

std::string SkillTemplate::GetSkillDialogue() const {
  if (skillDialogues.empty()) return GetName() + "!";
  const int line = engine::Chance().Whole(0, static_cast<int>(skillDialogues.size()));
  return Translated(globalSkillDialogues, skillDialogues[line]);
}

}  // namespace game
