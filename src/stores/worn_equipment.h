#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "base/singletons.h"
#include "core/data/role_snapshots.h"
#include "engine/scene/event.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"

namespace game {

// The pieces that the current role wears. Which slot a piece is in, its template says.
class EquipmentManager : public LazySingleton<EquipmentManager> {
 public:
  const std::vector<ItemSnapshot>& wornEquipments() const { return wornEquipments_; }
  bool IsWorn(std::int64_t id) const;

  // Called after every message, changed or not.
  void AddWornEquipmentsListener(engine::Action<> listener) {
    onWornEquipmentsChanged_.Add(std::move(listener));
  }
  void RemoveWornEquipmentsListener(const engine::Action<>& listener) {
    onWornEquipmentsChanged_.Remove(listener);
  }

  void OnRoleEquipmentData(const proto::RoleEquipmentData& data);
  void OnRoleEquipmentValue62000(const proto::RoleEquipmentValue& value);  // a changed piece
  void OnRoleEquipmentValue62001(const proto::RoleEquipmentValue& value);  // a new piece
  void OnInt64Data(const proto::Int64Data& id);                            // a piece taken off

 private:
  std::vector<ItemSnapshot>::iterator Find(std::int64_t id);

  std::vector<ItemSnapshot> wornEquipments_;
  engine::Event<> onWornEquipmentsChanged_;
};

// The bags that the current role wears for more room in its inventory.
class BagManager : public LazySingleton<BagManager> {
 public:
  // Without bags before the server has told.
  const proto::BagData& bagData() const { return bagData_; }

  void AddBagDataListener(engine::Action<const proto::BagData&> listener) {
    onBagDataChanged_.Add(std::move(listener));
  }

  void OnBagData(const proto::BagData& data);

 private:
  proto::BagData bagData_;
  engine::Event<const proto::BagData&> onBagDataChanged_;
};

}  // namespace game
