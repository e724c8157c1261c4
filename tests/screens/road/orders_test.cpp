#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "screens/arena/arena_dialog.h"
#include "screens/character/attribute_panel.h"
#include "screens/character/skill_detail.h"
#include "screens/craft/craft_dialog.h"
#include "screens/guild/donation.h"
#include "screens/guild/guild_dialog.h"
#include "screens/guild/hunter_boss.h"
#include "screens/items/boss_summon.h"
#include "screens/items/forge_dialog.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/items/offer_dialogs.h"
#include "screens/trade/buy_dialog.h"
#include "screens/worldmap/map_node_dialog.h"
#include "server/inventory.h"
#include "server/maps.h"
#include "server/team.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "stores/skills.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"

namespace game {
namespace {

constexpr int kVillage = 57;  // no fight changes the purse there
constexpr int kPotion = 1;
constexpr int kMoss = 23;
constexpr int kOre = 5;
constexpr int kHorn = 25;  // calls a boss

// Somebody with all that an order may cost, on a slow line. He taps once more before he can see
// what has come of the first tap.
class SlowLine : public testing::Test {
 protected:
  SlowLine() {
    player.EnterWorld();
    player.server.With([](server::World& world) {
      server::Role& role = RoleIn(world);
      role.state().set_level(30);
      role.state().set_unlock_level(30);
      server::GiveSoulStones(world, role, 1'000'000);
      for (const int item : {kPotion, kMoss, kOre, kHorn}) {
        server::GiveItem(world, role, *world.data->itemTemplates[item], 50, false);
      }
      for (auto& skill : *role.data.mutable_skilldata()->mutable_roleskillvalues()) {
        skill.set_skillunlocklevel(4);
      }
      role.state().set_guildname("Lanterns");
      world.notes.saved["guilds"].saved =
          R"({"guilds": [[1, {"members": [[)" + std::to_string(role.id()) + ", {}]]}]]}";
      world.Send(role, ERoleSkillList, role.data.skilldata());
      world.Send(role, ERoleAddAbility, role.state());
      server::SendMember(world, role);
      server::EnterMap(world, role, kVillage);
    });
    player.AwaitLong([] {
      const BaseMapModule* map = MapManager::GetInstance().GetCurrentMap();
      return map && map->object().name() == "map_village";
    });
    player.Steps(100);  // until the curtain is open
    line.SetDelay(1.5);
  }

  static server::Role& RoleIn(server::World& world) { return world.roles.at(world.lastRoleId); }

  // What the server knows changes once, and by so much, though it is ordered twice.
  void ExpectOnce(const std::string& what, const std::function<void()>& order, std::int64_t change,
                  const std::function<std::int64_t(server::Role&)>& count) {
    SCOPED_TRACE(what);
    const auto now = [&] {
      return player.server.With([&](server::World& world) { return count(RoleIn(world)); });
    };
    const std::int64_t before = now();
    order();
    order();
    player.Steps(5 * 50);
    EXPECT_EQ(now() - before, change);
  }

  void Confirm() { player.Tap(*ConfirmDialog::GetInstance().btOk); }

  BadLine line;
  Player player{[this] { line.StepBetween(GameManager::config()); }};
};

std::int64_t Stones(server::Role& role) {
  return role.data.roleinventorydata().spritestones();
}

std::function<std::int64_t(server::Role&)> CountOf(int item) {
  return [item](server::Role& role) {
    return server::CountItem(role, *ScriptObjectManager::GetInstance().GetItemTemplate(item));
  };
}

TEST_F(SlowLine, PaysForNothingTwice) {
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  const InventoryManager& inventory = InventoryManager::GetInstance();

  RoleStatePanel& attributes = player.Find<RoleStatePanel>();
  attributes.Show();
  player.Steps(30);
  const auto addPoints = [&] {
    for (int i = 0; i < 3 && player.CanTap(*attributes.btAddStr); ++i) {
      player.Tap(*attributes.btAddStr);
    }
    if (player.CanTap(*attributes.btOk)) player.Tap(*attributes.btOk);
  };
  ExpectOnce("points", addPoints, 3, [](server::Role& role) { return role.state().strength(); });
  ExpectOnce(
      "soul power",
      [&] {
        player.Tap(*attributes.btUnlockLevel);
        Confirm();
      },
      1, [](server::Role& role) { return role.state().unlock_level(); });
  attributes.Hide();

  SkillDetailDialog& skill = SkillDetailDialog::GetInstance();
  ExpectOnce(
      "a skill's level",
      [&] {
        skill.Show(SkillManager::GetInstance().GetSkillSlots().begin()->second);
        player.Tap(*skill.btUpgrade);
      },
      1,
      [](server::Role& role) {
        std::int64_t levels = 0;
        for (const auto& known : role.data.skilldata().roleskillvalues()) {
          levels += known.skilllearnlevel();
        }
        return levels;
      });

  const auto find = [](const std::vector<ItemSnapshot>& pocket, int item) {
    return *std::ranges::find(pocket, item,
                              [](const ItemSnapshot& entry) { return entry->ItemIndex.Value(); });
  };
  ExpectOnce(
      "a potion",
      [&] {
        ItemDetailManager::GetInstance().ShowBagItemDetail(find(inventory.GetSupplies(), kPotion));
        player.Steps(2);
        player.Tap(*ItemDialog::GetInstance().buttonGroup->child(0).Find<engine::Button>());
      },
      -1, CountOf(kPotion));

  SummonBossInfoDialog& horn = SummonBossInfoDialog::GetInstance();
  ExpectOnce(
      "a boss",
      [&] {
        horn.Show(data.GetItemTemplate(kHorn)->suppliesDetail.bossSummonDetails.front());
        player.Tap(*horn.btSummon);
      },
      -1, CountOf(kHorn));

  ExchangePutDialog& offer = ExchangePutDialog::GetInstance();
  ExpectOnce(
      "an offer",
      [&] {
        offer.Show(find(inventory.GetItems(), kMoss));
        player.Tap(*offer.inputNumber);
        player.Type("10");
        player.Tap(*offer.inputSinglePrice);
        player.Type("100");
        player.Tap(*offer.btPut);
      },
      -10, CountOf(kMoss));

  GuildDonateDialog& donation = GuildDonateDialog::GetInstance();
  donation.Show();
  ExpectOnce(
      "a donation", [&] { player.TapTwice(*donation.btDonateSoulStone); }, -1000, Stones);
  donation.Hide();

  BuyItemDialog& shop = BuyItemDialog::GetInstance();
  const ShopItemDetail& goods = data.GetShopTemplate(1)->shopItemDetails.front();
  ExpectOnce(
      "goods",
      [&] {
        shop.Show(1, goods);
        player.Tap(*shop.btBuy);
        Confirm();
      },
      -goods.price.Value(), Stones);

  CraftDialog& recipe = CraftDialog::GetInstance();
  recipe.ShowCraftDetail(1);
  ExpectOnce(
      "a craft", [&] { player.Tap(*recipe.btCraft); }, -10, Stones);
  recipe.Hide();

  ForgeConfirmDialog& forge = ForgeConfirmDialog::GetInstance();
  const ItemSnapshot piece = inventory.GetEquipments().front();
  ExpectOnce(
      "a forging",
      [&] {
        ForgeAgainPrompt::Open(piece);
        player.Tap(*forge.btOk);
      },
      1,
      [](server::Role& role) {
        return role.data.inventoryequipmentdata().itemdata(0).itemextravalue();
      });
  forge.Hide();

  MapNodeInfoDialog& places = MapNodeInfoDialog::GetInstance();
  ExpectOnce(
      "a journey",
      [&] {
        places.Show();
        player.Steps(2);
        const engine::Object& offers = places.transTransform->object();
        player.Tap(*offers.child(0).Find<UiTransItem>()->btClick);
        player.Tap(*places.btTrans);
        places.Hide();
      },
      -50, Stones);
}

TEST_F(SlowLine, SpendsOneTryForADuel) {
  PkDialog& arena = PkDialog::GetInstance();
  for (const auto& way : {arena.btSingle, arena.btTeam}) {
    arena.Show();
    player.Tap(*way);
  }
  player.Steps(4 * 50);
  arena.Show();
  player.Await([&] { return !arena.txStatus->text().empty(); });
  EXPECT_TRUE(arena.txStatus->text().ends_with("剩余次数:4")) << arena.txStatus->text();
}

TEST_F(SlowLine, SpendsOneTryForAHunt) {
  HttpApiClient::GetInstance().SendServerCommand(ECheckGuildInfo);
  GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  player.Await([&] { return guild.object().shown(); });
  guild.Hide();
  GuildHunterBossSelectDialog& bosses = GuildHunterBossSelectDialog::GetInstance();
  for (int i = 0; i < 2; ++i) {
    bosses.Show({ScriptObjectManager::GetInstance().GetGuildHunterBossTemplate(1)}, 3);
    player.Steps(2);
    player.Tap(*bosses.content->child(0).Find<UiGuildHunterBossSelectItem>()->button);
  }
  player.Steps(4 * 50);
  GuildHunterBossDialog& hunt = GuildHunterBossDialog::GetInstance();
  hunt.Show();
  player.Await([&] { return hunt.btOpen->usable(); });
  EXPECT_EQ(hunt.txLeftTimes->text(), "免费次数:2");
}

}  // namespace
}  // namespace game
