#include "core/data/skill_template.h"

#include "core/data/text_markers.h"
#include "engine/scene/runtime.h"
#include "engine/text/texts.h"

namespace game {

std::string SkillTemplate::GetLevelDescription(int level) const {
  std::string text = GetDescription();
  const std::vector<std::string_view> parts = engine::Split(description, '~');
  if (parts.size() == 2 && !engine::Contains(text, "~")) text.append("~").append(parts[1]);
  return NoticeTextFormatter::GetInstance().FormatLevelText(text, level);
}

std::string SkillTemplate::GetSkillDialogue() const {
  if (skillDialogues.empty()) return GetName() + "!";
  // Only a choice is drawn for: a fight with the same seed goes the same way in every language.
  const std::string translated = Translated(globalSkillDialogues, {});
  if (!translated.empty()) return translated;
  return skillDialogues[engine::Chance().Whole(0, static_cast<int>(skillDialogues.size()))];
}

}  // namespace game
