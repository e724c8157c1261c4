/*
 * Keeps a role's belongings in four pockets by item type and reports changes to its client. Giving
 * an item picks the pocket, tops up matching stacks and then opens new slots, with a message for
 * each entry touched. The gems belong to the account, so they are joined to the role's own money
 * only when it is sent. The full lists go out when the client asks for its inventory.
 */
#include "server/inventory.h"

#include <algorithm>
#include <limits>

#include "core/data/item_template.h"

namespace game::server {

namespace {

// `items` refers to the role's own list, so additions land there directly, while `slots` is a
// copy. It must not outlive the role.
struct Pocket {
  google::protobuf::RepeatedPtrField<proto::ItemData>& items;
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
  // Also reached by numbers outside the enumeration, which FindItem may pass in from a cast.
  return {*data.mutable_inventoryspecialdata()->mutable_itemdata(), slots.specialslot()};
}

// Each sub-attribute takes a digit of the number; how many values the digit has follows from how
// far the attribute may vary.
int RollAttributes(World& world, const EquipmentTemplate& piece) {
  std::int64_t kinds = 1;
  for (const EquipmentSubState& state : piece.subState) {
    // With extra values of 4 and 2, the digits have 5 * 5 = 25 and 3 * 3 = 9 values, so the number
    // lies between 0 and 224. The product is formed in 64 bits and capped at each step to fit the
    // int it becomes. Without sub-attributes it is 0.
    const std::int64_t values = state.extraValue.Value() + std::int64_t{1};
    kinds = std::min<std::int64_t>(kinds * values * values, std::numeric_limits<int>::max());
  }
  return world.random.Whole(0, static_cast<int>(kinds));
}

}  // namespace

void SendMoney(const World& world, const Role& role) {
  // A copy, so the account's gems are not written into the role's data.
  proto::RoleInventoryData header = role.data.roleinventorydata();
  const auto account = world.accounts.find(role.accountId);
  if (account != world.accounts.end()) header.set_gem(account->second.gems);
  world.Send(role, EInventoryInfo, header);
}

void GiveItem(World& world, Role& role, const ItemTemplate& item, int count, bool isBound) {
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(&item);
  const ItemType type = piece ? ItemType::Equipment : item.itemType;
  // Equipment never stacks, because its `itemparam` holds the rolled attributes where other items
  // hold their count.
  const int largestStack = piece ? 1 : std::max(item.maxStack.Value(), 1);
  const Pocket pocket = PocketOf(role, type);
  if (!piece) {
    for (proto::ItemData& stack : pocket.items) {
      // With stacks of up to 20, giving 12 to a stack of 15 adds 5 here and leaves 7 for the next
      // stack or a new slot. A full stack, or nothing left to give, yields less than 1 and is
      // skipped.
      const int added = std::min(count, largestStack - stack.itemparam());
      if (stack.itemindex() != item.index.Value() || stack.isbinding() != isBound || added < 1) {
        continue;
      }
      stack.set_itemparam(stack.itemparam() + added);
      count -= added;
      world.Send(role, EInventoryItemUpdate, stack);
    }
  }
  // The size is read from the role's list each time, so it grows with the entries added in the
  // loop.
  while (count > 0 && pocket.items.size() < pocket.slots) {
    proto::ItemData& entry = *pocket.items.Add();
    const int size = std::min(count, largestStack);
    entry.set_id(world.NextNumber());
    entry.set_itemindex(item.index.Value());
    entry.set_itemtype(static_cast<int>(type));
    entry.set_itemparam(piece ? RollAttributes(world, *piece) : size);
    entry.set_isbinding(isBound);
    count -= size;
    world.Send(role, EInventoryItemAdd, entry);
  }
  Client* client = world.ClientOf(role);
  if (count > 0 && client) client->Refuse(Refusal::kBagFull);
}

const proto::ItemData* FindItem(Role& role, int itemType, std::int64_t id) {
  const auto& items = PocketOf(role, static_cast<ItemType>(itemType)).items;
  const auto found =
      std::ranges::find(items, id, [](const proto::ItemData& item) { return item.id(); });
  // The type is compared as well, because an unknown type number is looked up in the special
  // pocket and must not match what lies there.
  return found != items.end() && found->itemtype() == itemType ? &*found : nullptr;
}

void OnInventoryInfo(Player player) {
  const proto::RoleData& data = player.role.data;
  player.client.hasInventory = true;
  SendMoney(player.world, player.role);
  player.client.Send(EInventoryItemList, data.inventoryitemdata());
  player.client.Send(EInventoryEquipmentList, data.inventoryequipmentdata());
  player.client.Send(EInventorySuppliesList, data.inventorysuppliesdata());
  player.client.Send(EInventorySpecialList, data.inventoryspecialdata());
  player.client.Send(EInventoryBagList, proto::BagData());
  player.client.Send(EEquipmentList, data.roleequipmentdata());
}

Topic InventoryTopic() {
  return {.routes = {{EInventoryInfo, &OnInventoryInfo}},
          .welcomeBack = [](Player player) { SendMoney(player.world, player.role); }};
}

}  // namespace game::server
