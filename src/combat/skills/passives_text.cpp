/*
 * Builds the line of text that shows a skill's passive bonuses at one level, taking each amount
 * from its growth value and each name from the localized enum names.
 */
#include "base/growth_values.h"
#include "combat/skills/skill_execution.h"
#include "core/data/item_texts.h"
#include "core/data/skill_template.h"
#include "core/text/enum_names.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"

namespace game {
namespace {

// Unlike on items, the area stands without a unit.
bool IsPercent(StateType type) {
  return type != StateType::SkillArea && ItemTexts::IsPercent(type);
}

}  // namespace

std::string SkillExecutionManager::BuildPassivesText(const SkillTemplate& skill, int level) const {
  std::string text;
  for (const auto& [type, value] : skill.passives) {
    const int amount = value.ValueAtLevel(level);
    if (!text.empty()) text += ',';
    // Only a positive amount needs a sign added, since a negative one prints its own: 5 on a
    // percent state gives +5%, -5 gives -5%.
    text += engine::Format("{0} <b><size=42><color=#14CC14>{1}{2}{3}</color></size></b>",
                           LocalizedEnumNames::GetInstance().GetEnumName(type),
                           amount > 0 ? "+" : "", amount, IsPercent(type) ? "%" : "");
  }
  return std::string(engine::Trim(text));
}

}  // namespace game
