#include "screens/character/skill_intro.h"

#include <array>
#include <string>
#include <string_view>

#include "combat/skills/skill_execution.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"

namespace game {

namespace {

// "Cost: MP 15,Current HP 2%"; empty for a skill that costs nothing.
std::string CostLine(const SkillTemplate& skill, int level) {
  struct Form {
    std::string_view word;
    std::string_view pattern = "{0} {1}";
  };
  constexpr std::string_view kPercent = "{0} {1}%";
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
    const Form& form = kForms.at(static_cast<std::size_t>(cost.key));
    line += line.empty() ? std::string(Word("消耗")) + ": " : ",";
    line += engine::Format(form.pattern, Word(form.word), cost.value.ValueAtLevel(level));
  }
  return line.empty() ? line : line + "\n";
}

std::string LevelBlock(const SkillTemplate& skill, int level) {
  std::string block = skill.GetLevelDescription(level);
  if (!block.empty()) block += "\n";
  if (!skill.passives.empty() || !skill.stateTransDetails.empty()) {
    block += SkillExecutionManager::GetInstance().BuildPassivesText(skill, level) + "\n";
  }
  return block;
}

std::string Describe(const SkillTemplate& skill, int level) {
  constexpr int kLastWithPreview = 3;
  const int shown = level == 0 ? 1 : level;
  std::string text = CostLine(skill, shown);
  text += engine::Format("[Lv.{0}]\n", shown) + LevelBlock(skill, shown);
  if (level >= 1 && level <= kLastWithPreview) {
    text += engine::Format("\n[{0} Lv.{1}]\n", Word("下一等级"), shown + 1);
    text += LevelBlock(skill, shown + 1);
  }
  text += "\n";
  if (skill.skillUseType == SkillUseType::Release) {
    text += engine::Format("<color=#f33>{0}:{1:N}s</color>", Word("冷却时间"),
                           engine::RoundEven(skill.coolTime.ValueAtLevel(shown), 2)) +
            "\n";
  }
  return text;
}

}  // namespace

void SkillIntroDialog::Show(const SkillTemplate* skill, int level) {
  if (skill) {
    imgicon->SetSprite(skill->sprite);
    txTitle->SetText(skill->GetName());
    ShowSkillType(skill->skillUseType);
    txDesc->SetText(Describe(*skill, level));
  }
  Show();
  content->Rebuild();
  content2->Rebuild();
}

void SkillIntroDialog::ShowSkillType(SkillUseType type) {
  struct Badge {
    std::string_view word;
    engine::Colour colour;
  };
  static const auto kBadges = std::to_array<Badge>({
      {"主动", engine::Colour::FromHsv(215 / 360.0f, 0.3f, 0.8f)},
      {"辅助", engine::Colour::FromHsv(80 / 360.0f, 0.3f, 0.8f)},
      {"被动", engine::Colour::FromHsv(0, 0, 0.8f)},
  });
  const Badge& badge = kBadges.at(static_cast<std::size_t>(type));
  imgSkillType->SetColour(badge.colour);
  txSkillType->SetText(Word(badge.word));
}

}  // namespace game
