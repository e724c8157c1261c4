/*
 * Builds the texts that screens show about a skill: its cost, its effect at a level, its cooldown
 * and the badge for how it is used. It also finds the book that opens a further level. Nothing is
 * remembered between calls; the template and the level come from the caller. The cost and cooldown
 * lines and the level texts end in a line break unless they are empty, so a caller can string them
 * together.
 */
#include "screens/character/skill_texts.h"

#include <array>
#include <limits>
#include <string_view>

#include "combat/skills/skill_execution.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "engine/text/texts.h"

namespace game {

std::string SkillCostLine(const SkillTemplate& skill, int level) {
  struct Form {
    std::string_view word;
    std::string_view pattern = "{0} {1}";
  };
  constexpr std::string_view kPercent = "{0} {1}%";
  // Indexed by the number behind cost.key, so the order here must follow those values. A cost with
  // key 3 and value 10 takes the fourth entry and reads as "最大生命值 10%".
  static constexpr auto kForms = std::to_array<Form>({
      {"生命值"},
      {"魔力值"},
      {"连击点"},
      {"最大生命值", kPercent},
      {"最大魔力值", kPercent},
      {"最大连击点", kPercent},
      {"当前生命值", kPercent},
      {"当前魔力值", kPercent},
      {"当前连击点", kPercent},
      {"护盾"},
  });
  std::string line;
  for (const auto& cost : skill.costList) {
    const auto kind = static_cast<std::size_t>(cost.key);
    // A kind beyond the table is left out; a negative key becomes a huge size_t and is caught here
    // too.
    if (kind >= kForms.size()) continue;
    const Form& form = kForms[kind];
    // The test is on the text so far and not on the loop's position, so the heading still appears
    // when the first cost was skipped.
    line += line.empty() ? std::string(Word("消耗")) + ": " : ",";
    line += engine::Format(form.pattern, Word(form.word), cost.value.ValueAtLevel(level));
  }
  return line.empty() ? line : line + "\n";
}

namespace {

std::string WithPassives(std::string text, const SkillTemplate& skill, int level) {
  if (!text.empty()) text += "\n";
  if (!skill.passives.empty() || !skill.stateTransDetails.empty()) {
    text += SkillExecutionManager::GetInstance().BuildPassivesText(skill, level) + "\n";
  }
  return text;
}

}  // namespace

std::string SkillLevelBlock(const SkillTemplate& skill, int level) {
  return WithPassives(skill.GetLevelDescription(level), skill, level);
}

std::string SkillRowText(const SkillTemplate& skill, int level) {
  // The tag is matched literally: a description that states its size in any other way keeps it.
  return WithPassives(engine::Replace(skill.GetLevelDescription(level), "<size=42>", "<size=34>"),
                      skill, level);
}

// Picks the book with the lowest level above openLevel, which need not be the very next one. With
// openLevel 2 and books for levels 5, 3 and 3, the 5 is taken first, then the first 3; the second
// 3 is not lower and changes nothing.
const ItemTemplate* FindSkillBook(const SkillTemplate& skill, int openLevel) {
  const ItemTemplate* found = nullptr;
  int lowest = std::numeric_limits<int>::max();
  for (const auto& item : ScriptObjectManager::GetInstance().dataTemplate().itemTemplates) {
    if (!item) continue;
    for (const SkillUnlockDetail& lesson : item->suppliesDetail.skillUnlockDetails) {
      // Skills are compared by address, so the caller must pass the very template that the lessons
      // point to, not a copy.
      const bool opens = lesson.skillTemplate == &skill && lesson.skillLevel > openLevel;
      if (!opens || lesson.skillLevel >= lowest) continue;
      lowest = lesson.skillLevel;
      found = item.get();
    }
  }
  return found;
}

std::string SkillCoolDownLine(const SkillTemplate& skill, int level) {
  if (skill.skillUseType != SkillUseType::Release) return {};
  return engine::Format("<color=#f33>{0}:{1:N}s</color>\n", Word("冷却时间"),
                        engine::RoundEven(skill.coolTime.ValueAtLevel(level), 2));
}

void ShowSkillBadge(SkillUseType type, engine::Image& badge, engine::Label& word) {
  const auto show = [&](std::string_view kind, engine::Colour colour) {
    badge.SetColour(colour);
    word.SetText(Word(kind));
  };
  switch (type) {
    case SkillUseType::Release:
      // Hue is a fraction of the full circle; the float divisor keeps 215 / 360 from becoming the
      // integer 0.
      return show("主动", engine::Colour::FromHsv(215 / 360.0f, 0.3f, 0.8f));
    case SkillUseType::Charge:
      return show("辅助", engine::Colour::FromHsv(80 / 360.0f, 0.3f, 0.8f));
    case SkillUseType::Passive:
      return show("被动", engine::Colour::FromHsv(0, 0, 0.8f));
  }
}

}  // namespace game
