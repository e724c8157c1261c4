#pragma once

#include <optional>

#include "combat/fighters/charge_triggers.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/role_snapshots.h"
#include "engine/scene/event.h"
#include "engine/text/ordered_map.h"

namespace game {

// What a hero wears and what that gives: weapon data, attributes, charge triggers and pets.
class UnitEquipmentComponent {
 public:
  void Initialize(CombatUnit& owner);
  void Release();
  // Replaces the worn pieces whole; charges start again at 0.
  void SetEquipment(const EncryptionRoleEquipmentData& data);
  void AddCharge(const UnitRef& source, ChargeType type, int amount);
  void AddStatesListener(engine::Action<const StateArray&> listener) {
    onStatesChanged_.Add(std::move(listener));
  }

  const StateArray& states() const { return states_; }
  // None until the first equipment was set.
  const std::optional<WeaponAttackData>& weaponData() const { return weaponData_; }
  int huntingValue() const { return huntingValue_.Value(); }

 private:
  void AddToWeaponData(const EquipmentTemplate& piece, int forgeLevel);
  void RecalculateStates();
  void RebuildChargeEffects();

  CombatUnit* owner_ = nullptr;
  StateArray states_{};
  engine::Event<const StateArray&> onStatesChanged_;
  ChargeTriggers chargeTriggers_{kEquipmentTriggers};
  engine::OrderedMap<int, ItemSnapshot> equippedBySlot_;
  std::optional<WeaponAttackData> weaponData_;
  IntValue huntingValue_;
};

}  // namespace game
