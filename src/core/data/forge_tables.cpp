/*
 * Works out what forge level, slot, rarity and rolled sub states make of a piece of equipment,
 * from constant tables. GetForgeStep is the hub: it picks the level's scales and the slot's rules,
 * and the hunting value and equipment states build on its result. Repair prices read the slot
 * table directly. Slots, rarities and equipment levels are checked before they index a table.
 */
#include <algorithm>
#include <cmath>
#include <iterator>

#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/rules.h"

namespace game {

namespace {

constexpr float kForgeScale[] = {1,     1.075f, 1.15f, 1.225f, 1.3f, 1.375f, 1.45f, 1.55f,
                                 1.65f, 1.8f,   2,     2.2f,   2.4f, 2.6f,   2.8f,  3};
constexpr float kAddForgeScale[] = {0,     0.075f, 0.15f, 0.225f, 0.3f, 0.375f, 0.45f, 0.55f,
                                    0.65f, 0.8f,   1,     1.2f,   1.4f, 1.6f,   1.8f,  2};
constexpr int kLastLevel = std::size(kForgeScale) - 1;
static_assert(std::size(kAddForgeScale) == std::size(kForgeScale));
static_assert(kHighestForgeLevel <= kLastLevel);  // each level that can be reached has its values

// The chances after the last level that is sure to succeed; beyond them the last one holds.
constexpr float kRates[] = {0.4f, 0.3f, 0.2f, 0.1f, 0.05f};

struct SlotRules {
  int sureLevels;
  int forgeNumber;
  float powerRate;
  int repairClass;  // from 1; a row of kRepairRates
};
// Indexed by the number of EquipmentSlotType, so the rows must keep the order of that enum.
constexpr SlotRules kSlots[] = {
    {6, 3, 10, 3},     // MainHands
    {5, 3, 5, 3},      // SubHands
    {3, 2, 1.5f, 2},   // Hat
    {4, 2, 2.5f, 2},   // Armor
    {3, 2, 1.5f, 2},   // Boots
    {0, 1, 1, 1},      // Necklace
    {0, 1, 1, 1},      // Ring
    {0, 1, 1, 1},      // Cloak
    {0, 1, 1, 1},      // Belt
    {2, 2, 1.25f, 2},  // Gloves
    {0, 3, 7, 1},      // Pet
};

// By rarity.
constexpr float kRepairRates[][6] = {
    {56, 112, 225, 450, 900, 2700},
    {112, 225, 450, 900, 1800, 5400},
    {225, 450, 900, 1800, 3600, 10800},
};

// Equipment of levels 1 to 9, 10 to 19, ... 60 to 69.
constexpr int kMaterials[] = {5, 6, 7, 8, 9, 10, 11};
constexpr int kScrolls[] = {12, 13, 14, 15, 16, 17, 18};

template <std::size_t Count>
int ForLevel(const int (&items)[Count], int equipmentLevel) {
  const auto band = static_cast<std::size_t>(equipmentLevel / 10);
  // Level 9 falls in band 0, 10 in band 1, 70 beyond the last. Levels 0 and -5 divide to band 0 as
  // well, hence the test for > 0.
  return equipmentLevel > 0 && band < Count ? items[band] : 0;
}

}  // namespace

ForgeStep ItemTexts::GetForgeStep(EquipmentSlotType slot, int forgeLevel) {
  const int level = std::clamp(forgeLevel, 0, kLastLevel);
  ForgeStep step{.forgeScale = kForgeScale[level], .addForgeScale = kAddForgeScale[level]};
  const auto place = static_cast<std::size_t>(slot);
  // Only the scales are set here; the designated initializer leaves the rest zero, so such a slot
  // has no hunting value.
  if (place >= std::size(kSlots)) return step;
  step.level = level;
  const SlotRules& rules = kSlots[place];
  // A main hand at level 5 gives -1 and is sure; level 8 gives 2, a rate of 0.2; from level 10 on
  // the index stays at 4.
  const int risky = std::min<int>(level - rules.sureLevels, std::size(kRates) - 1);
  step.forgeFixedValue = slot == EquipmentSlotType::MainHands ? 0 : static_cast<float>(level);
  step.forgeRate = risky < 0 ? 1 : kRates[risky];
  step.forgeNumber = rules.forgeNumber;
  step.powerRate = rules.powerRate;
  return step;
}

int ItemTexts::GetForgeMaterial(int equipmentLevel) {
  return ForLevel(kMaterials, equipmentLevel);
}

int ItemTexts::GetEnchantScroll(int equipmentLevel) {
  return ForLevel(kScrolls, equipmentLevel);
}

std::optional<int> ItemTexts::GetRepairPrice(const EquipmentTemplate& piece, bool hasMaterial) {
  const auto slot = static_cast<std::size_t>(piece.equipmentType);
  const auto rarity = static_cast<std::size_t>(piece.rarity);
  if (slot >= std::size(kSlots) || rarity >= std::size(kRepairRates[0])) return {};
  const int repairClass = kSlots[slot].repairClass;
  const IntValue level = piece.level;
  // A hat (class 2) of rarity 2 and level 30 costs 450 * 900 / 3600 + 2 * 90 = 292.5 before ToInt,
  // and 73.125 with a spare piece.
  float price =
      kRepairRates[repairClass - 1][rarity] * static_cast<float>((level * level).Value()) / 3600 +
      static_cast<float>(repairClass) *
          static_cast<float>((level * (static_cast<int>(rarity) + 1)).Value());
  if (hasMaterial) price = std::max(price * 0.25f, 1.0f);
  return engine::ToInt(price);
}

float ItemTexts::GetHuntingValue(const EquipmentTemplate& piece, int forgeLevel) {
  const ForgeStep forge = GetForgeStep(piece.equipmentType, forgeLevel);
  const int level = piece.level.Value();
  const int rarity = static_cast<int>(piece.rarity);
  // The order of the products decides the last digit.
  float value = forge.powerRate * static_cast<float>(2 * rarity + level / 2);
  value *= static_cast<float>(forge.level) / 5 + 1;
  value *= static_cast<float>(level) / 30 + 1;
  value *= static_cast<float>(rarity + 1);
  return value / 10;
}

std::vector<KeyValue<StateType, IntValue>> ItemTexts::GetEquipmentStates(
    const EquipmentTemplate& piece, const EncryptionItemData& item) {
  const ForgeStep forge = GetForgeStep(piece.equipmentType, item.ItemExtraValue2.Value());
  const bool weapon = piece.equipmentType == EquipmentSlotType::MainHands;
  std::vector<KeyValue<StateType, IntValue>> states;
  for (const auto& [type, base] : piece.mainState) {
    const float value = forge.Raise(base.Value());
    // A weapon's states use another rounding, which can matter for halves: base 100 at forge level
    // 5 raises to 142.5.
    if (!weapon) {
      states.push_back({type, engine::ToInt(engine::RoundAway(value))});
    } else if (type != StateType::MinAttack && type != StateType::MaxAttack) {
      states.push_back({type, engine::ToInt(engine::RoundEven(value))});
    }
  }
  // A broken piece keeps its main states and loses the rolled ones.
  if (item.IsBroken) return states;
  const std::vector<int> rolled = DecodeSubStateValues(piece, item.ItemParam.Value());
  for (std::size_t i = 0; i < rolled.size(); ++i) {
    states.push_back({piece.subState[i].stateType, rolled[i]});
  }
  return states;
}

// Takes one digit per sub state off the low end of `rollCode`, with a radix of (extraValue + 1)
// squared, and subtracts the digit's whole root from the highest value. With fixedValue 5,
// extraValue 3 and code 26, radix 16 leaves digit 10, root 3 and value 5; the next state reads 1.
// Roots make high values rarer: of these 16 digits only 0 gives the top, while 9 to 15 give the
// lowest.
std::vector<int> ItemTexts::DecodeSubStateValues(const EquipmentTemplate& piece, int rollCode) {
  // Counting up to a digit's root ends here.
  constexpr int kHighestRoot = 9997;
  std::vector<int> values;
  values.reserve(piece.subState.size());
  for (const EquipmentSubState& state : piece.subState) {
    const IntValue steps = state.extraValue + 1;
    const int radix = (steps * steps).Value();
    const int rest = engine::SafeDiv(rollCode, radix);
    const int digit = rollCode - rest * radix;
    const int root = digit > 0 ? static_cast<int>(std::sqrt(static_cast<double>(digit))) : 0;
    const int missing = root <= kHighestRoot ? root : 0;
    values.push_back((state.fixedValue + state.extraValue - missing).Value());
    rollCode = rest;
  }
  return values;
}

}  // namespace game
