/*
 * Checks how the inventory follows the server's messages about money, equipment, items and
 * supplies, and what it tells the player about them. The fixture sets up templates for three
 * things and adds listeners that write down each change. The tests then play messages through the
 * test client and compare three records: the letters in changes, the levels in forged and the
 * lines on the screen. Single additions, updates and losses can give lines, while whole lists
 * replace what is held without any.
 */
#include "stores/inventory.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/rules.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "support/gains.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The sword and the ore share index 1, each in its own table of templates, so an index means
// something only together with an item type.
constexpr int kSword = 1;  // among the equipment
constexpr int kOre = 1;
constexpr int kPotion = 2;

class InventoryTest : public testing::Test {
 protected:
  InventoryTest() {
    auto data = std::make_unique<DataTemplate>();
    data->equipmentTemplates.resize(kSword + 1);
    Fill(data->equipmentTemplates[kSword], kSword, ItemType::Equipment, "Sword");
    data->itemTemplates.resize(kPotion + 1);
    Fill(data->itemTemplates[kOre], kOre, ItemType::Item, "Ore");
    Fill(data->itemTemplates[kPotion], kPotion, ItemType::Supplies, "Potion");
    ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));

    // Adding these listeners does not call them, so changes starts out empty and holds one letter
    // for each later call, in order.
    inventory.AddEquipmentsListener([this] { changes += 'E'; });
    inventory.AddItemsListener([this] { changes += 'I'; });
    inventory.AddSuppliesListener([this] { changes += 'S'; });
    inventory.onForgeLevelRaised.Add(
        [this](const ItemSnapshot& piece) { forged.push_back(piece->ItemExtraValue.Value()); });
  }

  template <class T>
  static void Fill(std::unique_ptr<T>& place, int index, ItemType type, const char* name) {
    place = std::make_unique<T>();
    place->index = index;
    place->itemType = type;
    place->name = name;
  }

  // `number` is the size of a stack, or how far a piece is forged.
  static proto::ItemData Entry(std::int64_t id, ItemType type, int index, int number) {
    proto::ItemData entry;
    entry.set_id(id);
    entry.set_itemtype(static_cast<int>(type));
    entry.set_itemindex(index);
    if (type == ItemType::Equipment) {
      entry.set_itemextravalue(number);
    } else {
      entry.set_itemparam(number);
    }
    return entry;
  }

  // The message is a flat list of an id followed by a type, where 0 stands for equipment and 1 for
  // items: {2, 1} takes away the item with id 2.
  void Lose(const std::vector<std::int64_t>& idAndType) {
    proto::Int64Array2Data message;
    message.mutable_values()->Assign(idAndType.begin(), idAndType.end());
    client.Receive(EDeleteItem, message);
  }

  void ReceiveMoney(std::int64_t soulStones, std::int64_t gems) {
    proto::RoleInventoryData message;
    message.set_spritestones(soulStones);
    message.set_gem(gems);
    client.Receive(EInventoryInfo, message);
  }

  // The lines that the player sees now, without their colours.
  static std::vector<std::string> Lines() {
    std::vector<std::string> lines = ShownGains();
    for (std::string& line : lines) {
      // Each pass cuts out one tag, from its '<' through the next '>'. In "<b>Ore</b>" the first
      // pass erases 3 characters and the second 4, which leaves "Ore".
      for (std::size_t tag; (tag = line.find('<')) != std::string::npos;) {
        line.erase(tag, line.find('>', tag) - tag + 1);
      }
    }
    return lines;
  }

  TestClient client;
  InventoryManager& inventory = InventoryManager::GetInstance();
  std::string changes;
  std::vector<int> forged;
};

TEST_F(InventoryTest, TellsHowTheCurrenciesChange) {
  EXPECT_EQ(inventory.GetSoulStones(), 0);
  std::vector<std::int64_t> seen;
  inventory.AddInventoryDataListener([&] { seen.push_back(inventory.GetSoulStones()); });
  ReceiveMoney(1000, 5);
  ReceiveMoney(2500, 5);
  ReceiveMoney(1200, 7);
  // The leading 0 comes from adding the listener, which calls it at once with what is held.
  EXPECT_THAT(seen, ElementsAre(0, 1000, 2500, 1200));
  // The first message only sets the amounts to compare with and gives no line. After it come 2500
  // - 1000 = 1500, 1200 - 2500 = -1300 and 7 - 5 = 2; gems that stay at 5 are not mentioned.
  EXPECT_THAT(Lines(), ElementsAre("魂石 +1,500", "魂石 -1,300", "宝石 +2"));
}

TEST_F(InventoryTest, TellsWhatComesAndGoes) {
  client.Receive(EInventoryItemAdd, Entry(1, ItemType::Equipment, kSword, 0));
  client.Receive(EInventoryItemAdd, Entry(2, ItemType::Item, kOre, 5));
  client.Receive(EInventoryItemAdd, Entry(3, ItemType::Supplies, kPotion, 5));
  for (const int count : {2, 2, 7}) {
    client.Receive(EInventoryItemUpdate, Entry(2, ItemType::Item, kOre, count));
    client.Receive(EInventoryItemUpdate, Entry(3, ItemType::Supplies, kPotion, count));
  }
  Lose({1, 0});
  Lose({2, 1});
  // These lines stand newest first. Ore is lost with its whole stack of 7, and the supplies show
  // the 5 - 2 = 3 that were used without a sign.
  EXPECT_THAT(Lines(), ElementsAre("Ore -7", "Sword -1", "Potion +5", "Ore +5", "Potion 3",
                                   "Ore -3", "Potion +5", "Ore +5", "Sword +1"));
  EXPECT_EQ(changes, "EISISISISEI");
  EXPECT_THAT(inventory.GetItems(), IsEmpty());
  EXPECT_EQ(inventory.GetSupplies().size(), 1u);
}

// The piece is already worn when it leaves the bag, and still worn when it comes back. This order
// of messages lets the store tell a move from a gain or a loss, so only the first arrival gives a
// line, while the listener hears all three changes of the bag.
TEST_F(InventoryTest, PuttingAPieceOnIsNoLoss) {
  const proto::ItemData sword = Entry(1, ItemType::Equipment, kSword, 0);
  client.Receive(EInventoryItemAdd, sword);
  proto::RoleEquipmentValue worn;
  *worn.mutable_equipmentdata() = sword;
  client.Receive(EEquipmentAdd, worn);
  Lose({1, 0});
  client.Receive(EInventoryItemAdd, sword);
  client.Receive(EUnInstallEquipment, LongNumber(1));
  EXPECT_THAT(Lines(), ElementsAre("Sword +1"));
  EXPECT_EQ(changes, "EEE");
}

TEST_F(InventoryTest, PassesOverWhatItCannotPlace) {
  client.Receive(EInventoryItemAdd, Entry(1, ItemType::Item, kOre, 5));
  changes.clear();
  // Types 4 and -1 belong to no bag and id 9 is not held. The deletions below fail likewise, for a
  // missing type, an unknown type or an unknown id.
  client.Receive(EInventoryItemAdd, Entry(2, ItemType{4}, kOre, 5));
  client.Receive(EInventoryItemUpdate, Entry(1, ItemType{-1}, kOre, 6));
  client.Receive(EInventoryItemUpdate, Entry(9, ItemType::Item, kOre, 6));
  for (const auto& message : std::vector<std::vector<std::int64_t>>{{1}, {1, 4}, {1, -1}, {9, 1}}) {
    Lose(message);
  }
  EXPECT_EQ(changes, "");
  // Without a template only the notice is left out.
  client.Receive(EInventoryItemAdd, Entry(3, ItemType::Item, 99, 1));
  EXPECT_EQ(changes, "I");
  EXPECT_THAT(Lines(), ElementsAre("Ore +5"));

  proto::RoleInventoryItemData items;
  *items.add_itemdata() = Entry(1, ItemType{4}, kOre, 5);
  // A whole list goes into the bag that its message names, whatever type an entry claims. GetNow
  // then finds nothing for the entry of type 4 and gives null.
  client.Receive(EInventoryItemList, items);
  EXPECT_EQ(inventory.GetNow(*inventory.GetItems().at(0)), nullptr);
}

TEST_F(InventoryTest, CountsWhatCanBeUsed) {
  proto::RoleInventoryItemData pieces;
  // The right side of an assignment is evaluated first, so the size is read before the entry is
  // added and the ids run from 0 to 3.
  for (const int forgeLevel : {3, 3, 3, 4}) {
    *pieces.add_itemdata() = Entry(pieces.itemdata_size(), ItemType::Equipment, kSword, forgeLevel);
  }
  pieces.mutable_itemdata(0)->set_islocked(true);
  pieces.mutable_itemdata(1)->set_isbroken(true);
  client.Receive(EInventoryEquipmentList, pieces);
  proto::RoleInventoryItemData supplies;
  for (const int index : {kPotion, kPotion, 99}) {
    *supplies.add_itemdata() = Entry(supplies.itemdata_size(), ItemType::Supplies, index, 4);
  }
  client.Receive(EInventorySuppliesList, supplies);

  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  // Of the four swords one is left out, and the same holds for the three at level 3, which gives 3
  // and 2. Potions add up their stacks, 4 + 4 = 8, without the stack of index 99. The ore has
  // none, although it shares its index with the sword.
  EXPECT_EQ(inventory.GetItemCount(*data.GetEquipmentTemplate(kSword)), 3);
  EXPECT_EQ(inventory.GetItemCount(*data.GetItemTemplate(kPotion)), 8);
  EXPECT_EQ(inventory.GetItemCount(*data.GetItemTemplate(kOre)), 0);
  EXPECT_EQ(inventory.CountEquipment(kSword, 3), 2);
  EXPECT_THAT(Lines(), IsEmpty());
}

TEST_F(InventoryTest, OffersToForgeOnBelowTheHighestLevel) {
  client.Receive(EInventoryItemAdd, Entry(1, ItemType::Equipment, kSword, 3));
  // Only a rise that leaves room for another one is reported. From 3 that is 4; the repeated 4 and
  // the fall to 2 are not, kHighestForgeLevel - 1 is, and the last step reaches the top, where
  // nothing more can be forged.
  for (const int forgeLevel : {4, 4, 2, kHighestForgeLevel - 1, kHighestForgeLevel}) {
    client.Receive(EInventoryItemUpdate, Entry(1, ItemType::Equipment, kSword, forgeLevel));
  }
  EXPECT_THAT(forged, ElementsAre(4, kHighestForgeLevel - 1));
  EXPECT_EQ(inventory.GetEquipments()[0]->ItemExtraValue.Value(), kHighestForgeLevel);

  // Where its news was lost with the connection, the whole bag tells it.
  for (const int forgeLevel : {6, 7, 7}) {
    proto::RoleInventoryItemData bag;
    *bag.add_itemdata() = Entry(1, ItemType::Equipment, kSword, forgeLevel);
    client.Receive(EInventoryEquipmentList, bag);
  }
  EXPECT_THAT(forged, ElementsAre(4, kHighestForgeLevel - 1, 7));
}

}  // namespace
}  // namespace game
