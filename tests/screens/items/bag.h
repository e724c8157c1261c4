#pragma once

#include <cstdint>

#include "core/data/role_snapshots.h"
#include "core/enums.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "screens/items/inventory_panel.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "support/test_client.h"

namespace game {

// A client whose role stands in the world with something in its bag:
//   BagClient client;
//   const ItemSnapshot sword = client.Put(ItemType::Equipment, 1, [](auto& item) { ... });
struct BagClient : TestClient {
  RoleProfile role = std::make_shared<RoleProfileData>();

  BagClient() {
    role->id = 10001;
    role->job = 1;
    role->level = 12;
    RoleStateManager::GetInstance().SetCurrentRole(role);
    Steps(100);  // past the opening picture
  }

  // Without the notice that something has come.
  template <class Change>
  ItemSnapshot Put(ItemType type, int index, Change change) {
    constexpr int kLists[] = {EInventoryEquipmentList, EInventoryItemList, EInventorySuppliesList,
                              EInventorySpecialList};
    const auto place = static_cast<std::size_t>(type);
    proto::ItemData& item = *pockets[place].add_itemdata();
    item.set_id(++last_id);
    item.set_itemtype(static_cast<int>(type));
    item.set_itemindex(index);
    item.set_itemparam(1);
    change(item);
    Receive(kLists[place], pockets[place]);
    return InventoryManager::GetInstance().GetEntries(type).back();
  }
  ItemSnapshot Put(ItemType type, int index, int count = 1) {
    return Put(type, index, [count](proto::ItemData& item) { item.set_itemparam(count); });
  }

  // Hidden or not.
  InventoryPanel& Bag() const {
    for (const auto& top : runtime.scene.tops()) {
      if (engine::Object* bag = top->FindChild("inventory")) return *bag->Find<InventoryPanel>();
    }
    throw engine::MissingObject("the scene has no inventory");
  }

  proto::RoleInventoryItemData pockets[4];
  std::int64_t last_id = 0;
};

}  // namespace game
