/*
 * Turns a list of worn items into weapon data, attributes, charge triggers and pets. SetEquipment
 * drives it all: it fills the slots and the weapon data, has the skill component choose its skills
 * again, then rebuilds the rest from the slots. The owner must be set and have its skill component
 * before that call. AddCharge passes events on to the triggers built last.
 */
#include "combat/fighters/unit_equipment.h"

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/pets.h"
#include "combat/fighters/unit_skills.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "engine/text/numbers.h"

namespace game {

namespace {

const EquipmentTemplate* KindOf(const EncryptionItemData& item) {
  return ScriptObjectManager::GetInstance().GetEquipmentTemplate(item.ItemIndex.Value());
}

}  // namespace

void UnitEquipmentComponent::Initialize(CombatUnit& owner) {
  owner_ = &owner;
}

void UnitEquipmentComponent::Release() {
  onStatesChanged_.Clear();
}

void UnitEquipmentComponent::SetEquipment(const EncryptionRoleEquipmentData& data) {
  equippedBySlot_.Clear();
  // Starts from fresh values, since AddToWeaponData adds to the scales and would otherwise pile
  // them on those of the former weapon.
  weaponData_.emplace();
  for (const auto& value : data.encryptionRoleEquipmentValues) {
    const ItemSnapshot& item = value.encryptionItemData;
    const EquipmentTemplate* piece = KindOf(*item);
    // Items without a template never reach the slots, which is why the later loops use the result
    // of KindOf unchecked.
    if (!piece) continue;
    // The server names a slot too; what the piece is made for holds.
    equippedBySlot_[static_cast<int>(piece->equipmentType)] = item;
    AddToWeaponData(*piece, item->ItemExtraValue2.Value());
  }
  // Has to wait until the weapon data is complete, because the skills are chosen by the weapon and
  // sub-hand types in it.
  owner_->skillComponent->RefreshCombatSkills();
  RecalculateStates();
  RebuildChargeEffects();
}

void UnitEquipmentComponent::AddToWeaponData(const EquipmentTemplate& piece, int forgeLevel) {
  const bool weapon = piece.equipmentType == EquipmentSlotType::MainHands;
  if (!weapon && piece.equipmentType != EquipmentSlotType::SubHands) return;

  WeaponAttackData& data = *weaponData_;
  const IntValue scales[] = {piece.meleeDamageScale, piece.rangeDamageScale,
                             piece.magicDamageScale};
  for (std::size_t i = 0; i < data.weaponDamageScales.size(); ++i) {
    // Scales of both hands add up, whereas attacks, speed, distance and element come from the main
    // hand alone.
    data.weaponDamageScales[i] = data.weaponDamageScales[i] + scales[i];
  }
  if (!weapon) {
    data.subHandsType = piece.subHandsType;
    return;
  }
  const ForgeStep forge = ItemTexts::GetForgeStep(piece.equipmentType, forgeLevel);
  for (std::size_t i = 0; i < data.weaponAttacks.size(); ++i) {
    data.weaponAttacks[i] = engine::ToInt(forge.Raise(piece.GetMainStateValue(i)));
  }
  data.attackSpeed = piece.mainAttackSpeed;
  data.attackDistance = piece.attackDistance;
  data.weaponMainElement = piece.attackDamageElementType;
  data.weaponType = piece.weaponType;
}

void UnitEquipmentComponent::RecalculateStates() {
  states_ = {};
  huntingValue_ = 0;
  for (const auto& [slot, item] : equippedBySlot_) {
    const EquipmentTemplate& piece = *KindOf(*item);
    for (const auto& [type, value] : ItemTexts::GetEquipmentStates(piece, *item)) {
      states_[StateIndex(type)] = states_[StateIndex(type)] + value;
    }
    const float hunting = ItemTexts::GetHuntingValue(piece, item->ItemExtraValue2.Value());
    // Each piece is turned into a whole number before it is added, so fractions of several pieces
    // do not combine.
    huntingValue_ = huntingValue_ + engine::ToInt(hunting);
  }
  onStatesChanged_.Fire(states_);
}

void UnitEquipmentComponent::RebuildChargeEffects() {
  chargeTriggers_.Clear();
  CombatModule* actor = owner_->combatModule.get();
  PetModuleManager& pets = PetModuleManager::GetInstance();
  // Pets of the former equipment go first; otherwise each change would leave them standing beside
  // the new ones.
  if (actor) pets.RemovePets(actor->GetCombatRoleId());
  for (const auto& [slot, item] : equippedBySlot_) {
    const EquipmentTemplate& piece = *KindOf(*item);
    for (const auto& [skill, level] : piece.mobSkillDetails) {
      if (skill) chargeTriggers_.Add(*skill, level.Value());
    }
    // Triggers work without an actor, but pets are spawned for its role number and follow it.
    if (!actor) continue;
    for (const engine::Template& pet : piece.petModules) {
      pets.SpawnPet(actor->GetCombatRoleId(), pet)->SetOwner(actor);
    }
  }
}

void UnitEquipmentComponent::AddCharge(const UnitRef& source, ChargeType type, int amount) {
  chargeTriggers_.AddCharge(*owner_, source, type, amount);
}

}  // namespace game
