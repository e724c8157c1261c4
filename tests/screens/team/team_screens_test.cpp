#include <gtest/gtest.h>

#include <cstddef>
#include <string>

#include "engine/ui/label.h"
#include "screens/hud/in_game_panel.h"
#include "screens/hud/member_row.h"
#include "screens/hud/relation_menu.h"
#include "screens/social/friend_panel.h"
#include "screens/team/other_player.h"
#include "screens/team/recruit_list.h"
#include "screens/team/recruit_settings.h"
#include "screens/team/team_invite.h"
#include "screens/team/team_member_actions.h"
#include "support/player.h"
#include "support/see.h"

namespace game {
namespace {

TEST(TeamScreens, ShowWhoSomebodyIs) {
  Player player;
  InGamePanel& hud = player.EnterWorld("Wanderer");
  player.Tap(*hud.btRelation);
  player.Steps(2);
  ChooseRelationDialog& relations = ChooseRelationDialog::GetInstance();
  See("relations", relations);
  player.Tap(*relations.btFollow);
  FriendPanel& friends = player.Find<FriendPanel>();
  player.Await([&] { return friends.listParent->child_count() > 0; });
  player.Steps(2);
  player.Tap(*friends.listParent->child(0).Find<UiFriendItem>()->btClick);
  player.Steps(2);
  player.Tap(*FriendActionDialog::GetInstance().btCheckInfo);
  OtherPlayerInfoDialog& card = OtherPlayerInfoDialog::GetInstance();
  player.Await([&] { return card.object().shown(); });
  player.Steps(2);
  See("other_player", card);
  player.Tap(*card.btClick);
  player.Tap(*friends.btClose);

  player.Tap(*player.Find<UiTeamMemberItem>().btClick);
  player.Steps(2);
  TeamActionDialog& actions = TeamActionDialog::GetInstance();
  See("team_actions", actions);
  player.Tap(*actions.btLook);
  player.Steps(2);
  See("own_card", card);
  EXPECT_EQ(card.txName->text(), "Wanderer");
  EXPECT_FALSE(card.buttonGroup->shown());
}

TEST(TeamScreens, LookForMembers) {
  Player player;
  InGamePanel& hud = player.EnterWorld();
  player.Tap(*hud.btRelation);
  player.Steps(2);
  player.Tap(*ChooseRelationDialog::GetInstance().btTeam);
  TeamInviteDialog& invite = TeamInviteDialog::GetInstance();
  player.Await([&] { return invite.btStartTeamRecruit->object().shown(); });
  player.Steps(2);
  See("team_invite", invite);
  player.Tap(*invite.btStartTeamRecruit);
  player.Steps(2);

  TeamRecruitSettingsDialog& wanted = TeamRecruitSettingsDialog::GetInstance();
  See("recruit_settings", wanted);
  const auto typed = [&](engine::TextInput& field, const std::string& text) {
    player.Tap(field);
    field.SetText("");
    player.Type(text);
    return field.text();
  };
  EXPECT_EQ(typed(*wanted.txMinSoulPower, "30"), "30");
  EXPECT_EQ(typed(*wanted.txMaxSoulPower, "20"), "30");
  EXPECT_EQ(typed(*wanted.txMaxSoulPower, "200"), "99");
  EXPECT_EQ(typed(*wanted.txMinSoulPower, ""), "1");
  player.Tap(*wanted.btStartRecruit);
  player.Await([&] { return invite.recruiting->shown(); });

  player.Tap(*invite.btTeamRecruitList);
  const TeamRecruitDialog& board = TeamRecruitDialog::GetInstance();
  player.Await([&] { return board.transform->child_count() > 0; });
  player.Steps(2);
  See("recruit_board", board);
}

}  // namespace
}  // namespace game
