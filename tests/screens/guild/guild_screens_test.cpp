/*
 * Covers the guild screens, from invitation and founding to donations, offices and bosses. The
 * longer tests play against a server by taps and wait for its news to show on the page. The others
 * feed a TestClient by hand, which lets them cut the line, choose the state of a boss or set up
 * the offices freely. LeadGuild has to come after EnterWorld, since it writes the role's id into
 * the guild's record, and before OpenGuild, which leads to the page of that guild.
 */
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <utility>

#include "engine/ui/input.h"
#include "net/connection.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/guild/damage_ranking.h"
#include "screens/guild/donation.h"
#include "screens/guild/guild_creation.h"
#include "screens/guild/guild_dialog.h"
#include "screens/guild/guild_member_actions.h"
#include "screens/guild/hunter_boss.h"
#include "screens/guild/shared_boss.h"
#include "screens/hud/in_game_panel.h"
#include "screens/hud/relation_menu.h"
#include "server/base/members.h"
#include "server/hero/inventory.h"
#include "stores/own_guild.h"
#include "stores/roles.h"
#include "support/player.h"
#include "support/see.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

// Takes the way through the relation menu. What opens depends on the role: its guild if it has
// one, otherwise an invitation or the page for founding one.
void OpenGuild(Player& player, const InGamePanel& hud) {
  player.Tap(*hud.btRelation);
  player.Steps(2);
  player.Tap(*ChooseRelationDialog::GetInstance().btGuild);
}

// One with another member.
void LeadGuild(Player& player) {
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    const std::string own = std::to_string(role.id());
    // Becomes the saved record of guild 1, with 22350 points, the role as its leader, and two
    // members: 1001 and the role itself.
    world.notes.byName["guilds"].saved = R"({"guilds": [[1, {"exp": 22350, "leader": )" + own +
                                         R"(, "members": [[1001, {}], [)" + own + ", {}]]}]]}";
    // Membership also stands in the role's own state, apart from the record, and the client learns
    // of it by SendMember.
    role.state().set_guildname("Lanterns");
    server::SendMember(world, role);
  });
}

void SayYes(Player& player) {
  ConfirmDialog& question = ConfirmDialog::GetInstance();
  // Being shown is not enough, as a question can keep its button unusable for a time. For the one
  // about disbanding that is half a minute, so a longer wait must come before this call.
  player.Await([&] { return question.object().shown() && question.btOk->usable(); });
  player.Tap(*question.btOk);
  player.Steps(2);
}

TEST(Guild, InvitesWhoeverHasNone) {
  Player player;
  const InGamePanel& hud = player.EnterWorld();
  OpenGuild(player, hud);
  SayYes(player);  // those whom nobody plays would like him as a member
  GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  player.Await([&] { return guild.object().shown(); });
  EXPECT_FALSE(GuildCreateDialog::GetInstance().object().shown());
  player.Steps(2);
  // A copy, so that the picture can be opened from it again whatever arrives meanwhile.
  const proto::RoleGuildInfo record = *OwnGuild::GetInstance().GetRoleGuildInfo();
  See("guild", guild, [&] { guild.Show(record); });

  player.Tap(*guild.btDonate);
  player.Steps(2);
  GuildDonateDialog& donation = GuildDonateDialog::GetInstance();
  See("donation", donation);
  // Kept for comparison: the gift has arrived when the line about level and points reads
  // differently.
  const std::string before = guild.txLevelInfo->text();
  player.Tap(*donation.btDonateGem);
  player.Await([&] { return guild.txLevelInfo->text() != before; });
  player.Tap(*donation.btClose);

  player.Tap(*guild.btMemberList);
  player.Await([&] { return guild.txPageText->text() == "1/1"; });
  // There is just one page of members, so no way leads further.
  EXPECT_FALSE(guild.btRight->usable());
  player.Steps(2);
  See("guild_members", guild);
  player.Tap(*guild.listParent->child(1).Find<UiGuildMemberItem>()->btClick);
  player.Steps(2);
  GuildMemberActionDialog& actions = GuildMemberActionDialog::GetInstance();
  // The role has just joined and holds no office, so it cannot send others away.
  EXPECT_FALSE(actions.btRemove->object().shown());
  player.Tap(*actions.btClose);
  player.Tap(*guild.btCloseMemberList);

  player.Tap(*guild.btShareBoss);
  player.Steps(10);
  GuildShareBossDialog& shared = GuildShareBossDialog::GetInstance();
  See("shared_bosses", shared, [&] { shared.Show(); });
  player.Tap(*shared.content->child(0).Find<UiShareBossItem>()->btRank);
  player.Steps(10);
  // Filled by hand with two entries, as the picture should not depend on damage that somebody has
  // done before.
  See("damage_ranking", GuildBossDamageRankDialog::GetInstance(), [] {
    proto::GuildShareBossDamageData ranking;
    for (const char* name : {"Willow", "Moss"}) {
      proto::GuildShareBossDamageValue& entry = *ranking.add_guildsharebossdamagevalues();
      entry.set_rolename(name);
      entry.set_damage(1'234'567);
      entry.set_jobindex(1);
      entry.set_rolelevel(12);
    }
    GuildBossDamageRankDialog::GetInstance().Refresh(ranking);
  });
  player.Tap(*GuildBossDamageRankDialog::GetInstance().btClose);
  player.Tap(*shared.btClose);

  player.Tap(*guild.btHunter);
  GuildHunterBossDialog& hunt = GuildHunterBossDialog::GetInstance();
  // The button becomes usable some time after the page has opened, so it is waited for before the
  // picture with 3 hunts left.
  player.Await([&] { return hunt.btOpen->usable(); });
  See("hunter_boss", hunt, [&] { hunt.RefreshLeftTimes(Number(3)); });
  player.Tap(*hunt.btOpen);
  player.Steps(2);
  GuildHunterBossSelectDialog& choice = GuildHunterBossSelectDialog::GetInstance();
  See("hunter_boss_choice", choice, [&] { hunt.btOpen->on_click.Fire(); });
  // The hardest stands on top and asks for a stronger guild.
  EXPECT_FALSE(choice.content->child(0).Find<UiGuildHunterBossSelectItem>()->button->usable());
  // The second entry from the top is the one that this guild may hunt.
  player.Tap(*choice.content->child(1).Find<UiGuildHunterBossSelectItem>()->button);
  player.Await([&] { return !guild.object().shown(); });  // the fight closes the guild
}

TEST(Guild, IsFoundedLedAndLeft) {
  Player player;
  const InGamePanel& hud = player.EnterWorld();
  player.server.With([](server::World& world) {
    for (auto& [id, role] : world.roles) {
      // Roles with account 0 get nothing. The sum is meant for the founding fee.
      if (role.accountId != 0) server::GiveSoulStones(world, role, 3'000'000);
    }
    return 0;
  });
  OpenGuild(player, hud);
  ConfirmDialog& question = ConfirmDialog::GetInstance();
  player.Await([&] { return question.object().shown(); });
  player.Steps(2);
  // Turning the invitation down leads on to founding a guild of one's own.
  player.Tap(*question.btCancel);
  player.Steps(2);
  GuildCreateDialog& creation = GuildCreateDialog::GetInstance();
  See("guild_creation", creation);
  player.Tap(*creation.inputGuildName);
  player.Type(" Night Owls ");
  player.Tap(*creation.btCreate);
  player.Steps(2);
  // The opener hides the question and asks it again, which leaves it open for SayYes below.
  See("guild_fee", question, [&] {
    question.Hide();
    creation.btCreate->on_click.Fire();
  });
  SayYes(player);

  GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  player.Await([&] { return guild.object().shown(); });
  // The blanks are dropped not just at both ends but also between the words.
  EXPECT_EQ(guild.txName->text(), "NightOwls");
  player.Tap(*guild.btEditNotice);
  player.Tap(*guild.inputGuildNotice);
  player.Type("Hunt on Friday");
  player.Await([&] { return guild.txNotice->text() == "Hunt on Friday"; });
  player.Tap(*guild.btEditNotice);
  player.Tap(*guild.inputGuildNotice);
  // A longer notice is cut to 200. The mark takes one byte, so size() counts characters here.
  player.Type(std::string(300, '!'));
  // Closes the page before the news of the saved notice can come back, as that news must not open
  // it again.
  player.Tap(*guild.btClose);
  player.Await([&] { return guild.txNotice->text().size() == 200; });
  EXPECT_FALSE(guild.object().shown()) << "opened by what was written there";
  // Changes the role's membership on the server, where an empty name means no guild, and sends the
  // client the new state.
  const auto setGuildName = [&player](const std::string& name) {
    player.server.With([&](server::World& world) {
      server::Role& role = world.roles.at(world.lastRoleId);
      role.state().set_guildname(name);
      server::SendMember(world, role);
    });
  };
  OpenGuild(player, hud);
  player.Await([&] { return guild.object().shown(); });
  setGuildName("");  // others have sent him away
  player.Await([&] { return !guild.object().shown(); });
  setGuildName("NightOwls");
  OpenGuild(player, hud);
  player.Await([&] { return guild.object().shown(); });

  player.Tap(*guild.btDisbandGuild);
  player.AwaitLong([&] { return question.btOk->usable(); });  // after half a minute
  SayYes(player);
  OpenGuild(player, hud);
  // Without a guild the same way leads to the founding page.
  player.Await([&] { return creation.object().shown(); });
}

TEST(Guild, ShowsItselfAsItHasBecome) {
  Player player;
  const InGamePanel& hud = player.EnterWorld();
  LeadGuild(player);
  OpenGuild(player, hud);
  GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  player.Await([&] { return guild.object().shown(); });
  player.Tap(*guild.btDonate);
  const GuildDonateDialog& donation = GuildDonateDialog::GetInstance();
  player.Tap(*donation.btDonateGem);
  // The points within level 2 after the gem gift; the gift of stones below builds on them.
  player.Await([&] { return guild.txLevelInfo->text().starts_with("Lv.2(950/"); });
  EXPECT_FALSE(player.CanTap(*donation.btDonateGem)) << "a double tap";
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    role.state().set_level(30);
    world.Send(role, ERoleLevelUp, IdsAndNumbers({role.id()}, {30}));
    // Exactly the price of the next gift: at level 30 it costs 10,000.
    server::GiveSoulStones(world, role, 10'000);
  });
  player.Await([&] { return donation.txStoneCost->text() == "10,000"; });
  See("donation_of_the_strong", donation);
  player.Tap(*donation.btDonateSoulStone);
  // 950 and 10,000 make 10,950, so a stone counts as one point.
  player.Await([&] { return guild.txLevelInfo->text().starts_with("Lv.2(10950/"); });
  player.Tap(*donation.btClose);

  player.Tap(*guild.btMemberList);
  player.Await([&] { return guild.listParent->child_count() == 2; });
  // The second row belongs to the other member. The reference is kept until the end, and may be,
  // because the row is merely hidden when he is sent away.
  const UiGuildMemberItem& moss = *guild.listParent->child(1).Find<UiGuildMemberItem>();
  const GuildMemberActionDialog& actions = GuildMemberActionDialog::GetInstance();
  player.Tap(*moss.btClick);
  player.Tap(*actions.btSetManager);
  player.Await([&] { return moss.iconManager->shown(); });
  player.Tap(*moss.btClick);
  // For a manager the dialog offers to dismiss him from office where it offered to appoint him
  // before.
  EXPECT_TRUE(actions.btCancelManager->object().shown());
  player.Tap(*actions.btRemove);
  SayYes(player);
  player.Await([&] { return !moss.object().shown(); });
}

// By a tap on the pencil, as on a page that saves by itself.
TEST(Guild, KeepsANoticeThatWasLeftWithoutEnter) {
  Player player;
  const InGamePanel& hud = player.EnterWorld();
  LeadGuild(player);
  OpenGuild(player, hud);
  GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  player.Await([&] { return guild.object().shown(); });
  const engine::TextInput& editor = *guild.inputGuildNotice;
  // A double tap must leave the editor open and not close it again with its second half.
  player.TapTwice(*guild.btEditNotice);
  EXPECT_EQ(editor.placeholder()->text(), "按回车键保存公告");
  // Types without Enter, unlike player.Type, so the words remain a draft.
  player.input.Type("Hunt on ");
  player.Tap(*guild.btEditNotice);
  EXPECT_FALSE(editor.object().shown());
  // The player is told that nothing has been saved yet, and how to save it.
  EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "公告还没保存，请点铅笔再按回车键");

  player.Tap(*guild.btEditNotice);
  // Goes on from the draft, which the pencil has brought back: "Hunt on " and "Friday" make the
  // whole notice.
  player.Type("Friday");
  player.Await([&] { return guild.txNotice->text() == "Hunt on Friday"; });

  player.Tap(*guild.btEditNotice);
  // Leaves another draft behind, which has to give way to the notice that the manager writes
  // below.
  player.input.Type("!");
  player.Tap(*guild.btEditNotice);
  proto::RoleGuildInfo news = *OwnGuild::GetInstance().GetRoleGuildInfo();
  news.set_guildnotice("Hunt on Sunday");  // by a manager
  guild.Show(news);
  player.Tap(*guild.btEditNotice);
  EXPECT_EQ(editor.text(), "Hunt on Sunday");
}

// News of the guild may come long after a tap that was lost.
TEST(Guild, OpensOnlyForWhoeverWaits) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  RoleStateManager::GetInstance().SetCurrentRole(std::make_shared<RoleProfileData>());
  GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  const auto awaitLine = [&] {
    client.WaitFor([] { return TcpSocketClient::GetInstance().IsConnected(); });
  };
  proto::RoleGuildInfo news;
  news.set_guildid(1);
  client.Receive(ECheckGuildInfo, news);
  const auto cut = [] { TcpSocketClient::GetInstance().SocketQuit(); };
  const struct {
    const char* lost;
    // The first runs ahead of the question and the second right after it, so a cut loses either
    // the question or its answer.
    std::function<void()> before, after;
    bool opens;
  } cases[] = {{"nothing", [] {}, [] {}, true},
               {"the question", cut, [] {}, false},
               {"the answer", [] {}, cut, false}};
  for (const auto& [lost, before, after, opens] : cases) {
    SCOPED_TRACE(lost);
    awaitLine();
    guild.Hide();
    before();
    guild.AskForGuild();
    after();
    // Called in each case, also where the line was not cut, so that all three go the same way from
    // here.
    TcpSocketClient::GetInstance().ConnectServer();
    awaitLine();
    if (!opens) client.EndOrder();  // what was asked for before would have come by now
    // The same news each time; whether they open the page must depend on somebody still waiting
    // for them.
    client.Receive(ECheckGuildInfo, news);
    EXPECT_EQ(guild.object().shown(), opens);
  }
}

TEST(SharedBoss, IsFoughtWhileItLives) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  proto::RoleGuildInfo guild;
  // High enough for the first boss, so that whether it lives is all that decides about its button.
  guild.set_guildlevel(14);
  OwnGuild::GetInstance().SetRoleGuildInfo(guild);
  GuildShareBossDialog& dialog = GuildShareBossDialog::GetInstance();
  // Goes from dead to alive and back, so a state left over from the round before would show.
  for (const bool isDead : {true, false, true}) {
    dialog.Show();
    const auto& first = *dialog.content->child(0).Find<UiShareBossItem>();
    EXPECT_FALSE(first.btClick->usable());  // before the answer
    // The answer names the boss that the dialog has just asked about, taken from its latest
    // request, so no number needs to be fixed here.
    proto::GuildShareBossInfo info;
    info.add_guildbossvalues()->set_index(
        client.Sent<proto::Int32Array2Data>(EGuildHunterBossInfo).back().values(0));
    info.mutable_guildbossvalues(0)->set_isdead(isDead);
    client.Receive(EGuildHunterBossInfo, info);
    EXPECT_EQ(first.btClick->usable(), !isDead);
    dialog.Hide();
  }
}

TEST(SharedBoss, IsNotMissedWhereThereIsNone) {
  TestClient client;
  // The same dialog, built from a view whose list of bosses is empty. Showing it must still work
  // and still send its one question.
  auto& dialog = client.views
                     .Parse("NoBosses", R"({"view": "GuildShareBossDialog",
                         "GuildShareBossDialog": {"guildHunterBossTemplates": []}})")
                     .Copy<GuildShareBossDialog>();
  dialog.Show();
  EXPECT_EQ(client.Sent(EGuildHunterBossInfo).size(), 1u);
}

TEST(GuildMemberActions, DependOnTheOfficesOfBoth) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  const RoleProfile role = std::make_shared<RoleProfileData>();
  RoleStateManager::GetInstance().SetCurrentRole(role);
  GuildMemberActionDialog& actions = GuildMemberActionDialog::GetInstance();

  constexpr int kLeader = 1, kManager = 2, kOtherManager = 3, kMember = 4, kOtherMember = 5;
  proto::RoleGuildInfo guild;
  guild.set_leaderroleid(kLeader);
  // Three managers, one short of the limit, so that a fourth can still be appointed.
  for (const int manager : {kManager, kOtherManager, 8}) guild.add_managerroleids(manager);
  // Shows the dialog to one role about another and names the buttons it offers, in the fixed order
  // of the list below. An empty text means that nothing is offered, as when somebody looks at
  // himself.
  const auto offered = [&](int own, int target) {
    role->id = own;
    proto::GuildMemberValue member;
    member.set_roleid(target);
    actions.Show(guild, member);
    std::string names;
    for (const auto& [button, name] :
         {std::pair(&actions.btPrivate, "talk "), std::pair(&actions.btRemove, "remove "),
          std::pair(&actions.btTransferLeader, "transfer "),
          std::pair(&actions.btSetManager, "appoint "),
          std::pair(&actions.btCancelManager, "dismiss ")}) {
      if ((*button)->object().shown()) names += name;
    }
    return names;
  };
  EXPECT_EQ(offered(kLeader, kLeader), "");
  EXPECT_EQ(offered(kLeader, kManager), "talk remove transfer dismiss ");
  EXPECT_EQ(offered(kLeader, kMember), "talk remove transfer appoint ");
  EXPECT_EQ(offered(kManager, kLeader), "talk ");
  EXPECT_EQ(offered(kManager, kManager), "");
  EXPECT_EQ(offered(kManager, kOtherManager), "talk ");
  // A manager can send away plain members, but neither the leader nor a fellow manager, and
  // offices are the leader's business alone.
  EXPECT_EQ(offered(kManager, kMember), "talk remove ");
  EXPECT_EQ(offered(kMember, kOtherMember), "talk ");
  guild.add_managerroleids(9);
  EXPECT_EQ(offered(kLeader, kMember), "talk remove transfer ");  // four are enough
  // Back to three, so that appointing is offered again for the steps that follow.
  guild.mutable_managerroleids()->RemoveLast();
  See("guild_member_actions", actions, [&] { offered(kLeader, kMember); });
  for (int i = 0; i < 2; ++i) {  // a second request would dismiss him before the first is answered
    offered(kLeader, kMember);
    engine::Click(*actions.btSetManager);
  }
  EXPECT_EQ(client.Sent(ESetGuildManager).size(), 1u);
  client.EndOrder();
  // The member now holds the office in the store, although the open dialog still offers to appoint
  // him. The click has to go by the store: it sends nothing and closes the dialog.
  guild.add_managerroleids(kMember);
  OwnGuild::GetInstance().SetRoleGuildInfo(guild);
  engine::Click(*actions.btSetManager);  // still offered on the open page
  EXPECT_EQ(client.Sent(ESetGuildManager).size(), 1u);
  EXPECT_FALSE(actions.object().shown());
}

}  // namespace
}  // namespace game
