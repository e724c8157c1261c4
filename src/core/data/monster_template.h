/*
 * Extends the fighter template with two fields and chains them to its field list.
 */
#pragma once

#include "core/data/fighter_template.h"
#include "engine/data/fields.h"

namespace game {

struct MonsterTemplate : FighterTemplate {
  ItemRarity rarity{};
  bool isBossHpBar = false;

  FIELDS_OF(FighterTemplate, rarity, isBossHpBar)
};

}  // namespace game
