/*
 * Checks how hits and restores act on two units, a hero and a monster standing one apart. Rolled
 * attacks go through ResolveNormalAttack with scripted random draws, while the other tests hand
 * ready-made HitData to ApplyHits or amounts to ApplyRestore and read the outcome from vitals,
 * buffs, positions and played clips. The first hit lands during the call, but later ones, holds
 * and repeated sounds depend on time, which passes when a test calls Steps. Table rows share the
 * fixture's units, so a loop must put back whatever its rows change.
 */
#include <gmock/gmock.h>

#include <set>
#include <string>
#include <vector>

#include "../fight_test.h"
#include "combat/skills/damage_apply.h"
#include "core/data/skill_template.h"
#include "core/sound/sound_effects.h"

namespace game {
namespace {

using enum CombatTag;
using enum StateType;

// The members are public because the tables hold lambdas taking a HitsTest&. A TEST_F body belongs
// to a derived class, and C++ refuses it protected members reached through a reference to the
// base.
class HitsTest : public FightTest {
 public:
  // Counts from full health of 1000, so it reads right for a unit that started there, not for one
  // whose hp a test has set lower.
  static int Lost(const UnitRef& unit) { return 1000 - unit->vitals.hp.Value(); }

  DamageApplyManager& manager = DamageApplyManager::GetInstance();
  const UnitRef hero = Add(PlayerHero);
  const UnitRef mob = Add(Mob, {1, 0});
};

TEST_F(HitsTest, NormalAttack) {
  using Test = HitsTest;
  const struct {
    const char* what;
    void (*change)(Test&);
    float block;  // the draws: below 0.5 a block succeeds, below 2 a critical
    int critical;
    int damage;
    int cp;  // 1 for a normal hit, 2 for a critical one
  } kCases[] = {
      {"plain", [](Test&) {}, 0.5f, 2, 16, 1},
      {"critical", [](Test&) {}, 0.5f, 1, 34, 2},
      {"blocked", [](Test&) {}, 0.49f, 2, 2, 0},
      {"blocked critical", [](Test&) {}, 0.49f, 1, 7, 0},
      {"penetrating",
       [](Test& t) {
         Set(t.hero, {{Penetrate, 50}});
       },
       0.5f, 4, 48, 1},
      {"reduced",
       [](Test& t) {
         Set(t.mob, {{DamageReducePercent, 50}});
       },
       0.5f, 2, 7, 1},
      {"increased",
       [](Test& t) {
         Set(t.hero, {{DamageIncrease, 100}});
       },
       0.5f, 2, 34, 1},
      {"a higher level", [](Test& t) { t.mob->setup.level = 15; }, 0.7f, 2, 11, 1},
      {"never below 1",
       [](Test& t) {
         Set(t.mob, {{DamageReduce, 600}});
       },
       0.5f, 2, 1, 1},
  };
  // The expected damages fit a blow worth 18 after defence, with the flat part, 4 - 6 = -2, added
  // last. Plain gives 18 - 2 = 16, critical 36 - 2 = 34, halved 9 - 2 = 7. A block leaves a
  // quarter: 4.5 - 2 = 2.5, cut to 2, or 36 / 4 - 2 = 7 for a critical. Changing either flat value
  // shifts nearly the whole table.
  Set(hero, {{MeleeMinAttack, 10}, {MeleeMaxAttack, 40}, {Critical, 4}, {Damage, 4}});
  Set(mob, {{Defence, 24}, {DamageReduce, 6}, {Block, 50}, {BlockStrength, 2}});
  const StateArray heroes = hero->states;
  const StateArray mobs = mob->states;
  for (const auto& [what, change, block, critical, damage, cp] : kCases) {
    // A row may alter states or level, and each blow changes hp and cp, so all of them go back
    // before the next change is applied.
    hero->states = heroes;
    mob->states = mobs;
    mob->setup.level = 10;
    mob->ResetVitals();
    hero->ResetVitals();
    change(*this);
    // The order of the draws matters: first whether the blow lands, then the block, then the
    // attack value between 10 and 40.
    runtime.random.ScriptBetween({0.5f, block, 30});
    runtime.random.ScriptWhole({critical});
    manager.ResolveNormalAttack(hero, mob);
    EXPECT_EQ(Lost(mob), damage) << what;
    EXPECT_EQ(hero->vitals.cp.Value(), cp) << what;
  }

  // One draw is enough, since a miss ends the roll before block and attack value. The mob still
  // has the last row's DamageReduce of 600, under which a landed blow costs 1, so a loss of 0
  // can't be a heavily reduced hit.
  runtime.random.ScriptBetween({0.95f});
  mob->ResetVitals();
  manager.ResolveNormalAttack(hero, mob);
  EXPECT_EQ(Lost(mob), 0);
}

TEST_F(HitsTest, TakeEffectOneAfterTheOther) {
  const HitData hit = {.damage = 400, .damageTriggerType = DamageTriggerType::SkillAttack};
  const HitData hits[] = {hit, hit, hit, hit};
  manager.ApplyHits(hero, mob, hits, nullptr);
  EXPECT_EQ(Lost(mob), 400);
  // The second hit is due on the fourth step, so three steps must change nothing. This pins the
  // gap between hits from both sides.
  Steps(3);
  EXPECT_EQ(Lost(mob), 400);
  Steps(1);
  EXPECT_EQ(Lost(mob), 800);
  // The third hit asks for 400 but finds 200 hp left, so the loss stops at 1000 rather than 1200.
  Steps(20);
  EXPECT_EQ(Lost(mob), 1000);
  EXPECT_EQ(hero->vitals.cp.Value(), 3);  // the last one met nobody
}

TEST_F(HitsTest, ThornsPayBackAttacksAndNothingElse) {
  Set(hero, {{Thorns, 30}});
  Set(mob, {{Thorns, 25}});
  const auto strike = [&](DamageType type, DamageTriggerType trigger) {
    const HitData hit = {0, type, 10, trigger};
    manager.ApplyHits(hero, mob, {&hit, 1}, nullptr);
  };
  // The hero pays the mob's 25. The mob loses 10 and not 40, so damage paid back does not set off
  // the hero's own thorns of 30.
  strike(DamageType::Normal, DamageTriggerType::NormalAttack);
  EXPECT_EQ(Lost(hero), 25);
  EXPECT_EQ(Lost(mob), 10);
  // A missed attack is paid back too, taking the hero from 25 to 50, while the NoTrigger hit below
  // adds nothing although its damage type is Normal.
  strike(DamageType::Miss, DamageTriggerType::Miss);
  EXPECT_EQ(Lost(hero), 50);
  strike(DamageType::Normal, DamageTriggerType::NoTrigger);
  EXPECT_EQ(Lost(hero), 50);
}

TEST_F(HitsTest, HoldAllButTheirOwnHeroInPlace) {
  const HitData hits[] = {{0, DamageType::Critical, 10, DamageTriggerType::NormalAttack},
                          {0, DamageType::Blocked, 1, DamageTriggerType::NormalAttack}};
  const struct {
    UnitRef user;
    UnitRef target;
    float held;
  } kCases[] = {{hero, mob, 1}, {mob, hero, 3}};
  for (const auto& [user, target, held] : kCases) {
    MovementModule& movement = *target->combatModule->GetMovementModule();
    movement.SetPosition(1, 0, 0);
    // The hits are applied one call at a time, so both take effect at once and the weaker blocked
    // hit comes while the critical one's hold is running.
    for (const HitData& hit : hits) manager.ApplyHits(user, target, {&hit, 1}, nullptr);
    const auto walkOn = [&] {
      movement.MovePosition(3, 0, 0, false);
      Steps(1);
      return target->GetPosition().x;
    };
    // A struck mob stays at 1 for nine attempts and walks to 3 after three further steps. The hero
    // reaches 3 on the first attempt, as hits don't hold it.
    for (int step = 0; step < 9; ++step) EXPECT_FLOAT_EQ(walkOn(), held);
    Steps(3);
    EXPECT_FLOAT_EQ(walkOn(), 3);
  }
}

TEST_F(HitsTest, TellBothUnitsWhatBecameOfThem) {
  using enum ChargeType;
  using Heard = std::set<ChargeType>;
  // A skill that answers each event with a buff of its own.
  std::vector<BuffTemplate> marks(Members(ChargeType()).size());
  SkillTemplate listening;
  // The loop index serves as both the ChargeType and the buff's index, which is how heardBy turns
  // a buff back into the event behind it. The skill keeps addresses into marks, so marks must not
  // grow after this.
  for (std::size_t i = 0; i < marks.size(); ++i) {
    marks[i].index = static_cast<int>(i);
    BuffInfo mark;
    mark.effectChance = {100.0f};
    mark.targetType = EffectTargetType::Own;
    mark.buffTemplate = &marks[i];
    mark.level = mark.stack = {1};
    mark.during = {100.0f};
    listening.chargeDetails.push_back({.chargeType = ChargeType(i),
                                       .triggerType = ChargeType(i),
                                       .perCharge = {1},
                                       .maxCharge = {1},
                                       .costCharge = {1},
                                       .buffInfos = {mark}});
  }
  const auto listener = [&](CombatTag tag) {
    const UnitRef unit = Add(tag);
    unit->SetSkills({std::make_shared<CombatSkillData>(CombatSkillData{&listening, 1})});
    return unit;
  };
  const auto heardBy = [](const UnitRef& unit) {
    Heard heard;
    for (const auto& buff : unit->buffComponent->buffs()) {
      heard.insert(ChargeType(buff->buffTemplate->index.Value()));
    }
    return heard;
  };

  const struct {
    HitData hit;
    Heard user;
    Heard target;
  } kCases[] = {
      {{0, DamageType::Normal, 5, DamageTriggerType::NormalAttack},
       {AttackHitCount, NormalAttackHitCount, DamageMake},
       {UnderAttackHitCount, UnderNormalAttackHitCount, DamageTake}},
      {{0, DamageType::Critical, 5, DamageTriggerType::SkillAttack},
       {ChargeType::Critical, AttackHitCount, SkillHitCount, DamageMake},
       {UnderCritical, UnderAttackHitCount, UnderSkillHitCount, DamageTake}},
      {{0, DamageType::Blocked, 5, DamageTriggerType::SkillAttack},
       {HitBlock, AttackHitCount, SkillHitCount, DamageMake},
       {ChargeType::Block, UnderAttackHitCount, UnderSkillHitCount, DamageTake}},
      {{0, DamageType::Miss, 0, DamageTriggerType::Miss}, {HitDoge}, {Doge}},
      {{0, DamageType::Normal, 5, DamageTriggerType::NoTrigger}, {}, {}},
  };
  for (const auto& [hit, user, target] : kCases) {
    // Each row needs fresh listeners, because buffs from an earlier row would still be on the
    // units and be counted as heard.
    const UnitRef attacker = listener(PlayerHero);
    const UnitRef attacked = listener(Mob);
    attacked->vitals.hp = 100;
    manager.ApplyHits(attacker, attacked, {&hit, 1}, nullptr);
    EXPECT_EQ(heardBy(attacker), user) << static_cast<int>(hit.damageType);
    EXPECT_EQ(heardBy(attacked), target) << static_cast<int>(hit.damageType);
  }
}

TEST_F(HitsTest, SoundAsTheirSkillOrTheirKindSays) {
  Steps(1);  // which sets the volume by the settings
  AudioManager& audio = AudioManager::GetInstance();
  // Has to follow the step above, which would otherwise overwrite this volume.
  audio.SetAudioValue(1);
  audio.Fields([](std::string_view, auto& clips) {
    clips = {{"normal"}, {"critical"}, {"blocked"}, {"missed"}};
  });
  const GFXDetail gfx = {.hitVoice = {"fire"}};
  const struct {
    DamageType type;
    const GFXDetail* gfx;
    std::vector<std::string> heard;
  } kCases[] = {
      {DamageType::Normal, nullptr, {"normal"}},
      {DamageType::Normal, &gfx, {"fire", "normal"}},
      {DamageType::Critical, &gfx, {"fire", "critical"}},  // it has no other voice for them
      {DamageType::Blocked, &gfx, {"blocked"}},
      {DamageType::Miss, &gfx, {"missed"}},
  };
  for (const auto& [type, shown, heard] : kCases) {
    // The first two rows both expect "normal", so without the pause the second would be swallowed.
    // Clearing comes after the steps, leaving just this hit's clips in the list.
    Steps(10);  // the same sound is not heard twice at once
    sound.plays.clear();
    const HitData hit = {.damageType = type};
    manager.ApplyHits(hero, mob, {&hit, 1}, shown);
    std::vector<std::string> clips;
    for (const auto& play : sound.plays) clips.push_back(play.clip);
    EXPECT_EQ(clips, heard);
  }
}

TEST_F(HitsTest, RestoresComeAtOnce) {
  hero->vitals = {.hp = 400, .mp = 100};
  manager.ApplyRestore(mob, hero,
                       {{0, SkillHealType::HPMaxPercent, 10},
                        {0, SkillHealType::HPCurrentPercent, 50},
                        {0, SkillHealType::MP, -30},
                        {0, SkillHealType::BP, 500}},
                       nullptr);
  // The entries work one after another: 400 plus 10% of 1000 is 500, and half of that 500 makes
  // 750. Taking both from the starting 400 would give 700.
  EXPECT_EQ(hero->vitals.hp.Value(), 750);
  EXPECT_EQ(hero->vitals.mp.Value(), 70);
  // BP fills cp, and 500 stops at the limit of 100.
  EXPECT_EQ(hero->vitals.cp.Value(), 100);
}

}  // namespace
}  // namespace game
