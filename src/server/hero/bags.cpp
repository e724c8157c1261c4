/*
 * Lets a role wear bags that enlarge its inventory. OnWearBag turns a special item into a BagValue
 * and adds its slots; OnTakeOffBag does the reverse and rebuilds the item from what the BagValue
 * kept. Both change the slot counts through AddSlots, which keeps them in step with the list of
 * worn bags.
 */
#include "server/hero/bags.h"

#include <algorithm>

#include "core/data/item_template.h"
#include "core/rules.h"
#include "server/base/notes.h"
#include "server/hero/inventory.h"

namespace game::server {

namespace {

struct Bags {
  static constexpr char kName[] = "bags";
  proto::BagData worn;
  FIELDS(worn)
};

// Puts on (1) or takes off (-1) the slots of a bag.
void AddSlots(Role& role, const proto::BagValue& bag, int sign) {
  // The numbers come from the BagValue, not from the template, so exactly what was added is taken
  // away again: 20 slots become 28 with a bag of 8, and 20 once it is off.
  proto::RoleInventoryData& slots = *role.data.mutable_roleinventorydata();
  slots.set_equipmentslot(slots.equipmentslot() + sign * bag.bagequipmentslot());
  slots.set_itemslot(slots.itemslot() + sign * bag.bagitemslot());
  slots.set_supplyslot(slots.supplyslot() + sign * bag.bagsuppliersslot());
  slots.set_specialslot(slots.specialslot() + sign * bag.bagspecialslot());
}

void SendBags(Player player) {
  player.client.Send(EInventoryBagList, BagsOf(player.role));
  SendMoney(player.world, player.role);
}

void OnWearBag(Player player, const proto::Int64Data& id) {
  Role& role = player.role;
  const proto::ItemData* entry = FindItem(role, static_cast<int>(ItemType::Special), id.value());
  const ItemTemplate* item = entry ? TemplateOf(player.world, *entry) : nullptr;
  proto::BagData& worn = NoteOf<Bags>(role).worn;
  if (!item || item->bagState.empty()) return player.client.Tell(Notice::kGone);
  if (worn.bagvalue_size() >= kMostBags) return player.client.Tell(Notice::kNoRoom);

  const auto slots = [&](ItemType type) { return KeyValueLookup(item->bagState, type).Value(); };
  // Nothing has changed before this point, so a refusal leaves the bags and slots as they were. Id
  // and binding are kept because the item itself is taken away below.
  proto::BagValue& bag = *worn.add_bagvalue();
  bag.set_bagid(entry->id());
  bag.set_bagindex(entry->itemindex());
  bag.set_bagequipmentslot(slots(ItemType::Equipment));
  bag.set_bagitemslot(slots(ItemType::Item));
  bag.set_bagsuppliersslot(slots(ItemType::Supplies));
  bag.set_bagspecialslot(slots(ItemType::Special));
  bag.set_bound(entry->isbinding() ? 1 : 0);
  AddSlots(role, bag, 1);
  TakeFrom(player.world, role, *entry, 1);
  SendBags(player);
}

void OnTakeOffBag(Player player, const proto::Int64Data& id) {
  Role& role = player.role;
  auto& worn = *NoteOf<Bags>(role).worn.mutable_bagvalue();
  const auto bag =
      std::ranges::find(worn, id.value(), [](const proto::BagValue& bag) { return bag.bagid(); });
  if (bag == worn.end()) return player.client.Tell(Notice::kGone);
  // The bag itself takes a slot too.
  if (CountFreeSlots(role, ItemType::Equipment) < bag->bagequipmentslot() ||
      CountFreeSlots(role, ItemType::Item) < bag->bagitemslot() ||
      CountFreeSlots(role, ItemType::Supplies) < bag->bagsuppliersslot() ||
      CountFreeSlots(role, ItemType::Special) < bag->bagspecialslot() + 1) {
    // The slots that go must be empty, or their items would have no room. A bag with 4 special
    // slots needs 5 free ones, as it becomes a special item again.
    return player.client.Tell(Notice::kBagFull);
  }
  proto::ItemData entry;
  entry.set_id(bag->bagid());
  entry.set_itemindex(bag->bagindex());
  entry.set_itemtype(static_cast<int>(ItemType::Special));
  entry.set_itemparam(1);
  entry.set_isbinding(bag->bound() == 1);
  // This still reads the bag, so it has to come before the erase.
  AddSlots(role, *bag, -1);
  worn.erase(bag);
  GiveEntry(player.world, role, entry);
  SendBags(player);
}

}  // namespace

const proto::BagData& BagsOf(Role& role) {
  return NoteOf<Bags>(role).worn;
}

Topic BagTopic() {
  return {.routes = {{EWearBag, &OnWearBag}, {EUnWearBag, &OnTakeOffBag}}};
}

}  // namespace game::server
