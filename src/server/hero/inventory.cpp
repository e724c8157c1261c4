/*
 * Holds what a role owns: four pockets of entries, the soul stones in its own data and the gems in
 * its account. Each change is made in the data and sent to the client as an added, updated or
 * deleted entry, or as a new money header. Functions that give or take go through PocketOf, so the
 * type of an item decides where it lies and how many slots it has. Giving and taking come in pairs
 * with a check, HasRoom with GiveItem and HasEnough with TakeItems, which follow the same rules
 * for stacks.
 */
#include "server/hero/inventory.h"

#include <algorithm>
#include <limits>

#include "core/data/item_template.h"
#include "engine/text/format.h"
#include "proto/numbers.h"
#include "server/hero/bags.h"

namespace game::server {

namespace {

using Entries = google::protobuf::RepeatedPtrField<proto::ItemData>;

// The items are a reference into the role's data, so their size stays current while entries are
// added; the number of slots is a copy.
struct Pocket {
  Entries& items;
  int slots;
};

Pocket PocketOf(Role& role, ItemType type) {
  proto::RoleData& data = role.data;
  const proto::RoleInventoryData& slots = data.roleinventorydata();
  switch (type) {
    case ItemType::Equipment:
      return {*data.mutable_inventoryequipmentdata()->mutable_itemdata(), slots.equipmentslot()};
    case ItemType::Item:
      return {*data.mutable_inventoryitemdata()->mutable_itemdata(), slots.itemslot()};
    case ItemType::Supplies:
      return {*data.mutable_inventorysuppliesdata()->mutable_itemdata(), slots.supplyslot()};
    case ItemType::Special:
      break;
  }
  // Special items end here, and so does a number that is no item type, as the type can come
  // straight from a client. FindItem therefore compares the type of the entry again.
  return {*data.mutable_inventoryspecialdata()->mutable_itemdata(), slots.specialslot()};
}

// So many can be taken from the entry for something else.
int CountIn(const proto::ItemData& entry) {
  // For equipment, itemparam holds the rolled attributes and not a number of pieces, so it must
  // not be counted.
  const bool isEquipment = entry.itemtype() == static_cast<int>(ItemType::Equipment);
  return !isEquipment ? entry.itemparam() : entry.islocked() ? 0 : 1;
}

// Each sub-attribute takes a digit of the number; how many values the digit has follows from how
// far the attribute may vary.
int RollAttributes(World& world, const EquipmentTemplate& piece) {
  std::int64_t kinds = 1;
  for (const EquipmentSubState& state : piece.subState) {
    const std::int64_t values = state.extraValue.Value() + std::int64_t{1};
    // Each attribute multiplies by the square of its values: extra values of 2 and 1 make 3 * 3 *
    // 2 * 2 = 36. The product is held to the range of an int, which is what the draw takes.
    kinds = std::min<std::int64_t>(kinds * values * values, std::numeric_limits<int>::max());
  }
  return world.random.Whole(0, static_cast<int>(kinds));
}

}  // namespace

// Gems belong to the account, so they are filled into a copy of the header and the role's own data
// stays as it is.
void SendMoney(const World& world, const Role& role) {
  proto::RoleInventoryData header = role.data.roleinventorydata();
  const auto account = world.accounts.find(role.accountId);
  if (account != world.accounts.end()) header.set_gem(account->second.gems);
  world.Send(role, EInventoryInfo, header);
}

bool PaySoulStones(World& world, Role& role, std::int64_t price) {
  proto::RoleInventoryData& money = *role.data.mutable_roleinventorydata();
  // A negative price is refused, because its negation below would give money instead of taking it.
  // A price of 0 succeeds without a message.
  if (price < 0 || money.spritestones() < price) {
    world.Tell(role, Notice::kSoulStonesShort);
    return false;
  }
  GiveSoulStones(world, role, -price);
  return true;
}

bool PayGems(World& world, Role& role, std::int64_t price) {
  const auto account = world.accounts.find(role.accountId);
  if (price < 0 || account == world.accounts.end() || account->second.gems < price) {
    world.Tell(role, Notice::kGemsShort);
    return false;
  }
  GiveGems(world, role, -price);
  return true;
}

// Also takes, when the count is negative, and does not check that enough is there; PaySoulStones
// does that first.
void GiveSoulStones(World& world, Role& role, std::int64_t count) {
  if (count == 0) return;
  proto::RoleInventoryData& money = *role.data.mutable_roleinventorydata();
  money.set_spritestones(money.spritestones() + count);
  SendMoney(world, role);
}

void GiveGems(World& world, Role& role, std::int64_t count) {
  const auto account = world.accounts.find(role.accountId);
  if (count == 0 || account == world.accounts.end()) return;
  account->second.gems += count;
  SendMoney(world, role);
}

// With stacks of at most 99, giving 10 to a stack of 95 adds 4 and puts 6 into a free slot;
// without a free slot it returns 6. Bound and unbound items never share a stack, and a maxStack of
// 0 counts as 1.
int GiveItem(World& world, Role& role, const ItemTemplate& item, int count, bool isBound) {
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(&item);
  const ItemType type = TypeOf(item);
  const int largestStack = piece ? 1 : std::max(item.maxStack.Value(), 1);
  const Pocket pocket = PocketOf(role, type);
  if (!piece) {
    for (proto::ItemData& stack : pocket.items) {
      // Below 1 when the stack is full or nothing is left to give.
      const int added = std::min(count, largestStack - stack.itemparam());
      if (stack.itemindex() != item.index.Value() || stack.isbinding() != isBound || added < 1) {
        continue;
      }
      stack.set_itemparam(stack.itemparam() + added);
      count -= added;
      world.Send(role, EInventoryItemUpdate, stack);
    }
  }
  while (count > 0 && pocket.items.size() < pocket.slots) {
    proto::ItemData& entry = *pocket.items.Add();
    const int size = std::min(count, largestStack);
    entry.set_id(world.NextNumber());
    entry.set_itemindex(item.index.Value());
    entry.set_itemtype(static_cast<int>(type));
    // A new piece gets its attributes here, once, in the field where a stack keeps its number.
    entry.set_itemparam(piece ? RollAttributes(world, *piece) : size);
    entry.set_isbinding(isBound);
    count -= size;
    world.Send(role, EInventoryItemAdd, entry);
  }
  return count;
}

// Keeps the id, the lock and the rolled attributes, unlike GiveItem. It does not look for a free
// slot, so the caller has to.
void GiveEntry(World& world, Role& role, const proto::ItemData& entry) {
  *PocketOf(role, static_cast<ItemType>(entry.itemtype())).items.Add() = entry;
  world.Send(role, EInventoryItemAdd, entry);
}

// The pointer leads into the role's data and must not be used after the entry is taken.
proto::ItemData* FindItem(Role& role, int itemType, std::int64_t id) {
  Entries& items = PocketOf(role, static_cast<ItemType>(itemType)).items;
  const auto found =
      std::ranges::find(items, id, [](const proto::ItemData& item) { return item.id(); });
  return found != items.end() && found->itemtype() == itemType ? &*found : nullptr;
}

// Equipment and other items have tables of their own, so an index means something only together
// with its type.
const ItemTemplate* TemplateOf(const World& world, const proto::ItemData& entry) {
  if (entry.itemtype() == static_cast<int>(ItemType::Equipment)) {
    return FindTemplate(world.data->equipmentTemplates, entry.itemindex());
  }
  return FindTemplate(world.data->itemTemplates, entry.itemindex());
}

ItemType TypeOf(const ItemTemplate& item) {
  return dynamic_cast<const EquipmentTemplate*>(&item) ? ItemType::Equipment : item.itemType;
}

int CountItem(Role& role, const ItemTemplate& item) {
  int count = 0;
  for (const proto::ItemData& entry : PocketOf(role, TypeOf(item)).items) {
    if (entry.itemindex() == item.index.Value()) count += CountIn(entry);
  }
  return count;
}

bool HasEnough(const World& world, Role& role, const ItemTemplate& item, int count) {
  if (CountItem(role, item) >= count) return true;
  if (Client* client = world.ClientOf(role)) {
    client->Tell(engine::Format(client->Word("{0}不足"), client->NameOf(item)));
  }
  return false;
}

// May be below 0, since entries can be put in without a check; HasRoom counts that as no slot.
int CountFreeSlots(Role& role, ItemType type) {
  const Pocket pocket = PocketOf(role, type);
  return pocket.slots - pocket.items.size();
}

// With stacks of at most 99, one free slot and a matching stack of 95 make room for 99 + 4 = 103.
// A count of 0 or less fits even into a full pocket.
bool HasRoom(Role& role, const ItemTemplate& item, int count, bool isBound) {
  const ItemType type = TypeOf(item);
  const int largestStack = type == ItemType::Equipment ? 1 : std::max(item.maxStack.Value(), 1);
  std::int64_t room = std::int64_t{std::max(CountFreeSlots(role, type), 0)} * largestStack;
  if (type == ItemType::Equipment) return room >= count;
  for (const proto::ItemData& stack : PocketOf(role, type).items) {
    if (stack.itemindex() != item.index.Value() || stack.isbinding() != isBound) continue;
    room += std::max(largestStack - stack.itemparam(), 0);
  }
  return room >= count;
}

// Finds the entry by its id and type, so a copy will do as well; an entry that is gone is passed
// over. Locks are not looked at here.
void TakeFrom(World& world, Role& role, const proto::ItemData& entry, int count) {
  const auto type = static_cast<ItemType>(entry.itemtype());
  Entries& items = PocketOf(role, type).items;
  const auto taken =
      std::ranges::find(items, entry.id(), [](const proto::ItemData& item) { return item.id(); });
  if (taken == items.end()) return;
  // Taking 2 from 5 leaves 3 and sends an update. Taking 5 or more deletes the entry, as does any
  // count for equipment, whose itemparam is no number of pieces.
  if (type != ItemType::Equipment && taken->itemparam() > count) {
    taken->set_itemparam(taken->itemparam() - count);
    return world.Send(role, EInventoryItemUpdate, *taken);
  }
  // Sent before the erasure, as the message reads the entry.
  world.Send(role, EDeleteItem, LongNumbers({taken->id(), taken->itemtype()}));
  items.erase(taken);
}

// The check at the start is what lets the loop run: as long as something is still to be taken,
// there is an entry to take it from.
bool TakeItems(World& world, Role& role, const ItemTemplate& item, int count) {
  if (count < 0 || !HasEnough(world, role, item, count)) return false;
  const Entries& items = PocketOf(role, TypeOf(item)).items;
  while (count > 0) {
    const proto::ItemData* stack = nullptr;
    for (const proto::ItemData& entry : items) {
      if (entry.itemindex() != item.index.Value() || CountIn(entry) < 1) continue;
      // Among equals the first in the pocket goes first: 7 from stacks of 5 and 4 empties the
      // first and leaves 2 in the second.
      if (!stack || entry.itemextravalue2() < stack->itemextravalue2()) stack = &entry;
    }
    // Worked out before TakeFrom, which may erase the very entry that the pointer leads to.
    const int taken = std::min(count, CountIn(*stack));
    TakeFrom(world, role, *stack, taken);
    count -= taken;
  }
  return true;
}

void OnInventoryInfo(Player player) {
  const proto::RoleData& data = player.role.data;
  player.client.hasInventory = true;
  SendMoney(player.world, player.role);
  player.client.Send(EInventoryItemList, data.inventoryitemdata());
  player.client.Send(EInventoryEquipmentList, data.inventoryequipmentdata());
  player.client.Send(EInventorySuppliesList, data.inventorysuppliesdata());
  player.client.Send(EInventorySpecialList, data.inventoryspecialdata());
  player.client.Send(EInventoryBagList, BagsOf(player.role));
  player.client.Send(EEquipmentList, data.roleequipmentdata());
}

Topic InventoryTopic() {
  return {.routes = {{EInventoryInfo, &OnInventoryInfo, When::kAnyTime}},
          // What was won in between would be missing until the bag is opened.
          .welcomeBack = &OnInventoryInfo};
}

}  // namespace game::server
