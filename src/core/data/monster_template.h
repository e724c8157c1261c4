#pragma once

#include "core/data/fighter_template.h"

namespace game {

struct MonsterTemplate : FighterTemplate {
  ItemRarity rarity{};
  bool isBossHpBar = false;

  template <class F>
  void Fields(F&& field) {
    FighterTemplate::Fields(field);
    field("rarity", rarity);
    field("isBossHpBar", isBossHpBar);
  }
};

}  // namespace game
