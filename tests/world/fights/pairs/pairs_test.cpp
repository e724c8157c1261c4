/*
 * Plays a client against a server whose world the tests can reach into, and starts fights where
 * another one, a dialog or a change of skin could still cut them short. Every kind of fight is a
 * row with its mode, its exit button and the way it begins, and the tests go through those rows by
 * the same helpers. AwaitNextDay comes before a fight: it moves the shared clock on by a day,
 * gathers the map pieces and waits for the bosses that the rows rely on. One test starts a fight
 * right after leaving another and plays it to its end, the other starts fights under open dialogs,
 * on a line with and without delay.
 */
#include <gmock/gmock.h>

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "combat/battle_modes.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/map_node_template.h"
#include "engine/draw/camera.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/character/skin_dialog.h"
#include "screens/hud/in_game_panel.h"
#include "screens/items/inventory_panel.h"
#include "screens/worldmap/map_node_dialog.h"
#include "server/base/places.h"
#include "server/fights/maps.h"
#include "server/hero/inventory.h"
#include "server/people/team.h"
#include "stores/roles.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "world/adventures/adventure_doors.h"
#include "world/adventures/adventure_progress.h"
#include "world/adventures/adventure_run.h"
#include "world/bosses/guild_boss_state.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/world_boss.h"
#include "world/bosses/world_boss_state.h"
#include "world/duels/duel_exit.h"
#include "world/duels/duel_result.h"
#include "world/dungeons/dungeon_progress.h"
#include "world/fragments/map_fragments.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

constexpr int kOwlwood = 60;  // where an adventure begins
constexpr int kSecond = 50;   // in steps
// In milliseconds, 24 * 60 * 60 * 1000, because it is added to UnixMillis().
constexpr std::int64_t kDay = 86'400'000;

void Send(std::int32_t id, const google::protobuf::MessageLite& body) {
  HttpApiClient::GetInstance().SendServerMessage(body, id);
}

// Somebody who is left out of a fight as soon as it has begun, and begins another one at once.
class FightPairs : public testing::Test {
 protected:
  // One row of the table. Several rows share an exit button, so the button alone does not tell
  // which fight is on; the mode does. The button belongs to its dialog and is only borrowed here.
  struct Fight {
    std::string name;
    BattleMode mode;
    engine::Button* exit;
    std::function<void()> begin;
    // Makes FightOn release the enemy heroes after a while, and the first test read the result
    // dialog instead of waiting for a journey.
    bool isDuel = false;
  };

  // The role has to enter first, because the block below finds it by lastRoleId. The type of the
  // map is changed before the role is put on it.
  FightPairs() {
    player.EnterWorld("Ann");
    player.server.With([](server::World& world) {
      server::Role& role = world.roles.at(world.lastRoleId);
      role.state().set_level(40);
      role.state().set_unlock_level(40);
      role.state().set_strength(2000);
      role.state().set_constitution(2000);
      role.state().set_guildname("Lanterns");
      server::GiveSoulStones(world, role, 1'000'000);
      // Whoever is met there may be attacked, too.
      world.data->mapNodeTemplates[kOwlwood]->mapPvpType = MapPvpType::Share;
      server::EnterMap(world, role, kOwlwood);
      server::FormTeam(world, {role.id()});
    });
  }

  const RoleProfileData& Role() { return *RoleStateManager::GetInstance().CurrentRole(); }
  // Asks by mode and not by button, so that a second fight with the same dialog is not taken for
  // the first.
  static bool IsRunning(const Fight& fight) {
    return BattleModes::GetInstance().IsBusyWith(fight.mode);
  }
  // Both sides have to agree: the client is done with its change of map, and the server has the
  // role on its own map. The server is asked only when the client is idle.
  bool IsHome() {
    return !MapEntryManager::GetInstance().IsBusy() && player.server.With([](server::World& world) {
      return server::IsOnOwnMap(world.roles.at(world.lastRoleId));
    });
  }

  // Everything that is given once a day is there again. A busy machine may have lost a message, so
  // what does not come is asked for again.
  void AwaitNextDay() {
    // The role is home before the clock moves, so the day does not change in the middle of a fight
    // or a journey.
    player.AwaitLong([this] { return IsHome(); });
    player.runtime.clocks.SetUnixMillis(player.runtime.clocks.UnixMillis() + kDay);
    player.Steps(1);  // the server reads that clock, too
    AwaitAsking([] { MapEntryManager::GetInstance().RequestMapChange(kOwlwood); },
                [this] { return IsHome() && Pieces().size() == 4; });
    // Noted while the role stands here. Pieces() reads the ground of the map that is open, and the
    // adventure may have to begin straight after a fight somewhere else.
    pieces_ = Pieces();
    player.server.With([](server::World& world) {
      server::GiveItem(world, world.roles.at(world.lastRoleId), *world.data->itemTemplates[25], 1,
                       false);
    });
    AwaitAsking(
        [] {
          HttpApiClient::GetInstance().SendServerCommand(EWorldBossList);
          Send(ERoleSummonWorldBoss, Numbers({2, 4}));
        },
        [] {
          // Both lists need an entry before a fight begins, because the two boss rows of Fights()
          // take element 0 without looking.
          const auto* wandering = WorldBossManager::GetInstance().GetWorldBossData();
          const auto* summoned = SummonWorldBossManager::GetInstance().GetSummonBossData();
          return wandering && !wandering->worldbossvalues().empty() && summoned &&
                 !summoned->summonworldbossvalues().empty();
        });
  }
  // Calls ask on the first try and then on every 500th (10 * 50), each time before hasCome is
  // looked at. A slow answer may therefore be asked for twice and come twice, so ask has to be
  // something that can be repeated.
  void AwaitAsking(const std::function<void()>& ask, const std::function<bool()>& hasCome) {
    int steps = 0;
    player.AwaitLong([&] {
      if (steps++ % (10 * kSecond) == 0) ask();
      return hasCome();
    });
  }

  // Of the torn map: those on the ground, and those that the hero has picked up.
  static std::vector<std::int64_t> Pieces() {
    // Keyed by index, so a piece that is both picked and on the ground counts once, with the
    // version from the ground. The versions come out in rising order of index, which is the order
    // that makes a whole map.
    std::map<int, std::int64_t> pieces;
    for (const auto& piece : AdventureMapFragmentManager::GetInstance().GetPickedList()) {
      pieces[piece.index()] = piece.version();
    }
    for (const auto& top : engine::Scene::Get().tops()) {
      const auto* view = top->shown() ? top->Find<MapFragment>() : nullptr;
      if (!view) continue;
      const auto& piece = view->GetAdventureMapFragmentValue();
      pieces[piece.index()] = piece.version();
    }
    std::vector<std::int64_t> versions;
    for (const auto& [index, version] : pieces) versions.push_back(version);
    return versions;
  }

  // Taps at most one button on each try. The confirm button is tried before the exit button, so an
  // open question is answered before the exit is pressed again. It goes on until the mode is over
  // and the exit button is gone, so a tap without effect is simply repeated.
  void Leave(const Fight& fight) {
    player.AwaitLong([&] {
      for (engine::Button* button : {&*ConfirmDialog::GetInstance().btOk, fight.exit}) {
        if (!player.CanTap(*button)) continue;
        player.Tap(*button);
        break;
      }
      return !IsRunning(fight) && !fight.exit->object().active();
    });
  }

  // Chooses a door where one is needed. In duels the others are as strong, and fall after a while.
  void FightOn(const Fight& fight) {
    int steps = 0;
    player.AwaitLong([&] {
      player.Steps(3);  // most of the time nobody waits for an answer
      // Three steps from the line above and one that the waiting itself takes.
      steps += 4;
      // Eight seconds are 400 steps, so with four steps a try this first holds on try 101, at 404.
      // From then on it is done on every try, which also catches an enemy hero who turns up later.
      if (fight.isDuel && steps > 8 * kSecond) {
        constexpr CombatTag kOthers[] = {CombatTag::EnemyHero};
        for (const UnitRef& other : CombatTargetManager::GetInstance().GetUnitsOfTags(kOthers)) {
          other->Release();
        }
      }
      for (const auto& top : engine::Scene::Get().tops()) {
        const auto* door = top->shown() ? top->Find<AdventureDoor>() : nullptr;
        // The first door found will do, and one message a try is enough. While a door is still
        // shown the next try sends the choice again.
        if (!door) continue;
        Send(EAdventureChooseDoor, Number(door->GetAdventureDoorData().doorindex()));
        break;
      }
      return !IsRunning(fight);
    });
  }

  // The rows hold borrowed buttons, and some of them capture this, so they must not outlive the
  // fixture. The helper ask copies its id and value into the function it returns, since that runs
  // long after this method is done.
  std::vector<Fight> Fights() {
    const auto ask = [](std::int32_t id, int value) {
      return [id, value] { Send(id, Number(value)); };
    };
    engine::Button* boss = &*WorldBossStateDialog::GetInstance().btExitChallenge;
    engine::Button* guild = &*GuildBossStateDialog::GetInstance().btExitChallenge;
    engine::Button* duel = &*PkProgressDialog::GetInstance().btExit;
    return {
        {"a wandering boss", BattleMode::kWorldBoss, boss,
         [this] {
           // Right after another fight the role may still be on its way back. This row enters the
           // battle through the client's own manager, so it first waits until no target map is
           // left.
           player.AwaitLong([this] { return !IsTravelling(); });
           MapEntryManager::GetInstance().EnterWorldBossBattle(
               WorldBossManager::GetInstance().GetWorldBossData()->worldbossvalues(0));
         }},
        {"a summoned boss", BattleMode::kSummonedBoss, boss,
         [this] {
           player.AwaitLong([this] { return !IsTravelling(); });
           MapEntryManager::GetInstance().EnterSummonWorldBossBattle(
               SummonWorldBossManager::GetInstance().GetSummonBossData()->summonworldbossvalues(0));
         }},
        {"a dungeon", BattleMode::kDungeon, &*DungeonProgressDialog::GetInstance().btExit,
         ask(EDungeonRefreshState, 2)},
        {"a friend", BattleMode::kFriendDuel, duel, [] { Send(EFriendPk, LongNumber(1003)); },
         true},
        {"another party", BattleMode::kMapBattle, duel,
         [this] {
           // A stricter wait than that of the bosses: the server, too, must have the role back on
           // its own map before somebody there is challenged.
           player.AwaitLong([this] { return IsHome(); });
           Send(EMapBattleChallenge, LongNumber(1003));
         },
         true},
        {"an adventure", BattleMode::kAdventure, &*AdventureProgressDialog::GetInstance().btExit,
         [this] {
           // Uses what AwaitNextDay noted, so that has to run first on the same day; otherwise the
           // order is empty or holds yesterday's versions.
           proto::Int64Array2Data order;
           order.mutable_values()->Assign(pieces_.begin(), pieces_.end());
           Send(EUseMapFragment, order);
         }},
        {"the boss of a hunt", BattleMode::kGuildHunterBoss, guild, ask(EGuildBossChallenge, 1)},
        {"the boss of a guild", BattleMode::kGuildShareBoss, guild,
         ask(EGuildHunterBossChallenge, 1)},
    };
  }
  // A target map above 0 means that the role is being led to another map; 0 means that no journey
  // is on.
  bool IsTravelling() { return Role().targetMapId.Value() > 0; }

  // Declared before player, whose callback uses it: members are built from top to bottom and
  // destroyed the other way round, so the line is there for as long as the player is.
  BadLine line;
  Player player{[this] { line.StepBetween(GameManager::config()); }};

 private:
  std::vector<std::int64_t> pieces_;  // of the torn map, of this day
};

// Eight rows give 8 * 8 = 64 ordered pairs, less the one of two adventures. The first fight is
// left early and the second is played out, so whatever still arrives from the first one falls into
// the second.
TEST_F(FightPairs, WhateverBeginsRightAfterAnotherLastsUntilItsOwnEnd) {
  const std::vector<Fight> fights = Fights();
  for (const Fight& first : fights) {
    for (const Fight& second : fights) {
      // There are no pieces for another one so soon.
      if (first.mode == BattleMode::kAdventure && second.mode == first.mode) continue;
      SCOPED_TRACE(first.name + ", then " + second.name);
      AwaitNextDay();
      first.begin();
      player.AwaitLong([&] { return IsRunning(first); });
      Leave(first);
      second.begin();
      player.AwaitLong([&] { return IsRunning(second); });
      FightOn(second);
      if (second.isDuel) {
        // The text wanted is the word for victory. It is due once FightOn has released the enemy
        // heroes.
        EXPECT_THAT(DuelResultDialog::GetInstance().txResult->text(), testing::HasSubstr("胜利"));
      } else {
        // Looked at as soon as the mode is no longer busy. A target map at that moment shows that
        // the server ended the fight, and not that the client dropped it.
        EXPECT_TRUE(IsTravelling()) << "the server has led the role away";
      }
      // The next pair would start from whatever state a failed one left behind.
      if (HasFailure()) return;
    }
  }
}

// By a journey, or by a new look of the hero, which enters the map anew.
TEST_F(FightPairs, NothingThatIsOpenLeadsAway) {
  const InGamePanel& hud = player.Find<InGamePanel>();
  const InventoryPanel& bag = player.Find<InventoryPanel>();
  const ChangeSkinDialog& skins = ChangeSkinDialog::GetInstance();
  const engine::Object& map = MapNodeInfoDialog::GetInstance().object();
  const auto tap = [this](const engine::Control& control) {
    player.AwaitLong([&] { return player.CanTap(control); });
    player.Tap(control);
  };
  std::vector<Fight> fights = Fights();
  // Added here only, so the pairs above go without it. Nine fights at two delays, each begun under
  // two kinds of dialog, make 36 days.
  fights.push_back({"a ranked duel", BattleMode::kRankedDuel,
                    &*PkProgressDialog::GetInstance().btExit, [] { Send(EPk, Number(1)); }, true});
  player.server.With([](server::World& world) {
    world.roles.at(world.lastRoleId).state().set_strength(1);  // no fight is won so soon
  });
  const auto begin_day = [this] {
    AwaitNextDay();
    // As long as AwaitAsking lets pass before it asks again. Without this, a late second answer to
    // a change of map could lead the role out of the fight and look like the failure that is
    // tested for.
    player.Steps(10 * kSecond);  // until the answers to all that was asked twice have come
  };
  // Without delay the answers come close together; with a second of it, the answer to a dialog can
  // arrive when the fight has already begun.
  for (const double delay : {0, 1}) {
    line.SetDelay(delay);
    for (const Fight& fight : fights) {
      SCOPED_TRACE(testing::Message() << fight.name << " on a line of " << delay << " seconds");
      // Ends by leaving the fight, so that the next begin_day finds the role on its way home.
      const auto expect_fight = [&] {
        player.AwaitLong([&] { return player.CanTap(*fight.exit); });
        // Being there once is not enough. These 150 steps give a late answer the time to lead the
        // hero away, and only then is the button looked at again.
        player.Steps(3 * kSecond);
        EXPECT_TRUE(fight.exit->object().active());
        Leave(fight);
      };
      begin_day();
      tap(*hud.btOpenMap);
      fight.begin();
      expect_fight();
      // The world map was open when the fight began and has to be closed by it, or a tap there
      // could start a journey.
      EXPECT_FALSE(map.shown());

      begin_day();
      tap(*hud.btOpenInventory);
      tap(*bag.btChangeSkin);
      fight.begin();
      // The skin is chosen only when the fight is on, so that the new look, and the entry into the
      // map that comes with it, falls into the fight.
      player.AwaitLong([&] { return fight.exit->object().active(); });
      tap(*skins.listContent->child(0).Find<ChangeSkinItem>()->btClick);
      tap(*bag.btClose);
      expect_fight();
      if (HasFailure()) return;
    }
  }
}

}  // namespace
}  // namespace game
