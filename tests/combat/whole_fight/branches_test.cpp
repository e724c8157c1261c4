/*
 * Plays single skills, buffs and worn pieces in a running client and checks what each does. The
 * fixture sets a knight and a mage against one monster, the king, and stops the AI of all three,
 * so that a fight comes from Use, Attack or a buff laid on by hand. Seconds then lets the client
 * run, and the tests read the outcome from hits, StacksOf, Distance or the units' own values.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <vector>

#include "../fighters.h"
#include "combat/ai/unit_ai.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/pets.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/skills/damage_apply.h"
#include "combat/skills/skill_execution.h"
#include "core/data/buff_template.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::Each;
using testing::SizeIs;

constexpr int kSword = 1, kRing = 5, kPet = 6;

// Each way in which the records can fight, by itself: nobody acts unless the test says so.
class BranchesTest : public testing::Test {
 protected:
  static UnitRef Hold(const CombatModule& actor) {
    actor.GetAiModule()->StopRunning();
    return actor.GetCombat();
  }

  // The next blows neither miss nor are they blocked.
  void Land(int blows) {
    // One script of three numbers is queued for each blow, so count the blows that follow, not the
    // calls: a doubled strike needs two.
    for (int i = 0; i < blows; ++i) client.runtime.random.ScriptBetween({0, 1, 10});
  }
  void Use(const UnitRef& user, const UnitRef& target, int skill) {
    const SkillTemplate* used = ScriptObjectManager::GetInstance().GetSkillTemplate(skill);
    SkillExecutionManager::GetInstance().CastSkill(
        user, target, std::make_shared<CombatSkillData>(CombatSkillData{used, 1}), true);
  }
  void Attack(const UnitRef& attacker, const UnitRef& target) {
    Land(1);
    DamageApplyManager::GetInstance().ResolveNormalAttack(attacker, target);
    Seconds(0.1);
  }
  // The client makes 50 steps a second. The half rounds to the nearest step, so that a product a
  // hair below a whole number doesn't lose one; 0.1 gives 5.
  void Seconds(double seconds) { client.Steps(static_cast<int>(seconds * 50 + 0.5)); }

  static const BuffTemplate* Buff(int index) {
    return ScriptObjectManager::GetInstance().GetBuffTemplate(index);
  }
  static int StacksOf(const UnitRef& unit, int buff) {
    for (const auto& live : unit->buffComponent->buffs()) {
      if (live->buffTemplate == Buff(buff)) return live->stack.Value();
    }
    return 0;
  }
  static float Distance(const UnitRef& a, const UnitRef& b) {
    return Length(a->GetPosition() - b->GetPosition());
  }

  // The order of these members matters: the client must be there before anybody is added, and king
  // before hits, whose initializer hooks a listener to him.
  TestClient client;
  const UnitRef knight = Hold(AddHero(1, 5, 1, {kSword}, {-3, 0, 0}));
  const UnitRef mage = Hold(AddHero(2, 5, 1, {kRing}, {-3, 2, 0}));
  const UnitRef king = Hold(AddMonster(6, {1, 0, 0}));
  std::vector<int> hits = [this] {  // on the king, by skill
    king->AddDamageTakenListener(
        [this](CombatModule*, const UnitRef&, int skill, int) { hits.push_back(skill); });
    return std::vector<int>();
  }();
};

TEST_F(BranchesTest, AnAreaHurtsAndBurnsWhoStandsOnIt) {
  Use(mage, king, 4);
  Seconds(2.5);
  EXPECT_THAT(hits, Contains(13));
  EXPECT_EQ(StacksOf(king, 4), 1);
}

TEST_F(BranchesTest, FlamesHurtEverySecondUntilAHealPutsThemOut) {
  // Two stacks for 100 seconds, far longer than the test, so that running out can't be what ends
  // them. Three and a half seconds hold three whole ones, hence three hits.
  king->buffComponent->AddBuff({mage, Buff(4), 1, 2, 100.0f});
  Seconds(3.5);
  EXPECT_THAT(hits, AllOf(SizeIs(3), Each(13)));
  const int hp = king->vitals.hp.Value();
  Use(mage, king, 3);
  Seconds(1.5);
  EXPECT_GT(king->vitals.hp.Value(), hp);
  EXPECT_EQ(StacksOf(king, 4), 0);
}

TEST_F(BranchesTest, AGustBlowsBackAndSlowsDown) {
  const int speed = king->GetState(StateType::MoveSpeed);
  const float distance = Distance(mage, king);
  Land(1);
  Use(mage, king, 6);
  Seconds(1);
  EXPECT_NEAR(Distance(mage, king), distance + 1.2f, 0.05f);
  EXPECT_LT(king->GetState(StateType::MoveSpeed), speed);
}

TEST_F(BranchesTest, ADashEndsInFrontOfTheTarget) {
  Land(1);
  Use(knight, king, 7);
  Seconds(1);
  EXPECT_NEAR(Distance(knight, king), knight->GetAttackDistance(), 0.05f);
  EXPECT_THAT(hits, Contains(7));
}

TEST_F(BranchesTest, StonesPileUpUnderBlowsAndHealAtTheFifth) {
  int most = 0;
  int healed = 0;
  // The lambda keeps the hit points it saw last, and each report of a higher value counts as one
  // heal.
  knight->AddStateChangedListener([&, hp = knight->vitals.hp.Value()]() mutable {
    healed += knight->vitals.hp.Value() > hp;
    hp = knight->vitals.hp.Value();
  });
  for (int i = 0; i < 15; ++i) {
    Attack(king, knight);
    // Read after each blow, when a fifth stone has already turned into the heal, so 4 is the most
    // that shows.
    most = std::max(most, StacksOf(knight, 2));
  }
  EXPECT_EQ(most, 4);
  EXPECT_EQ(healed, 1);
}

TEST_F(BranchesTest, APassiveSkillMakesStronger) {
  const int highest = knight->GetState(StateType::MaxHp);
  knight->SetSkills(std::vector<std::shared_ptr<CombatSkillData>>());
  EXPECT_LT(knight->GetState(StateType::MaxHp), highest);
}

TEST_F(BranchesTest, ACryTurnsOneStrikeIntoTwo) {
  Use(knight, king, 5);
  // Scripted only after the cry, because both scripts are meant for the strike and its double.
  Land(2);
  Use(knight, king, 1);
  Seconds(1);
  EXPECT_THAT(hits, AllOf(SizeIs(2), Each(11)));
}

TEST_F(BranchesTest, ARingThrowsASparkAtEveryFourthBlow) {
  for (int i = 0; i < 8; ++i) Attack(mage, king);
  EXPECT_EQ(std::ranges::count(hits, 13), 2);
}

TEST_F(BranchesTest, APetFollowsItsHero) {
  const UnitRef archer = Hold(AddHero(3, 5, 1, {kPet}, {4, 4, 0}));
  Seconds(10);
  // The first pet found is the archer's, for knight and mage wear none.
  const PetModule& pet = *client.runtime.scene.FindFirst<PetModule>();
  EXPECT_LT(Length(pet.GetPosition() - archer->GetPosition()), 1);
}

}  // namespace
}  // namespace game
