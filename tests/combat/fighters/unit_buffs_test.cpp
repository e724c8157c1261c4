/*
 * Checks how a unit's buff list merges, ages, spends stacks and empties, and how attributes,
 * conditions and strengthened skills follow it. The tests hand buffs to the unit with Give, move
 * time on with Steps, then read the buff component or what its listeners were told. The fixture's
 * buff and unit are shared by the tests, which adjust the template before giving it. Time runs at
 * 0.02 s a step, so 13 steps are 0.26 s.
 */
#include "combat/fighters/unit_buffs.h"

#include <gmock/gmock.h>

#include "../unit_test.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum StateType;

class UnitBuffsTest : public UnitTest {
 protected:
  // The lists are per level: level 1 holds three stacks, level 2 only one. The passive gives 10
  // Defence a stack and counts at most three stacks, so it ends at 30 however many are given.
  UnitBuffsTest() {
    buff.index = 4;
    buff.maxStack = {3, 1};
    buff.passiveMaxEffectStack = {3};
    buff.passives = {{Defence, {10}}};
  }
  // at() throws on an empty list, so a buff that has gone fails the test instead of being read
  // astray. It goes through the member unit, so it follows when a test puts another unit there.
  const CombatBuffData& Live() const { return *unit->buffComponent->buffs().at(0); }

  BuffTemplate buff;
  UnitRef unit = MakeMonster();
};

// The percentages of creator and bearer are summed before they scale the time: a debuff lasts 10 *
// (1 + 0.2 - 0.5) = 7 s, a buff 10 * (1 + 0.2 + 0.5) = 17 s. Multiplying them one by one would
// give 6 and 18.
TEST_F(UnitBuffsTest, DurationGrowsAndShrinksByAttributesOfBoth) {
  const UnitRef creator = MakeMonster();
  creator->SetState(ReleaseBuffDuring, 20);
  creator->SetState(ReleaseDeBuffDuring, 20);
  unit->SetState(BuffDuring, 50);
  unit->SetState(DeBuffDecreaseDuring, 50);

  BuffTemplate debuff;
  debuff.index = 5;
  debuff.buffType = BuffType::DeBuff;
  Give(unit, debuff, 1, 1, 10, creator);
  EXPECT_EQ(unit->buffComponent->GetBuffLeftDuration(&debuff), 7);

  creator->SetState(ReleaseBuffDuring, 20);
  unit->SetState(BuffDuring, 50);  // the first buff has put the attributes together anew
  Give(unit, buff, 1, 1, 10, creator);
  EXPECT_EQ(unit->buffComponent->GetBuffLeftDuration(&buff), 17);
}

// A second gift of the same template joins the entry already there. The higher level and the
// longer time win, and the creator becomes the newcomer in each case. Listeners hear of the merge
// only if level or stacks changed: in the last case the time grows from 5 to 8 and still only the
// first gift is told.
TEST_F(UnitBuffsTest, TheSameBuffMerges) {
  struct Gift {
    int level, stack;
    float seconds;
  };
  const struct {
    const char* what;
    Gift first, second;
    int level, stack;
    float seconds;
    int events;
  } kCases[] = {
      {"stacks add up", {1, 1, 5}, {1, 1, 3}, 1, 2, 5, 2},
      {"up to the cap of the newcomer's level", {3, 5, 5}, {1, 1, 9}, 3, 3, 9, 2},
      {"the higher level stays", {1, 1, 5}, {2, 0, 5}, 2, 1, 5, 2},
      {"only renewed", {1, 3, 5}, {1, 1, 8}, 1, 3, 8, 1},
  };
  for (const auto& [what, first, second, level, stack, seconds, events] : kCases) {
    SCOPED_TRACE(what);
    // A new unit for each case, so that the first gift meets an empty list and counts as one
    // event.
    unit = MakeMonster();
    const UnitRef newcomer = MakeMonster();
    int told = 0;
    unit->buffComponent->AddBuffsListener(
        [&](BuffChangeKind, const UnitBuffComponent::BuffList&) { ++told; });
    Give(unit, buff, first.level, first.stack, first.seconds);
    Give(unit, buff, second.level, second.stack, second.seconds, newcomer);
    ASSERT_EQ(unit->buffComponent->buffs().size(), 1u);
    EXPECT_EQ(Live().buffLevel.Value(), level);
    EXPECT_EQ(Live().stack.Value(), stack);
    EXPECT_EQ(Live().buffLeftDuring.Value(), seconds);
    EXPECT_EQ(Live().buffCreator, newcomer);
    EXPECT_EQ(told, events);
  }
}

TEST_F(UnitBuffsTest, RunsOutWithWhatItGave) {
  SkillTemplate weak, strong;
  weak.index = 1;
  strong.index = 2;
  // While the buff lives, looking up weak yields strong; afterwards the lookup gives back weak
  // itself.
  buff.skillStrengthenDetails = {{&weak, &strong}};
  buff.statusConditions = {StatusCondition::MoveLimit};
  std::vector<BuffChangeKind> told;
  unit->buffComponent->AddBuffsListener(
      [&](BuffChangeKind kind, const UnitBuffComponent::BuffList&) { told.push_back(kind); });

  Give(unit, buff, 1, 5, 0.5f);
  EXPECT_EQ(unit->GetState(Defence), 30);  // three stacks count
  EXPECT_TRUE(unit->buffComponent->HasStatusCondition(StatusCondition::MoveLimit));
  EXPECT_EQ(unit->buffComponent->GetStrengthenedSkill(&weak), &strong);

  // After 0.26 of its 0.5 seconds the buff must still be there; after 0.52 it must be gone
  // together with all it lent.
  Steps(13);
  EXPECT_TRUE(unit->buffComponent->HasBuff(&buff));
  Steps(13);
  EXPECT_FALSE(unit->buffComponent->HasBuff(&buff));
  EXPECT_EQ(unit->GetState(Defence), 0);
  EXPECT_FALSE(unit->buffComponent->HasStatusCondition(StatusCondition::MoveLimit));
  EXPECT_EQ(unit->buffComponent->GetStrengthenedSkill(&weak), &weak);
  Steps(30);  // an empty list tells nothing
  using enum BuffChangeKind;
  // After the gift only Updated is told, so the end of a buff comes without a kind of its own.
  EXPECT_THAT(told, ElementsAre(Added, Updated, Updated));
}

// The condition is there before the skill that wards it off, so immunity has to work on buffs
// already carried. It is judged for each condition: MoveLimit is held off while SkillLimit from
// the same buff still holds.
TEST_F(UnitBuffsTest, ImmunityGuardsAgainstConditions) {
  SkillTemplate steadfast;
  steadfast.immuneConditions = {StatusCondition::MoveLimit};
  buff.statusConditions = {StatusCondition::MoveLimit, StatusCondition::SkillLimit};
  Give(unit, buff, 1, 1, 10);
  unit->SetSkills({std::make_shared<CombatSkillData>(CombatSkillData{&steadfast, 1})});
  EXPECT_FALSE(unit->buffComponent->HasStatusCondition(StatusCondition::MoveLimit));
  EXPECT_TRUE(unit->buffComponent->HasStatusCondition(StatusCondition::SkillLimit));
}

// At four stacks the first event fires and costs two; the two left are what the second event asks
// for, and it takes them too, leaving 0. Three stacks set off nothing, although the second event
// names only two.
TEST_F(UnitBuffsTest, StackEventsSpendStacksOneAfterTheOther) {
  BuffTemplate first, second;
  first.index = 10;
  second.index = 11;
  // The info keeps a pointer to the template, so it must be given one that outlives the gift, not
  // a temporary.
  const auto gives = [](const BuffTemplate& given) {
    BuffInfo info;
    info.effectChance = {100.0f};
    info.buffTemplate = &given;
    info.level = info.stack = {1};
    info.during = {10.0f};
    return std::vector{info};
  };
  // The fixture's cap of three would keep the fourth stack, and with it the first event, out of
  // reach.
  buff.maxStack = {4};
  buff.buffStackEventDetails.resize(2);
  buff.buffStackEventDetails[0] = {
      .triggerStack = 4, .triggerCostStack = 2, .buffInfos = gives(first)};
  buff.buffStackEventDetails[1] = {
      .triggerStack = 2, .triggerCostStack = 2, .buffInfos = gives(second)};

  Give(unit, buff, 1, 3, 10);
  EXPECT_EQ(unit->buffComponent->buffs().size(), 1u);
  Give(unit, buff, 1, 1, 10);
  EXPECT_TRUE(unit->buffComponent->HasBuff(&first));
  EXPECT_TRUE(unit->buffComponent->HasBuff(&second));
  // The spent buff is still listed, and in first place because it was given first, so Live() finds
  // it.
  EXPECT_EQ(Live().stack.Value(), 0);
  Steps(13);  // a buff without stacks goes at the next count
  EXPECT_FALSE(unit->buffComponent->HasBuff(&buff));
}

TEST_F(UnitBuffsTest, ReleaseClearsThemAll) {
  std::vector<std::size_t> told;
  Give(unit, buff, 1, 1, 10);
  // Added after the gift, so that Clear is the only kind it may hear. The size of 0 shows that the
  // list is emptied before the listeners are called, and the steps after the release must tell
  // nothing more.
  unit->buffComponent->AddBuffsListener(
      [&](BuffChangeKind kind, const UnitBuffComponent::BuffList& buffs) {
        EXPECT_EQ(kind, BuffChangeKind::Clear);
        told.push_back(buffs.size());
      });
  unit->Release();
  Steps(20);
  EXPECT_THAT(told, ElementsAre(0));
}

}  // namespace
}  // namespace game
