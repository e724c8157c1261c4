#pragma once

#include "core/data/fwd.h"
#include "server/base/topic.h"

namespace game::server {

// Both currencies and the room in the pockets; the client itself shows what has changed.
void SendMoney(const World& world, const Role& role);

// Takes the price whole. If there is not enough, nothing is taken and the player is told why.
bool PaySoulStones(World& world, Role& role, std::int64_t price);
bool PayGems(World& world, Role& role, std::int64_t price);
void GiveSoulStones(World& world, Role& role, std::int64_t count);
void GiveGems(World& world, Role& role, std::int64_t count);

// Fills the stacks that have room, then empty slots. Returns how many have found none.
int GiveItem(World& world, Role& role, const ItemTemplate& item, int count, bool isBound);

// Puts an entry into a free slot as it is, such as a piece that was on sale.
void GiveEntry(World& world, Role& role, const proto::ItemData& entry);

// None when the role has no such entry, or when `itemType` is no kind of item.
proto::ItemData* FindItem(Role& role, int itemType, std::int64_t id);
const ItemTemplate* TemplateOf(const World& world, const proto::ItemData& entry);

// Every piece of equipment is of that type, whatever its record says.
ItemType TypeOf(const ItemTemplate& item);

// Equipment that is locked does not count: it is never taken.
int CountItem(Role& role, const ItemTemplate& item);
// If there is less of it, the player is told.
bool HasEnough(const World& world, Role& role, const ItemTemplate& item, int count);
int CountFreeSlots(Role& role, ItemType type);
// Whether all of them would find room.
bool HasRoom(Role& role, const ItemTemplate& item, int count, bool isBound);

// Takes so many from one entry. Of equipment there is one.
void TakeFrom(World& world, Role& role, const proto::ItemData& entry, int count);
// Takes from one stack after the other, and of equipment the pieces that were forged least. If
// there is not enough, nothing is taken and the player is told.
bool TakeItems(World& world, Role& role, const ItemTemplate& item, int count);

// All that the role owns, as its client asks for it on its way into the world.
void OnInventoryInfo(Player player);

Topic InventoryTopic();

}  // namespace game::server
