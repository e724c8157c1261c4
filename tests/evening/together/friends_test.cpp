#include <gtest/gtest.h>

#include <set>
#include <string>
#include <string_view>

#include "evening/together/taps.h"
#include "screens/hud/member_row.h"
#include "screens/hud/relation_menu.h"
#include "screens/social/chat_row.h"
#include "screens/social/chat_sender.h"
#include "screens/social/friend_panel.h"
#include "screens/team/other_player.h"
#include "screens/team/team_member_actions.h"
#include "support/together.h"
#include "world/party/team.h"

namespace game {
namespace {

// Of the whole chat, whoever said it.
void TapLine(Guest& guest, std::string_view text) {
  const engine::Object& lines = guest.Find<InGamePanel>().chatParent->object();
  const auto find = [&]() -> UiChatItem* {
    for (std::size_t i = 0; i < lines.child_count(); ++i) {
      auto* line = lines.child(i).Find<UiChatItem>();
      if (line && line->txMsg->text().find(text) != std::string::npos) return line;
    }
    return nullptr;
  };
  guest.Await([&] { return find() && guest.CanTap(*find()->button); });
  guest.Tap(*find()->button);
}

// By the friends list.
void InviteFriend(Guest& guest, std::string_view name) {
  guest.Tap(*guest.Find<InGamePanel>().btRelation);
  guest.Steps(2);
  guest.Tap(*ChooseRelationDialog::GetInstance().btFollow);
  const FriendPanel& friends = guest.Find<FriendPanel>();
  const auto find = [&]() -> UiFriendItem* {
    const engine::Object& rows = *friends.listParent;
    for (std::size_t i = 0; i < rows.child_count(); ++i) {
      auto* row = rows.child(i).Find<UiFriendItem>();
      if (rows.child(i).shown() && row->txRoleName->text() == name) return row;
    }
    return nullptr;
  };
  guest.Await([&] { return find() && guest.CanTap(*find()->btClick); });
  guest.Tap(*find()->btClick);
  guest.Steps(2);
  guest.Tap(*FriendActionDialog::GetInstance().btTeamInvite);
  guest.Tap(*friends.btClose);
}

// As the rows of the party have it, the leader marked.
std::set<std::string> TeamOf(Guest& guest) {
  const engine::Object& rows = *guest.Find<InGamePanel>().uiTeamMemberTransform;
  std::set<std::string> names;
  for (std::size_t i = 0; i < rows.child_count(); ++i) {
    if (!rows.child(i).shown()) continue;
    const UiTeamMemberItem& row = *rows.child(i).Find<UiTeamMemberItem>();
    names.insert((row.teamMark->colour().a == 1 ? "leader " : "") + row.txRoleName->text());
  }
  return names;
}

// The same for both.
void AwaitTeam(Together& together, const std::set<std::string>& team) {
  for (const char* name : {"Alba", "Bruno"}) {
    together.Do(name, [&](Guest& guest) { guest.Await([&] { return TeamOf(guest) == team; }); });
  }
}

TEST(Friends, TeamUpAndChangeTheirLeader) {
  Together together({"Alba", "Bruno", "Cleo", "Dora"});
  together.All(&EnterWorld);
  together.Do("Bruno", [](Guest& bruno) {
    bruno.Tap(*bruno.Find<InGamePanel>().inputChat);
    bruno.Type("Who hunts with me?");
  });
  together.Do("Alba", [](Guest& alba) {
    TapLine(alba, "Who hunts with me?");
    alba.Steps(2);
    alba.Tap(*UnKnowRoleDialog::GetInstance().btCheckInfo);
    const OtherPlayerInfoDialog& card = OtherPlayerInfoDialog::GetInstance();
    alba.Await([&] { return alba.CanTap(*card.btAddFriend); });
    alba.Tap(*card.btAddFriend);
    InviteFriend(alba, "Bruno");
  });
  together.Do("Bruno", &SayYes);
  AwaitTeam(together, {"leader Alba", "Bruno"});
  together.Do("Alba", [](Guest& alba) {
    const engine::Object& rows = *alba.Find<InGamePanel>().uiTeamMemberTransform;
    alba.Tap(*rows.child(1).Find<UiTeamMemberItem>()->btClick);
    alba.Steps(2);
    alba.Tap(*TeamActionDialog::GetInstance().btTransfer);
    SayYes(alba);
  });
  AwaitTeam(together, {"Alba", "leader Bruno"});
}

}  // namespace
}  // namespace game
