/*
 * Gives tests bare units without a whole client. A test calls Make or MakeMonster for its units,
 * Give to lay a buff on one, and Steps to let time pass in the runtime, while the fixture keeps
 * the units and their actors alive. Tear-down drops the buffs first, then the singletons, then the
 * members.
 */
#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <utility>
#include <vector>

#include "base/singletons.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/fighters/unit_equipment.h"
#include "combat/fighters/unit_skills.h"
#include "core/data/buff_template.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "engine/data/settings.h"
#include "engine/scene/runtime.h"

namespace game {

// Units in an empty scene. Their actors are bare: they stand where they are put and show nothing.
class UnitTest : public testing::Test {
 protected:
  ~UnitTest() override {
    // Units hold those who gave them their buffs, perhaps each other.
    for (const UnitRef& unit : units) unit->buffComponent.reset();
    // The body runs before the members go, so the singletons are released while runtime, actors
    // and units are still there.
    ReleaseSingletons();
  }

  UnitRef Make(CombatUnitSetup setup, const JobTemplate* job = nullptr) {
    auto unit = std::make_shared<CombatUnit>();
    unit->Initialize(std::move(setup), job, DamageElementType::Melee);
    actors.push_back(std::make_unique<engine::Object>("actor"));
    // The module lives in an object that actors owns. As units is declared after actors, the units
    // go first.
    unit->combatModule = actors.back()->Add<CombatModule>();
    units.push_back(unit);
    return unit;
  }
  UnitRef MakeMonster(int hp = 1000) {
    return Make({.combatTag = CombatTag::Mob, .states = States({{StateType::MaxHp, hp}})});
  }

  static StateValues States(std::initializer_list<std::pair<StateType, int>> list) {
    StateValues values;
    for (const auto& [type, value] : list) values[type] = value;
    return values;
  }

  static void Give(const UnitRef& unit, const BuffTemplate& buff, int level, int stack,
                   float seconds, UnitRef creator = nullptr) {
    unit->buffComponent->AddBuff({
        .buffCreator = creator ? creator : unit,
        .buffTemplate = &buff,
        .buffLevel = level,
        .stack = stack,
        .buffLeftDuring = seconds,
    });
  }

  // What no template has yet stands at its number afterwards.
  template <class T>
  static T& Put(TemplateList<T>& list, int index) {
    const auto place = static_cast<std::size_t>(index);
    // The list only grows: index 5 in an empty list makes six places, and the first five stay
    // without a record. A negative index would become a huge size in the cast above.
    if (list.size() <= place) list.resize(place + 1);
    list[place] = std::make_unique<T>();
    list[place]->index = index;
    return *list[place];
  }

  void Steps(int count) {
    for (int i = 0; i < count; ++i) runtime.Step();
  }

  engine::Runtime runtime;
  engine::Settings settings;
  std::vector<std::unique_ptr<engine::Object>> actors;
  std::vector<UnitRef> units;
};

}  // namespace game
