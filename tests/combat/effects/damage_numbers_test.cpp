/*
 * Makes damage numbers and reads them back from the scene as text. Numbers() collects the shown
 * digits of the active bubbles, and Shown() turns their sprite names into strings; the tests let
 * time pass with Steps and compare again. A number lives for one second, 50 steps of 0.02, so 55
 * steps clear the scene before the next case.
 */
#include "combat/effects/damage_numbers.h"

#include <gmock/gmock.h>

#include <cmath>
#include <memory>
#include <string>
#include <utility>

#include "../effects_test.h"
#include "combat/fighters/combat_unit.h"
#include "combat/skills/damage_apply.h"
#include "engine/scene/object.h"

namespace game {
namespace {

using engine::Object;
using engine::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;

class DamageNumbersTest : public EffectsTest {
 protected:
  // The digits of each number, from the first one made.
  std::vector<std::vector<const Object*>> Numbers() const {
    std::vector<std::vector<const Object*>> numbers;
    for (const auto& top : runtime.scene.tops()) {
      const auto* bubble = top->Find<DamageBubble>();
      // A number that has ended can remain in the scene as an inactive object and must not count.
      if (!bubble || !top->active()) continue;
      auto& digits = numbers.emplace_back();
      const Object& places = *bubble->valuesTransform;
      for (std::size_t i = 0; i < places.child_count(); ++i) {
        if (places.child(i).shown()) digits.push_back(&places.child(i));
      }
    }
    return numbers;
  }
  std::vector<std::string> Shown() const {
    std::vector<std::string> texts;
    for (const auto& number : Numbers()) {
      std::string& text = texts.emplace_back();
      for (const Object* digit : number) {
        // Cuts the first 7 characters off the sprite name, which leaves the digit or "miss". A
        // shorter name would make substr throw.
        text += digit->Find<engine::SpriteView>()->sprite.name().substr(7);
      }
    }
    return texts;
  }

  DamageBubbleManager& manager = DamageBubbleManager::GetInstance();
};

TEST_F(DamageNumbersTest, ShowsTheDigitsCentredOverTheHead) {
  // Larger values stop at 9999999, a fraction loses its decimals, 0 reads "miss", and a negative
  // value makes no number. A float still holds whole numbers of this size exactly, so 9999998 must
  // not come out rounded.
  const struct {
    float value;
    std::vector<std::string> shown;
  } kCases[] = {
      {305, {"305"}},          {1234567, {"1234567"}},
      {9999998, {"9999998"}},  {9999999, {"9999999"}},
      {12000000, {"9999999"}}, {0.5f, {"0"}},
      {0, {"miss"}},           {-1, {}},
  };
  for (const auto& [value, shown] : kCases) {
    manager.CreateDamageBubble(DamageColor::White, value, {2, 3, 0});
    EXPECT_EQ(Shown(), shown) << value;
    for (const auto& digits : Numbers()) {
      // The mean of the first and last digit is the middle for any length. It lies 1.65 above the
      // given point.
      const Vec3 middle = (digits.front()->world_position() + digits.back()->world_position()) / 2;
      EXPECT_LT(Distance(middle, {2, 4.65f, 0}), 1e-5f) << value;
      EXPECT_LT(digits.back()->Find<engine::SpriteView>()->draw_order, 10000) << "the world map's";
    }
    Steps(55);
    EXPECT_THAT(Shown(), IsEmpty()) << value;
  }
}

TEST_F(DamageNumbersTest, NoneHidesAnotherAndCriticalOnesPop) {
  for (int i = 0; i < 3; ++i) manager.CreateDamageBubble(DamageColor::White, 88, {});
  manager.CreateDamageBubble(DamageColor::Yellow, 99, {});
  const auto middles = [&] {
    std::vector<Vec3> places;
    for (const auto& digits : Numbers()) {
      places.push_back((digits.front()->world_position() + digits.back()->world_position()) / 2);
    }
    return places;
  };
  const auto width = [&] {
    const auto digits = Numbers().back();
    return digits.back()->world_position().x - digits.front()->world_position().x;
  };
  const float first = width();
  std::vector<Vec3> places = middles();
  for (std::size_t i = 0; i < 3; ++i) {
    // The remainder makes the pairs 0-1, 1-2 and 2-0, so each white number is compared with both
    // others. Being apart in one direction is enough.
    const Vec3 way = places[(i + 1u) % 3] - places[i];
    EXPECT_TRUE(std::abs(way.x) > 1.2f || std::abs(way.y) > 0.9f) << way.x << " " << way.y;
  }
  const float middle = places.back().x;
  Steps(10);
  // The yellow number starts wide and shrinks: after 0.2 seconds its digits span less than 0.7 of
  // the first width.
  EXPECT_LT(width(), first * 0.7f);
  EXPECT_NEAR(middles().back().x, middle, 0.1f) << "it sways a little";
}

TEST_F(DamageNumbersTest, TheHitsOfABlowComeOneAfterTheOther) {
  std::vector<std::pair<int, int>> told;
  const auto add = [&](int skill, DamageColor, DamageType, int damage, DamageTriggerType) {
    told.emplace_back(skill, damage);
  };
  // The lists run in parallel, one entry for each hit: skill 8 has a damage of -1, skill 9 is a
  // miss with 0.
  manager.CreateDamageBubble(
      {7, 8, 9}, {DamageColor::White, DamageColor::White, DamageColor::White},
      {DamageType::Normal, DamageType::Normal, DamageType::Miss}, {120, -1, 0},
      {DamageTriggerType::SkillAttack, DamageTriggerType::SkillAttack, DamageTriggerType::Miss}, {},
      add);
  EXPECT_THAT(told, ElementsAre(std::pair(7, 120)));
  Steps(3);
  EXPECT_EQ(told.size(), 1u);
  // The second hit comes in the fourth step, 0.08 seconds after the first. Its -1 is told to the
  // callback but makes no number.
  Steps(1);
  EXPECT_THAT(told, ElementsAre(std::pair(7, 120), std::pair(8, -1)));
  EXPECT_THAT(Shown(), ElementsAre("120"));
  Steps(4);
  EXPECT_EQ(told.size(), 3u);
  EXPECT_THAT(Shown(), ElementsAre("120", "miss"));
  // Empty lists are a blow without hits, so nobody is told anything.
  manager.CreateDamageBubble({}, {}, {}, {}, {}, {}, add);
  EXPECT_EQ(told.size(), 3u);
}

TEST_F(DamageNumbersTest, ARestoreInPercentShowsItsAmount) {
  // In the second case half of 400 lifts the unit to 600, and half of that, 300, is shown. The
  // third amount is far above the limit of the display.
  const struct {
    int highest;
    int hp;
    SkillHealType type;
    int percent;
    const char* shown;
  } kCases[] = {
      {1000, 400, SkillHealType::HPMaxPercent, 10, "100"},
      {1000, 400, SkillHealType::HPCurrentPercent, 50, "300"},  // of what it has afterwards
      {90'000'000, 400, SkillHealType::HPMaxPercent, 100, "9999999"},
  };
  // Made directly and not through Add, so the number has to appear for a unit without an actor of
  // its own.
  const auto unit = std::make_shared<CombatUnit>();
  unit->Initialize({.combatTag = CombatTag::Mob}, nullptr, DamageElementType::Melee);
  for (const auto& [highest, hp, type, percent, shown] : kCases) {
    unit->SetState(StateType::MaxHp, highest);
    unit->SetHp(hp);
    DamageApplyManager::GetInstance().ApplyRestore(unit, unit, {{0, type, percent}}, nullptr);
    EXPECT_THAT(Shown(), ElementsAre(shown));
    Steps(55);
  }
}

TEST_F(DamageNumbersTest, ACrowdOfNumbersTakesTheOldestOver) {
  for (int i = 1; i <= 25; ++i) {
    manager.CreateDamageBubble(DamageColor::White, static_cast<float>(i), {});
  }
  // The 25 have lived 0.8 of their second and are still shown when one more comes.
  Steps(40);
  manager.CreateDamageBubble(DamageColor::White, 99, {});
  EXPECT_EQ(Shown().size(), 25u);
  // The bubble taken over moves to the end of the order, as if it had just been made.
  EXPECT_EQ(Shown().back(), "99");
  Steps(15);  // it lives its whole second from here on, the others are gone
  EXPECT_THAT(Shown(), ElementsAre("99"));
}

}  // namespace
}  // namespace game
