/*
 * Checks which units a skill affects, when it does so and how its passives are written out. The
 * skill under test deals no damage: it puts a mark buff on every unit reached and a count buff on
 * its user, so stacks show who was reached and how often. Use resolves the skill directly, whereas
 * CastSkill first pays the cost, starts the cooldown and waits for the clip's events. Units stand
 * in a row along x, which makes distances easy to read.
 */
#include "combat/skills/skill_execution.h"

#include <gmock/gmock.h>

#include <vector>

#include "../../engine/data/scratch_folder.h"
#include "../fight_test.h"
#include "core/text/language.h"
#include "engine/data/files.h"

namespace game {
namespace {

using enum CombatTag;

// A skill that leaves a buff on everyone it reaches, and one stack of another on its user for each.
class SkillExecutionTest : public FightTest {
 protected:
  // The buff details point at mark and count, so both must be fields that live as long as the
  // skill, and be filled in before use.
  SkillExecutionTest() {
    mark = Kind(1);
    count = Kind(2);
    skill.index = 7;
    skill.targetSkillBuffDetails = {Give(mark)};
    skill.ownerSkillBuffDetails = {Give(count)};
  }
  static BuffTemplate Kind(int index) {
    BuffTemplate kind;
    kind.index = index;
    // High enough for stacks to add up over all rows of a table without reaching a limit that
    // would hide a use.
    kind.maxStack = {1000};
    return kind;
  }
  static SkillBuffDetail Give(const BuffTemplate& buff) {
    return {
        .buffTemplate = &buff, .buffLevel = {1}, .stack = {1}, .buffRate = {100}, .during = {100}};
  }
  static int StacksOf(const BuffTemplate& kind, const UnitRef& unit) {
    for (const auto& buff : unit->buffComponent->buffs()) {
      // Compares addresses, so a copy of the template would not be recognised even with the same
      // index.
      if (buff->buffTemplate == &kind) return buff->stack.Value();
    }
    return 0;
  }
  // Resolves at level 1 with no cast around it, so neither cost nor cooldown stands in the way of
  // repeated uses.
  void Use() { manager.ResolveSkillOnTarget(user, {}, aimedAt, {&skill, 1}, true, 1); }

  BuffTemplate mark;
  BuffTemplate count;
  SkillTemplate skill;
  SkillExecutionManager& manager = SkillExecutionManager::GetInstance();
  const UnitRef user = Add(PlayerHero);
  const UnitRef pet = Add(PlayerBattlePet, {1, 0});
  // Placed farthest first, so that the order of adding differs from the order of distance and a
  // test can tell which one counts.
  const UnitRef mobs[3] = {Add(Mob, {4, 0}), Add(Mob, {3, 0}), Add(Mob, {2, 0})};
  const UnitRef aimedAt = mobs[2];
};

TEST_F(SkillExecutionTest, ReachesWhomItsKindAndAreaSay) {
  using enum TargetInfluenceType;
  // Distances run from mobs[2] at x = 2. An area of 1.5 takes in mobs[1] at 3 but not mobs[0] at
  // 4. With area 0 and kind Friendly the unit aimed at is reached though it is an enemy. With area
  // 3 and a limit of 2, units 2 and 3 are taken and the one aimed at is left out, so the limit
  // follows the order of adding, not nearness.
  const struct {
    TargetInfluenceType kind;
    float area;  // around the unit aimed at
    int most;
    std::vector<int> reached;  // the user, the pet, then the monsters
  } kCases[] = {
      {Own, 0, 9, {0}},         {Enemy, 0, 9, {4}},          {Friendly, 0, 9, {4}},
      {Own, 3, 9, {0}},         {Enemy, 1.5f, 9, {3, 4}},    {Enemy, 3, 2, {2, 3}},
      {Friendly, 3, 9, {0, 1}}, {FriendlyNoSelf, 3, 9, {1}}, {Enemy, 3, 0, {}},
  };
  const std::vector<UnitRef> all = {user, pet, mobs[0], mobs[1], mobs[2]};
  std::vector<int> stacks(all.size());
  int uses = 0;
  for (const auto& [kind, area, most, reached] : kCases) {
    skill.skillTargetDetail.targetInfluenceType = kind;
    skill.skillTargetDetail.influenceArea = {area};
    skill.skillTargetDetail.influenceNumber = {most};
    Use();
    // Stacks are never cleared between rows, so the expectations add up as well. By the end the
    // user should carry 11 stacks of count, one for each unit reached.
    for (const int unit : reached) ++stacks[static_cast<std::size_t>(unit)];
    uses += static_cast<int>(reached.size());
    for (std::size_t i = 0; i < all.size(); ++i) {
      EXPECT_EQ(StacksOf(mark, all[i]), stacks[i])
          << i << ' ' << static_cast<int>(kind) << ' ' << area;
    }
    EXPECT_EQ(StacksOf(count, user), uses) << static_cast<int>(kind) << ' ' << area;
  }
}

TEST_F(SkillExecutionTest, IsAnotherOneWhereASpecialBuffIs) {
  const BuffTemplate special = Kind(3);
  const BuffTemplate other = Kind(4);
  SkillTemplate substitute;
  substitute.targetSkillBuffDetails = {Give(other)};
  skill.specialSkillEffectDetails = {{.specialCheckTarget = SpecialCheckTargetType::Target,
                                      .targetBuffTemplate = &special,
                                      .skillTemplate = &substitute}};
  skill.skillTargetDetail = {.targetInfluenceType = TargetInfluenceType::Enemy,
                             .influenceArea = {9.0f},
                             .influenceNumber = {9}};
  // The fixture's own Give hides the inherited one, hence the qualified name.
  UnitTest::Give(mobs[0], special, 1, 1, 100);
  Use();
  // The substitution is decided for each unit reached, not once for the unit aimed at: mobs[0]
  // gets the substitute's buff instead of the mark, while mobs[1] gets the ordinary one.
  EXPECT_EQ(StacksOf(other, mobs[0]), 1);
  EXPECT_EQ(StacksOf(mark, mobs[0]), 0);
  EXPECT_EQ(StacksOf(other, mobs[1]), 0);
  EXPECT_EQ(StacksOf(mark, mobs[1]), 1);
}

TEST_F(SkillExecutionTest, TakesEffectAtEachHitMomentOfItsClip) {
  skill.gfxDetail.animationIndex = 1;
  skill.costList = {{SkillCostType::MP, {900}}};
  skill.coolTime = {3.0f};
  skill.skillTargetDetail.targetInfluenceType = TargetInfluenceType::Enemy;
  const auto held = std::make_shared<CombatSkillData>(CombatSkillData{&skill, 1});
  manager.CastSkill(user, aimedAt, held, true);
  EXPECT_EQ(user->vitals.mp.Value(), 100);
  EXPECT_EQ(held->skillCoolDownCounter.Value(), 3);
  EXPECT_EQ(user->actionState, ActionState::UsingSkill);
  // Cost and cooldown are taken when the cast starts, but the effect waits for the clip's first
  // attack event.
  EXPECT_EQ(StacksOf(mark, aimedAt), 0);

  AnimationEvent& clip = *user->combatModule->object().FindBelow<AnimationEvent>();
  // Two attack events mean two full effects, hence two marks. The user stays busy until the clip
  // is over.
  clip.OnAttackEvent(0);
  clip.OnAttackEvent(0);
  clip.OnAnimationOver(0);
  EXPECT_EQ(StacksOf(mark, aimedAt), 2);
  EXPECT_EQ(user->actionState, ActionState::Idle);

  // With the cooldown cleared, the cost alone can refuse the second cast: 100 MP are left and 900
  // are needed. A refused cast must neither start the cooldown nor leave Idle.
  held->skillCoolDownCounter = 0.0f;
  manager.CastSkill(user, aimedAt, held, true);
  EXPECT_EQ(held->skillCoolDownCounter.Value(), 0);
  EXPECT_EQ(user->actionState, ActionState::Idle);
}

TEST_F(SkillExecutionTest, WritesItsPassives) {
  engine::ScratchFolder folder;
  // Threat is left out on purpose of the expected names: its passive is written as a bare value,
  // with no name and no space before it.
  folder.Write("data/enum_names.json",
               R"({"stateType": [["Strength", "力量"], ["Critical", "暴击"]]})");
  const engine::Files files(folder.Path(""));
  LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
  skill.passives = {{StateType::Threat, {-2}},
                    {StateType::Strength, {5, 1, 0}},
                    {StateType::Critical, {3, 1, 10}}};
  // Two strings, each joined from three adjacent literals. At level 4 Strength is 5 + 3 * 1 = 8
  // and Critical is 3 + 3 * 1 + 10 = 16. Gains get a plus sign, zero gets none, and Critical is
  // shown as a percentage.
  const char* const kLevels[] = {
      "<b><size=42><color=#14CC14>0</color></size></b>,"
      "力量 <b><size=42><color=#14CC14>0</color></size></b>,"
      "暴击 <b><size=42><color=#14CC14>0%</color></size></b>",
      "<b><size=42><color=#14CC14>-2</color></size></b>,"
      "力量 <b><size=42><color=#14CC14>+8</color></size></b>,"
      "暴击 <b><size=42><color=#14CC14>+16%</color></size></b>"};
  EXPECT_EQ(manager.BuildPassivesText(skill, 0), kLevels[0]);
  EXPECT_EQ(manager.BuildPassivesText(skill, 4), kLevels[1]);
  EXPECT_EQ(manager.BuildPassivesText({}, 1), "");
}

}  // namespace
}  // namespace game
