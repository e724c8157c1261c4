/*
 * Plays a new hero through the newbie guide by tapping what a player would tap, and checks after
 * the lessons which step the guide shows next. The fixture's helpers find the shown step, do a
 * lesson and wait until a map can be used. State passes from one start to the next through the
 * fixture's folder: one Player is destroyed, another is built on the same folder, and the hero
 * comes back. That is why the blocks and the loop end one Player before the next begins. The
 * second test also cuts the line and moves the clock, to see the guide follow the boss's sleep.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/character/attribute_panel.h"
#include "screens/character/skill_detail.h"
#include "screens/character/skill_panel.h"
#include "screens/hud/in_game_panel.h"
#include "screens/items/forge_dialog.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_dialog.h"
#include "screens/social/mail_dialog.h"
#include "screens/social/mail_panel.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/gem_shop.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/world_boss_dialog.h"
#include "stores/roles.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "world/bosses/world_boss.h"
#include "world/guide/newbie_guide.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

constexpr int kWindgrass = 56;
constexpr int kVillage = 57;

// A newcomer who does what the guide says, and nothing else.
class Guided : public testing::Test {
 protected:
  // The Player is a local of the test body, so it is destroyed before its folder is removed here.
  ~Guided() override { std::filesystem::remove_all(folder); }

  // Null when no step is shown. Step() turns that into an empty name, but Learn and the skipping
  // loop further down dereference it, so they need a step on the screen.
  static const NewbieGuideModule* Shown() {
    for (const auto& [key, step] : NewbieGuideManager::GetInstance().newbieGuideModules) {
      if (step->object().shown()) return step.get();
    }
    return nullptr;
  }
  // What the guide asks for now.
  static std::string Step() { return Shown() ? Shown()->object().name() : ""; }

  // Whoever reads "OK" beside a lesson taps that, too, once he has done the lesson.
  static void Learn(Player& player, const std::function<void()>& lesson) {
    // Read before the lesson, because doing it may bring up the next step with another label. The
    // button itself is looked up again afterwards, on whichever step is shown by then.
    const bool isOkAsked = Shown()->btSkip->object().FindBelow<engine::Label>()->text() == "确定";
    lesson();
    if (isOkAsked) player.Tap(*Shown()->btSkip);
  }

  // The first of a row of the bag, and what its dialog offers.
  static void TapInBag(Player& player, std::size_t pocket, std::string_view action) {
    const InventoryPanel& bag = player.Find<InventoryPanel>();
    if (!bag.object().shown()) player.Tap(*player.Find<InGamePanel>().btOpenInventory);
    player.Tap(*bag.tabButtons[pocket]);
    const auto& grid = *bag.inventoryAdapter;
    // The first row is tapped next, so its entry has to be there and must not be null.
    player.Await([&] { return !grid.datas.empty() && grid.datas[0]; });
    player.Steps(2);
    player.Tap(*grid.GetRecyclerView().object().child(0).Find<engine::Button>());
    const engine::Object& actions = *ItemDialog::GetInstance().buttonGroup;
    // The label has to be equal to the action, not just begin with it. If no shown button has it,
    // the test is marked as failed but runs on. The bag stays open either way, so the caller
    // closes it.
    for (std::size_t i = 0; i < actions.child_count(); ++i) {
      const engine::Object& button = actions.child(i);
      if (!button.shown() || button.FindBelow<engine::Label>()->text() != action) continue;
      return player.Tap(*button.Find<engine::Button>());
    }
    ADD_FAILURE() << action;
  }

  static void AwaitMap(Player& player, int map) {
    // The role's map id is the sign that the server has let him in; the 200 steps after it are
    // four seconds at 50 steps a second.
    player.AwaitLong(
        [map] { return RoleStateManager::GetInstance().CurrentRole()->mapId.Value() == map; });
    player.Steps(200);  // until the curtain is open
  }

  // To the hero of an earlier start.
  static const InGamePanel& Return(Player& player) {
    const InGamePanel& hud = player.ComeBack();
    player.Steps(200);
    return hud;
  }

  // The process id keeps test processes that run side by side out of each other's folder.
  const std::string folder = testing::TempDir() + "guided_" + std::to_string(getpid());
};

TEST_F(Guided, IsLedToTheFirstBossAlsoAfterARestart) {
  {
    // This start ends with its block, so the second one has to take the hero and his step from the
    // folder.
    Player player({}, folder);
    const ConfirmDialog& question = ConfirmDialog::GetInstance();
    const InGamePanel& hud = player.Begin("Alba");
    player.Steps(200);
    EXPECT_EQ(Step(), "walk");
    Learn(player, [&] { player.TapGround({-2, 1}); });
    EXPECT_EQ(Step(), "wear");
    TapInBag(player, 0, "装备");
    EXPECT_EQ(Step(), "read");
    TapInBag(player, 2, "学习");
    EXPECT_EQ(Step(), "skill");
    player.Tap(*player.Find<InventoryPanel>().btClose);
    player.Tap(*hud.btOpenRoleSkill);
    player.Steps(5);
    const RoleSkillPanel& skills = player.Find<RoleSkillPanel>();
    player.Tap(
        *skills.uiSkillAdapter->GetRecyclerView().object().child(1).Find<UiSkillItem>()->button);
    player.Tap(*SkillDetailDialog::GetInstance().btUpgrade);
    EXPECT_EQ(Step(), "point");
    player.Tap(*skills.btClose);
    player.Tap(*hud.btOpenRoleState);
    const RoleStatePanel& state = player.Find<RoleStatePanel>();
    player.Tap(*state.btAddCons);
    player.Tap(*state.btOk);
    EXPECT_EQ(Step(), "soul");
    player.Tap(*state.btUnlockLevel);
    player.Tap(*question.btOk);
    EXPECT_EQ(Step(), "mail");
    player.Tap(*state.btClose);
    player.Tap(*hud.btOpenMail);
    const UiMailAdapter& mails = *player.Find<MailPanel>().uiMailAdapter;
    // The list can still be empty when the panel opens, and child(0) may be looked up only once
    // there is a row for the first mail.
    player.Await([&] { return !mails.datas.empty(); });
    player.Steps(2);
    player.Tap(*mails.GetRecyclerView().object().child(0).Find<UiMailListItem>()->btClick);
    player.Tap(*MailDialog::GetInstance().btClick);
    EXPECT_EQ(Step(), "buy");
    player.Tap(*player.Find<MailPanel>().btClose);
    // The first start ends at level 2 with "buy" as the open step, and that is the step the second
    // start must show again.
    player.AwaitLong([&] { return hud.txExp->text().starts_with("Lv.2"); });
  }

  Player player({}, folder);
  const ConfirmDialog& question = ConfirmDialog::GetInstance();
  const InGamePanel& hud = Return(player);
  EXPECT_EQ(Step(), "buy");
  player.Tap(*hud.btGemShop);
  const GemShopDialog& shop = GemShopDialog::GetInstance();
  player.Steps(2);
  player.Tap(
      *shop.uiGemShopAdapter->GetRecyclerView().object().child(0).Find<UiGemShopItem>()->btClick);
  player.Tap(*BuyItemDialog::GetInstance().btBuy);
  player.Tap(*question.btOk);
  EXPECT_EQ(Step(), "forge");
  player.Tap(*shop.btClose);
  TapInBag(player, 0, "强化");
  const ForgeConfirmDialog& forge = ForgeConfirmDialog::GetInstance();
  player.Tap(*forge.btOk);
  EXPECT_EQ(Step(), "travel");
  player.Await([&] { return player.CanTap(*forge.btCancel); });  // it offers the next level
  player.Tap(*forge.btCancel);
  player.Tap(*player.Find<InventoryPanel>().btClose);
  player.Tap(*hud.btOpenMap);
  player.Steps(10);
  // A node is no button in a list: it lies on the ground of the map and is tapped at the position
  // that its template gives.
  player.TapGround(
      ScriptObjectManager::GetInstance().GetMapNodeTemplate(kVillage)->mapNodePosition);
  player.Steps(5);
  player.Tap(*MapNodeInfoDialog::GetInstance().btEnter);
  EXPECT_EQ(Step(), "boss");
  AwaitMap(player, kVillage);
  // This journey is requested directly instead of being tapped, and only after he has arrived in
  // the village.
  MapEntryManager::GetInstance().RequestMapChange(kWindgrass);
  AwaitMap(player, kWindgrass);
  player.Tap(*hud.btOpenMap);  // which asks for the bosses
  player.Await([] { return WorldBossManager::GetInstance().GetWorldBossData() != nullptr; });
  WorldBossDialog& boss = WorldBossDialog::GetInstance();
  // Reads the first boss of the list, so at least one must be awake here.
  boss.Show(WorldBossManager::GetInstance().GetWorldBossData()->worldbossvalues(0));
  player.Tap(*boss.btChallenge);
  EXPECT_EQ(Step(), "dungeon");
}

TEST_F(Guided, IsLedToABossOnceHeIsAwake) {
  // Two hours in milliseconds. Whoever comes back that much later finds the boss awake again.
  constexpr std::int64_t kSleep = 7'200'000;
  // Declared before the players, because connect holds it by reference and it has to outlive them.
  BadLine line;
  const auto connect = [&line] { line.StepBetween(GameManager::config()); };
  const auto bosses = [] { return WorldBossManager::GetInstance().GetWorldBossData(); };
  {
    Player player(connect, folder);
    player.Begin("Alba");
    player.Steps(200);
    HttpApiClient::GetInstance().SendServerCommand(EWorldBossList);
    player.Await([&] { return bosses() != nullptr; });
    // A copy, since the list that it comes from is replaced when the boss dies.
    const proto::WorldBossValue boss = bosses()->worldbossvalues(0);
    // The damage is the boss's full health, so one blow is enough, and the list without him is
    // what the next line waits for.
    Send(IdsAndNumbers({boss.maxhp()}, {boss.index(), boss.version()}), EMapWorldBossDamage);
    player.Await([&] { return bosses()->worldbossvalues().empty(); });
    // The steps are skipped while no word gets through, so "boss" begins without news from the
    // server. Once the line is back, the guide goes on to "dungeon" although nobody was
    // challenged.
    line.SetAway(true);
    while (Step() != "boss") player.Tap(*Shown()->btSkip);
    player.Steps(200);
    EXPECT_EQ(Step(), "boss");  // nobody has said yet that he sleeps
    line.SetAway(false);
    player.AwaitLong([] { return Step() == "dungeon"; });
  }
  for (const std::int64_t later : {std::int64_t{0}, kSleep}) {
    Player player(connect, folder);
    // Moved before he returns, so that he already comes back at the later time. With 0 the boss
    // still sleeps and the guide stays at "dungeon"; with two hours it goes back to "boss".
    player.runtime.clocks.SetUnixMillis(player.runtime.clocks.UnixMillis() + later);
    Return(player);
    player.Await([&] { return bosses() != nullptr; });
    EXPECT_EQ(Step(), later == 0 ? "dungeon" : "boss");
  }
}

}  // namespace
}  // namespace game
