/*
 * Checks that a player who is put out of a team while offline reads of it once after coming back,
 * whether on the same phone or on another. Alba and Bruno enter, the server puts them in a team,
 * Bruno drops off and Alba sends him away; CountNews then brings him back and counts the chat
 * lines.
 */
#include <gtest/gtest.h>

#include <string>

#include "evening/together/taps.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/social/chat_row.h"
#include "server/people/team.h"
#include "support/together.h"

namespace game {
namespace {

// How often the chat says that he was sent out of his team, a while after he came back.
std::string CountNews(Guest& guest) {
  TakeUpLine(guest);
  guest.Steps(600);
  const engine::Object& lines = guest.Find<InGamePanel>().chatParent->object();
  int count = 0;
  for (std::size_t i = 0; i < lines.child_count(); ++i) {
    const auto* line = lines.child(i).Find<UiChatItem>();
    if (line && line->txMsg->text().find("你已被请出队伍") != std::string::npos) ++count;
  }
  return std::to_string(count);
}

TEST(News, OfWhatOthersHaveDecidedComesOnceToWhoeverIsBack) {
  Together together({"Alba", "Bruno", "Bruno's other phone"});
  for (const char* name : {"Alba", "Bruno"}) together.Do(name, &EnterWorld);
  const auto sendBrunoAway = [&] {
    together.Serve([](GameServer& server) {
      server.With([](server::World& world) {
        // Alba enters first, so hers is the last id but one; the kick below counts on the same
        // order.
        server::FormTeam(world, {world.lastRoleId - 1, world.lastRoleId});
      });
    });
    together.Do("Bruno", &LoseLine);
    together.Do("Alba", [](Guest& alba) {
      Send(LongNumber(HttpApiClient::GetInstance().GetCurrentRoleId() + 1), ETeamKickMember);
      alba.Steps(10);
    });
  };
  sendBrunoAway();
  EXPECT_EQ(together.Tell("Bruno", &CountNews), "1");
  together.Do("Bruno", &LoseLine);
  // Still 1: the first line stays in the chat, and losing the connection again adds none.
  EXPECT_EQ(together.Tell("Bruno", &CountNews), "1");
  sendBrunoAway();
  together.Do("Bruno's other phone", [](Guest& guest) {
    guest.tap_tap.player.token = {"Bruno", "Bruno"};
    guest.ComeBack();
  });
  EXPECT_EQ(together.Tell("Bruno's other phone", &CountNews), "1");
}

}  // namespace
}  // namespace game
