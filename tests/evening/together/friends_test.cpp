#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <string>
#include <string_view>

#include "evening/together/evening.h"
#include "screens/hud/member_row.h"
#include "screens/hud/relation_menu.h"
#include "screens/social/friend_panel.h"
#include "screens/team/team_member_actions.h"
#include "server/team.h"
#include "ui/confirm_dialog.h"

namespace game {
namespace {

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

class Friends : public Evening {
 protected:
  // The same for both.
  void AwaitTeam(const std::set<std::string>& team) {
    for (const char* name : {"Alba", "Bruno"}) {
      together.Do(name, [&](Guest& guest) { guest.Await([&] { return TeamOf(guest) == team; }); });
    }
  }
};

TEST_F(Friends, TeamUpAndChangeTheirLeader) {
  together.Do("Bruno", [](Guest& bruno) { SayInChat(bruno, "Who hunts with me?"); });
  together.Do("Alba", [](Guest& alba) {
    alba.Tap(*OpenCard(alba, "Who hunts with me?").btAddFriend);
    InviteFriend(alba, "Bruno");
  });
  together.Do("Bruno", &SayYes);
  AwaitTeam({"leader Alba", "Bruno"});
  together.Do("Alba", [](Guest& alba) {
    const engine::Object& rows = *alba.Find<InGamePanel>().uiTeamMemberTransform;
    alba.Tap(*rows.child(1).Find<UiTeamMemberItem>()->btClick);
    alba.Steps(2);
    alba.Tap(*TeamActionDialog::GetInstance().btTransfer);
    SayYes(alba);
  });
  AwaitTeam({"Alba", "leader Bruno"});
}

TEST_F(Friends, TeamUpAgainstTheCompanyOfYesterday) {
  together.Serve([](GameServer& server) {
    server.With([](server::World& world) {
      const auto find = [&](std::string_view name) {
        return std::ranges::find(world.roles, name,
                                 [](const auto& entry) { return entry.second.state().name(); })
            ->first;
      };
      world.accounts[99].id = 99;
      for (const std::int64_t id : {1, 2, 3, 4}) {
        server::Role& role = world.roles[id];
        role.accountId = 99;
        role.state().set_id(id);
        role.state().set_jobid(1);
        role.state().set_name("Old" + std::to_string(id));
      }
      server::FormTeam(world, {1, find("Alba"), 2, 3});
      server::FormTeam(world, {4, find("Bruno")});
    });
  });
  together.Do("Bruno", [](Guest& bruno) { SayInChat(bruno, "Who hunts with me?"); });
  together.Do("Alba",
              [](Guest& alba) { alba.Tap(*OpenCard(alba, "Who hunts with me?").btTeamInvite); });
  together.Do("Bruno", &SayYes);
  AwaitTeam({"leader Alba", "Bruno", "Old2", "Old3"});
}

TEST_F(Friends, InviteAtTheSameTimeAndAreAnsweredOneByOne) {
  together.Do("Bruno", [](Guest& bruno) { SayInChat(bruno, "Who hunts with me?"); });
  for (const char* name : {"Alba", "Cleo", "Dora"}) {
    together.Do(name, [](Guest& guest) {
      guest.Tap(*OpenCard(guest, "Who hunts with me?").btTeamInvite);
      guest.Steps(20);
    });
  }
  together.Do("Bruno", [](Guest& bruno) {
    EXPECT_TRUE(ConfirmDialog::GetInstance().txContent->text().starts_with("Alba"));
    SayYes(bruno);
  });
  AwaitTeam({"leader Alba", "Bruno"});
}

}  // namespace
}  // namespace game
