#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/key_values.h"
#include "base/singletons.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/role_snapshots.h"
#include "core/enums.h"
#include "engine/text/colour.h"

namespace game {

// What forging makes of a piece of equipment in one slot, at one forge level.
struct ForgeStep {
  int level;              // held to those in the tables; 0 in a slot that knows no forging
  float forgeScale;       // of the base value of a main state
  float addForgeScale;    // the part of it above 1
  float forgeFixedValue;  // the level, but 0 for a weapon
  float forgeRate;        // chance that the next try succeeds
  int forgeNumber;        // pieces of material that a try takes
  float powerRate;        // weight of the slot in the hunting value

  // What a main state is worth; who shows or counts it rounds it in his own way.
  float Raise(int base) const {
    return forgeScale * static_cast<float>(base) + static_cast<float>(level);
  }

  // The chance with a scroll, and while kForgeEvent runs. What is sure stays so.
  float GetChance(bool hasScroll, bool isEvent) const {
    const float own = hasScroll ? std::min(1.0f, forgeRate * 1.5f + 0.1f) : forgeRate;
    return forgeRate < 1 && isEvent ? own + 0.05f : own;
  }
};

// How items are put into numbers, colours and short texts, the same on every screen.
class ItemTexts : public LazySingleton<ItemTexts> {
 public:
  // The one way into the forge tables, for the local server too. Slot and level come with items of
  // other players: a slot that nothing is worn in adds and weighs nothing.
  static ForgeStep GetForgeStep(EquipmentSlotType slot, int forgeLevel);
  // The number of the item that forges equipment of this level; 0: none does.
  static int GetForgeMaterial(int equipmentLevel);
  // The number of the scroll that betters the chance for equipment of this level; 0: there is none.
  static int GetEnchantScroll(int equipmentLevel);
  // What repairing a piece costs, in gems or in as many stone gems; less when another piece of its
  // kind is used up for it. None for pieces that can't be repaired.
  static std::optional<int> GetRepairPrice(const EquipmentTemplate& piece, bool hasMaterial);

  // The piece's share of the hunting value; callers round it as they need.
  static float GetHuntingValue(const EquipmentTemplate& piece, int forgeLevel);
  // What a piece adds to the attributes, but for the attack of a weapon. A state may stand twice.
  static std::vector<KeyValue<StateType, IntValue>> GetEquipmentStates(
      const EquipmentTemplate& piece, const EncryptionItemData& item);
  // The rolled value of each sub state, which `ItemParam` packs into one number.
  static std::vector<int> DecodeSubStateValues(const EquipmentTemplate& piece, int rollCode);

  engine::Colour GetRarityColor(ItemRarity rarity) const;
  std::string ColorizeByRarity(ItemRarity rarity, std::string_view text) const;
  engine::Colour GetDifficultyColor(DifficultyLevel difficulty) const;
  std::string GetDifficultyName(DifficultyLevel difficulty) const;

  // Whether the lines below show this attribute in percent.
  static bool IsPercent(StateType type);
  std::string FormatStateLine(StateType type, int value) const;       // "Block: +5%"
  std::string FormatRoleStateLine(StateType type, int value) const;   // a total, without "+"
  std::string FormatStateRangeLine(StateType type, int value) const;  // "Block: 5-?%"
  std::string FormatUnknownStateLine(StateType type) const;           // "Block: +?%"

  // "+3", or "+3|5" while the values are still those of a higher level; empty when never forged.
  // The others show the mark of a broken piece in red.
  std::string FormatForgeLevel(const EncryptionItemData& item) const;
  std::string FormatForgeLevelShowBroken(const EncryptionItemData& item) const;
  std::string FormatDataForgeLevel(const proto::ItemData& item) const;
  std::string FormatDataForgeLevelShowBroken(const proto::ItemData& item) const;
};

}  // namespace game
