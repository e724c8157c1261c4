/*
 * Turns rarities, difficulties, attributes and forge levels into colours and short texts. Colours
 * start from GetRarityColor, which difficulties borrow as well, and reach the text as a colour
 * tag. Attribute lines share NameOf and Unit, so their percent sign depends on IsPercent alone.
 * The forge formatters feed ForgeMark from either EncryptionItemData or the protobuf message, so
 * both give the same marks.
 */
#include "core/data/item_texts.h"

#include "core/text/enum_names.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "proto/game_data.pb.h"

namespace game {

namespace {

using engine::Format;

// FromHsv gets the hue as a share of the circle: 200 degrees become about 0.556.
engine::Colour FromDegrees(float hue, float saturation, float value) {
  return engine::Colour::FromHsv(hue / 360, saturation, value);
}

const std::string& NameOf(StateType type) {
  return LocalizedEnumNames::GetInstance().GetEnumName(type);
}

const char* Unit(StateType type) {
  return ItemTexts::IsPercent(type) ? "%" : "";
}

// `shown` falls when a piece breaks; its values stay those of `valued`.
std::string ForgeMark(int shown, int valued, bool red) {
  // A broken piece that was never forged still gets a red "+0".
  if (shown == 0 && valued == 0 && !red) return {};
  std::string mark = Format(red ? "<color=#f33>+{0}</color>" : "+{0}", shown);
  // Added behind the closing tag, so the second number isn't red: 3 and 5 on a broken piece give a
  // red "+3", then a plain "|5".
  if (shown < valued) mark += Format("|{0}", valued);
  return mark;
}

}  // namespace

engine::Colour ItemTexts::GetRarityColor(ItemRarity rarity) const {
  switch (rarity) {
    case ItemRarity::Rare:
      return FromDegrees(200, 1, 1);
    case ItemRarity::SuperRare:
      return FromDegrees(280, 0.8f, 1);
    case ItemRarity::Legend:
      return FromDegrees(300, 0.8f, 1);
    case ItemRarity::Epic:
      return FromDegrees(40, 1, 1);
    case ItemRarity::Ancient:
      return FromDegrees(0, 0.8f, 1);
    case ItemRarity::Special:
      return FromDegrees(104, 0.73f, 0.76f);
    case ItemRarity::Gem:
      return FromDegrees(226, 0.42f, 0.89f);
    default:
      return FromDegrees(0, 0, 0.38f);
  }
}

std::string ItemTexts::ColorizeByRarity(ItemRarity rarity, std::string_view text) const {
  return Format("<color=#{0}>{1}</color>", GetRarityColor(rarity).ToHex(), text);
}

engine::Colour ItemTexts::GetDifficultyColor(DifficultyLevel difficulty) const {
  // Checked before the cast below, which would turn other numbers into unrelated rarities or none.
  if (difficulty < DifficultyLevel::Easy || difficulty > DifficultyLevel::Master) {
    return GetRarityColor(ItemRarity::Normal);
  }
  // Easy is as Rare, and so on.
  return GetRarityColor(static_cast<ItemRarity>(static_cast<int>(difficulty) + 1));
}

std::string ItemTexts::GetDifficultyName(DifficultyLevel difficulty) const {
  // A negative difficulty becomes a huge index here, so the checks against the sizes catch it too.
  const auto place = static_cast<std::size_t>(difficulty);
  constexpr auto kMembers = Members(DifficultyLevel());
  // English takes the names of the enum's members, every other language the Chinese ones below.
  if (LanguageManager::GetInstance().GetCurrentLanguageType() == LanguageType::EN) {
    return place < kMembers.size() ? std::string(kMembers[place].name)
                                   : Format("{0}", static_cast<int>(difficulty));
  }
  constexpr const char* kNames[] = {"简单", "普通", "困难", "极难", "大师"};
  return place < std::size(kNames) ? kNames[place] : "未知";
}

bool ItemTexts::IsPercent(StateType type) {
  switch (type) {
    case StateType::HitRate:
    case StateType::Dodge:
    case StateType::Block:
    case StateType::Critical:
    case StateType::CriticalDamage:
    case StateType::MoveSpeedPercent:
    case StateType::DamageReducePercent:
    case StateType::DamageIncrease:
    case StateType::SkillArea:
    case StateType::BuffDuring:
    case StateType::ReleaseBuffDuring:
    case StateType::DeBuffDecreaseDuring:
    case StateType::ReleaseDeBuffDuring:
    case StateType::Resistance:
      return true;
    // A new attribute counts as a plain number until it is listed above.
    default:
      return false;
  }
}

std::string ItemTexts::FormatStateLine(StateType type, int value) const {
  // Negative values bring their own sign, and 0 gets none.
  return Format("{0}: {1}{2}{3}", NameOf(type), value > 0 ? "+" : "", value, Unit(type));
}

std::string ItemTexts::FormatRoleStateLine(StateType type, int value) const {
  constexpr int kBaseCriticalDamage = 200;
  // An added 50 reads 250%, since the total includes the base.
  const int total = type == StateType::CriticalDamage ? value + kBaseCriticalDamage : value;
  return Format("{0}: {1}{2}", NameOf(type), total, Unit(type));
}

std::string ItemTexts::FormatStateRangeLine(StateType type, int value) const {
  return Format("{0}: {1}-?{2}", NameOf(type), value, Unit(type));
}

std::string ItemTexts::FormatUnknownStateLine(StateType type) const {
  return Format("{0}: +?{1}", NameOf(type), Unit(type));
}

// ItemExtraValue is the level shown, ItemExtraValue2 the one that GetEquipmentStates reckons with.
std::string ItemTexts::FormatForgeLevel(const EncryptionItemData& item) const {
  return ForgeMark(item.ItemExtraValue.Value(), item.ItemExtraValue2.Value(), false);
}

std::string ItemTexts::FormatForgeLevelShowBroken(const EncryptionItemData& item) const {
  return ForgeMark(item.ItemExtraValue.Value(), item.ItemExtraValue2.Value(), item.IsBroken);
}

std::string ItemTexts::FormatDataForgeLevel(const proto::ItemData& item) const {
  return ForgeMark(item.itemextravalue(), item.itemextravalue2(), false);
}

std::string ItemTexts::FormatDataForgeLevelShowBroken(const proto::ItemData& item) const {
  return ForgeMark(item.itemextravalue(), item.itemextravalue2(), item.isbroken());
}

}  // namespace game
