/*
 * Gives the enumerations 32-bit numbers and, through a Members overload for each, the names that
 * data files use. The parameter of Members is unnamed: its type alone picks the overload. Lists
 * built with FromZero pass names without numbers, so a name belongs to a member only by its
 * position, and a member added, moved or dropped has to change in both places. One inserted in the
 * middle also renumbers those that follow, which matters wherever a number is kept or sent.
 */
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#include "engine/data/members.h"

// Every enumeration that the game's data uses. Data files name the members as they stand here.

namespace game {

// CN is 0, so a value-initialised LanguageType is CN; no member stands for an unset language.
enum class LanguageType : std::int32_t {
  CN,
  EN,
  JP,
  KR,
  CN_F,
  RU,
  ES,
  IT,
};
constexpr auto Members(LanguageType) {
  return engine::FromZero<LanguageType>("CN", "EN", "JP", "KR", "CN_F", "RU", "ES", "IT");
}

// The attributes of a unit.
enum class StateType : std::int32_t {
  // The order holds a pattern for melee, range and magic: their min and max attacks alternate from
  // 39 on, the powers stand at 48 to 50 and the attacks at 51 to 53. For Magic, which is 2 in
  // DamageElementType, that makes 39 + 2 * 2 = 43 for MagicMinAttack and 48 + 2 = 50 for
  // MagicPower.
  MaxHp,
  MaxMp,
  MaxCp,
  HpRecover,
  MpRecover,
  CpRecover,
  Strength,
  Dexterity,
  Intelligence,
  Mana,
  Constitution,
  MinAttack,
  MaxAttack,
  Defence,
  HitRate,
  Dodge,
  Accuracy,
  Agile,
  Block,
  BlockStrength,
  Critical,
  CriticalDamage,
  MoveSpeed,
  MoveSpeedPercent,
  DamageReduce,
  DamageReducePercent,
  Damage,
  DamageIncrease,
  AttackDistance,
  SkillArea,
  SkillAreaTargetNumber,
  BuffDuring,
  ReleaseBuffDuring,
  DeBuffDecreaseDuring,
  ReleaseDeBuffDuring,
  Resistance,
  Threat,
  AttackSpeed,
  Penetrate,
  MeleeMinAttack,
  MeleeMaxAttack,
  RangeMinAttack,
  RangeMaxAttack,
  MagicMinAttack,
  MagicMaxAttack,
  ExpAddition,
  SoulStoneAddition,
  Hide,
  MeleePower,
  RangePower,
  MagicPower,
  MeleeAttack,
  RangeAttack,
  MagicAttack,
  Thorns,
};
constexpr auto Members(StateType) {
  return engine::FromZero<StateType>(
      "MaxHp", "MaxMp", "MaxCp", "HpRecover", "MpRecover", "CpRecover", "Strength", "Dexterity",
      "Intelligence", "Mana", "Constitution", "MinAttack", "MaxAttack", "Defence", "HitRate",
      "Dodge", "Accuracy", "Agile", "Block", "BlockStrength", "Critical", "CriticalDamage",
      "MoveSpeed", "MoveSpeedPercent", "DamageReduce", "DamageReducePercent", "Damage",
      "DamageIncrease", "AttackDistance", "SkillArea", "SkillAreaTargetNumber", "BuffDuring",
      "ReleaseBuffDuring", "DeBuffDecreaseDuring", "ReleaseDeBuffDuring", "Resistance", "Threat",
      "AttackSpeed", "Penetrate", "MeleeMinAttack", "MeleeMaxAttack", "RangeMinAttack",
      "RangeMaxAttack", "MagicMinAttack", "MagicMaxAttack", "ExpAddition", "SoulStoneAddition",
      "Hide", "MeleePower", "RangePower", "MagicPower", "MeleeAttack", "RangeAttack", "MagicAttack",
      "Thorns");
}
// Counted from the names at compile time, so it grows with the list: 55 now, with Thorns as 54. An
// array of this size therefore has a place for each member.
constexpr std::size_t kStateTypeCount = Members(StateType()).size();

// Equipment has numbers of its own, while the other three share one list of templates, so
// ScriptObjectManager asks only whether the type is Equipment. A number without a member, say 7,
// is thus looked up among the items as well.
enum class ItemType : std::int32_t {
  Equipment,
  Item,
  Supplies,
  Special,
};
constexpr auto Members(ItemType) {
  return engine::FromZero<ItemType>("Equipment", "Item", "Supplies", "Special");
}

enum class ItemSortType : std::int32_t {
  None,
  NormalMaterial,
  Forge,
  Rarity,
  Special,
  Food,
};
constexpr auto Members(ItemSortType) {
  return engine::FromZero<ItemSortType>("None", "NormalMaterial", "Forge", "Rarity", "Special",
                                        "Food");
}

// The numbers run from Normal, 0, to Ancient, 5, but Special, 6, and Gem, 7, come after them, so a
// test such as "at least Legend" takes those two in as well.
enum class ItemRarity : std::int32_t {
  Normal,
  Rare,
  SuperRare,
  Legend,
  Epic,
  Ancient,
  Special,
  Gem,
};
constexpr auto Members(ItemRarity) {
  return engine::FromZero<ItemRarity>("Normal", "Rare", "SuperRare", "Legend", "Epic", "Ancient",
                                      "Special", "Gem");
}

enum class EquipmentSlotType : std::int32_t {
  MainHands,
  SubHands,
  Hat,
  Armor,
  Boots,
  Necklace,
  Ring,
  Cloak,
  Belt,
  Gloves,
  Pet,
  // 999 and not 11, the next number after Pet: the slots from 0 to 10 can serve as places in an
  // array, this one can't.
  UnKnow = 999,
};
constexpr auto Members(EquipmentSlotType) {
  // Written out as pairs because FromZero takes names only and counts on from 0, which cannot
  // express the jump from 10 to 999.
  return std::to_array<engine::Member<EquipmentSlotType>>({
      {"MainHands", EquipmentSlotType::MainHands},
      {"SubHands", EquipmentSlotType::SubHands},
      {"Hat", EquipmentSlotType::Hat},
      {"Armor", EquipmentSlotType::Armor},
      {"Boots", EquipmentSlotType::Boots},
      {"Necklace", EquipmentSlotType::Necklace},
      {"Ring", EquipmentSlotType::Ring},
      {"Cloak", EquipmentSlotType::Cloak},
      {"Belt", EquipmentSlotType::Belt},
      {"Gloves", EquipmentSlotType::Gloves},
      {"Pet", EquipmentSlotType::Pet},
      {"UnKnow", EquipmentSlotType::UnKnow},
  });
}

// UnKnow is 0 here and in SubHandsType but 999 in EquipmentSlotType, so a zeroed slot is MainHands
// and not an unknown one.
enum class ArmorType : std::int32_t {
  UnKnow,
  Plate,
  Leather,
  Cloth,
};
constexpr auto Members(ArmorType) {
  return engine::FromZero<ArmorType>("UnKnow", "Plate", "Leather", "Cloth");
}

// Zero is Sword, so a zeroed value is a sword and not empty hands; those are kUnarmed, 999. The
// cast to it is valid because the underlying type is fixed. Members doesn't list it, so it has no
// name for data files, and a switch over the members needs a default or a case for it.
enum class WeaponType : std::int32_t {
  Sword,
  Bow,
  Wand,
  Dragger,
  Hammer,
  Axe,
};
constexpr auto Members(WeaponType) {
  return engine::FromZero<WeaponType>("Sword", "Bow", "Wand", "Dragger", "Hammer", "Axe");
}
// The weapon kind of a unit with empty hands: no member.
constexpr WeaponType kUnarmed = WeaponType(999);

enum class SubHandsType : std::int32_t {
  UnKnow,
  Shield,
  Arrow,
  MagicBook,
  Drt,
};
constexpr auto Members(SubHandsType) {
  return engine::FromZero<SubHandsType>("UnKnow", "Shield", "Arrow", "MagicBook", "Drt");
}

// Melee, Range, Magic is also the order of the matching attributes in StateType; arithmetic from
// one to the other holds only while both keep it.
enum class DamageElementType : std::int32_t {
  Melee,
  Range,
  Magic,
};
constexpr auto Members(DamageElementType) {
  return engine::FromZero<DamageElementType>("Melee", "Range", "Magic");
}

enum class BuffType : std::int32_t {
  Buff,
  DeBuff,
};
constexpr auto Members(BuffType) {
  return engine::FromZero<BuffType>("Buff", "DeBuff");
}

// The numbers count up by one and are not bits to be combined: MoveLimit, 1, or-ed with
// AttackLimit, 2, would give 3, which is SkillLimit. A set of conditions needs a shift by the
// number; the highest is 18, so 32 bits are enough.
enum class StatusCondition : std::int32_t {
  None,
  MoveLimit,
  AttackLimit,
  SkillLimit,
  PotionLimit,
  Burn,
  Wet,
  Freezing,
  Shackles,
  Electric,
  Morass,
  Poison,
  Scared,
  Blind,
  Bleeding,
  ArmorBreaking,
  LostResistance,
  Immortal,
  LifeSaving,
};
constexpr auto Members(StatusCondition) {
  return engine::FromZero<StatusCondition>(
      "None", "MoveLimit", "AttackLimit", "SkillLimit", "PotionLimit", "Burn", "Wet", "Freezing",
      "Shackles", "Electric", "Morass", "Poison", "Scared", "Blind", "Bleeding", "ArmorBreaking",
      "LostResistance", "Immortal", "LifeSaving");
}

enum class RaceType : std::int32_t {
  Humans,
  Undead,
  Orcs,
  Dwarfs,
  Demons,
  Elves,
  Vikings,
  Bandits,
};
constexpr auto Members(RaceType) {
  return engine::FromZero<RaceType>("Humans", "Undead", "Orcs", "Dwarfs", "Demons", "Elves",
                                    "Vikings", "Bandits");
}

enum class MapPvpType : std::int32_t {
  Normal,
  Share,
  Guild,
};
constexpr auto Members(MapPvpType) {
  return engine::FromZero<MapPvpType>("Normal", "Share", "Guild");
}

// Has no member for no map, unlike MapAreaType, where 0 is None; here 0 is OriginLand.
enum class MapType : std::int32_t {
  OriginLand,
  DragonIsland,
};
constexpr auto Members(MapType) {
  return engine::FromZero<MapType>("OriginLand", "DragonIsland");
}

enum class MapAreaType : std::int32_t {
  None,
  Grassland,
  MonsterForest,
  Desert,
  MagicForest,
  FrozenLand,
  SouthDragonIsland,
};
constexpr auto Members(MapAreaType) {
  return engine::FromZero<MapAreaType>("None", "Grassland", "MonsterForest", "Desert",
                                       "MagicForest", "FrozenLand", "SouthDragonIsland");
}

enum class MobMoveType : std::int32_t {
  Crawl,
  Float,
  MJump,
  Jump,
  DiggMove,
  PhantomMove,
};
constexpr auto Members(MobMoveType) {
  return engine::FromZero<MobMoveType>("Crawl", "Float", "MJump", "Jump", "DiggMove",
                                       "PhantomMove");
}

enum class SkillUseType : std::int32_t {
  Release,
  Charge,
  Passive,
};
constexpr auto Members(SkillUseType) {
  return engine::FromZero<SkillUseType>("Release", "Charge", "Passive");
}

// What a skill costs. SkillCostType, SkillHealType and VitalType have the same numbers.
enum class SkillCostType : std::int32_t {
  // Up to 8 the number divided by 3 gives the way of counting (plain, percent of the maximum,
  // percent of the current value) and the remainder gives the pool. MPCurrentPercent is 7: 7 / 3 =
  // 2 and 7 % 3 = 1, the current percent of MP. Shield, 9, falls outside the pattern, since its
  // remainder of 0 would make it HP, so it has to be handled first.
  HP,
  MP,
  CP,
  HPMaxPercent,
  MPMaxPercent,
  CPMaxPercent,
  HPCurrentPercent,
  MPCurrentPercent,
  CPCurrentPercent,
  Shield,
};
constexpr auto Members(SkillCostType) {
  return engine::FromZero<SkillCostType>("HP", "MP", "CP", "HPMaxPercent", "MPMaxPercent",
                                         "CPMaxPercent", "HPCurrentPercent", "MPCurrentPercent",
                                         "CPCurrentPercent", "Shield");
}

// Has BP at 2, 5 and 8, where SkillCostType and VitalType have CP. The numbers agree but the names
// don't: a file has to write "BP" for a heal and "CP" for a cost.
enum class SkillHealType : std::int32_t {
  HP,
  MP,
  BP,
  HPMaxPercent,
  MPMaxPercent,
  BPMaxPercent,
  HPCurrentPercent,
  MPCurrentPercent,
  BPCurrentPercent,
  Shield,
};
constexpr auto Members(SkillHealType) {
  return engine::FromZero<SkillHealType>("HP", "MP", "BP", "HPMaxPercent", "MPMaxPercent",
                                         "BPMaxPercent", "HPCurrentPercent", "MPCurrentPercent",
                                         "BPCurrentPercent", "Shield");
}

// A cast from SkillCostType or SkillHealType keeps its meaning only while the three lists match
// place by place, so a member added to one belongs at the same place in the others.
enum class VitalType : std::int32_t {
  HP,
  MP,
  CP,
  HPMaxPercent,
  MPMaxPercent,
  CPMaxPercent,
  HPCurrentPercent,
  MPCurrentPercent,
  CPCurrentPercent,
  Shield,
};
constexpr auto Members(VitalType) {
  return engine::FromZero<VitalType>("HP", "MP", "CP", "HPMaxPercent", "MPMaxPercent",
                                     "CPMaxPercent", "HPCurrentPercent", "MPCurrentPercent",
                                     "CPCurrentPercent", "Shield");
}

// When a skill is held back: while its target has more than so many percent.
enum class SkillUseLimit : std::int32_t {
  // The percentages are not in order: 50 is followed by 25, 10 and then 75, so comparing numbers
  // says nothing about which limit is stricter. Odd numbers concern Hp and even ones from 2 on Mp;
  // NoUseWhen25Mp is 6 and NoUseWhen75Hp is 9.
  Free,
  NoUseWhenMaxHp,
  NoUseWhenMaxMp,
  NoUseWhen50Hp,
  NoUseWhen50Mp,
  NoUseWhen25Hp,
  NoUseWhen25Mp,
  NoUseWhen10Hp,
  NoUseWhen10Mp,
  NoUseWhen75Hp,
  NoUseWhen75Mp,
};
constexpr auto Members(SkillUseLimit) {
  return engine::FromZero<SkillUseLimit>(
      "Free", "NoUseWhenMaxHp", "NoUseWhenMaxMp", "NoUseWhen50Hp", "NoUseWhen50Mp", "NoUseWhen25Hp",
      "NoUseWhen25Mp", "NoUseWhen10Hp", "NoUseWhen10Mp", "NoUseWhen75Hp", "NoUseWhen75Mp");
}

// Shares the numbers 0 to 2 with TargetInfluenceType, which has FriendlyNoSelf, 3, besides; a cast
// the other way can therefore give a number that has no member here.
enum class PickTargetType : std::int32_t {
  Own,
  Friendly,
  Enemy,
};
constexpr auto Members(PickTargetType) {
  return engine::FromZero<PickTargetType>("Own", "Friendly", "Enemy");
}

enum class PrecedenceType : std::int32_t {
  // Low and Hi don't alternate in one way throughout. The Hp and Mp members give the four Low ones
  // first, 1 to 4, then the Hi ones; from HiAttack, 9, to LowCriticalDamage, 22, each Hi is
  // followed by its Low. The Cp members come last, and HiMaxCp has no Low partner, so a direction
  // can't be told from odd or even.
  Free,
  LowHp,
  LowMp,
  LowHpPercent,
  LowMpPercent,
  HiHp,
  HiMp,
  HiHpPercent,
  HiMpPercent,
  HiAttack,
  LowAttack,
  HiMeleeAttack,
  LowMeleeAttack,
  HiRangeAttack,
  LowRangeAttack,
  HiMagicAttack,
  LowMagicAttack,
  HiDefence,
  LowDefence,
  HiCritical,
  LowCritical,
  HiCriticalDamage,
  LowCriticalDamage,
  LowCp,
  LowCpPercent,
  HiCp,
  HiCpPercent,
  HiMaxCp,
};
constexpr auto Members(PrecedenceType) {
  return engine::FromZero<PrecedenceType>(
      "Free", "LowHp", "LowMp", "LowHpPercent", "LowMpPercent", "HiHp", "HiMp", "HiHpPercent",
      "HiMpPercent", "HiAttack", "LowAttack", "HiMeleeAttack", "LowMeleeAttack", "HiRangeAttack",
      "LowRangeAttack", "HiMagicAttack", "LowMagicAttack", "HiDefence", "LowDefence", "HiCritical",
      "LowCritical", "HiCriticalDamage", "LowCriticalDamage", "LowCp", "LowCpPercent", "HiCp",
      "HiCpPercent", "HiMaxCp");
}

// The capital K in "SKill" is part of the names that data files write, so correcting it in Members
// means changing the files too.
enum class SkillDistanceValueType : std::int32_t {
  AttackDistance,
  SKillDistance,
  AttackSKillMaxDistance,
  AttackSKillMinDistance,
};
constexpr auto Members(SkillDistanceValueType) {
  return engine::FromZero<SkillDistanceValueType>(
      "AttackDistance", "SKillDistance", "AttackSKillMaxDistance", "AttackSKillMinDistance");
}

enum class TargetInfluenceType : std::int32_t {
  Own,
  Friendly,
  Enemy,
  FriendlyNoSelf,
};
constexpr auto Members(TargetInfluenceType) {
  return engine::FromZero<TargetInfluenceType>("Own", "Friendly", "Enemy", "FriendlyNoSelf");
}

// Each NoLimit member is 2 above its limited partner: TargetFront is 2 and TargetFrontNoLimit 4,
// TargetBack is 3 and TargetBackNoLimit 5.
enum class SkillMoveDestinationType : std::int32_t {
  None,
  Target,
  TargetFront,
  TargetBack,
  TargetFrontNoLimit,
  TargetBackNoLimit,
};
constexpr auto Members(SkillMoveDestinationType) {
  return engine::FromZero<SkillMoveDestinationType>("None", "Target", "TargetFront", "TargetBack",
                                                    "TargetFrontNoLimit", "TargetBackNoLimit");
}

// Agrees with SkillMoveDestinationType in None alone: 1 is SkillUserDistance here and Target
// there, so numbers must not pass between the two.
enum class TargetMoveDestinationType : std::int32_t {
  None,
  SkillUserDistance,
  SkillReleasePosition,
  SkillReleaseAttackDistance,
};
constexpr auto Members(TargetMoveDestinationType) {
  return engine::FromZero<TargetMoveDestinationType>(
      "None", "SkillUserDistance", "SkillReleasePosition", "SkillReleaseAttackDistance");
}

// The events of a fight that feed and fire charge triggers.
enum class ChargeType : std::int32_t {
  // The first members come in pairs, the event as seen by the one who acts and by the one who
  // suffers it: DamageMake is 6, DamageTake 7. This ends at Time, 8, which has no partner.
  NormalAttackHitCount,
  UnderNormalAttackHitCount,
  SkillHitCount,
  UnderSkillHitCount,
  AttackHitCount,
  UnderAttackHitCount,
  DamageMake,
  DamageTake,
  Time,
  Move,
  Kill,
  OnKilled,
  Block,
  HitBlock,
  Doge,
  HitDoge,
  Critical,
  UnderCritical,
  NormalAttackTime,
  UseSkillTime,
  AttackTime,
  NormalAttackOverTime,
  UseSkillOverTime,
  AttackOverTime,
  TranslocationSkill,
  Resurrection,
};
constexpr auto Members(ChargeType) {
  return engine::FromZero<ChargeType>(
      "NormalAttackHitCount", "UnderNormalAttackHitCount", "SkillHitCount", "UnderSkillHitCount",
      "AttackHitCount", "UnderAttackHitCount", "DamageMake", "DamageTake", "Time", "Move", "Kill",
      "OnKilled", "Block", "HitBlock", "Doge", "HitDoge", "Critical", "UnderCritical",
      "NormalAttackTime", "UseSkillTime", "AttackTime", "NormalAttackOverTime", "UseSkillOverTime",
      "AttackOverTime", "TranslocationSkill", "Resurrection");
}

// None is last, 4, and not 0 as in other lists here, so a zeroed value means Own. Code that wants
// no target has to set None itself.
enum class EffectTargetType : std::int32_t {
  Own,
  Target,
  TriggerCombat,
  Creator,
  None,
};
constexpr auto Members(EffectTargetType) {
  return engine::FromZero<EffectTargetType>("Own", "Target", "TriggerCombat", "Creator", "None");
}

// Own and Target have the same numbers as in EffectTargetType, but 2 to 4 of that list have no
// member here.
enum class SpecialCheckTargetType : std::int32_t {
  Own,
  Target,
};
constexpr auto Members(SpecialCheckTargetType) {
  return engine::FromZero<SpecialCheckTargetType>("Own", "Target");
}

enum class AoeMoveType : std::int32_t {
  NoMove,
  Target,
  ReverseTarget,
  MoveDirection,
};
constexpr auto Members(AoeMoveType) {
  return engine::FromZero<AoeMoveType>("NoMove", "Target", "ReverseTarget", "MoveDirection");
}

enum class SkillSpecialEffectType : std::int32_t {
  None,
  ExitWorldBossBattle,
  ExitAdventureBossBattle,
};
constexpr auto Members(SkillSpecialEffectType) {
  return engine::FromZero<SkillSpecialEffectType>("None", "ExitWorldBossBattle",
                                                  "ExitAdventureBossBattle");
}

enum class GuildBossType : std::int32_t {
  Single,
  HunterBoss,
};
constexpr auto Members(GuildBossType) {
  return engine::FromZero<GuildBossType>("Single", "HunterBoss");
}

// In rising order from Easy, 0, to Master, 4, so levels can be compared by number; a new level in
// between would shift the ones above it.
enum class DifficultyLevel : std::int32_t {
  Easy,
  Normal,
  Hard,
  ExtremelyHard,
  Master,
};
constexpr auto Members(DifficultyLevel) {
  return engine::FromZero<DifficultyLevel>("Easy", "Normal", "Hard", "ExtremelyHard", "Master");
}

// Equipment is 1 here but 0 in ItemType, so a node type can't be cast to an item type.
enum class AdventureNodeType : std::int32_t {
  Material,
  Equipment,
  Exp,
  SoulStone,
};
constexpr auto Members(AdventureNodeType) {
  return engine::FromZero<AdventureNodeType>("Material", "Equipment", "Exp", "SoulStone");
}

// With a single member, at 0, a zeroed value already names a trigger; there is no None to tell
// that nothing was set.
enum class ActiveTriggerType : std::int32_t {
  GlobalAdventureMobDrop,
};
constexpr auto Members(ActiveTriggerType) {
  return engine::FromZero<ActiveTriggerType>("GlobalAdventureMobDrop");
}

// StrDown, 3, to ConsDown, 7, follow the order of Strength, 6, to Constitution, 10, in StateType,
// each 3 lower: IntDown is 5 and Intelligence 8. VipCard, 11, and VipCard2, 13, are not
// neighbours, since AutoEatCard7Days stands between them, so a range test for the two would catch
// it as well.
enum class SpecialEffectType : std::int32_t {
  None,
  ExpandTradeSlot1,
  ExpandTradeSlot2,
  StrDown,
  DexDown,
  IntDown,
  ManaDown,
  ConsDown,
  Recall,
  UnlockThiefJob,
  RoleSlotAdd1,
  VipCard,
  AutoEatCard7Days,
  VipCard2,
  StateRestore,
  AllDungeonReset,
  ChallengeLife100,
};
constexpr auto Members(SpecialEffectType) {
  return engine::FromZero<SpecialEffectType>(
      "None", "ExpandTradeSlot1", "ExpandTradeSlot2", "StrDown", "DexDown", "IntDown", "ManaDown",
      "ConsDown", "Recall", "UnlockThiefJob", "RoleSlotAdd1", "VipCard", "AutoEatCard7Days",
      "VipCard2", "StateRestore", "AllDungeonReset", "ChallengeLife100");
}

}  // namespace game
