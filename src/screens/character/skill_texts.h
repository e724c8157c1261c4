#pragma once

#include <string>

#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

namespace game {

// What every screen says of a skill in the same words.

// "Cost: MP 15,Current HP 2%"; empty for a skill that costs nothing.
std::string SkillCostLine(const SkillTemplate& skill, int level);
// What it does at a level, and the attributes that it gives.
std::string SkillLevelBlock(const SkillTemplate& skill, int level);
// The same for rows, which write smaller.
std::string SkillRowText(const SkillTemplate& skill, int level);
// The book that opens the level after this one; none when nothing does.
const ItemTemplate* FindSkillBook(const SkillTemplate& skill, int openLevel);

// Empty unless the player's hero uses it by itself.
std::string SkillCoolDownLine(const SkillTemplate& skill, int level);

// How it comes to be used; both stay as they are for a kind that nobody knows.
void ShowSkillBadge(SkillUseType type, engine::Image& badge, engine::Label& word);

}  // namespace game
