/*
 * Founds a guild, fills it and dissolves it, and checks what its members see meanwhile. Alba is
 * the founder: she types the name, invites the others by card or by message, and they accept with
 * a yes. Two tests then fight the guild's boss, one to compare the damage ranking of two members,
 * one to be in the middle of a fight when the guild ends. Soul stones are given out on the server
 * before the founding.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "evening/together/evening.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/guild/damage_ranking.h"
#include "screens/guild/guild_creation.h"
#include "screens/guild/guild_dialog.h"
#include "screens/guild/shared_boss.h"
#include "screens/hud/relation_menu.h"
#include "server/hero/inventory.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/bosses/guild_boss_state.h"

namespace game {
namespace {

void OpenGuild(Guest& guest) {
  guest.Tap(*guest.Find<InGamePanel>().btRelation);
  guest.Steps(2);
  guest.Tap(*ChooseRelationDialog::GetInstance().btGuild);
}

// Works only for somebody without a guild: opening the guild page then brings a question first,
// which must be declined before the form for a new guild can be filled in.
void Found(Guest& guest, const std::string& name) {
  OpenGuild(guest);
  ConfirmDialog& question = ConfirmDialog::GetInstance();
  guest.Await([&] { return question.object().shown(); });  // the Acorn Club would like to have her
  guest.Steps(2);
  guest.Tap(*question.btCancel);
  guest.Steps(2);
  GuildCreateDialog& creation = GuildCreateDialog::GetInstance();
  guest.Tap(*creation.inputGuildName);
  guest.Type(name);
  guest.Tap(*creation.btCreate);
  SayYes(guest);
}

UiShareBossItem& OpenSharedBoss(Guest& guest) {
  const GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  // May be called from the map or with the guild page already open; a second walk through the menu
  // is left out in that case.
  if (!guild.object().shown()) OpenGuild(guest);
  guest.Await([&] { return guild.object().shown(); });
  guest.Steps(2);
  guest.Tap(*guild.btShareBoss);
  guest.Steps(10);
  // The first boss in the list is the one that all helpers here use.
  return *GuildShareBossDialog::GetInstance().content->child(0).Find<UiShareBossItem>();
}

void HurtSharedBoss(Guest& guest) {
  guest.Tap(*OpenSharedBoss(guest).btClick);
  const GuildBossStateDialog& fight = GuildBossStateDialog::GetInstance();
  // Waits for visible damage and not just for the fight, so that whoever leaves afterwards has
  // something to show in the ranking.
  guest.Await([&] { return fight.object().shown() && fight.slHp->value() < 0.99f; });
}

void LeaveSharedBoss(Guest& guest) {
  guest.Tap(*GuildBossStateDialog::GetInstance().btExitChallenge);
  SayYes(guest);
  AwaitHome(guest);
}

std::string ReadRanking(Guest& guest) {
  guest.Tap(*OpenSharedBoss(guest).btRank);
  const engine::Object& rows = GuildBossDamageRankDialog::GetInstance().listContent->object();
  // The dialog may come up before its rows; without this wait the text could be empty.
  guest.Await([&] { return rows.child_count() > 0; });
  std::string ranking;
  for (std::size_t i = 0; i < rows.child_count(); ++i) {
    // Hidden rows are left out, and the texts are joined without anything between them.
    if (rows.child(i).shown()) ranking += rows.child(i).Find<UiDamageRankItem>()->txInfo->text();
  }
  return ranking;
}

void GiveStones(GameServer& server) {
  server.With([](server::World& world) {
    for (auto& [id, role] : world.roles) server::GiveSoulStones(world, role, 3'000'000);
  });
}

using Guild = Evening;

TEST_F(Guild, IsFoundedJoinedAndFightsItsBossTogether) {
  Raise(30, 300);
  together.Serve(&GiveStones);
  together.Do("Bruno", [](Guest& bruno) { SayInChat(bruno, "Any guild for me?"); });
  together.Do("Alba", [](Guest& alba) {
    Found(alba, "Night Owls");
    GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
    alba.Await([&] { return guild.object().shown(); });
    // The page is closed first, because OpenCard needs the chat behind it.
    alba.Tap(*guild.btClose);
    alba.Tap(*OpenCard(alba, "Any guild for me?").btGuildInvite);
  });
  together.Do("Bruno", &SayYes);
  const auto see = [](Guest&) { return GuildInfoDialog::GetInstance().txName->text(); };
  // The name was typed as "Night Owls" but is shown without its space, and that form is awaited.
  together.Do("Bruno",
              [&](Guest& bruno) { bruno.Await([&] { return see(bruno) == "NightOwls"; }); });

  together.All([](Guest& guest) {
    // The account's name serves as the access token here, which tells the block whose guest it
    // runs for. Cleo and Dora are in no guild and drop out.
    const std::string& name = guest.tap_tap.player.token->access_token;
    if (name != "Alba" && name != "Bruno") return;
    HurtSharedBoss(guest);
    LeaveSharedBoss(guest);
  });
  const std::string seen = together.Tell("Alba", &ReadRanking);
  EXPECT_NE(seen.find("Alba"), std::string::npos) << seen;
  EXPECT_NE(seen.find("Bruno"), std::string::npos) << seen;
  // Both members must read the very same text, not just find their own names.
  EXPECT_EQ(together.Tell("Bruno", &ReadRanking), seen);
}

TEST_F(Guild, ShowsWhoJoinsAndLeavesWhileItsPageIsOpen) {
  together.Serve(&GiveStones);
  // Fetched before Alba's block, as it has to be asked of Bruno's guest.
  const std::int64_t bruno = NumberOf("Bruno");
  together.Do("Alba", [&](Guest& alba) {
    Found(alba, "Night Owls");
    const GuildInfoDialog& page = GuildInfoDialog::GetInstance();
    alba.Await([&] { return page.object().shown(); });
    alba.Tap(*page.btMemberList);
    // Sent as a plain message, so that the member list stays open on Alba's screen for the whole
    // test.
    Send(LongNumber(bruno), EGuildInvite);
  });
  const auto awaitMembers = [&](int count) {
    together.Do("Alba", [&](Guest& alba) {
      const GuildInfoDialog& page = GuildInfoDialog::GetInstance();
      // Counts the visible rows and also checks that the text of the page begins with the same
      // number, so the list and the line above it must agree.
      alba.Await([&] {
        const engine::Object& rows = *page.listParent;
        int shown = 0;
        for (std::size_t i = 0; i < rows.child_count(); ++i) shown += rows.child(i).shown() ? 1 : 0;
        return shown == count && page.txMemberInfo->text().starts_with(std::to_string(count));
      });
    });
  };
  together.Do("Bruno", &SayYes);
  awaitMembers(2);
  // Alba is offline while Bruno leaves. The page must go from 2 to 1 after she is back, although
  // she was not there when it happened.
  together.Do("Alba", &LoseLine);
  together.Do("Bruno", [](Guest&) { HttpApiClient::GetInstance().SendServerCommand(EExitGuild); });
  together.Do("Alba", &TakeUpLine);
  awaitMembers(1);
}

// At home, in the fight with its boss, and whoever is away when he is back.
TEST_F(Guild, TellsItsMembersThatItWasDisbanded) {
  // The news says that the guild has been disbanded.
  constexpr char kNews[] = "公会已被解散";
  Raise(30, 300);
  together.Serve(&GiveStones);
  std::vector<std::int64_t> members;
  for (const char* name : {"Bruno", "Cleo", "Dora"}) members.push_back(NumberOf(name));
  together.Do("Alba", [&](Guest& alba) {
    Found(alba, "Night Owls");
    const GuildInfoDialog& page = GuildInfoDialog::GetInstance();
    alba.Await([&] { return page.object().shown(); });
    for (const std::int64_t member : members) Send(LongNumber(member), EGuildInvite);
    // This only brings up the question. It stays unanswered while the others join and take their
    // places for the three cases.
    alba.Tap(*page.btDisbandGuild);
  });
  for (const char* name : {"Bruno", "Cleo", "Dora"}) together.Do(name, &SayYes);
  // Dora goes offline and Cleo goes into the fight before Alba confirms, so the news meets one
  // member at home, one fighting and one away.
  together.Do("Dora", &LoseLine);
  together.Do("Cleo", &HurtSharedBoss);
  together.Do("Alba", [](Guest& alba) {
    const engine::Button& yes = *ConfirmDialog::GetInstance().btOk;
    // The button may need a while until it can be tapped.
    alba.AwaitLong([&] { return alba.CanTap(yes); });
    alba.Tap(yes);
  });
  const auto isRead = [&] {
    const RequestTextDialog& notice = RequestTextDialog::GetInstance();
    return notice.object().shown() && notice.txMsg->text() == kNews;
  };
  together.Do("Bruno", [&](Guest& bruno) { bruno.Await(isRead); });
  together.Do("Cleo", [&](Guest& cleo) {
    cleo.Await([] { return !GuildBossStateDialog::GetInstance().object().shown(); });
    cleo.Steps(1);
    // Checked at once instead of awaited: the notice has to be this one as soon as the fight has
    // closed.
    EXPECT_TRUE(isRead());  // not that her time is up
  });
  together.Do("Dora", [&](Guest& dora) {
    TakeUpLine(dora);
    // Dora was not there for the notice, so she finds the news as a line in the chat.
    dora.AwaitLong([&] { return FindInChat(dora, kNews) != nullptr; });
  });
}

}  // namespace
}  // namespace game
