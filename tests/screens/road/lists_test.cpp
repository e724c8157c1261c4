/*
 * Checks that a page which waits for an answer asks again until it gets one. The first test plays
 * against the test server, loses one answer for each page and expects the page to fill after all;
 * its pages form one long walk, where a way usually begins by closing the page before. The second
 * opens pages by calls, counts the questions that the client sends while a page is open, and
 * expects none once it is hidden. Time is counted in steps, 50 to a second.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <functional>
#include <vector>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "proto/message_ids.h"
#include "screens/arena/arena_dialog.h"
#include "screens/arena/map_battle_list.h"
#include "screens/craft/artifact_detail.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/guild/damage_ranking.h"
#include "screens/guild/guild_dialog.h"
#include "screens/guild/hunter_boss.h"
#include "screens/guild/shared_boss.h"
#include "screens/hud/in_game_panel.h"
#include "screens/hud/relation_menu.h"
#include "screens/items/bag.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/offer_dialogs.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "screens/social/black_list.h"
#include "screens/social/friend_panel.h"
#include "screens/social/mail_panel.h"
#include "screens/team/recruit_list.h"
#include "screens/team/team_invite.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/gem_trading.h"
#include "screens/trade/trading_post.h"
#include "screens/worldmap/world_map.h"
#include "server/fights/maps.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "ui/list_state.h"
#include "world/mobs/mob_counter.h"

namespace game {
namespace {

// Whatever a screen asks for once and then waits for comes, though its first answer is lost.
TEST(LostAnswers, KeepNoListWaiting) {
  constexpr int kStoneRing = 59;  // players fight each other there
  constexpr int kSoulPower = 20;
  Player player;
  const InGamePanel& hud = player.EnterWorld();
  // The setter changes the server's role alone, so the new state is sent to the client before he
  // enters the map.
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    role.state().set_unlock_level(kSoulPower);
    world.Send(role, ERoleAddAbility, role.state());
    server::EnterMap(world, role, kStoneRing);
  });

  using Way = std::vector<engine::Handle<engine::Control>>;
  // Each control is awaited first, since a page may still be opening or closing when its turn
  // comes.
  const auto tap = [&](const Way& way) {
    for (const auto& control : way) {
      player.Await([&] { return player.CanTap(*control); });
      player.Tap(*control);
    }
  };
  // The answer is taken away before the taps, because the last of them asks the question. After
  // 100 steps, two seconds, the page must still be waiting. The 200 steps after that make six
  // seconds in all, past the time of the second question, and the last wait leaves room for its
  // answer.
  const auto loseAnswer = [&](std::int32_t question, const Way& way, const auto& isWaiting) {
    SCOPED_TRACE(question);
    player.server.AnswerNext(question);
    tap(way);
    player.Steps(100);
    EXPECT_TRUE(isWaiting());
    player.Steps(200);  // it is asked for again after 5 seconds
    player.Await([&] { return !isWaiting(); });
  };
  // A ListState shows that it waits by its child named "asking", so that child is what is watched.
  const auto loseList = [&](std::int32_t question, const Way& way, const ListState& list) {
    loseAnswer(question, way, [&] { return list.object().FindChild("asking")->shown(); });
  };

  // The table below copies the button handles of these pages before the walk begins. Whether a
  // button can be tapped is decided only when its turn comes.
  const auto& bag = player.Find<InventoryPanel>();
  const auto& mails = player.Find<MailPanel>();
  const auto& map = UiSpawnMobNumController::GetInstance();
  const auto& others = MapBattleDialog::GetInstance();
  const auto& arena = PkDialog::GetInstance();
  const auto& stones = player.Find<ExchangePanel>();
  const auto& gems = player.Find<GemExchangePanel>();
  const auto& people = ChooseRelationDialog::GetInstance();
  const auto& friends = player.Find<FriendPanel>();
  const auto& blocked = BlackListDialog::GetInstance();
  const auto& team = TeamInviteDialog::GetInstance();
  const auto& board = TeamRecruitDialog::GetInstance();
  const auto& invitation = ConfirmDialog::GetInstance();  // to a guild
  const auto& guild = GuildInfoDialog::GetInstance();
  // The rows can't change places: a way starts on the page that the row above has left open, so
  // the mails begin with the bag's btClose. The row with toggleTarget closes nothing, because it
  // asks for another list on the same page and watches the same listState.
  const struct {
    std::int32_t question;
    Way way;  // from the list before
    const engine::Handle<ListState>& list;
  } lists[] = {
      {EInventoryInfo, {hud.btOpenInventory}, bag.gridState},
      {ERoleMail, {bag.btClose, hud.btOpenMail}, mails.loading},
      {EMapBattleGetMapRoleList, {mails.btClose, map.btShowLocalPlayer}, others.loading},
      {EPkStatus, {others.btClose, hud.btPk}, arena.loading},
      {EExGetGoodsList, {arena.btClose, hud.btOpenExchange}, stones.listState},
      {EExGetGoodsListTarget, {stones.toggleTarget}, stones.listState},
      {EExGemGetGoodsList, {stones.btGemExchange}, gems.listState},
      {EGetFriendList, {gems.btClose, hud.btRelation, people.btFollow}, friends.loading},
      {EGetBlackList, {friends.btOpenBlackList}, blocked.loadingCover},
      {EGetRecruitTeamList,
       {blocked.btClose, friends.btClose, hud.btRelation, people.btTeam, team.btTeamRecruitList},
       board.loading},
      {EGetGuildMember,
       {board.btClose, hud.btRelation, people.btGuild, invitation.btOk, guild.btMemberList},
       guild.loading},
  };
  for (const auto& [question, way, list] : lists) {
    loseList(question, way, *list);
    if (HasFailure()) return;  // the next one can't be reached
  }

  const auto& hunt = GuildHunterBossDialog::GetInstance();
  // There is no list to watch here; this page counts as waiting as long as its btOpen can't be
  // used.
  loseAnswer(EGuildBossChallengeLeftTimes, {guild.btCloseMemberList, guild.btHunter},
             [&] { return !hunt.btOpen->usable(); });
  const auto& damage = GuildBossDamageRankDialog::GetInstance();
  // Tapped apart from the next call, because btRank is looked up as an argument of loseList,
  // before any of its taps. The page with that item has to be open by then.
  tap({hunt.btClose, guild.btShareBoss});
  loseList(EGuildHunterBossDamageRankInfo, {player.Find<UiShareBossItem>().btRank},
           *damage.loading);
  const auto& dungeon = DungeonDialog::GetInstance();
  // The way to the dungeon can't be one Way, as the dungeon is tapped on the ground of the map and
  // is not a control.
  tap({damage.btClose, GuildShareBossDialog::GetInstance().btClose, guild.btClose, hud.btOpenMap});
  player.Steps(2);
  player.TapGround(ScriptObjectManager::GetInstance().GetDungeonTemplate(1)->mapNodePosition);
  loseList(EDungeonCostTimeRank, {dungeon.btRank}, *dungeon.rankState);
}

// However long the line is gone; but nobody asks for a page that is closed.
TEST(LostAnswers, AreAskedForWhileAPageWaits) {
  BagClient client;
  client.role->mapId = 57;
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  // Hands back the object of the page, which the loop needs in order to hide it again.
  const auto show = [](auto& page, const auto&... what) {
    page.Show(what...);
    return &page.object();
  };
  const auto showRole = [&] {
    // Two questions are expected of this page, and the list with one role of job 1 gives it
    // somebody to ask about.
    engine::Object* page = show(*client.runtime.scene.FindFirst<MainPenal>()->roleListPanel);
    proto::RoleList list;
    list.add_roles()->mutable_statedata()->set_jobid(1);
    RoleStateManager::GetInstance().SetRoleList(list);
    return page;
  };
  const auto showMap = [&] {
    client.game().OpenMap();
    return &client.runtime.scene.FindFirst<WorldMapPanel>()->object();
  };
  const auto showRelic = [&] {
    return show(ArtifactInfoDialog::GetInstance(), *data.GetArtifactTemplate(1));
  };
  const auto showGoods = [&] {
    return show(BuyItemDialog::GetInstance(), 5, data.GetShopTemplate(5)->shopItemDetails.at(2));
  };
  const auto showOffer = [&] {
    return show(ExchangePutDialog::GetInstance(), client.Put(ItemType::Item, 22));
  };
  // A page that asks two questions stands here twice, so that each question is counted by itself
  // on a freshly opened page.
  const struct {
    std::int32_t question;
    std::function<engine::Object*()> open;
  } pages[] = {
      {ECheckGems, showRole},
      {EGetJobUnlockSkins, showRole},
      {EWorldBossList, showMap},
      {ESummonWorldBossList, showMap},
      {EAccountCompleteArtifactInfo, showRelic},
      {EAccountInProgressArtifactInfo, showRelic},
      {EGuildBossChallengeLeftTimes, [&] { return show(GuildHunterBossDialog::GetInstance()); }},
      {EGuildHunterBossInfo, [&] { return show(GuildShareBossDialog::GetInstance()); }},
      {EGetItemLeftBuyTimes, showGoods},
      {EGetBlackList, [&] { return show(BlackListDialog::GetInstance()); }},
      {EExCheckLowestPrice, showOffer},
      {ECheckRoleTradeSlot, showOffer},
  };
  for (const auto& [question, open] : pages) {
    SCOPED_TRACE(question);
    // The number sent after that time less the number sent before it, so what earlier rows have
    // sent doesn't count.
    const auto countIn = [&, id = question](int seconds) {
      const std::size_t before = client.Sent(id).size();
      client.Steps(seconds * 50);
      return client.Sent(id).size() - before;
    };
    engine::Object* page = open();
    // A minute passes first, 3000 steps, so a page that gave up after a few tries would be found
    // out: at least one more question must leave within the next 10 seconds, or 500 steps.
    countIn(60);
    EXPECT_GT(countIn(10), 0u);
    // From here on not a single question of this kind may leave, though the answer is still
    // wanting.
    page->SetShown(false);
    EXPECT_EQ(countIn(10), 0u);
  }
}

}  // namespace
}  // namespace game
