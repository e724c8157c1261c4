/*
 * Checks that what a player pays for or changes happens once for each order, however he taps and
 * however slow the line is. An Order opens its page, finds its buttons and says by how much a
 * number on the server must change; All lists them. Most tests take Count, open the page with
 * Look, go through the buttons with Tap and compare the new count with the order's change, then
 * clear up with CloseAll. The delay of the line decides whether an answer comes before the next
 * tap. All orders of a test share one hero, so the fixture makes him rich.
 */
#include "net/orders.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <nlohmann/json.hpp>
#include <set>
#include <string>
#include <vector>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/rules.h"
#include "engine/ui/box.h"
#include "net/api_client.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "screens/arena/arena_dialog.h"
#include "screens/character/attribute_panel.h"
#include "screens/character/skill_detail.h"
#include "screens/character/skin_dialog.h"
#include "screens/craft/craft_dialog.h"
#include "screens/guild/donation.h"
#include "screens/guild/guild_dialog.h"
#include "screens/guild/hunter_boss.h"
#include "screens/items/boss_summon.h"
#include "screens/items/forge_dialog.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/items/offer_dialogs.h"
#include "screens/items/sell_confirm.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/trading_post.h"
#include "screens/worldmap/map_node_dialog.h"
#include "server/base/members.h"
#include "server/fights/maps.h"
#include "server/hero/cards.h"
#include "server/hero/inventory.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "stores/skills.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"

namespace game {
namespace {

constexpr int kVillage = 57;  // no fight changes the purse there
constexpr int kPotion = 1;
constexpr int kMoss = 23;
constexpr int kOre = 5;
constexpr int kHorn = 25;  // calls a boss
constexpr int kBoots = 10;
constexpr char kFriend[] = "1001";

// Takes the world's last role for the hero of the test, which holds as long as nobody enters after
// him.
server::Role& RoleIn(server::World& world) {
  return world.roles.at(world.lastRoleId);
}

using FindButton = std::function<const engine::Control*()>;

// What a player orders: the page that he opens, and the buttons that he taps one after the other.
struct Order {
  std::string what;
  std::function<void()> look;
  // Functions instead of pointers, because a button may not be there until the tap before it has
  // opened its page. Null means that it isn't there, and ends the taps.
  std::vector<FindButton> taps;
  // Signed, for one payment: a level raised is 1, a donation is -10'000.
  std::int64_t change;  // of what the server counts
  std::function<std::int64_t(server::World&)> count;
};

// Somebody with all that an order may cost.
class Orders : public testing::Test {
 protected:
  Orders() {
    // Keeps what is clicked, in order. TapOnAndOn empties the list and then checks that its own
    // button is all that came in.
    player.input.on_click.Add(
        [this](const engine::Control& control) { clicked.push_back(&control); });
    player.EnterWorld();
    player.server.With([](server::World& world) {
      server::Role& role = RoleIn(world);
      role.state().set_level(30);
      role.state().set_unlock_level(30);
      // Enough for the thirty donations that one test makes, which take 300'000 of it.
      server::GiveSoulStones(world, role, 1'000'000);
      for (const int item : {kPotion, kMoss, kOre, kHorn}) {
        server::GiveItem(world, role, *world.data->itemTemplates[item], 50, false);
      }
      server::GiveItem(world, role, *world.data->equipmentTemplates[kBoots], 5, false);
      server::GiveCard(world, role, Card::kAutoUse, 1);
      for (auto& skill : *role.data.mutable_skilldata()->mutable_roleskillvalues()) {
        skill.set_skillunlocklevel(4);
      }
      role.state().set_guildname("Lanterns");
      // The saved text writes maps as lists of pairs: guild 1, with this hero as its one member.
      // For a hero with the id 7 it reads {"guilds": [[1, {"members": [[7, {}]]}]]}.
      world.notes.byName["guilds"].saved =
          R"({"guilds": [[1, {"members": [[)" + std::to_string(role.id()) + ", {}]]}]]}";
      // The setters above touch only the server's data, so the client hears of the skills and the
      // new state by these messages.
      world.Send(role, ERoleSkillList, role.data.skilldata());
      world.Send(role, ERoleAddAbility, role.state());
      server::SendMember(world, role);
      server::EnterMap(world, role, kVillage);
    });
    // There may be no current map yet while the village is loading, so null counts as not arrived.
    player.AwaitLong([] {
      const BaseMapModule* map = MapManager::GetInstance().GetCurrentMap();
      return map && map->object().name() == "map_village";
    });
    player.Steps(100);  // until the curtain is open
  }

  // Several tests call this twice, the second time to open the page anew while the first order is
  // still under way.
  void Look(const Order& order) {
    order.look();
    player.Steps(kGlance);
  }

  // As far as the buttons are there.
  void Tap(const Order& order) {
    // Ends without a failure at the first button that is missing or can't be tapped. The second
    // rounds rely on this: a button that is held back is no error there, and the count on the
    // server tells whether anything was paid twice.
    for (const FindButton& find : order.taps) {
      const engine::Control* button = find();
      if (!button || !player.CanTap(*button)) return;
      player.Tap(*button);
      player.Steps(kGlance);
    }
  }

  // What boots are made of, and room for them; ore, and the sword as if it had never been forged.
  void Renew() {
    player.server.With([](server::World& world) {
      for (const int item : {kMoss, kOre}) {
        server::GiveItem(world, RoleIn(world), *world.data->itemTemplates[item], 8, false);
      }
      server::TakeItems(world, RoleIn(world), *world.data->equipmentTemplates[kBoots], 1);
      // The first piece of the server's list, the same one whose itemextravalue a forging is
      // counted by. Set back to 0 and sent to the client, it starts each round alike.
      proto::ItemData& sword =
          *RoleIn(world).data.mutable_inventoryequipmentdata()->mutable_itemdata(0);
      sword.set_itemextravalue(0);
      sword.set_itemextravalue2(0);
      world.Send(RoleIn(world), EInventoryItemUpdate, sword);
    });
  }

  // Taps the last button every so many steps until he has seen that it is done.
  void TapOnAndOn(const Order& order, int pause) {
    constexpr int kReaction = 10;
    // The order without its last button, so taps must not be empty. The buttons on the way are
    // tapped once, and only the last one again and again.
    const Order way = {.taps = {order.taps.begin(), order.taps.end() - 1}};
    Tap(way);
    const engine::Control* button = order.taps.back()();
    if (!button || !player.CanTap(*button)) return;
    clicked.clear();
    // Worked out once. The finger keeps to these pixels when the button goes away, so a later
    // press hits whatever lies there then.
    const engine::Vec2 finger = MiddleOf(*button);
    // Ends after ten steps without an open order, or after 200 steps in any case. The ten need not
    // follow one another, since seen isn't set back when another order goes out.
    for (int step = 0, seen = 0; seen < kReaction && step < 200; ++step) {
      // With a pause of 8 the finger goes down at steps 0, 8 and 16 and up at 4, 12 and 20. A
      // pause must be longer than 4, or the release would never come.
      if (step % pause == 0) player.input.PressAt(finger);
      if (step % pause == 4) player.input.Release();
      player.Steps(1);
      // The finger first goes up at step 4. Until then no open order means that nothing has been
      // asked yet, not that it is done.
      if (step > 4 && !OrderManager::GetInstance().AskedAt()) ++seen;
    }
    // The loop can end while the finger is still down.
    player.input.Release();
    player.Steps(1);
    // This also holds for an empty list: it says that nothing else was hit, not that the button
    // was.
    EXPECT_THAT(clicked, testing::Each(button)) << order.what;
  }

  // Taps each button so many times, and rests so many steps on it.
  void ExpectOnePayment(int taps, int rest) {
    line.SetDelay(0.02);
    for (const Order& order : All()) {
      if (order.what == "points") continue;  // each tap adds one
      SCOPED_TRACE(order.what);
      const std::int64_t before = Count(order);
      Look(order);
      for (const FindButton& find : order.taps) {
        const engine::Control* button = find();
        if (!button || !player.CanTap(*button)) break;
        // Whether the button can be tapped is asked only before the first press. The others come
        // regardless, as from a player who doesn't look, but each goes to where the button is at
        // that moment.
        for (int tap = 0; tap < taps; ++tap) {
          player.input.PressAt(MiddleOf(*button));
          player.Steps(rest);
          player.input.Release();
          player.Steps(6);
        }
        player.Steps(kGlance);
      }
      EXPECT_EQ(Count(order) - before, order.change);
      CloseAll();
    }
  }

  engine::Vec2 MiddleOf(const engine::Control& button) {
    // The box is measured in the units of the world and PressAt takes pixels, so the middle is
    // converted. A button at x 100 that is 40 wide has its middle at 120 before that.
    const engine::Rect place = engine::Box::Of(button).world_rect();
    return player.screen.ToPixels({place.x + place.width / 2, place.y + place.height / 2});
  }

  std::int64_t Count(const Order& order) {
    // Asked of the server and not read off a page, which may not have heard of the payment yet.
    return player.server.With([&](server::World& world) { return order.count(world); });
  }

  std::vector<Order> All();

  // Hides these pages whether they are open or not, so that the next order starts without them. An
  // order with a page of its own needs a line here, or has to hide it itself as the market's does.
  void CloseAll() {
    ItemDialog::GetInstance().Hide();
    SkillDetailDialog::GetInstance().Hide();
    SummonBossInfoDialog::GetInstance().Hide();
    ExchangePutDialog::GetInstance().Hide();
    SellConfirmDialog::GetInstance().Hide();
    ForgeConfirmDialog::GetInstance().Hide();
    GuildDonateDialog::GetInstance().Hide();
    BuyItemDialog::GetInstance().Hide();
    CraftDialog::GetInstance().Hide();
    ChangeSkinDialog::GetInstance().Hide();
    MapNodeInfoDialog::GetInstance().Hide();
    player.Find<RoleStatePanel>().Hide();
    player.Steps(kGlance);
  }

  static constexpr int kGlance = 22;  // steps until what has opened can be tapped

  // Declared before player, whose callback reaches for it. Members are built in this order and
  // destroyed in reverse, so the line outlives the player.
  BadLine line;
  Player player{[this] { line.StepBetween(GameManager::config()); }};
  std::vector<const engine::Control*> clicked;
};

// A button of the open item page, by how its label begins.
FindButton OnItem(const std::string& label) {
  // The search runs when the button is wanted, not when the order is made, as the item page isn't
  // open before. Comparing beginnings keeps "使用" apart from "自动使用", which only ends with it.
  return [label]() -> const engine::Control* {
    const engine::Object& buttons = *ItemDialog::GetInstance().buttonGroup;
    for (std::size_t i = 0; i < buttons.child_count(); ++i) {
      const engine::Object& button = buttons.child(i);
      if (button.shown() && button.FindBelow<engine::Label>()->text().starts_with(label)) {
        return button.Find<engine::Button>();
      }
    }
    return nullptr;
  };
}

std::vector<Order> Orders::All() {
  // The orders outlive this call. What their lambdas hold by reference must therefore be pages and
  // templates, not locals; numbers and other helpers are copied into them.
  const FindButton ok = [] { return ConfirmDialog::GetInstance().btOk.get(); };
  const auto stones = [](server::World& world) {
    return RoleIn(world).data.roleinventorydata().spritestones();
  };
  const auto countOf = [](int item) {
    return [item](server::World& world) {
      return server::CountItem(RoleIn(world), *world.data->itemTemplates[item]);
    };
  };
  const auto openItem = [](ItemType type, int item) {
    return [=] {
      // The item has to lie in the bag, because the result of the search is used without asking
      // whether it found anything.
      const auto& entries = InventoryManager::GetInstance().GetEntries(type);
      ItemDetailManager::GetInstance().ShowBagItemDetail(*std::ranges::find(
          entries, item, [](const ItemSnapshot& entry) { return entry->ItemIndex.Value(); }));
    };
  };
  // The count of a forging reads the server's itemdata(0), so the client's first piece has to be
  // that same one.
  const int sword = InventoryManager::GetInstance().GetEquipments().front()->ItemIndex.Value();

  RoleStatePanel& attributes = player.Find<RoleStatePanel>();
  const auto openAttributes = [&attributes] { attributes.Show(); };
  SkillDetailDialog& skill = SkillDetailDialog::GetInstance();
  const auto openSkill = [&skill] {
    // The slot with the lowest key, so that it is the same skill each time in whatever order the
    // slots are kept.
    const auto& slots = SkillManager::GetInstance().GetSkillSlots();
    skill.Show(
        std::ranges::min_element(slots, {}, [](const auto& slot) { return slot.first; })->second);
  };
  // Takes a getter of RoleSkillValue and adds it up over all skills, so nobody needs to know which
  // skill was touched: levels 1, 1 and 0 make 2, and 3 after one is raised. For the switch, a
  // second flip would bring the sum back to where it was, and the difference would be 0 instead of
  // 1.
  const auto countSkills = [](auto value) {
    return [value](server::World& world) {
      std::int64_t sum = 0;
      for (const auto& known : RoleIn(world).data.skilldata().roleskillvalues()) {
        sum += (known.*value)();
      }
      return sum;
    };
  };
  SummonBossInfoDialog& horn = SummonBossInfoDialog::GetInstance();
  ExchangePutDialog& offer = ExchangePutDialog::GetInstance();
  // Does more than find: it types 10 pieces at a price of 100 into the open page and returns the
  // button that puts them up, hence the change of -10. If the page is not open it types nothing
  // and returns null, which ends the taps.
  const FindButton fillInOffer = [this, &offer]() -> const engine::Control* {
    if (!offer.object().shown()) return nullptr;
    player.Tap(*offer.inputNumber);
    player.Type("10");
    player.Tap(*offer.inputSinglePrice);
    player.Type("100");
    return offer.btPut.get();
  };
  // Fills in the same numbers first and then the friend's id. A null is passed on before anything
  // more is tapped.
  const FindButton fillInOfferForFriend = [this, &offer, fillInOffer] {
    const engine::Control* put = fillInOffer();
    if (!put) return put;
    player.Tap(*offer.tgTargetRole);
    player.Tap(*offer.inputTargetRoleId);
    player.Type(kFriend);
    return put;
  };
  SellConfirmDialog& sale = SellConfirmDialog::GetInstance();
  GuildDonateDialog& donation = GuildDonateDialog::GetInstance();
  BuyItemDialog& shop = BuyItemDialog::GetInstance();
  // The price of these goods is the change of their order, so the expectation follows the data.
  const ShopItemDetail& goods =
      ScriptObjectManager::GetInstance().GetShopTemplate(1)->shopItemDetails.front();
  CraftDialog& recipe = CraftDialog::GetInstance();
  ForgeConfirmDialog& forge = ForgeConfirmDialog::GetInstance();
  ChangeSkinDialog& skins = ChangeSkinDialog::GetInstance();
  const auto openSkins = [&skins] {
    const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
    skins.Show(role, *ScriptObjectManager::GetInstance().GetJobTemplate(role->job.Value()), 100);
  };
  const FindButton soldSkin = [&skins] {
    return skins.listContent->child(1).Find<ChangeSkinItem>()->btClick.get();
  };
  MapNodeInfoDialog& places = MapNodeInfoDialog::GetInstance();
  const FindButton cart = [&places] {
    return places.transTransform->object().child(0).Find<UiTransItem>()->btClick.get();
  };

  // Keeps a reference to the page's own handle and reads it at the time of the tap. Pass only a
  // member of a page that lives longer than the order, for a temporary would be gone by then.
  const auto button = [](const auto& control) -> FindButton {
    return [&control] { return control.get(); };
  };
  // The tests pick or leave out some orders by these names, so renaming one changes what they try
  // without any error.
  return {
      {"soul power",
       openAttributes,
       {button(attributes.btUnlockLevel), ok},
       1,
       [](server::World& world) { return RoleIn(world).state().unlock_level(); }},
      {"points",
       openAttributes,
       {button(attributes.btAddStr), button(attributes.btOk)},
       1,
       [](server::World& world) { return RoleIn(world).state().strength(); }},
      {"a skill's level",
       openSkill,
       {button(skill.btUpgrade)},
       1,
       countSkills(&proto::RoleSkillValue::skilllearnlevel)},
      {"a skill's switch",
       openSkill,
       {button(skill.tgDisable)},
       1,
       countSkills(&proto::RoleSkillValue::skilldisable)},
      {"a potion", openItem(ItemType::Supplies, kPotion), {OnItem("使用")}, -1, countOf(kPotion)},
      {"a potion whenever it is over",
       openItem(ItemType::Supplies, kPotion),
       {OnItem("自动使用")},
       1,
       [](server::World& world) {
         // Counts the potions in the record as it stands now, written out for this purpose, and
         // not in a text saved earlier.
         const server::SavedNote& buffs = RoleIn(world).notes.byName["buffs"];
         return static_cast<int>(buffs.write(buffs.record).at("potions").size());
       }},
      {"a boss",
       openItem(ItemType::Supplies, kHorn),
       {OnItem("召唤准备"), button(horn.btSummon)},
       -1,
       countOf(kHorn)},
      {"an offer",
       openItem(ItemType::Item, kMoss),
       {OnItem("交易(魂石)"), fillInOffer},
       -10,
       countOf(kMoss)},
      {"an offer for a friend",
       openItem(ItemType::Item, kMoss),
       {OnItem("交易(魂石)"), fillInOfferForFriend},
       -10,
       countOf(kMoss)},
      {"a sale",
       openItem(ItemType::Equipment, kBoots),
       {OnItem("出售"), button(sale.btConfirm)},
       -1,
       [](server::World& world) {
         return server::CountItem(RoleIn(world), *world.data->equipmentTemplates[kBoots]);
       }},
      {"a lock",
       openItem(ItemType::Item, kOre),
       {button(ItemDialog::GetInstance().tgLock)},
       1,
       [](server::World& world) {
         // Counts the locked entries and not their pieces, so a lock on the whole pile of ore adds
         // 1, and a second tap that unlocked it would make the difference 0.
         const auto& items = RoleIn(world).data.inventoryitemdata().itemdata();
         return std::ranges::count_if(items, &proto::ItemData::islocked);
       }},
      {"a forging",
       openItem(ItemType::Equipment, sword),
       {OnItem("强化"), button(forge.btOk)},
       1,
       [](server::World& world) {
         return RoleIn(world).data.inventoryequipmentdata().itemdata(0).itemextravalue();
       }},
      {"a donation",
       [&donation] { donation.Show(); },
       {button(donation.btDonateSoulStone)},
       -10'000,
       stones},
      {"goods",
       [&] { shop.Show(1, goods); },
       {button(shop.btBuy), ok},
       -goods.price.Value(),
       stones},
      {"a craft", [&recipe] { recipe.ShowCraftDetail(1); }, {button(recipe.btCraft)}, -10, stones},
      {"a skin",
       openSkins,
       {soldSkin, ok},
       -60,
       [](server::World& world) { return world.accounts.at(RoleIn(world).accountId).gems; }},
      {"a journey", [&places] { places.Show(); }, {cart, button(places.btTrans)}, -50, stones},
  };
}

// He looks again before he can see what has come of it.
TEST_F(Orders, ArePaidOnceOnASlowLine) {
  // Between the last tap of the first round and the first tap of the second lie two glances, 44
  // steps or 0.88 seconds. That is less than this delay, so the second round meets an order that
  // is still open.
  line.SetDelay(1);
  for (const Order& order : All()) {
    SCOPED_TRACE(order.what);
    const std::int64_t before = Count(order);
    Look(order);
    Tap(order);
    Look(order);
    Tap(order);
    // Three seconds for a second payment, if there were one, to reach the server before it is
    // counted.
    player.Steps(150);
    EXPECT_EQ(Count(order) - before, order.change);
    CloseAll();
  }
}

// He taps three to six times a second, and goes on for a fifth after the answer.
TEST_F(Orders, ArePaidOnceByWhoeverTapsUntilHeSeesThem) {
  int wishes = 0;
  std::int64_t payments = 0;
  for (const Order& order : All()) {
    if (order.what != "a donation" && order.what != "a craft" && order.what != "a forging")
      continue;
    for (const double seconds : {0.3, 0.5, 1.0}) {
      line.SetDelay(seconds / 2);
      // Ten pauses, from 8 to 17 steps, for each of three delays and three orders make the 90
      // wishes expected at the end.
      for (int pause = 8; pause < 18; ++pause) {
        Renew();
        player.Steps(60);
        Look(order);
        const std::int64_t before = Count(order);
        TapOnAndOn(order, pause);
        player.Steps(60);
        // A cost is negative above and below the line, so this counts payments: -20'000 by -10'000
        // is 2.
        payments += (Count(order) - before) / order.change;
        ++wishes;
        CloseAll();
      }
    }
  }
  EXPECT_EQ(wishes, 90);
  // The sums are compared, not the single wishes: no fewer payments than wishes, and at most one
  // too many among all 90.
  EXPECT_GE(payments, wishes);
  EXPECT_LE(payments, wishes + 1);
}

// Their button goes with the tap, or with the answer.
TEST_F(Orders, TakeNothingAlongThatLiesBeneathThem) {
  MarketPanel& market = player.Find<ExchangePanel>();
  std::vector<Order> orders = All();
  // Has no change and no count, as this test reads neither; what it checks is the list of clicks
  // in TapOnAndOn. Calling Count with this order would throw, because its function is empty.
  orders.push_back({"another player's goods",
                    [&market] { market.Show(); },
                    {[&market]() -> const engine::Control* {
                       // Without a single offer there is no button, and TapOnAndOn returns early.
                       const engine::Object& rows = *market.itemContainer;
                       return rows.child_count() > 0 ? rows.child(0).Find<OfferRow>()->btClick.get()
                                                     : nullptr;
                     },
                     OnItem("购买")}});
  for (const double seconds : {0.3, 1.0}) {
    line.SetDelay(seconds / 2);
    for (const Order& order : orders) {
      SCOPED_TRACE(order.what);
      order.look();
      player.Steps(120);  // until the page is filled
      // TapOnAndOn takes the lack of an open order for the end of its own, so none from before may
      // still be under way.
      player.Await([] { return !OrderManager::GetInstance().AskedAt(); });
      TapOnAndOn(order, 12);
      player.Steps(120);
      CloseAll();
      // This page is only used here and CloseAll doesn't know it.
      market.Hide();
    }
  }
}

// The finger rests both times.
TEST_F(Orders, ArePaidOnceByADoubleTap) {
  // Two presses of 20 steps with 6 steps after each take 52 steps, about a second.
  ExpectOnePayment(2, 20);
}

// The answer comes before the last one.
TEST_F(Orders, ArePaidOnceByThreeQuickTaps) {
  // Three presses of 4 steps with 6 steps after each take 30 steps, 0.6 seconds, while the line
  // needs only 0.02 for its delay.
  ExpectOnePayment(3, 4);
}

// Also before the answer: a hero in a fight stood still under the finger.
TEST_F(Orders, LeaveTheOpenGroundBeneathThemToTheHero) {
  line.SetDelay(1);
  // The invitation brings up a question while no other page is open, so once it is answered and
  // gone, the ground lies under the finger.
  player.server.Push(RoleStateManager::GetInstance().CurrentRole()->id.Value(), ETeamInviteMember,
                     proto::TeamInviteData());
  player.AwaitLong([] { return ConfirmDialog::GetInstance().object().shown(); });
  player.Tap(*ConfirmDialog::GetInstance().btOk);
  int sent = 0;
  // Counts the presses that get through to the ground. It is added after the answer was tapped, so
  // that tap is not among them.
  MapManager::GetInstance().onGroundTapped.Add([&sent](const engine::Vec3&) { ++sent; });
  player.Steps(kGlance);
  // Pressed where the finger already is, on the place of the button just tapped. Only 23 steps
  // have passed since, less than half a second of the delay of 1, so the order is still open, as
  // the next check makes sure.
  player.input.PressAt(player.input.position());
  player.Steps(1);
  EXPECT_TRUE(OrderManager::GetInstance().AskedAt());
  EXPECT_EQ(sent, 1);
}

// On a page that was opened before it came, and may just have been tapped for want of it.
TEST_F(Orders, AreHeardAGlanceAfterTheLastAnswer) {
  line.SetDelay(0.5);
  // These can be given twice in a row with the same first button, so two rounds are expected to
  // pay twice: the potions fall by 2.
  const std::set<std::string> repeatable = {"a potion", "a boss", "a forging", "goods"};
  for (const Order& order : All()) {
    if (!repeatable.contains(order.what)) continue;
    SCOPED_TRACE(order.what);
    const std::int64_t before = Count(order);
    Look(order);
    Tap(order);
    Look(order);
    // Found on the page that the second Look opened, before the answer to the first order came.
    const engine::Control* button = order.taps.front()();
    ASSERT_TRUE(player.CanTap(*button));
    player.Await([] { return !OrderManager::GetInstance().AskedAt(); });
    // Right after the answer the button is held back, and 22 steps later the second round must get
    // through.
    EXPECT_FALSE(player.CanTap(*button));
    player.Steps(kGlance);
    Tap(order);
    player.Steps(100);
    EXPECT_EQ(Count(order) - before, 2 * order.change);
    CloseAll();
  }
}

// He has waited for it, and knows what comes where the sold one lay.
TEST_F(Orders, LeaveTheNextThingWithinReachHoweverLateTheyAreDone) {
  line.SetDelay(0.6);
  InventoryPanel& bag = player.Find<InventoryPanel>();
  bag.Show();
  const engine::Object& things = bag.inventoryAdapter->GetRecyclerView().object();
  player.Await([&] { return things.child_count() > 0; });
  // The button of the first row is kept, and it must be the one that can be tapped again when the
  // next thing has moved up.
  const engine::Control& first = *things.child(0).FindBelow<engine::Button>();
  player.Tap(first);
  player.Tap(*OnItem("出售")());
  player.Tap(*SellConfirmDialog::GetInstance().btConfirm);
  player.Await([] { return !OrderManager::GetInstance().AskedAt(); });
  // Two steps after the answer and not the 22 of a glance: here the button must not be held back.
  player.Steps(2);
  EXPECT_TRUE(player.CanTap(first));
}

TEST_F(Orders, ShowTheLevelThatTheyBringOnAPageThatIsOpen) {
  line.SetDelay(0.5);
  // Kept in a variable, because raising refers to an entry of it.
  const std::vector<Order> orders = All();
  const Order& raising = *std::ranges::find(orders, "a skill's level", &Order::what);
  Look(raising);
  Tap(raising);
  Look(raising);
  const SkillDetailDialog& page = SkillDetailDialog::GetInstance();
  // The page was opened again before the answer came, so this is a copy of the text for the old
  // level. It has to change by itself, as nobody opens the page a third time.
  const std::string before = page.txDesc->text();
  player.Steps(100);
  EXPECT_NE(page.txDesc->text(), before);
  const std::int64_t level = Count(raising);
  // Tapped on the same page, which must by now order the level after the one just reached.
  Tap(raising);
  player.Steps(100);
  EXPECT_EQ(Count(raising), level + 1);
}

TEST_F(Orders, NeverWaitOnAQuickLine) {
  line.SetDelay(0.02);
  for (const Order& order : All()) {
    SCOPED_TRACE(order.what);
    Look(order);
    Tap(order);
    Look(order);
    Tap(order);
    // The second round follows at once, so this dialog is where a request to wait would show. Its
    // text must not be that after any of the orders.
    EXPECT_NE(RequestTextDialog::GetInstance().txMsg->text(), "请稍候...");
    CloseAll();
  }
}

TEST_F(Orders, FollowOneAnotherOnAQuickLine) {
  // With this delay the answer has time to come within the 22 steps, 0.44 seconds, that are waited
  // below. The button is blocked right after the tap and must be free again by then.
  line.SetDelay(0.05);
  CraftDialog& recipe = CraftDialog::GetInstance();
  recipe.ShowCraftDetail(1);
  player.Tap(*recipe.btCraft);
  EXPECT_FALSE(player.CanTap(*recipe.btCraft));
  player.Steps(22);
  EXPECT_TRUE(player.CanTap(*recipe.btCraft));
}

TEST_F(Orders, SpendOneTryForADuel) {
  line.SetDelay(1.5);
  PkDialog& arena = PkDialog::GetInstance();
  // The two ways to a duel are different buttons, and the second is tapped with no wait for the
  // answer to the first.
  for (const auto& way : {arena.btSingle, arena.btTeam}) {
    arena.Show();
    player.Tap(*way);
  }
  // Four seconds, well beyond the delay, before the page is opened anew and asks how many tries
  // are left. Had both duels counted, the number would be kMostDuelTries - 2.
  player.Steps(4 * 50);
  arena.Show();
  player.Await([&] { return !arena.txStatus->text().empty(); });
  const std::string left = "剩余次数:" + std::to_string(kMostDuelTries - 1);
  EXPECT_TRUE(arena.txStatus->text().ends_with(left)) << arena.txStatus->text();
}

TEST_F(Orders, SpendOneTryForAHunt) {
  line.SetDelay(1.5);
  // The guild's page opens with the answer, so once it is shown the client knows the guild, and
  // the page can be hidden again.
  HttpApiClient::GetInstance().SendServerCommand(ECheckGuildInfo);
  GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  player.Await([&] { return guild.object().shown(); });
  guild.Hide();
  GuildHunterBossSelectDialog& bosses = GuildHunterBossSelectDialog::GetInstance();
  for (int i = 0; i < 2; ++i) {
    // Opened with 3 tries left both times, though the first hunt is already under way in the
    // second round. The number read at the end is 2, for one hunt; if both had counted it would be
    // 1.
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
