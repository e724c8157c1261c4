/*
 * Checks the areas that skills leave on the ground: whom they reach, when they fire, how they end,
 * move and are limited. Create hands the fixture's detail to the area manager, Steps lets the area
 * fire, and Marks counts the stacks it left on four mobs. The manager is a single shared one, so
 * several tests clear it between two setups. A detail has to be set before the Create that should
 * use it.
 */
#include <gmock/gmock.h>

#include "../fight_test.h"
#include "combat/battle_modes.h"
#include "combat/skills/area_effects.h"

namespace game {
namespace {

using testing::ElementsAre;
using enum CombatTag;

// An area whose every firing leaves one stack of a buff on each unit it reaches.
class AreasTest : public FightTest {
 protected:
  // The cap of 1000 keeps each firing visible as one more stack, and the 100 seconds outlast the
  // tests that leave them so. The members declared below are built before this body runs, so the
  // mobs are already there.
  AreasTest() {
    mark.index = 50;
    mark.maxStack = {1000};
    detail.targetInfluenceType = TargetInfluenceType::Enemy;
    detail.targetArea = 2;
    detail.duringTime = 100;
    detail.triggerFrequency = 1;
    detail.effectArea = 4;
    AoeBuffInfo info;
    info.buffTemplate = &mark;
    info.stack = 1;
    info.during = 100;
    detail.triggerBuffInfos = {info};
    // They stand where they stand and don't push one another.
    for (const UnitRef& mob : mobs) mob->combatModule->GetMovementModule()->SetActive(false);
  }
  void Create(const UnitRef& creator, int skill = 1, engine::Vec3 centre = {},
              engine::Vec3 direction = {}, float speed = 0) {
    areas.Create(1, creator, centre, detail, direction, speed, skill);
  }
  // Reads the first buff in each list, so the mark must be the only one or the first. The order is
  // that of mobs.
  std::vector<int> Marks() const {
    std::vector<int> marks;
    for (const UnitRef& mob : mobs) {
      const auto& buffs = mob->buffComponent->buffs();
      marks.push_back(buffs.empty() ? 0 : buffs[0]->stack.Value());
    }
    return marks;
  }

  BuffTemplate mark;
  AoeDetail detail;
  AOEManager& areas = AOEManager::GetInstance();
  const UnitRef hero = Add(PlayerHero);
  // The area is 1.15 wide to each side and 0.82 up and down.
  const std::vector<UnitRef> mobs = {Add(Mob, {1.1f, 0}), Add(Mob, {1.2f, 0}), Add(Mob, {0, 0.8f}),
                                     Add(Mob, {0, 0.9f})};
};

// The first firing comes after 1 s: nothing at 0.9 s, one stack at 1.2 s. At 2.2 s the second has
// come, undisturbed by the mob that left. After Clear two more seconds add nothing.
TEST_F(AreasTest, HitThoseInsideAtEachFiring) {
  Create(hero);
  Steps(45);
  EXPECT_THAT(Marks(), ElementsAre(0, 0, 0, 0));
  Steps(15);
  EXPECT_THAT(Marks(), ElementsAre(1, 0, 1, 0));
  mobs[0]->ReleaseAndDestroy();
  Steps(50);
  EXPECT_EQ(Marks()[2], 2);
  areas.Clear();
  Steps(100);
  EXPECT_EQ(Marks()[2], 2);
}

TEST_F(AreasTest, EndByTheirHitsOrTheirTime) {
  detail.targetArea = 9;
  // Hits are counted over the units: the third uses up the area in the middle of its first firing,
  // so the fourth mob gets none.
  detail.effectCount = 3;
  Create(hero);
  Steps(200);
  EXPECT_THAT(Marks(), ElementsAre(1, 1, 1, 0));

  // A count of 0 sets no limit on hits. With one target a firing and 2 s to live, the area fires
  // twice, both times at the first mob, which goes from 1 to 3.
  detail.effectCount = 0;
  detail.targetNumber = 1;
  detail.duringTime = 2;
  Create(hero);
  Steps(300);
  EXPECT_THAT(Marks(), ElementsAre(3, 1, 1, 0));
}

// Both areas pick the same mob and fire together, so each stack must be added to the other and not
// replace it.
TEST_F(AreasTest, SeveralAtOnceLoseNothingToOneAnother) {
  detail.targetArea = 9;
  detail.targetNumber = 1;
  Create(hero, 1);
  Create(hero, 2);
  Steps(60);
  EXPECT_THAT(Marks(), ElementsAre(2, 0, 0, 0));
}

// A limit of 0 means none for a player's hero but a single area for an enemy hero; -1 means no
// limit for both. The area of skill 2 falls outside the limit of skill 1, hence live + 1.
TEST_F(AreasTest, OfOneCreatorAndSkillAreLimited) {
  const struct {
    CombatTag creator;
    int most;
    int live;  // of three made
  } kCases[] = {{PlayerHero, 0, 3}, {PlayerHero, 2, 2}, {PlayerHero, -1, 3},
                {EnemyHero, 0, 1},  {EnemyHero, 2, 2},  {EnemyHero, -1, 3}};
  detail.targetInfluenceType = TargetInfluenceType::Own;
  detail.targetArea = 9;
  for (const auto& [tag, most, live] : kCases) {
    const UnitRef creator = Add(tag);
    detail.aoeMaxCount = most;
    for (int i = 0; i < 3; ++i) {
      Create(creator);
      Steps(6);  // past a check
    }
    Create(creator, 2);
    // The oldest area is now at most 78 steps old, or 1.56 s, and the newest 1.2 s. Each one still
    // living has fired exactly once, so the stacks count the areas.
    Steps(60);
    EXPECT_EQ(creator->buffComponent->buffs()[0]->stack.Value(), live + 1)
        << static_cast<int>(tag) << ' ' << most;
    areas.Clear();
    creator->ReleaseAndDestroy();
  }
}

// Only the heading of the direction matters: 3 a second for 1.08 s covers 3.24, so the first area
// fires at the centre and marks mobs 0 and 2. The second one's direction is too short to count; it
// stays at (0, 0.8) and marks mobs 2 and 3.
TEST_F(AreasTest, DriftUnlessTheyHaveNoDirection) {
  Create(hero, 1, {-3.24f, 0}, {7, 0}, 3);  // it fires after 1.08 s
  Create(hero, 2, {0, 0.8f}, {0.000001f, 0}, 3);
  Steps(60);
  EXPECT_THAT(Marks(), ElementsAre(1, 0, 2, 1));
}

TEST_F(AreasTest, FireAtRandomPointsAtWhoeverStandsThere) {
  detail.isRandomTarget = true;
  detail.targetNumber = 2;
  detail.effectArea = 0.1f;
  detail.targetArea = 10;
  // The points lie on a disc of radius 1 and are stretched by the target area: 0.2 of 10 is 2, the
  // reach of the fixture's own area.
  runtime.random.ScriptDisc({{0.2f, 0}, {0, 0.2f}});
  Create(hero);
  Steps(60);
  // The points are (1.154, 0), between two units, and (0, 0.816).
  EXPECT_THAT(Marks(), ElementsAre(1, 1, 1, 1));
}

TEST_F(AreasTest, ReachTheUnitAimedAtOrEveryoneAroundIt) {
  // Takes the value of travelBack, so it turns true only if the mode is ended with true.
  bool ended = false;
  BattleModes::GetInstance().Register(BattleMode::kWorldBoss,
                                      {.end = [&](bool travelBack) { ended = travelBack; }});
  detail.skillSpecialEffectType = SkillSpecialEffectType::ExitWorldBossBattle;
  // 1.92 / 1.7331 is 1.108 to the side, just past the mob at 1.1, and 0.783 upwards, short of the
  // one at 0.8.
  detail.targetArea = 1.92f;  // the first mob alone
  Create(hero);
  Steps(60);
  EXPECT_THAT(Marks(), ElementsAre(1, 0, 0, 0));
  EXPECT_FALSE(ended);
  areas.Clear();

  detail.effectDelay = 0.5f;  // without a warning to wait for
  // Now the effect spreads 0.5 / 1.7331, about 0.29, around the mob aimed at. That takes in its
  // neighbour at 1.2, but not the two above.
  detail.effectArea = 0.5f;
  Create(hero);
  Steps(60);
  EXPECT_THAT(Marks(), ElementsAre(2, 1, 0, 0));
  EXPECT_TRUE(ended);
}

// The area scales the time first and the unit then scales it again by the sum of both attributes:
// 10 * 1.2 * 1.5 = 18 and 18 * 1.7 = 30.6 for the buff. A debuff shortened by 150 percent ends at
// 0 and not below.
TEST_F(AreasTest, BuffsLastByTheAttributesOfBothSides) {
  const struct {
    BuffType type;
    int given;
    int taken;
    float seconds;  // of 10; the unit itself scales them again
  } kCases[] = {{BuffType::Buff, 20, 50, 10 * 1.2f * 1.5f * 1.7f},
                {BuffType::DeBuff, 20, 50, 10 * 0.8f * 1.5f * 0.7f},
                {BuffType::DeBuff, 150, 0, 0}};
  detail.targetInfluenceType = TargetInfluenceType::Own;
  detail.triggerBuffInfos[0].during = 10;
  for (const auto& [type, given, taken, seconds] : kCases) {
    const UnitRef unit = Add(EnemyHero);
    const bool debuff = type == BuffType::DeBuff;
    Set(unit, {{debuff ? StateType::ReleaseDeBuffDuring : StateType::ReleaseBuffDuring, given},
               {debuff ? StateType::DeBuffDecreaseDuring : StateType::BuffDuring, taken}});
    mark.buffType = type;
    Create(unit);
    // Starts at -1, so that a time of 0 can be told from a buff that never arrived.
    float left = -1;
    unit->buffComponent->AddBuffsListener(
        [&](BuffChangeKind kind, const UnitBuffComponent::BuffList& buffs) {
          if (kind == BuffChangeKind::Added) left = buffs[0]->buffLeftDuring.Value();
        });
    Steps(60);
    EXPECT_FLOAT_EQ(left, seconds) << given;
    areas.Clear();
    unit->ReleaseAndDestroy();
  }
}

}  // namespace
}  // namespace game
