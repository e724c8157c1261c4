#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "base/singletons.h"
#include "core/data/fwd.h"
#include "core/data/role_snapshots.h"
#include "core/enums.h"
#include "engine/scene/event.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"

namespace game {

// What the current role carries, as the server last told us; what it wears stands in
// EquipmentManager. The player is told in short lines what comes and goes.
class InventoryManager : public LazySingleton<InventoryManager> {
 public:
  // Currencies and how much each list may hold; all 0 before the server has told.
  const proto::RoleInventoryData& roleInventoryData() const;
  std::int64_t GetSoulStones() const { return roleInventoryData().spritestones(); }

  // One entry for each piece or stack; an item may have several stacks. A list changes with every
  // message, so whoever keeps entries copies them.
  const std::vector<ItemSnapshot>& GetItems() const { return GetEntries(ItemType::Item); }
  const std::vector<ItemSnapshot>& GetEquipments() const { return GetEntries(ItemType::Equipment); }
  const std::vector<ItemSnapshot>& GetSupplies() const { return GetEntries(ItemType::Supplies); }
  const std::vector<ItemSnapshot>& GetSpecials() const { return GetEntries(ItemType::Special); }

  const std::vector<ItemSnapshot>& GetEntries(ItemType type) const {
    return pockets_.at(static_cast<std::size_t>(type)).entries;
  }
  // The entry as it is by now; none once it has left the bag.
  ItemSnapshot GetNow(const EncryptionItemData& entry) const;
  // How many entries of a kind find room.
  int GetSlots(ItemType type) const;

  // Over all stacks. Of equipment, the pieces that are not locked.
  int GetItemCount(const ItemTemplate& item) const;
  // The unbroken pieces of exactly this forge level.
  int CountEquipment(int itemIndex, int forgeLevel) const;

  // Also calls all of them at once, so that a screen that comes late draws what there is.
  void AddInventoryDataListener(engine::Action<> listener);
  void AddItemsListener(engine::Action<> listener) {
    AddEntriesListener(ItemType::Item, std::move(listener));
  }
  void AddEquipmentsListener(engine::Action<> listener) {
    AddEntriesListener(ItemType::Equipment, std::move(listener));
  }
  void AddSuppliesListener(engine::Action<> listener) {
    AddEntriesListener(ItemType::Supplies, std::move(listener));
  }
  void AddSpecialsListener(engine::Action<> listener) {
    AddEntriesListener(ItemType::Special, std::move(listener));
  }

  void AddEntriesListener(ItemType type, engine::Action<> listener);
  void AddEntriesListener(const engine::Action<>& listener);  // of all types

  // A piece came back better from the forge and can be forged once more.
  engine::Event<const ItemSnapshot&> onForgeLevelRaised;

  void OnRoleInventoryData(const proto::RoleInventoryData& data);
  void OnRoleInventoryItemData60002(const proto::RoleInventoryItemData& data) {
    Replace(ItemType::Item, data);
  }
  void OnRoleInventoryItemData60003(const proto::RoleInventoryItemData& data) {
    Replace(ItemType::Equipment, data);
  }
  void OnRoleInventoryItemData60007(const proto::RoleInventoryItemData& data) {
    Replace(ItemType::Supplies, data);
  }
  void OnRoleInventoryItemData60010(const proto::RoleInventoryItemData& data) {
    Replace(ItemType::Special, data);
  }
  void OnItemData60004(const proto::ItemData& data);           // a new entry
  void OnItemData60005(const proto::ItemData& data);           // a changed entry
  void OnInt64Array2Data(const proto::Int64Array2Data& data);  // a lost entry: its id and type

 private:
  struct Pocket {
    std::vector<ItemSnapshot> entries;
    engine::Event<> onChanged;
  };

  // None for a number that is no type of item.
  Pocket* FindPocket(std::int64_t itemType);
  void Replace(ItemType type, const proto::RoleInventoryItemData& data);
  void TellForged(const EncryptionItemData& before, const ItemSnapshot& now);

  std::optional<proto::RoleInventoryData> roleInventoryData_;
  engine::Event<> onInventoryDataChanged_;
  std::array<Pocket, 4> pockets_;  // by ItemType
};

}  // namespace game
