/*
 * Tests what happens between the death of a boss and the journey home, for four kinds of boss
 * fights. Begin starts the fight of the current kind and keeps its unit in boss, and Kill or
 * RunOutOfTime then sends the messages with which the server ends it. A killed boss lies there for
 * a while before the client asks for the role's map, whereas leaving or running out of time skips
 * that. The client gets no answer to its request by itself, so the tests send EMapLoad to bring it
 * home.
 */
#include <gmock/gmock.h>

#include <functional>
#include <string>

#include "../world_test.h"
#include "combat/battle_modes.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "engine/scene/object.h"
#include "proto/numbers.h"
#include "ui/confirm_dialog.h"
#include "world/bosses/guild_boss_state.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/world_boss.h"
#include "world/bosses/world_boss_state.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_counter.h"

namespace game {
namespace {

using testing::IsEmpty;
using testing::SizeIs;

constexpr int kStump = 2;
constexpr int kStumpHunted = 1;  // that of a guild
constexpr int kSecond = 50;      // in steps

enum Kind { kWandering, kSummoned, kHunted, kShared };

// A party of two fights a boss of one kind, with the server in the test's hands.
class BossFallTest : public WorldTest, public testing::WithParamInterface<Kind> {
 protected:
  BossFallTest() {
    Join(Map(kGrassland, {2}), 2);
    // The client must know the wandering and the summoned boss before it can enter their fights.
    // Those of a guild need no list, as a message of damage begins them.
    proto::WorldBossData wandering;
    *wandering.add_worldbossvalues() = Boss<proto::WorldBossValue>(kStump, 880);
    client.Receive(EWorldBossList, wandering);
    proto::SummonWorldBossData summoned;
    *summoned.add_summonworldbossvalues() = Boss<proto::SummonWorldBossValue>(kStump, 880);
    client.Receive(ESummonWorldBossList, summoned);
    client.Steps(2 * kSecond);
  }

  template <class Value>
  static Value Boss(int index, int hp) {
    Value boss;
    boss.set_index(index);
    boss.set_version(7);
    boss.set_maxhp(1000);
    boss.set_currenthp(hp);
    // The message types differ in their fields, so each of these is set only where the type has
    // it. A health of 0 also marks the boss as dead, which Kill relies on.
    if constexpr (requires { boss.lifetime(); }) boss.set_lifetime(65);
    if constexpr (requires { boss.isdead(); }) boss.set_isdead(hp == 0);
    return boss;
  }

  void Begin() {
    switch (GetParam()) {
      case kWandering:
        WorldBossManager::GetInstance().EnterFight(Boss<proto::WorldBossValue>(kStump, 880));
        break;
      case kSummoned:
        SummonWorldBossManager::GetInstance().EnterChallenge(
            Boss<proto::SummonWorldBossValue>(kStump, 880));
        break;
      default:
        // The same message that reports damage later on, here with 880 of 1000 left, opens the
        // fight.
        client.Receive(BlowId(), Boss<proto::GuildBossValue>(kStumpHunted, 880));
    }
    client.Steps(3 * kSecond);
    // Taken only after three seconds, when the boss is on the map. If there is none, at() throws
    // and the test fails at once.
    boss = CombatTargetManager::GetInstance().GetUnitsOfTags(kFoes).at(0);
  }
  // Whoever has hit last hears the same as all others.
  void Kill() {
    switch (GetParam()) {
      case kWandering:
        return client.Receive(EWorldBossDead, Number(kStump));
      case kSummoned:
        return client.Receive(ESummonWorldBossDead, Number(kStump));
      default:
        // The health goes to 0 before the end is announced. The announcement alone would mean that
        // the time is up.
        client.Receive(BlowId(), Boss<proto::GuildBossValue>(kStumpHunted, 0));
        client.Receive(GetParam() == kHunted ? EGuildBossDead : EGuildHunterBossDead);
    }
  }

  void RunOutOfTime() {
    // A summoned boss gets a last update with no time and 480 health left, and only then the
    // message of its end. For a guild's boss that message comes while it still has health.
    if (GetParam() == kSummoned) {
      auto last = Boss<proto::SummonWorldBossValue>(kStump, 480);
      last.set_lifetime(0);
      client.Receive(ESummonWorldBossUpdate, last);
      return client.Receive(ESummonWorldBossDead, Number(kStump));
    }
    client.Receive(GetParam() == kHunted ? EGuildBossDead : EGuildHunterBossDead);
  }

  // What tells the server of blows.
  static std::int32_t BlowId() {
    // Indexed by the kind, so the order must be that of the enum Kind.
    constexpr std::int32_t kIds[] = {EMapWorldBossDamage, ESummonWorldBossDamage, EGuildBossDamage,
                                     EGuildHunterBossDamage};
    return kIds[GetParam()];
  }
  static bool IsGuilds() { return GetParam() == kHunted || GetParam() == kShared; }
  static bool IsFighting() { return BattleModes::GetInstance().IsPartyFightRunning(); }
  static float Bar() {
    return IsGuilds() ? GuildBossStateDialog::GetInstance().slHp->value()
                      : WorldBossStateDialog::GetInstance().slHp->value();
  }
  static const std::string& MapName() {
    return MapManager::GetInstance().GetCurrentMap()->object().name();
  }
  void TapExit() {
    engine::Click(IsGuilds() ? *GuildBossStateDialog::GetInstance().btExitChallenge
                             : *WorldBossStateDialog::GetInstance().btExitChallenge);
    engine::Click(*ConfirmDialog::GetInstance().btOk);
  }

  static constexpr CombatTag kFoes[] = {CombatTag::Mob};
  UnitRef boss;
};

TEST_P(BossFallTest, IsSeenBeforeTheWayHome) {
  Begin();
  EXPECT_FLOAT_EQ(Bar(), 0.88f);
  const engine::Object& figure = boss->combatModule->object();
  // Counted before the death, to show at the end that nobody has gone on hitting the dead boss.
  const std::size_t blows = client.Sent(BlowId()).size();
  Kill();
  EXPECT_EQ(boss->actionState, ActionState::Dead);
  // For a whole second the bar stays empty, the fight goes on and no journey is asked for. The
  // asserts stop at the first bad step instead of repeating it 50 times.
  for (int step = 0; step < kSecond; ++step) {
    ASSERT_EQ(Bar(), 0);
    ASSERT_TRUE(IsFighting());
    if (step == kSecond / 2) {
      EXPECT_TRUE(figure.shown());
      Kill();  // an answer to the last blows, which puts nothing off
    }
    client.Step();
  }
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());
  // Now 80 steps, or 1.6 seconds, after the first death, the fight is over and exactly one journey
  // has been requested.
  client.Steps(kSecond * 6 / 10);
  EXPECT_FALSE(IsFighting());
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));
  EXPECT_THAT(client.Sent(BlowId()), SizeIs(blows));
  // What belongs to the role's map comes with it.
  const engine::Object& counter = UiSpawnMobNumController::GetInstance().object();
  client.Receive(EMapLoad, Map(kGrassland, {2}));
  // The counter does not come back at once with the new map but within the second that follows.
  client.Steps(kSecond / 5);
  EXPECT_FALSE(counter.shown());
  client.Steps(kSecond);
  EXPECT_TRUE(counter.shown());
}

TEST_P(BossFallTest, IsNotSeenByWhoeverLeavesOrIsTooLate) {
  for (const bool isLate : {false, true}) {
    if (isLate && GetParam() == kWandering) continue;  // has all the time
    SCOPED_TRACE(isLate);
    Begin();
    // Requests add up over both rounds, so only the growth can be compared.
    const std::size_t journeys = client.Sent(EChangeMap).size();
    if (isLate) {
      RunOutOfTime();
    } else {
      TapExit();
    }
    EXPECT_FALSE(IsFighting());
    // Destroy and not Dead: the boss is taken away without being seen to fall.
    EXPECT_EQ(boss->actionState, ActionState::Destroy);
    EXPECT_THAT(client.Sent(EChangeMap), SizeIs(journeys + 1));
    // Answers the request, so that the next round begins on the role's map.
    client.Receive(EMapLoad, Map(kGrassland, {2}));
    client.Steps(2 * kSecond);
  }
}

// Until then everything may happen that may happen in a fight.
TEST_P(BossFallTest, HoldsNobodyBack) {
  const struct {
    const char* what;
    std::function<void()> act;
    const char* map;  // where that leads
    std::size_t requests;
  } cases[] = {
      {"the player leaves", [&] { TapExit(); }, "map_boss", 1},
      {"a journey goes on", [&] { client.Receive(EMapLoad, Map(kVillage)); }, "map_village", 0},
      {"a dungeon begins",
       [&] {
         proto::DungeonState state;
         state.set_dungeonindex(1);
         // The clock counts milliseconds and the state wants seconds. An end 100 seconds ahead
         // keeps the dungeon running through the checks.
         state.set_dungeonendtime(client.runtime.clocks.UnixMillis() / 1000 + 100);
         client.Receive(EDungeonRefreshState, state);
       },
       "map_dungeon", 0},
  };
  for (const auto& [what, act, map, requests] : cases) {
    SCOPED_TRACE(what);
    Begin();
    Kill();
    // Half a second into the fall, before the client has asked for the way home by itself.
    client.Steps(kSecond / 2);
    const std::size_t before = client.Sent(EChangeMap).size();
    act();
    client.Steps(3 * kSecond);
    // A player who leaves is still on the boss's map, as nothing has answered his request yet.
    EXPECT_EQ(MapName(), map);
    // Only leaving asks for a journey, and just once. In the other two cases the way home that was
    // due after the fall must be dropped, or it would pull the player out of the new map.
    EXPECT_THAT(client.Sent(EChangeMap), SizeIs(before + requests));
    // The fight with the boss is over in all cases, but a dungeon counts as a party fight too.
    EXPECT_EQ(IsFighting(), map == std::string("map_dungeon"));
    client.Receive(EMapLoad, Map(kGrassland, {2}));
    client.Steps(2 * kSecond);
  }
}

INSTANTIATE_TEST_SUITE_P(Kinds, BossFallTest,
                         testing::Values(kWandering, kSummoned, kHunted, kShared));

}  // namespace
}  // namespace game
