#pragma once

#include "core/data/fwd.h"
#include "server/requests.h"

namespace game::server {

// Both currencies and the room in the pockets; the client itself shows what has changed.
void SendMoney(const World& world, const Role& role);

// Fills the stacks that have room, then empty slots. What finds none is lost, and the player is
// told that the bag is full.
void GiveItem(World& world, Role& role, const ItemTemplate& item, int count, bool isBound);

// None when the role has no such entry.
const proto::ItemData* FindItem(Role& role, int itemType, std::int64_t id);

// All that the role owns, as its client asks for it on its way into the world.
void OnInventoryInfo(Player player);

Topic InventoryTopic();

}  // namespace game::server
