/*
 * Fills a dialog with a skill's icon, name, kind and text. Introduce builds the text from the
 * cost, the level's block, the next level's block and the cool-down, and Show sets it before
 * opening.
 */
#include "screens/character/skill_intro.h"

#include <string>

#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "screens/character/skill_texts.h"

namespace game {

namespace {

std::string Introduce(const SkillTemplate& skill, int level) {
  const int shown = level == 0 ? 1 : level;
  std::string text = SkillCostLine(skill, shown);
  text += engine::Format("[Lv.{0}]\n", shown) + SkillLevelBlock(skill, shown);
  // Level 3 brings the blocks for 3 and 4; level 0 and the highest level get one block.
  if (level >= 1 && level < SkillTemplate::kHighestLevel) {
    text += engine::Format("\n[{0} Lv.{1}]\n", Word("下一等级"), shown + 1);
    text += SkillLevelBlock(skill, shown + 1);
  }
  return text + "\n" + SkillCoolDownLine(skill, shown);
}

}  // namespace

void SkillIntroDialog::Show(const SkillTemplate* skill, int level) {
  if (skill) {
    imgicon->SetSprite(skill->sprite);
    txTitle->SetText(skill->GetName());
    ShowSkillBadge(skill->skillUseType, *imgSkillType, *txSkillType);
    txDesc->SetText(Introduce(*skill, level));
  }
  Show();
  content->Rebuild();
  content2->Rebuild();
}

}  // namespace game
