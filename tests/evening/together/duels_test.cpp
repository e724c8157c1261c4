/*
 * Lets players of one server duel each other and checks what both sides see afterwards. Players
 * meet on a common map for a challenge from its player list, enter the arena for a ranked duel, or
 * challenge each other from a card opened through the chat. Steps for one guest run through Do or
 * Tell, those for everybody through All, and Serve changes the world on the server before the
 * guests act on it. The dialogs are singletons that are looked up inside a guest's block, so the
 * same helper reads Alba's screen or Bruno's, depending on who runs it.
 */
#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "evening/together/evening.h"
#include "net/connection.h"
#include "screens/arena/arena_dialog.h"
#include "screens/arena/map_battle_list.h"
#include "server/base/members.h"
#include "server/fights/maps.h"
#include "stores/roles.h"
#include "support/bad_line.h"
#include "support/together.h"
#include "ui/notice_dialog.h"
#include "world/duels/duel_exit.h"
#include "world/duels/duel_loading.h"
#include "world/duels/duel_result.h"
#include "world/mobs/mob_counter.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

constexpr int kStoneRing = 59;  // players may rob each other there

// Alba is the stronger one.
void MeetAtStoneRing(Together& together) {
  // The guests enter first, because the loop below changes roles that must already be in the
  // world.
  together.All(&EnterWorld);
  together.Serve([](GameServer& server) {
    server.With([](server::World& world) {
      for (auto& [id, role] : world.roles) {
        // Roles without an account are left where they are; only the players are moved.
        if (role.accountId == 0) continue;
        const bool isAlba = role.state().name() == "Alba";
        role.state().set_level(10);
        // With 500 against 10 in strength and constitution the winner is settled beforehand, so a
        // test may expect Alba to win and Bruno to lose.
        role.state().set_strength(isAlba ? 500 : 10);
        role.state().set_constitution(isAlba ? 500 : 10);
        // The new values are sent out before the role changes maps.
        server::SendMember(world, role);
        server::EnterMap(world, role, kStoneRing);
      }
    });
  });
  together.All([](Guest& guest) {
    const UiSpawnMobNumController& counter = UiSpawnMobNumController::GetInstance();
    // Challenge starts with this button, so nobody goes on before it can be tapped.
    guest.AwaitLong([&] { return guest.CanTap(*counter.btShowLocalPlayer); });
    AwaitHome(guest);  // a map that was sent twice closes the list
  });
}

// Unless it is refused, a question follows.
void Challenge(Guest& guest, std::string_view name) {
  guest.Tap(*UiSpawnMobNumController::GetInstance().btShowLocalPlayer);
  const engine::Object& rows = *MapBattleDialog::GetInstance().content;
  // Searches afresh at each call and returns null while no row has the name, so no pointer to a
  // row is kept from one wait to the next. The name may stand anywhere in the level text.
  const auto find = [&]() -> UiMapBattleItem* {
    for (std::size_t i = 0; i < rows.child_count(); ++i) {
      auto* row = rows.child(i).Find<UiMapBattleItem>();
      if (row->txLevel->text().find(name) != std::string::npos) return row;
    }
    return nullptr;
  };
  // Finding the row is not enough: its button must be free for a tap as well.
  guest.Await([&] { return find() && guest.CanTap(*find()->btClick); });
  guest.Tap(*find()->btClick);
  guest.Steps(2);
  guest.Tap(*MapBattleActionDialog::GetInstance().btChallenge);
}

void AwaitResult(Guest& guest) {
  const DuelResultDialog& result = DuelResultDialog::GetInstance();
  // The dialog must be shown and its text must contain the word asked for. A text left from an
  // earlier duel does not count while the dialog is hidden.
  const auto ended = [&](const char* how) {
    return result.object().shown() && result.txResult->text().find(how) != std::string::npos;
  };
  // Victory or defeat, whichever comes; a caller who cares which must read the text himself.
  guest.AwaitLong([&] { return ended("战斗胜利") || ended("战斗失败"); });
}

TEST(MapBattle, EndsAlikeForBothPlayers) {
  Together together({"Alba", "Bruno"});
  MeetAtStoneRing(together);
  together.Do("Alba", [](Guest& alba) {
    Challenge(alba, "Bruno");
    SayYes(alba);
  });
  together.All([](Guest& guest) {
    const MapEntryManager& entry = MapEntryManager::GetInstance();
    // Two waits in this order: first for the map change to begin, then for its end. With the
    // second alone, a guest whose change had not begun yet would pass at once.
    guest.AwaitLong([&] { return entry.IsBusy(); });
    guest.AwaitLong([&] { return !entry.IsBusy(); });
  });
  const auto result = [](Guest&) { return DuelResultDialog::GetInstance().txResult->text(); };
  EXPECT_NE(together.Tell("Alba", result).find("战斗胜利"), std::string::npos);
  EXPECT_NE(together.Tell("Bruno", result).find("战斗失败"), std::string::npos);
  // Builds the step for one player. The pointer is copied into the inner lambda and stays valid,
  // since it comes from a string literal.
  const auto hasPoints = [](const char* points) {
    return [points](Guest& guest) {
      const engine::Label& label = *UiSpawnMobNumController::GetInstance().txChallengeValue;
      // The wait below ends at the first match, so these steps give a late change the time to
      // reach the label before it is compared.
      guest.Steps(50);
      guest.Await([&] { return label.text() == points; });
    };
  };
  together.Do("Alba", hasPoints("挑战点:3"));  // one spent, one won
  together.Do("Bruno", hasPoints("挑战点:2"));
}

// She hunts on until the last fighter of her duel has come, and the server hears of that even
// later.
TEST(MapBattle, IsRefusedWhileTheOtherOneIsInADuelOnASlowLine) {
  // Declared before the guests and therefore destroyed after them, so the line is still there
  // while they are taken down.
  BadLine line;
  Together together({"Alba", "Bruno"});
  MeetAtStoneRing(together);
  // The line of chat is what Alba later opens Bruno's card from, in every round.
  together.Do("Bruno", [](Guest& bruno) { SayInChat(bruno, "Who dares?"); });
  together.Do("Alba", [&](Guest& alba) {
    // The configuration is changed before the socket is closed; the other way round, the new
    // connection could still take the direct way.
    line.StepBetween(GameManager::config());
    TcpSocketClient::GetInstance().SocketQuit();  // the next connection takes that way
    AwaitHome(alba);
  });
  // Bruno must be told that his target is in a duel and cannot be challenged. Both dialogs are
  // closed afterwards, so that the next call finds the screen as the first one did.
  const auto isRefused = [](Guest& bruno) {
    Challenge(bruno, "Alba");
    const RequestTextDialog& notice = RequestTextDialog::GetInstance();
    bruno.Await(
        [&] { return notice.object().shown() && notice.txMsg->text() == "目标PVP中,无法挑战"; });
    bruno.Tap(*MapBattleActionDialog::GetInstance().btClose);
    bruno.Tap(*MapBattleDialog::GetInstance().btClose);
  };
  // A delay counts for both directions: 0.65 makes 1.3 seconds for a message and its answer, 2.0
  // makes 4.
  for (const double delay : {0.65, 1.0, 2.0}) {  // seconds, each way
    together.Do("Alba", [&](Guest& alba) {
      // The card is opened while the line is still fast. Only from the tap on the duel button
      // onwards do messages take their time.
      const engine::Button& duel = *OpenCard(alba, "Who dares?").btPk;
      line.SetDelay(delay);
      alba.Tap(duel);
      alba.AwaitLong([] { return FriendPkDialog::GetInstance().object().shown(); });
    });
    // First attempt: Alba has the duel's first dialog before her, but the fight cannot be left
    // yet.
    together.Do("Bruno", isRefused);
    together.Do("Alba", [](Guest& alba) {
      alba.AwaitLong([&] { return alba.CanTap(*PkProgressDialog::GetInstance().btExit); });
    });
    // Second attempt: her exit button can be tapped by now, so the fight is on.
    together.Do("Bruno", isRefused);
    together.Do("Alba", [&](Guest& alba) {
      AwaitResult(alba);
      // The delay goes only after the result has come, and before the way home, so that the next
      // round opens the card on a fast line again.
      line.SetDelay(0);
      AwaitHome(alba);
    });
  }
}

// What the arena says of everybody.
std::string ReadRanking(Guest& guest) {
  const PkDialog& arena = PkDialog::GetInstance();
  guest.Tap(*guest.Find<InGamePanel>().btPk);
  // The status text is empty until the arena has its data; rows read earlier might be missing.
  guest.Await([&] { return !arena.txStatus->text().empty(); });
  std::string lines;
  for (std::size_t i = 0; i < arena.rankContent->child_count(); ++i) {
    const auto& row = *arena.rankContent->child(i).Find<UiPkRankItem>();
    // One line for each row, such as "Alba 975", in the order of the screen. Two of these texts
    // are equal only if names, points and order agree.
    lines += row.txName->text() + " " + row.txPoints->text() + "\n";
  }
  return lines;
}

TEST(RankedDuel, CountsForEverybody) {
  Together together({"Alba", "Bruno"});
  together.All(&EnterWorld);
  together.Serve([](GameServer& server) {
    server.With([](server::World& world) {
      for (auto& [id, role] : world.roles) {
        // Alba's client waits below for a level above 20, which 25 fulfils once the message has
        // arrived.
        role.state().set_unlock_level(25);
        world.Send(role, ERoleAddAbility, role.state());
      }
    });
  });
  together.Do("Alba", [](Guest& alba) {
    alba.Await([] { return RoleStateManager::GetInstance().CurrentRole()->unlockLevel > 20; });
    // Called here to open the arena and wait for it; the text is not used.
    ReadRanking(alba);
    alba.Tap(*PkDialog::GetInstance().btSingle);
    const PkProgressDialog& duel = PkProgressDialog::GetInstance();
    alba.Await([&] { return duel.object().shown() && alba.CanTap(*duel.btExit); });
    // She leaves the duel on purpose and confirms it, so the test need not wait for a fight to
    // end.
    alba.Tap(*duel.btExit);
    SayYes(alba);
    // ReadRanking begins with a tap on this button, so it has to be free again first.
    alba.Await(
        [&] { return !duel.object().shown() && alba.CanTap(*alba.Find<InGamePanel>().btPk); });
  });
  const std::string seen = together.Tell("Alba", &ReadRanking);
  EXPECT_NE(seen.find("Alba 975"), std::string::npos) << seen;
  // Bruno has not fought, yet he must read the same ranking to the letter, Alba's 975 included.
  EXPECT_EQ(together.Tell("Bruno", &ReadRanking), seen);
}

using FriendDuel = Evening;

TEST_F(FriendDuel, IsFoughtUntilOneSideHasFallen) {
  // Both are equally strong, so either may win; AwaitResult accepts both outcomes.
  Raise(30, 300);
  together.Do("Bruno", [](Guest& bruno) { SayInChat(bruno, "Who dares?"); });
  together.Do("Alba", [](Guest& alba) {
    alba.Tap(*OpenCard(alba, "Who dares?").btPk);
    AwaitResult(alba);
    AwaitHome(alba);
  });
}

}  // namespace
}  // namespace game
