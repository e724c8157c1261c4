/*
 * Lets a whole client and a server play fights of many kinds against each other: dungeons, bosses,
 * guild hunts and duels. Most tests ask for a fight through Ask or a manager, await a sign that it
 * is under way, then win it, leave it or disturb the line. AwaitHome closes a round, since the
 * next request needs a role who is free again. WithRole reaches into the server's world, both to
 * prepare the role and to read what the server really counted. RankedDuelRoad adds the steps for
 * what happens around a duel's result.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "combat/ai/unit_ai.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "core/rules.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/arena/arena_dialog.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/settings/settings_dialog.h"
#include "screens/worldmap/map_node_dialog.h"
#include "server/base/members.h"
#include "server/base/places.h"
#include "server/fights/maps.h"
#include "server/hero/inventory.h"
#include "server/people/team.h"
#include "stores/roles.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/scene_curtain.h"
#include "world/bosses/guild_boss_state.h"
#include "world/bosses/guild_bosses.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/world_boss.h"
#include "world/duels/duel_exit.h"
#include "world/duels/duel_result.h"
#include "world/dungeons/dungeon_run.h"
#include "world/guide/newbie_guide.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

constexpr int kCulvert = 2;
constexpr int kVillage = 57;

void Ask(std::int32_t id, const google::protobuf::MessageLite& body) {
  HttpApiClient::GetInstance().SendServerMessage(body, id);
}

// A whole client in fights that the server runs. After each one the role must stand on its own map,
// free to do the next.
class FightsRoad : public testing::Test {
 protected:
  FightsRoad() {
    player.EnterWorld("Ann");
    // Nothing can stop her.
    WithRole([](server::World& world, server::Role& role) {
      role.state().set_level(40);
      role.state().set_unlock_level(40);
      role.state().set_strength(2000);
      role.state().set_constitution(2000);
      role.state().set_guildname("Acorn Club");  // for its hunts
      server::GiveSoulStones(world, role, 100'000);
      // Setting fields in the server's data tells nobody. These two messages bring the new values
      // to the client.
      server::SendMember(world, role);
      world.Send(role, ERoleAddAbility, role.state());
    });
  }

  // Picks the role by the last id given out, so it means Ann only as long as no role is created
  // after her. An unknown id throws.
  void WithRole(const std::function<void(server::World&, server::Role&)>& change) {
    player.server.With(
        [&](server::World& world) { change(world, world.roles.at(world.lastRoleId)); });
  }

  // Asks both sides. The server may have the role home already while the client is still
  // travelling, and a request sent then would meet a busy client.
  void AwaitHome() {
    player.AwaitLong([this] {
      bool isHome = false;
      WithRole([&](server::World&, server::Role& role) { isHome = server::IsOnOwnMap(role); });
      return isHome && !MapEntryManager::GetInstance().IsBusy();
    });
  }

  // The client's idea of the map, which can lag behind what the server holds.
  static int MapOfRole() { return RoleStateManager::GetInstance().CurrentRole()->mapId.Value(); }

  // Must stand before player, whose callback uses it: members are built in this order and
  // destroyed in reverse.
  BadLine line;
  Player player{[this] { line.StepBetween(GameManager::config()); }};
};

TEST_F(FightsRoad, ADungeonIsWonLeftAndCutOff) {
  const DungeonRunManager& run = DungeonRunManager::GetInstance();
  const auto enter = [&] {
    Ask(EDungeonRefreshState, Number(kCulvert));
    // Ask returns before the server has answered, and the lines after enter() rely on a state
    // being there.
    player.AwaitLong([&] { return run.GetDungeonState() != nullptr; });
  };
  enter();
  // Turns count from 0, so 1 is the second wave.
  player.AwaitLong([&] { return run.GetDungeonState()->turnindex() == 1; });
  AwaitHome();  // through the last wave
  WithRole([](server::World&, server::Role& role) { EXPECT_GT(role.state().exp(), 0); });

  enter();
  DungeonRunManager::GetInstance().LeaveDungeon(true);
  AwaitHome();
  enter();  // goes on where it was left
  // The line breaks while the run is still on. The role has to come home all the same.
  player.server.Disconnect();
  AwaitHome();
}

TEST_F(FightsRoad, ABossOfTheOpenWorldFalls) {
  const WorldBossManager& bosses = WorldBossManager::GetInstance();
  HttpApiClient::GetInstance().SendServerCommand(EWorldBossList);
  player.Await([&] { return bosses.GetWorldBossData() != nullptr; });
  MapEntryManager::GetInstance().EnterWorldBossBattle(
      bosses.GetWorldBossData()->worldbossvalues(0));
  // Watched on the client, so that the break comes right after it has seen the boss at zero.
  player.AwaitLong([&] { return bosses.GetCurrentBoss()->currenthp() == 0; });
  player.server.Disconnect();  // while it is falling
  AwaitHome();
  HttpApiClient::GetInstance().SendServerCommand(EWorldBossList);
  // The old list, with the boss in it, stays until the new one arrives, so this has to be awaited
  // rather than checked at once.
  player.Await([&] { return bosses.GetWorldBossData()->worldbossvalues_size() == 0; });
}

TEST_F(FightsRoad, ASummonedBossCanBeLeft) {
  SummonWorldBossManager& bosses = SummonWorldBossManager::GetInstance();
  WithRole([](server::World& world, server::Role& role) {
    server::GiveItem(world, role, *world.data->itemTemplates[25], 1, false);
  });
  Ask(ERoleSummonWorldBoss, Numbers({2, 4}));
  player.Await([&] { return bosses.GetSummonBossData() != nullptr; });
  MapEntryManager::GetInstance().EnterSummonWorldBossBattle(
      bosses.GetSummonBossData()->summonworldbossvalues(0));
  player.Await([&] {
    const proto::SummonWorldBossValue* boss = bosses.GetCurrentBossValue();
    // There may be no current boss for the first steps. Lost hit points show that the battle is
    // really going on before it is left.
    return boss && boss->currenthp() < boss->maxhp();
  });
  bosses.LeaveBattle(true);
  AwaitHome();
}

TEST_F(FightsRoad, AGuildBossIsHuntedWithComrades) {
  for (const int comrade : {1001, 1002}) Ask(ETeamInviteMember, LongNumber(comrade));
  // The two comrades and Ann herself.
  player.Await([] { return TeamManager::GetInstance().Team().teamMemberValues.size() == 3; });
  const GuildHunterBossBattleManager& hunt = GuildHunterBossBattleManager::GetInstance();
  Ask(EGuildBossChallenge, Number(1));
  // The value is also null before the hunt begins. Without this wait the next one would be over at
  // once.
  player.Await([&] { return hunt.GetGuildBossValue() != nullptr; });
  player.AwaitLong([&] { return hunt.GetGuildBossValue() == nullptr; });
  AwaitHome();
}

TEST_F(FightsRoad, TheResultOfADuelWaitsUntilItCanBeSeen) {
  player.Steps(100);  // until the curtain is open
  DuelResultDialog& result = DuelResultDialog::GetInstance();
  SettingsDialog::GetInstance().Show();
  result.Show(true);
  // Five seconds behind the settings, more than the result stays when it can be seen. If its time
  // ran meanwhile, it would be gone by the check below.
  player.Steps(250);
  SettingsDialog::GetInstance().Hide();
  player.Steps(95);
  EXPECT_TRUE(result.object().shown());
  // The time counts from the closing of the settings: still there after 95 steps, gone after 105,
  // so about two seconds.
  player.Steps(10);
  EXPECT_FALSE(result.object().shown());
}

// Silent for some fifteen seconds, three times.
TEST_F(FightsRoad, EveryBlowCountsThoughTheLineFallsSilent) {
  WithRole([](server::World& world, server::Role& role) {
    // With the 2000 of the other tests the boss might fall before the line has been silent three
    // times.
    role.state().set_strength(20);
    server::SendMember(world, role);
  });
  constexpr int kLargest = 3;
  const GuildHunterBossBattleManager& hunt = GuildHunterBossBattleManager::GetInstance();
  Ask(EGuildBossChallenge, Number(kLargest));
  constexpr CombatTag kFoes[] = {CombatTag::Mob};
  const auto foes = [&] { return CombatTargetManager::GetInstance().GetUnitsOfTags(kFoes); };
  player.AwaitLong([&] { return hunt.GetGuildBossValue() && !foes().empty(); });
  std::int64_t dealt = 0;
  // Has to listen before the first blow lands. A blow missed here but counted by the server would
  // break the last check.
  foes().at(0)->AddDamageTakenListener(
      [&](CombatModule*, const UnitRef&, int, int damage) { dealt += damage; });
  line.FallSilentAfter(30, 3);
  player.AwaitLong([&] { return line.BreaksLeft() == 0; });
  // Stops the blows, so that dealt stands still and the server's count can catch up with it.
  LocalHeroManager::GetInstance().GetLocalHero()->GetAiModule()->StopBattle();
  const auto counted = [&] {
    const proto::GuildBossValue* boss = hunt.GetGuildBossValue();
    return boss ? boss->totaldamage() : 0;
  };
  // Multiplied before dividing to keep whole numbers exact: of 1000 dealt, more than 900 must have
  // arrived.
  player.AwaitLong([&] { return counted() > dealt * 9 / 10; });  // all but the last two seconds
  // Blows sent again after a silence must not be counted twice.
  EXPECT_LE(counted(), dealt);
}

// Longer than the way home is asked for at a time.
TEST_F(FightsRoad, AHeroHuntsAtHomeAfterADuelWhoseEndNobodyHeard) {
  const engine::Button& exit = *PkProgressDialog::GetInstance().btExit;
  const auto exp = [this] {
    std::int64_t exp = 0;
    WithRole([&](server::World&, server::Role& role) { exp = role.state().exp(); });
    return exp;
  };
  const auto duel = [&](std::int32_t id, const google::protobuf::MessageLite& opponent) {
    Ask(id, opponent);
    player.AwaitLong([&] { return player.CanTap(exit); });
    // The line goes away before the exit is tapped, so the request to leave is not heard when it
    // is made.
    line.SetAway(true);
    player.Tap(exit);
    player.Steps(2);
    player.Tap(*ConfirmDialog::GetInstance().btOk);
    // A hundred seconds.
    player.Steps(100 * 50);
    line.SetAway(false);
    AwaitHome();
    // Read only once the role is home, so that nothing earned by the duel itself passes for
    // hunting.
    const std::int64_t before = exp();
    player.AwaitLong([&] { return exp() > before; });
  };
  duel(EFriendPk, LongNumber(1003));
  duel(EPk, Number(1));
}

// With a friend, for points, and on the map.
TEST_F(FightsRoad, WhoHasFoughtADuelIsSeenUnhurtUntilTheCurtainHasClosed) {
  constexpr int kStoneRing = 59;  // players may rob each other there
  WithRole([](server::World& world, server::Role& role) {
    server::EnterMap(world, role, kStoneRing);
    // A team of the role alone, formed anew after the change of maps.
    server::FormTeam(world, {role.id()});
  });
  player.AwaitLong([] { return MapOfRole() == kStoneRing; });
  line.SetDelay(1);
  const auto heroes = [] {
    constexpr CombatTag kSides[] = {CombatTag::PlayerHero, CombatTag::EnemyHero};
    return CombatTargetManager::GetInstance().GetUnitsOfTags(kSides);
  };
  const auto health = [&] {
    int hp = 0;
    for (const UnitRef& hero : heroes()) hp += hero->vitals.hp.Value();
    return hp;
  };
  const engine::Object& guide = *NewbieGuideManager::GetInstance().object().FindChild("steps");
  const engine::Button& exit = *PkProgressDialog::GetInstance().btExit;
  const std::pair<std::int32_t, std::int64_t> kDuels[] = {
      {EFriendPk, 1003}, {EPk, 1}, {EMapBattleChallenge, 1003}};
  for (const auto& [id, opponent] : kDuels) {
    SCOPED_TRACE(id);
    AwaitHome();
    // The guide shows at home and must be hidden during a duel. Awaiting it first gives the check
    // below something to prove.
    player.AwaitLong([&] { return guide.shown(); });
    Ask(id, LongNumber(opponent));
    player.AwaitLong([&] { return player.CanTap(exit); });
    EXPECT_FALSE(guide.shown());
    const int unhurt = health();
    // Somebody has to be wounded already. Otherwise the health seen during the result would say
    // little about a fight that was broken off.
    player.AwaitLong([&] { return health() < unhurt; });
    player.Tap(exit);
    player.Steps(2);
    player.Tap(*ConfirmDialog::GetInstance().btOk);
    player.AwaitLong([] { return DuelResultDialog::GetInstance().object().shown(); });

    // Starts at the two fighters and can only go down, so a fighter who vanishes for a single look
    // is noticed.
    std::size_t fewest = 2;
    int blows = 0;
    for (const UnitRef& hero : heroes()) {
      hero->combatModule->AddCombatActionStateListener([&blows](CombatModule*, ActionState state) {
        // Counts the moments at which a fighter begins to strike or to use a skill, whether or not
        // the blow lands.
        blows += state == ActionState::Attacking || state == ActionState::UsingSkill ? 1 : 0;
      });
    }
    int wounds = 0;
    int left = health();
    bool closes = false;
    player.AwaitLong([&] {
      // True at the first look at which the curtain is no longer closing but was at the look
      // before. It returns ahead of the counting, because the fighters may rightly change behind a
      // closed curtain.
      const bool hasClosed = closes && !UiSwitchScene::GetInstance().IsClosing();
      if (hasClosed) return true;
      closes = UiSwitchScene::GetInstance().IsClosing();
      fewest = std::min(fewest, heroes().size());
      // Compares with the look before, not with the start, so a wound shows even if somebody was
      // healed in between.
      wounds += health() < left ? 1 : 0;
      left = health();
      return false;
    });
    EXPECT_EQ(fewest, 2u);
    EXPECT_EQ(blows, 0);
    EXPECT_EQ(wounds, 0);
    // Behind the curtain the opponent is gone and only the own hero stands on the map.
    EXPECT_EQ(heroes().size(), 1u);
  }
}

class RankedDuelRoad : public FightsRoad {
 protected:
  void Begin() {
    Ask(EPk, Number(1));
    // The opponent can be there while the curtain still covers the screen, and the tests go on to
    // tap things.
    player.AwaitLong([] { return !Others().empty() && !UiSwitchScene::GetInstance().IsShown(); });
  }
  // Lets the opponents fall on the client, without waiting for the fight to be decided.
  static void Win() {
    for (const UnitRef& other : Others()) other->Release();
  }
  static std::vector<UnitRef> Others() {
    constexpr CombatTag kOthers[] = {CombatTag::EnemyHero};
    return CombatTargetManager::GetInstance().GetUnitsOfTags(kOthers);
  }
  // The ten steps give the map time to open before the place on it is tapped.
  void PickOnMap(int place) {
    GameManager::GetInstance().OpenMap();
    player.Steps(10);
    player.TapGround(ScriptObjectManager::GetInstance().GetMapNodeTemplate(place)->mapNodePosition);
  }

  const MapNodeInfoDialog& map = MapNodeInfoDialog::GetInstance();
};

// The way home would break it off, and its price would be lost.
TEST_F(RankedDuelRoad, NothingElseBeginsWhileItsResultShows) {
  PkDialog& arena = PkDialog::GetInstance();
  DungeonDialog& dungeon = DungeonDialog::GetInstance();
  const RequestTextDialog& notice = RequestTextDialog::GetInstance();
  const auto soulStones = [this] {
    std::int64_t held = 0;
    WithRole([&](server::World&, server::Role& role) {
      held = role.data.roleinventorydata().spritestones();
    });
    return held;
  };
  const std::int64_t before = soulStones();
  const int home = MapOfRole();
  // Each way is a screen to open and the button on it that would begin something else: a further
  // duel, a dungeon, a journey.
  const std::pair<std::function<void()>, engine::Button*> kWays[] = {
      {[&] { arena.Show(); }, &*arena.btSingle},
      {[&] { dungeon.Show(*ScriptObjectManager::GetInstance().GetDungeonTemplate(kCulvert)); },
       &*dungeon.btChallenge},
      {[&] { PickOnMap(kVillage); }, &*map.btEnter},
  };
  for (const auto& [open, button] : kWays) {
    SCOPED_TRACE(button->object().name());
    Begin();
    open();
    player.Await([&, button = button] { return button->interactable(); });
    // The button was ready while the duel still ran, so what refuses the tap now is the end of the
    // duel and not a button switched off.
    Win();
    player.Tap(*button);
    EXPECT_TRUE(notice.object().shown());
    EXPECT_EQ(notice.txMsg->text(), "无法操作!");
    arena.Hide();
    dungeon.Hide();
    // The map is closed through its own button, and only if it is still open, since there would be
    // nothing to tap otherwise.
    if (map.object().shown()) player.Tap(*map.btCloseMap);
    AwaitHome();
    // Five more seconds, in which something begun by the tap could still come through.
    player.Steps(250);
  }
  EXPECT_GE(soulStones(), before);  // at home he hunts
  EXPECT_EQ(MapOfRole(), home);
  arena.Show();
  player.Await([&] { return !arena.txStatus->text().empty(); });
  // Begin fought one duel for each of the three ways. Had the tap on the arena's button cost a try
  // as well, one fewer would be left.
  const auto left = kMostDuelTries - std::ssize(kWays);
  EXPECT_THAT(arena.txStatus->text(), testing::HasSubstr("剩余次数:" + std::to_string(left)));
}

TEST_F(RankedDuelRoad, WhoHasSetOutBeforeItsEndIsNotLedHome) {
  Begin();
  PickOnMap(kVillage);
  // The request to travel is made while nothing gets through, so the duel is won before the server
  // can have answered it.
  line.SetAway(true);
  player.Tap(*map.btEnter);
  Win();
  // Three seconds, longer than a result stays in view. The way home would come up in this time and
  // must not replace the journey.
  player.Steps(150);
  line.SetAway(false);
  player.AwaitLong([] { return MapOfRole() == kVillage; });
}

TEST_F(RankedDuelRoad, ACartThatIsPaidWhileItsResultShowsGoesWhereItShould) {
  WithRole([](server::World& world, server::Role& role) {
    server::EnterMap(world, role, kVillage);
    server::FormTeam(world, {role.id()});
  });
  AwaitHome();
  // AwaitHome looks at the server's map. The client has to have arrived as well, since the map
  // opened below is its own.
  player.AwaitLong([] { return MapOfRole() == kVillage; });
  Begin();
  line.SetDelay(1);
  GameManager::GetInstance().OpenMap();
  player.Steps(10);
  const engine::Button& cart = *map.transTransform->object().FindBelow<UiTransItem>()->btClick;
  player.Tap(cart);
  // The cart is tapped once during the duel and again after the win, over a delayed line, so
  // answers to the first tap may still be on their way.
  player.Steps(30);
  Win();
  player.Tap(cart);
  player.AwaitLong([] { return MapOfRole() != kVillage; });
  const int target = MapOfRole();
  player.Steps(500);
  // Ten seconds later the role must still be where the cart took him. Being led home after the
  // duel would have moved him again.
  EXPECT_EQ(MapOfRole(), target);
}

TEST_F(FightsRoad, DuelsAndHuntsOutlastTheConnection) {
  engine::Button& duel_exit = *PkProgressDialog::GetInstance().btExit;
  engine::Button& hunt_exit = *GuildBossStateDialog::GetInstance().btExitChallenge;
  const auto leave = [&](engine::Button& exit) {
    player.AwaitLong([&] { return player.CanTap(exit); });
    // Cut once the exit can be tapped and before it is, so the wish to leave meets a lost
    // connection.
    player.server.Disconnect();
    player.Steps(10);
    player.Tap(exit);
    player.Steps(2);
    player.Tap(*ConfirmDialog::GetInstance().btOk);
    AwaitHome();
  };
  Ask(EFriendPk, LongNumber(1003));
  leave(duel_exit);
  Ask(EPk, Number(1));
  leave(duel_exit);
  Ask(EGuildBossChallenge, Number(1));
  leave(hunt_exit);
}

}  // namespace
}  // namespace game
