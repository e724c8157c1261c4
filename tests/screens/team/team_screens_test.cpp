#include <gtest/gtest.h>

#include <array>
#include <cstddef>
#include <memory>
#include <string>

#include "core/data/data_store.h"
#include "core/data/data_template.h"
#include "core/data/item_template.h"
#include "core/text/language.h"
#include "engine/draw/animator.h"
#include "engine/ui/input.h"
#include "engine/ui/label.h"
#include "proto/default_data.pb.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/hud/in_game_panel.h"
#include "screens/hud/member_row.h"
#include "screens/hud/relation_menu.h"
#include "screens/social/friend_panel.h"
#include "screens/team/member_card.h"
#include "screens/team/other_player.h"
#include "screens/team/recruit_list.h"
#include "screens/team/recruit_settings.h"
#include "screens/team/team_invite.h"
#include "screens/team/team_member_actions.h"
#include "server/people/team.h"
#include "stores/roles.h"
#include "support/player.h"
#include "support/see.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"
#include "world/party/team.h"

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
  // With all that a card can say.
  proto::OtherPlayerInfo stranger;
  stranger.set_isinviteguild(true);
  *stranger.mutable_teammembervalue() =
      *TeamManager::GetInstance().Team().teamMemberValues.front()->origin;
  proto::RoleStateData& role = *stranger.mutable_teammembervalue()->mutable_statedata();
  role.set_id(1002);
  role.set_name("Willow Windfoot");
  role.set_guildname("Hedgehog Club");
  role.set_teamid(5);
  role.set_artifactindex(1);
  role.set_artifactrowindex(1);
  role.set_artifactrowlevel(1);
  See("other_player", card, [&] { card.Show(stranger); });
  player.Tap(*card.btClick);
  player.Tap(*friends.btClose);

  player.Tap(*player.Find<UiTeamMemberItem>().btClick);
  player.Steps(2);
  TeamActionDialog& actions = TeamActionDialog::GetInstance();
  player.Tap(*actions.btLook);
  player.Steps(2);
  See("own_card", card);
  EXPECT_EQ(card.txName->text(), "Wanderer");
  EXPECT_FALSE(card.buttonGroup->shown());
  player.Tap(*card.btClick);

  // Who wants to leave does so, whoever leads by now.
  const auto follow = [&player](std::int64_t leader) {
    player.server.With([leader](server::World& world) {
      for (const std::int64_t id : {1, 2}) {  // two players who have just been here
        world.accounts[99].id = 99;
        world.roles[id].accountId = 99;
        world.roles[id].state().set_id(id);
        world.roles[id].state().set_jobid(1);
        world.roles[id].heardAt = world.Now();
      }
      server::FormTeam(world, {leader, 3 - leader, world.lastRoleId});
    });
    player.Await([leader] { return TeamManager::GetInstance().Team().leaderId.Value() == leader; });
  };
  follow(1);
  const engine::Object& rows = *hud.uiTeamMemberTransform;
  player.Tap(*rows.child(rows.child_count() - 1).Find<UiTeamMemberItem>()->btClick);
  player.Tap(*actions.btLeave);
  follow(2);
  const ConfirmDialog& question = ConfirmDialog::GetInstance();
  player.Await([&] { return question.btOk->usable(); });
  player.Tap(*question.btOk);
  player.Await([] { return TeamManager::GetInstance().Team().teamMemberValues.size() == 1; });
}

TEST(TeamScreens, ShowWhomTheServerNames) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
  RoleStateManager::GetInstance().SetCurrentRole(std::make_shared<RoleProfileData>());
  proto::TeamMemberValue member;
  member.mutable_statedata()->set_id(1024);
  member.mutable_statedata()->set_name("Willow Windfoot");
  member.mutable_statedata()->set_jobid(1);
  member.mutable_statedata()->set_unlock_level(25);
  for (const auto& piece : ScriptObjectManager::GetInstance().dataTemplate().equipmentTemplates) {
    if (!piece) continue;
    proto::RoleEquipmentValue& worn = *member.mutable_roleequipmentdata()->add_equipmentvalue();
    worn.set_equipmenttype(static_cast<int>(piece->equipmentType));
    worn.mutable_equipmentdata()->set_itemindex(piece->index.Value());
    worn.mutable_equipmentdata()->set_itemextravalue(3);
    worn.mutable_equipmentdata()->set_itemextravalue2(3);
  }
  TeamMemberInfoDialog& card = TeamMemberInfoDialog::GetInstance();
  const auto show = [&] { client.Receive(ECheckPlayerInfo, member); };
  show();
  EXPECT_EQ(card.txLevel->text(), "魂力:25");
  EXPECT_EQ(card.txRoleId->text(), "#1024");
  const engine::Object& companion = *card.petAnimator->object().parent();
  EXPECT_TRUE(companion.shown());
  See("member_card", card, show);
  member.clear_roleequipmentdata();
  show();
  EXPECT_FALSE(companion.shown());
}

TEST(TeamActions, DependOnWhoLeads) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  const RoleProfile role = std::make_shared<RoleProfileData>();
  role->id = 1;
  RoleStateManager::GetInstance().SetCurrentRole(role);
  TeamActionDialog& actions = TeamActionDialog::GetInstance();
  const auto offered = [&](int leader, int member) {
    EncryptionTeamData team;
    team.leaderId = leader;
    const auto target = std::make_shared<EncryptionTeamMemberValue>();
    target->encryptionRoleStateData.id = member;
    actions.Show(team, target);
    return std::array{actions.btTransfer->object().shown(), actions.btKick->object().shown(),
                      actions.btLeave->object().shown()};
  };
  EXPECT_EQ(offered(1, 1), (std::array{false, false, false}));
  EXPECT_EQ(offered(2, 1), (std::array{false, false, true}));
  EXPECT_EQ(offered(2, 3), (std::array{false, false, false}));
  proto::Int64Array2Data comrade;
  comrade.add_values(5);
  comrade.add_values(static_cast<std::int64_t>(MemberStatus::kComrade));
  client.Receive(ETeamMemberStatus, comrade);
  EXPECT_EQ(offered(1, 5), (std::array{false, true, false}));
  EXPECT_EQ(offered(1, 3), (std::array{true, true, false}));
  See("team_actions", actions);

  Click(*actions.btKick);
  offered(1, 4);  // looks at somebody else meanwhile
  ConfirmDialog& question = ConfirmDialog::GetInstance();
  EXPECT_FALSE(question.btOk->usable());
  client.Steps(110);
  Click(*question.btOk);
  const auto sent = client.Sent<proto::Int64Data>(ETeamKickMember);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].value(), 3);
}

TEST(TeamScreens, LookForMembers) {
  Player player;
  InGamePanel& hud = player.EnterWorld();
  player.server.With([](server::World& world) {  // with comrades and a player of yesterday
    world.accounts[99].id = 99;
    server::Role& old = world.roles[1];
    old.accountId = 99;
    old.state().set_id(1);
    old.state().set_jobid(1);
    server::FormTeam(world, {world.lastRoleId, 1, 1001, 1002});
  });
  player.Await([] { return TeamManager::GetInstance().IsMember(1); });
  player.Tap(*hud.btRelation);
  player.Steps(2);
  player.Tap(*ChooseRelationDialog::GetInstance().btTeam);
  TeamInviteDialog& invite = TeamInviteDialog::GetInstance();
  player.Await([&] { return invite.btStartTeamRecruit->object().shown(); });
  player.Steps(2);
  See("team_invite", invite);
  // Somebody else leads meanwhile, and no more.
  const auto follow = [&player](bool isLed) {
    player.server.With([isLed](server::World& world) {
      world.roles.at(1).heardAt = world.Now();
      const std::int64_t leader = isLed ? 1 : world.lastRoleId;
      server::FormTeam(world, {leader, world.lastRoleId + 1 - leader});
    });
  };
  follow(true);
  player.Await([&] { return invite.recruitedByLeader->shown(); });
  follow(false);
  player.Await([&] { return invite.btStartTeamRecruit->object().shown(); });
  for (const char* number : {"10002", "10003"}) {
    player.Tap(*invite.inputRoleId);
    player.Type(number);
    EXPECT_EQ(invite.inputRoleId->text(), number);
  }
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
  EXPECT_EQ(typed(*wanted.txMinSoulPower, "12x"), "12");
  EXPECT_EQ(typed(*wanted.txMinSoulPower, ""), "1");
  player.Tap(*wanted.btStartRecruit);
  player.Await([&] { return invite.recruiting->shown(); });
  See("team_recruiting", invite);

  player.Tap(*invite.btTeamRecruitList);
  const TeamRecruitDialog& board = TeamRecruitDialog::GetInstance();
  player.Await([&] { return board.transform->child_count() > 0; });
  proto::TeamRecruitData teams;
  for (int size = 1; size <= 4; ++size) {
    proto::TeamRecruitValue& team = *teams.add_teamrecruitvalues();
    team.set_roleid(size);
    team.set_minsoulpower(10 * size);
    team.set_maxsoulpower(99);
    for (int i = 0; i < size; ++i) {
      team.add_memberjobs(1 + i % 3);
      team.add_memberlevels(25 + i);
    }
  }
  See("recruit_board", board, [&] { TeamManager::GetInstance().OnTeamRecruitData(teams); });

  // Who has found one meanwhile would leave it with a tap.
  player.server.With([](server::World& world) {
    world.Send(world.roles.at(world.lastRoleId), ETeamMemberStatus,
               LongNumbers({1, static_cast<std::int64_t>(MemberStatus::kOnline)}));
  });
  player.Await([&] { return !board.object().shown(); });
}

}  // namespace
}  // namespace game
