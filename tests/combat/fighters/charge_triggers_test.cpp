/*
 * Checks how events charge skills and buffs, when a full charge fires and what the fired entries
 * do. AddCharge collects charge by type and fires the details whose trigger type matches the
 * event, if the cost can be paid; Trigger carries out a set of entries directly under the rules
 * for skills, equipment or buffs. Nearly every effect is made visible by stacks of one buff,
 * `mark`, which Marks counts. Random draws are scripted where a chance matters.
 */
#include "combat/fighters/charge_triggers.h"

#include <gmock/gmock.h>

#include "../unit_test.h"

namespace game {
namespace {

using testing::ElementsAre;

class ChargeTriggersTest : public UnitTest {
 protected:
  ChargeTriggersTest() {
    // The high limit keeps the stack an honest counter: no test here comes near 1000.
    mark.index = 50;
    mark.maxStack = {1000};
  }

  // One entry that always happens and can be counted: one more stack of `mark`.
  BuffInfo Mark(EffectTargetType target = EffectTargetType::Own) const {
    BuffInfo info;
    info.effectChance = {100.0f};
    info.targetType = target;
    info.buffTemplate = &mark;
    info.level = info.stack = {1};
    info.during = {100.0f};
    return info;
  }
  int Marks(const UnitRef& marked) const {
    for (const auto& buff : marked->buffComponent->buffs()) {
      if (buff->buffTemplate == &mark) return buff->stack.Value();
    }
    return 0;
  }

  BuffTemplate mark;
  UnitRef unit = MakeMonster();
  UnitRef other = MakeMonster();
};

TEST_F(ChargeTriggersTest, OfSkillsAndEquipmentStopAtTheMaximum) {
  using enum ChargeType;
  // Each event adds `each` times the amount, up to `most`, and then fires if its type is the
  // trigger and the charge covers the cost. With 5, 12 and 10 the charge goes 5, then 10 which is
  // spent at once, then 5. Rows that fire on Time merely collect. The product 3 x 2'000'000'000
  // does not fit an int, so it must be capped without overflowing. At level 0 gain and cost are
  // both 0, and an empty charge fires.
  const struct {
    const char* what;
    ChargeType fires;
    GrowIntValue each, most, cost;
    int level;
    std::vector<int> amounts;
    std::vector<int> charges;
    bool fired;
  } kCases[] = {
      {"capped", Time, {3}, {10}, {10}, 1, {1, 1, 1, 1, 1}, {3, 6, 9, 10, 10}, false},
      {"charges, then fires", Kill, {5}, {12}, {10}, 1, {1, 1, 1}, {5, 0, 5}, true},
      {"by the amount", Time, {1}, {50}, {10}, 1, {80}, {50}, false},
      {"an amount beyond all bounds", Time, {3}, {50}, {10}, 1, {2'000'000'000}, {50}, false},
      {"never enough", Kill, {5}, {9}, {10}, 1, {1, 1, 1}, {5, 9, 9}, false},
      {"at level 0 nothing costs anything", Kill, {5}, {9}, {10}, 0, {1, 1}, {0, 0}, true},
  };
  for (const auto& [what, fires, each, most, cost, level, amounts, charges, fired] : kCases) {
    SCOPED_TRACE(what);
    SkillTemplate skill;
    skill.chargeDetails.push_back({.chargeType = Kill,
                                   .triggerType = fires,
                                   .perCharge = each,
                                   .maxCharge = most,
                                   .costCharge = cost,
                                   .buffInfos = {Mark()}});
    // A new unit for each row, or a mark from an earlier row would pass for one of this row.
    unit = MakeMonster();
    ChargeTriggers triggers(kSkillTriggers);
    triggers.Add(skill, level);
    std::vector<int> reached;
    for (const int amount : amounts) {
      triggers.AddCharge(*unit, other, Kill, amount);
      reached.push_back(triggers.states()[0].currentValue.Value());
    }
    EXPECT_EQ(reached, charges);
    EXPECT_EQ(unit->buffComponent->HasBuff(&mark), fired);
  }
}

TEST_F(ChargeTriggersTest, OfBuffsKeepTheRestOnlyUpToTheMaximum) {
  BuffTemplate fury;
  fury.index = 1;
  fury.maxStack = {9};
  fury.triggerCostStack = 1;
  // 3, 6, 9, 12: a fourth event may go past the maximum, but only 10 of it count.
  fury.chargeDetails.push_back({.chargeType = ChargeType::Block,
                                .triggerType = ChargeType::Kill,
                                .perCharge = {3},
                                .maxCharge = {10},
                                .costCharge = {5},
                                .buffInfos = {Mark()}});
  Give(unit, fury, 1, 2, 100);
  // The four events leave 10 that count, enough for two costs of 5. The first two Kill events
  // therefore bring a mark each and the third brings none. Each firing also spends one of the two
  // stacks, which ends the buff long before its 100 seconds.
  for (int i = 0; i < 4; ++i) unit->AddCharge(other, ChargeType::Block, 1);
  std::vector<int> marks;
  for (int i = 0; i < 3; ++i) {
    unit->AddCharge(other, ChargeType::Kill, 1);
    marks.push_back(Marks(unit));
  }
  EXPECT_THAT(marks, ElementsAre(1, 2, 2));

  Steps(13);  // both stacks are spent
  EXPECT_FALSE(unit->buffComponent->HasBuff(&fury));
}

TEST_F(ChargeTriggersTest, TimeChargesBuffsTenTimesASecond) {
  BuffTemplate pulse;
  pulse.index = 1;
  pulse.chargeDetails.push_back({.chargeType = ChargeType::Time,
                                 .triggerType = ChargeType::Time,
                                 .perCharge = {10},
                                 .maxCharge = {5},
                                 .costCharge = {5},
                                 .buffInfos = {Mark()}});
  Give(unit, pulse, 1, 1, 100);
  // 101 steps are just over two seconds, which makes 20 ticks. A tick brings a tenth of perCharge,
  // 10 / 10 = 1, so the cost of 5 is reached every fifth tick and 20 / 5 = 4 marks appear.
  Steps(101);
  EXPECT_EQ(Marks(unit), 4);
}

TEST_F(ChargeTriggersTest, EntriesChooseTheirUnits) {
  using enum EffectTargetType;
  const UnitRef target = MakeMonster();
  const UnitRef creator = MakeMonster();
  const struct {
    EffectTargetType user, target;
    const UnitRef& marked;  // none: nobody
  } kCases[] = {
      {Own, Own, unit},       {Own, TriggerCombat, other}, {Creator, Creator, creator},
      {None, Own, nullptr},   {Own, None, nullptr},        {Target, Own, nullptr},
      {Own, Target, nullptr},
  };
  for (const auto& [user, to, marked] : kCases) {
    const UnitRef all[] = {unit, other, creator};
    std::vector<int> before;
    for (const UnitRef& each : all) before.push_back(Marks(each));
    std::vector<BuffInfo> infos = {Mark(to)};
    // User and target must both lead to a unit. If either is None or Target, which means nobody
    // for these rules, the entry is dropped.
    infos[0].skillUserType = user;
    TriggerEffects effects(kBuffTriggers, *unit, other, creator);
    effects.level = 1;
    effects.buffs = infos;
    Trigger(effects);
    // The increase is compared, so marks from earlier rows do no harm: 1 for the chosen unit and 0
    // for the others.
    for (std::size_t i = 0; i < std::size(all); ++i) {
      EXPECT_EQ(Marks(all[i]) - before[i], all[i] == marked) << i;
    }
  }
}

TEST_F(ChargeTriggersTest, OnlySkillsAskForABuffOnTheirUnits) {
  BuffTemplate wanted;
  wanted.index = 2;
  std::vector<BuffInfo> infos = {Mark()};
  infos[0].targetType = EffectTargetType::TriggerCombat;
  infos[0].targetBuffTemplate = &wanted;
  infos[0].specialCheckTarget = SpecialCheckTargetType::Target;
  const auto run = [&](const TriggerRules& rules) {
    TriggerEffects effects(rules, *unit, other, nullptr);
    effects.level = 1;
    effects.buffs = infos;
    Trigger(effects);
    return Marks(other);
  };
  // The entry asks for `wanted` on its target. Skills obey and give nothing, equipment ignores the
  // condition and gives the first mark, and once the buff is there the skill adds the second. The
  // results are running totals.
  EXPECT_EQ(run(kSkillTriggers), 0);
  EXPECT_EQ(run(kEquipmentTriggers), 1);
  Give(other, wanted, 1, 1, 10);
  EXPECT_EQ(run(kSkillTriggers), 2);
}

TEST_F(ChargeTriggersTest, DrawsOnceForEachEntryAndNothingBesideGroups) {
  BuffInfo half = Mark();
  half.effectChance = {50.0f};
  const std::vector<BuffInfo> infos = {half, half};
  TriggerEffects effects(kBuffTriggers, *unit, other, nullptr);
  effects.level = 1;
  effects.buffs = infos;
  // One draw for each of the two entries: a draw must lie below the chance, so 50 fails against 50
  // percent and 49 succeeds.
  runtime.random.ScriptWhole({50, 49});
  Trigger(effects);
  EXPECT_EQ(Marks(unit), 1);

  const std::vector<RemoveBuffInfo> removals = {{.buffTemplate = &mark, .effectChance = 0.5f}};
  const std::vector<EffectGroupDetail> groups(1);
  effects.removals = removals;
  effects.groups = groups;
  // A group is present, so the removals and buffs next to it are passed over. A draw of 0.2 would
  // have been low enough to remove the mark, which nevertheless stays. Later, without groups, 0.5
  // fails against the chance of 0.5 and 0.4 succeeds.
  runtime.random.ScriptBetween({0.2f});
  Trigger(effects);
  effects.groups = {};
  effects.buffs = {};
  runtime.random.ScriptBetween({0.5f});
  Trigger(effects);
  EXPECT_GT(unit->buffComponent->GetBuffLeftDuration(&mark), 0);
  EXPECT_EQ(Marks(unit), 1);
  runtime.random.ScriptBetween({0.4f});
  Trigger(effects);
  EXPECT_EQ(unit->buffComponent->GetBuffLeftDuration(&mark), 0);
}

TEST_F(ChargeTriggersTest, ALoopGoesOnInTheNextStep) {
  // Reaches two stacks, spends one and gives itself the next.
  BuffTemplate loop;
  loop.index = 3;
  loop.maxStack = {2};
  BuffInfo again = Mark();
  again.buffTemplate = &loop;
  loop.buffStackEventDetails.push_back(
      {.triggerStack = 2, .triggerCostStack = 1, .buffInfos = {again, Mark()}});
  Give(unit, loop, 1, 2, 100);
  // The chain would never end by itself. It is cut after 32 rounds, with one mark in each, and
  // taken up again in the next step for another 32.
  EXPECT_EQ(Marks(unit), 32);
  Steps(1);
  EXPECT_EQ(Marks(unit), 64);

  unit->Release();
  Steps(2);  // ends with its unit
  EXPECT_EQ(Marks(unit), 0);
}

TEST_F(ChargeTriggersTest, ALoopThatDoublesDoesOnlySoMuchInAStep) {
  BuffTemplate loop;
  loop.index = 3;
  loop.maxStack = {2};
  BuffInfo again = Mark();
  again.buffTemplate = &loop;
  loop.buffStackEventDetails.push_back(
      {.triggerStack = 2, .triggerCostStack = 1, .buffInfos = {Mark(), again, again}});
  Give(unit, loop, 1, 2, 100);
  // Every round starts two more, so a limit on depth alone would not help: 32 doublings are over
  // four billion. The number of entries in a step is bounded too, which stops the marks at 256 a
  // step.
  EXPECT_EQ(Marks(unit), 256);
  Steps(1);
  EXPECT_EQ(Marks(unit), 512);
}

TEST_F(ChargeTriggersTest, CastsSkills) {
  SkillTemplate curse;
  curse.skillTargetDetail.targetInfluenceType = TargetInfluenceType::Enemy;
  curse.targetSkillBuffDetails.push_back(
      {.buffTemplate = &mark, .buffLevel = {1}, .stack = {1}, .buffRate = {100}, .during = {10}});
  SkillInfo info;
  info.effectChance = {100};
  info.targetType = EffectTargetType::TriggerCombat;
  info.skillTemplate = &curse;
  info.level = {1};
  SkillTemplate carrier;
  carrier.chargeDetails.push_back({.chargeType = ChargeType::DamageTake,
                                   .triggerType = ChargeType::DamageTake,
                                   .perCharge = {1},
                                   .maxCharge = {10},
                                   .costCharge = {10},
                                   .skillInfos = {info}});
  unit->SetSkills({std::make_shared<CombatSkillData>(CombatSkillData{&carrier, 1})});
  // Nine points stay below the cost of 10, so nothing is cast; the tenth pays for it, and the
  // curse puts its mark on the unit that caused the event.
  unit->AddCharge(other, ChargeType::DamageTake, 9);
  EXPECT_EQ(Marks(other), 0);
  unit->AddCharge(other, ChargeType::DamageTake, 1);
  EXPECT_EQ(Marks(other), 1);

  // A group picks one of its places, and some may be empty.
  std::vector<EffectGroupDetail> groups(1);
  // The group has two places but just one skill. Draw 1 picks the empty place and nothing happens,
  // draw 0 picks the skill. The chance of a group is a fraction, 1.0 for certain, while the one in
  // the SkillInfo is in percent.
  groups[0] = {.effectGroup = {.effectChance = 1.0f}, .effectCount = 2, .skillInfos = {info}};
  TriggerEffects effects(kSkillTriggers, *unit, other, nullptr);
  effects.level = 1;
  effects.groups = groups;
  runtime.random.ScriptWhole({1});
  Trigger(effects);
  EXPECT_EQ(Marks(other), 1);
  runtime.random.ScriptWhole({0});
  Trigger(effects);
  EXPECT_EQ(Marks(other), 2);
}

}  // namespace
}  // namespace game
