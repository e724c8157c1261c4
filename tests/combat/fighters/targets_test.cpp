/*
 * Checks how CombatTargetManager stores units by tag and picks targets by distance, by a compared
 * value or by threat. Ranges are compared with squared distances, and y counts more than x because
 * the map is slanted: y = 1 gives about 2. Hidden units stay registered but are passed over in
 * searches. Ties go to the unit registered first, which is why the order of the Add calls matters
 * throughout.
 */
#include <gmock/gmock.h>

#include <limits>

#include "../fight_test.h"
#include "combat/fighters/combat_targets.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum CombatTag;
using enum PrecedenceType;

// Large enough to leave no unit out of range, even with squared distances.
constexpr float kEverywhere = std::numeric_limits<float>::max();

class TargetsTest : public FightTest {
 protected:
  CombatTargetManager& targets = CombatTargetManager::GetInstance();
  const std::vector<CombatTag> mobs = {Mob};
};

TEST_F(TargetsTest, KeepsUnitsByTagInTheOrderOfRegistration) {
  const UnitRef mob = Add(Mob);
  const UnitRef hero = Add(PlayerHero);
  const UnitRef other = Add(Mob);
  const UnitRef pet = Add(EnemyHeroBattlePet);
  // Registering again neither doubles the unit nor moves it behind the other mob.
  targets.RegisterUnit(*mob);
  mob->combatModule->object().SetShown(false);

  std::vector<UnitRef> all;
  targets.GetAllUnits(all);
  // Units are grouped by tag, so the hero comes before the mob that was added earlier. Asking for
  // certain tags follows the order asked for, and None adds nothing.
  EXPECT_THAT(all, ElementsAre(hero, mob, other, pet));
  EXPECT_THAT(targets.GetUnitsOfTags(std::vector{Mob, None, PlayerHero}),
              ElementsAre(mob, other, hero));

  targets.UnregisterUnit(*mob);
  targets.UnregisterUnit(*mob);
  targets.DestroyAndUnregister(hero);
  EXPECT_TRUE(hero->IsReleased());
  // Clearing a tag releases the units still registered under it. The first mob was taken out
  // before and so survives.
  targets.ClearCombatTag(Mob);
  EXPECT_TRUE(other->IsReleased());
  EXPECT_FALSE(mob->IsReleased());
  // The list is filled anew, not appended to: it held four units before.
  targets.GetAllUnits(all);
  EXPECT_THAT(all, ElementsAre(pet));
}

TEST_F(TargetsTest, MeasuresOnTheSlantedMap) {
  const UnitRef right = Add(Mob, {1, 0});
  // On the slanted map this counts as far as x = 1, making a tie with the first mob.
  const UnitRef above = Add(Mob, {0, 0.7071f});
  const UnitRef higher = Add(Mob, {0, 1});
  const UnitRef hero = Add(PlayerHero, {0, 0.5f});
  const std::vector tags = {Mob, PlayerHero};
  const engine::Vec3 centre = {0, 0, 9};

  EXPECT_EQ(targets.FindNearest(mobs, centre, kEverywhere), right);  // the first of two
  // The limit is exclusive here: both nearest mobs lie at exactly 1. The hero at y = 0.5 comes to
  // about 0.5 and is found.
  EXPECT_EQ(targets.FindNearest(mobs, centre, 1), nullptr);
  EXPECT_EQ(targets.FindNearest(tags, centre, 1), hero);
  EXPECT_EQ(targets.FindNearest(tags, centre, kEverywhere, {&hero, 1}), right);
  // The third mob comes to about 2, beyond 1.5, though its plain distance would be within it.
  EXPECT_THAT(targets.FindInRange(mobs, centre, 1.5f, 9), ElementsAre(right, above));
  // The count cuts the list in order of tag and registration, not of distance, so the nearer hero
  // is left out.
  EXPECT_THAT(targets.FindInRange(tags, centre, 9, 2), ElementsAre(right, above));
  EXPECT_THAT(targets.FindInRange(tags, centre, 9, 9, {&above, 1}),
              ElementsAre(right, higher, hero));
  EXPECT_THAT(targets.FindInRange(tags, centre, 9, -1), IsEmpty());

  right->combatModule->object().SetShown(false);
  EXPECT_EQ(targets.FindNearest(mobs, centre, kEverywhere), above);
}

TEST_F(TargetsTest, EachConditionComparesItsOwnValue) {
  // Each row changes one value on the second unit. For percentages the maximum changes by 1: 5 of
  // 1001 is slightly less than 5 of 1000, so comparing whole percents would see a tie and pick the
  // first unit.
  const struct {
    PrecedenceType condition;
    IntValue UnitVitals::*vital;  // or else the attribute
    StateType attribute;
    int value;  // with which the second of three equal units is the best
  } kCases[] = {
      {LowHp, &UnitVitals::hp, {}, 4},
      {LowMp, &UnitVitals::mp, {}, 4},
      {LowHpPercent, nullptr, StateType::MaxHp, 1001},
      {LowMpPercent, nullptr, StateType::MaxMp, 1001},
      {HiHp, &UnitVitals::hp, {}, 6},
      {HiMp, &UnitVitals::mp, {}, 6},
      {HiHpPercent, nullptr, StateType::MaxHp, 999},
      {HiMpPercent, nullptr, StateType::MaxMp, 999},
      {HiAttack, nullptr, StateType::MaxAttack, 1},
      {LowAttack, nullptr, StateType::MaxAttack, -1},
      {HiMeleeAttack, nullptr, StateType::MeleeMaxAttack, 1},
      {LowMeleeAttack, nullptr, StateType::MeleeMaxAttack, -1},
      {HiRangeAttack, nullptr, StateType::RangeMaxAttack, 1},
      {LowRangeAttack, nullptr, StateType::RangeMaxAttack, -1},
      {HiMagicAttack, nullptr, StateType::MagicMaxAttack, 1},
      {LowMagicAttack, nullptr, StateType::MagicMaxAttack, -1},
      {HiDefence, nullptr, StateType::Defence, 1},
      {LowDefence, nullptr, StateType::Defence, -1},
      {HiCritical, nullptr, StateType::Critical, 1},
      {LowCritical, nullptr, StateType::Critical, -1},
      {HiCriticalDamage, nullptr, StateType::CriticalDamage, 1},
      {LowCriticalDamage, nullptr, StateType::CriticalDamage, -1},
      {LowCp, &UnitVitals::cp, {}, 4},
      {LowCpPercent, nullptr, StateType::MaxCp, 101},
      {HiCp, &UnitVitals::cp, {}, 6},
      {HiCpPercent, nullptr, StateType::MaxCp, 99},
      {HiMaxCp, nullptr, StateType::MaxCp, 101},
  };
  const UnitRef mob[] = {Add(Mob), Add(Mob), Add(Mob)};
  // A copy taken before any change, to undo the previous row on all three units.
  const StateArray states = mob[0]->states;
  for (const auto& [condition, vital, attribute, value] : kCases) {
    for (const UnitRef& unit : mob) {
      unit->states = states;
      unit->vitals = {.hp = 5, .mp = 5, .cp = 5};
    }
    // The searcher is itself a candidate under these conditions, and wins while all are equal.
    const auto find = [&] { return targets.FindByCondition(condition, *mob[0], mobs, 1); };
    EXPECT_EQ(find(), mob[0]) << static_cast<int>(condition);
    // A null member pointer marks the rows that change an attribute instead; in the others the
    // attribute is not read.
    if (vital) {
      mob[1]->vitals.*vital = value;
    } else {
      mob[1]->SetState(attribute, value);
    }
    EXPECT_EQ(find(), mob[1]) << static_cast<int>(condition);
  }
}

TEST_F(TargetsTest, ConditionsForTheMostWantMoreThanNothing) {
  const UnitRef mob = Add(Mob, {2, 0});
  mob->vitals = {};
  mob->SetState(StateType::MaxCp, 0);
  // Takes a plain number so that values outside the conditions, 28 and -1, can be tried as well.
  const auto find = [&](int condition, float range) {
    return targets.FindByCondition(static_cast<PrecedenceType>(condition), *mob, mobs, range);
  };
  for (const PrecedenceType condition : {HiHp, HiMp, HiCp, HiHpPercent, HiMaxCp}) {
    EXPECT_EQ(find(static_cast<int>(condition), 4), nullptr) << static_cast<int>(condition);
  }
  // Attack is the exception among these: a value of 0 is accepted.
  EXPECT_EQ(find(static_cast<int>(HiAttack), 4), mob);
  EXPECT_EQ(find(28, 4), nullptr);
  EXPECT_EQ(find(-1, 4), nullptr);

  const UnitRef hero = Add(PlayerHero);
  // The mob stands 2 away, which is 4 when squared. The limit is inclusive here, so 4 finds it and
  // 3.99 does not.
  EXPECT_EQ(targets.FindByCondition(LowHp, *hero, mobs, 4), mob);
  EXPECT_EQ(targets.FindByCondition(LowHp, *hero, mobs, 3.99f), nullptr);
  EXPECT_EQ(targets.FindByCondition(LowHp, *hero, std::vector{None}, 4), nullptr);
}

TEST_F(TargetsTest, FreePicksTheGreatestThreatThenTheNearestOther) {
  const UnitRef searcher = Add(Mob);
  const UnitRef far = Add(Mob, {3, 0});
  const UnitRef near = Add(Mob, {0, -1});
  const UnitRef alsoNear = Add(Mob, {0, 1});
  const UnitRef farthest = Add(Mob, {8, 0});
  const auto find = [&] { return targets.FindByCondition(Free, *searcher, mobs, 16); };
  // Neither raised threat counts: the searcher is not its own target under Free, and the farthest
  // mob lies at 64, beyond 16.
  Set(searcher, {{StateType::Threat, 100}});
  Set(farthest, {{StateType::Threat, 50}});
  EXPECT_EQ(find(), near);
  // Threat 9 less Hide 8 leaves 1 above the others, enough to beat nearer mobs.
  Set(far, {{StateType::Threat, 9}, {StateType::Hide, 8}});
  EXPECT_EQ(find(), far);
  Set(far, {{StateType::Hide, 10}});
  near->combatModule->object().SetShown(false);
  EXPECT_EQ(find(), alsoNear);
  // Moves the mob out of range, to 4 * 4 * 2 = 32, so even the well-hidden far one at 9 is chosen.
  alsoNear->combatModule->GetMovementModule()->SetPosition(0, 4, 0);
  EXPECT_EQ(find(), far);
  far->Release();
  EXPECT_EQ(find(), nullptr);
}

}  // namespace
}  // namespace game
