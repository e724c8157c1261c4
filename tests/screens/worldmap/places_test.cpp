/*
 * Checks what the pages of places and bosses allow, and the reason they show when they refuse. A
 * client without a server gets its messages through Receive, and what it would send is read back
 * through Sent. Most tests put the role somewhere, show a page, click and look at the texts or the
 * messages. The last one presses real pixels to see which taps reach the map beneath a dialog.
 */
#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <string_view>

#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "core/text/language.h"
#include "engine/scene/scene.h"
#include "engine/text/format.h"
#include "engine/ui/input.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/login/title_panel.h"
#include "screens/worldmap/map_input.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/summoned_boss_dialog.h"
#include "screens/worldmap/world_boss_dialog.h"
#include "stores/roles.h"
#include "support/test_client.h"
#include "ui/notice_dialog.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

using engine::Click;

// A role in the village, from where roads and a cart lead on.
class PlacesTest : public testing::Test {
 protected:
  PlacesTest() {
    client.Steps(100);  // past the opening picture
    // The tests compare the texts in Chinese.
    LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
    role->id = 10001;
    role->mapId = 57;
    role->unlockLevel = 4;
    RoleStateManager::GetInstance().SetCurrentRole(role);
  }

  // Arrives as the server's news of the inventory and sets the count, it does not add to it.
  void HoldStones(int count) {
    proto::RoleInventoryData held;
    held.set_spritestones(count);
    client.Receive(EInventoryInfo, held);
  }

  TestClient client;
  RoleProfile role = std::make_shared<RoleProfileData>();
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
};

// What covers the picture, or that the way is free.
std::string_view Reason(const engine::Label& cover, const engine::Button& go) {
  const bool isCovered = cover.object().parent()->shown();
  EXPECT_FALSE(isCovered && go.usable());
  return isCovered ? std::string_view(cover.text()) : go.usable() ? "free" : "here";
}

TEST_F(PlacesTest, SayWhyNobodyMayGoThere) {
  MapNodeInfoDialog& dialog = MapNodeInfoDialog::GetInstance();
  const auto look = [&](int node) {
    dialog.Show();
    dialog.SetShowMapNodeTemplate(data.GetMapNodeTemplate(node));
    return Reason(*dialog.txUnlockCover, *dialog.btEnter);
  };
  EXPECT_EQ(look(57), "here");
  EXPECT_EQ(look(58), "free");
  // The role has level 4 and the place asks for 10.
  EXPECT_EQ(look(60), "魂力:10");
  EXPECT_EQ(look(61), "距离过远");  // no road leads there
  EXPECT_EQ(look(59), "挑战点:1");
  // With one challenge point the first demand is met, and the cover goes on to the next one. The
  // reasons are shown one at a time.
  client.Receive(EMapBattleGetChallengeValue, Number(1));
  EXPECT_EQ(look(59), "狩猎值:50");
}

TEST_F(PlacesTest, AreReachedByCartWithTheSecondTap) {
  MapNodeInfoDialog& dialog = MapNodeInfoDialog::GetInstance();
  int closed = 0;
  dialog.AddOnCloseClickListener([&] { ++closed; });
  dialog.Show();
  const engine::Object& offers = dialog.transTransform->object();
  const UiTransItem* cove = nullptr;  // 80 soul stones
  // The offer is found by its name, so its position in the list does not matter.
  for (std::size_t i = 0; i < offers.child_count(); ++i) {
    const auto* row = offers.child(i).Find<UiTransItem>();
    if (row->txName->text().starts_with("静湾")) cove = row;
  }
  ASSERT_NE(cove, nullptr);
  // One stone short of the price: the cart can be chosen, but a click on the ride sends nothing.
  HoldStones(79);
  Click(*cove->btClick);
  EXPECT_FALSE(dialog.btEnter->object().shown());
  EXPECT_FALSE(dialog.txUnlockCover->object().parent()->shown());  // not too far for a cart
  EXPECT_EQ(dialog.txTrans->text(), "传送 <color=#59C134>80</color><sprite=20>");
  Click(*dialog.btTrans);
  EXPECT_TRUE(client.Sent(ETrans).empty());
  // FollowRole keeps the chosen cart as long as the role is still on the same map, and drops it
  // once the map has changed.
  dialog.FollowRole();                            // a fight has ended
  EXPECT_TRUE(dialog.btTrans->object().shown());  // still chosen
  role->mapId = 58;                               // without a cart
  dialog.FollowRole();
  EXPECT_FALSE(dialog.btTrans->object().shown());
  role->mapId = 57;
  dialog.FollowRole();

  // Exactly the price is enough.
  HoldStones(80);
  Click(*cove->btClick);
  // Picking a place on the map undoes the choice, so the next click on the cart chooses again and
  // sends nothing. The one after it pays, and the page closes once.
  dialog.PickPlace(*data.GetMapNodeTemplate(58));  // the ride is off
  Click(*cove->btClick);
  EXPECT_TRUE(client.Sent(ETrans).empty());
  Click(*cove->btClick);
  const auto sent = client.Sent<proto::Int32Data>(ETrans);
  // Stops the test here if nothing was sent, before the first message is read.
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].value(), 61);
  EXPECT_EQ(closed, 1);
}

// It would be given up, and the way home from it would end the ride.
TEST_F(PlacesTest, AreNotReachedFromADuel) {
  proto::FriendPkData duel;
  duel.add_friendteam(8);
  client.Receive(EFriendPk, duel);
  // Far more than a ride costs, so the refusal cannot come from the price.
  HoldStones(1000);
  MapNodeInfoDialog& dialog = MapNodeInfoDialog::GetInstance();
  dialog.Show();
  engine::Button& cart = *dialog.transTransform->object().FindBelow<UiTransItem>()->btClick;
  // The first click chooses and the second would ride.
  for (int tap = 0; tap < 2; ++tap) Click(cart);
  EXPECT_TRUE(client.Sent(ETrans).empty());
  EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "无法切换地图!");
}

TEST_F(PlacesTest, AreNearEnoughToABossOrNot) {
  WorldBossDialog& dialog = WorldBossDialog::GetInstance();
  const auto look = [&](int map, int power) {
    role->mapId = map;
    role->unlockLevel = power;
    proto::WorldBossValue boss;
    boss.set_index(1);  // of level 2, by the forest
    dialog.Show(boss);
    return Reason(*dialog.txUnlockCover, *dialog.btChallenge);
  };
  // Distance is told first; the level counts once the boss is near enough.
  EXPECT_EQ(look(59, 2), "距离过远");
  EXPECT_EQ(look(58, 1), "魂力:2");
  EXPECT_EQ(look(58, 2), "free");
  EXPECT_EQ(look(57, 2), "free");  // he walks past the village

  // A role already on its way to 59 cannot start for the boss, one without a target can. The
  // refusal is tried first because the second click leaves the entry busy.
  for (const int target : {59, 0}) {
    role->targetMapId = target;
    Click(*dialog.btChallenge);
    EXPECT_EQ(MapEntryManager::GetInstance().IsBusy(), target == 0);
  }
}

// The page of a boss follows what others do to it.
TEST_F(PlacesTest, ShowABossAsLongAsItLives) {
  SummonWorldBossDialog& dialog = SummonWorldBossDialog::GetInstance();
  proto::SummonWorldBossData bosses;
  // Refers to the entry inside the list, so later changes to it go out with the next Receive.
  proto::SummonWorldBossValue& boss = *bosses.add_summonworldbossvalues();
  boss.set_id(7);
  boss.set_index(2);
  boss.set_maxhp(1000);
  boss.set_currenthp(1000);
  boss.set_lifetime(65);
  dialog.Show(boss);
  // Two whole seconds pass in these steps, which leaves 63 of 65, written as 01:03. Below a minute
  // the text has seconds alone.
  client.Steps(110);
  EXPECT_EQ(dialog.txLeftTime->text(), "剩余时间:01:03");
  boss.set_currenthp(250);
  boss.set_lifetime(30);
  client.Receive(ESummonWorldBossList, bosses);
  EXPECT_EQ(dialog.txHp->text(), "250");
  EXPECT_EQ(dialog.txLeftTime->text(), "剩余时间:30s");
  client.Steps(200);
  // Counts all requests since the start. The news of the death adds a third at once.
  EXPECT_EQ(client.Sent(ESummonWorldBossList).size(), 2u);
  // Names the boss by its index 2, not by its id 7.
  client.Receive(ENotifySummonWorldBossDead, Number(2));
  EXPECT_EQ(client.Sent(ESummonWorldBossList).size(), 3u);
  // A list without the boss closes its page.
  client.Receive(ESummonWorldBossList, proto::SummonWorldBossData());
  EXPECT_FALSE(dialog.object().shown());
}

// Neither a press that was there before the map nor a tap on a dialog over it is meant for what
// lies below, even if it closes the dialog.
TEST_F(PlacesTest, AreChosenOnTheOpenMapOnly) {
  engine::Scene::Get().FindFirst<MainPenal>()->object().SetShown(false);
  // Held down while the map opens and let go over it. The village must still be chosen afterwards.
  client.input.PressAt({1044, 1116});  // the forest will lie there
  client.Step();
  client.game().OpenMap();
  client.input.Release();
  client.Step();
  // Slides the camera until the forest lies right under the middle of the given control, then taps
  // there. If the tap fell through to the map, the forest would be chosen and its name returned.
  const auto tap = [&](const engine::Object& where) {
    client.screen.LayOut();
    const engine::Rect area = where.Find<engine::Box>()->world_rect();
    const engine::Vec2 pixel =
        client.screen.ToPixels({area.x + area.width / 2, area.y + area.height / 2});
    engine::Camera& camera = *InputModule::GetInstance().worldMapCamera;
    // The camera moves by the gap between the forest and the point now under the pixel. If the
    // pixel shows x = 2 and the forest is at 5, a move by 3 brings them together.
    const engine::Vec2 way = data.GetMapNodeTemplate(58)->mapNodePosition - camera.ToWorld(pixel);
    camera.object().SetPosition(camera.object().position() + engine::Vec3{way.x, way.y, 0});
    client.input.PressAt(pixel);
    client.Step();
    client.input.Release();
    client.Step();
    return std::string(MapNodeInfoDialog::GetInstance().txMapName->text());
  };
  EXPECT_EQ(MapNodeInfoDialog::GetInstance().txMapName->text(), "溪边村");
  WorldBossDialog& boss = WorldBossDialog::GetInstance();
  proto::WorldBossValue turtle;
  turtle.set_index(1);
  boss.Show(turtle);
  client.Steps(21);  // until it takes a press
  EXPECT_EQ(tap(boss.icon->object()), "溪边村");
  // The tap closes the dialog and must not choose the forest as well.
  EXPECT_EQ(tap(boss.btCloseBoosChallenge->object()), "溪边村");
  EXPECT_FALSE(boss.object().shown());
  // With the dialog gone, the same spot belongs to the map and the forest is chosen.
  EXPECT_EQ(tap(boss.icon->object()), "灯影林");
}

}  // namespace
}  // namespace game
