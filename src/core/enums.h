/*
 * Defines the enumerations of the game's data together with lists that pair each member's name
 * with its value. Calling Members with a value of the type returns its list at compile time:
 * kStateTypeCount takes its size from there, and LocalizedEnumNames walks the lists to build its
 * name tables. Those tables are filled by position but read by value, so their enumerations have
 * to count from 0 without gaps. EquipmentSlotType is written out by hand because one of its
 * numbers jumps, and kUnarmed is a value that its list does not contain.
 */
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#include "engine/data/members.h"

// Every enumeration that the game's data uses. Data files name the members as they stand here. New
// members go to the end of their list: saved worlds and messages hold their numbers.

namespace game {

// LocalizedEnumNames::GetEnumName has a case for each of these. A language added here needs one
// there too, or players see it as "--".
ENUMERATION(LanguageType, CN, EN, JP, KR, CN_F, RU, ES, IT)

// The attributes of a unit.
ENUMERATION(StateType, MaxHp, MaxMp, MaxCp, HpRecover, MpRecover, CpRecover, Strength, Dexterity,
            Intelligence, Mana, Constitution, MinAttack, MaxAttack, Defence, HitRate, Dodge,
            Accuracy, Agile, Block, BlockStrength, Critical, CriticalDamage, MoveSpeed,
            MoveSpeedPercent, DamageReduce, DamageReducePercent, Damage, DamageIncrease,
            AttackDistance, SkillArea, SkillAreaTargetNumber, BuffDuring, ReleaseBuffDuring,
            DeBuffDecreaseDuring, ReleaseDeBuffDuring, Resistance, Threat, AttackSpeed, Penetrate,
            MeleeMinAttack, MeleeMaxAttack, RangeMinAttack, RangeMaxAttack, MagicMinAttack,
            MagicMaxAttack, ExpAddition, SoulStoneAddition, Hide, MeleePower, RangePower,
            MagicPower, MeleeAttack, RangeAttack, MagicAttack, Thorns)
constexpr std::size_t kStateTypeCount = Members(StateType()).size();

// LocalizedEnumNames keeps one name per member and finds it by number, so a member with a number
// of its own choosing would break that lookup.
ENUMERATION(ItemType, Equipment, Item, Supplies, Special)

ENUMERATION(ItemSortType, None, NormalMaterial, Forge, Rarity, Special, Food)

ENUMERATION(ItemRarity, Normal, Rare, SuperRare, Legend, Epic, Ancient, Special, Gem)

enum class EquipmentSlotType : std::int32_t {
  // This is 0, so a value-initialised slot means the main hand and not an unknown place. Code that
  // has no slot to give must set UnKnow itself.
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
  // The last of the places that count up from 0, which makes it 10. A new place belongs right
  // after it: it becomes 11 and leaves every other number as it was.
  Pet,
  // Stands far outside the run of places. A member written after it without a number would become
  // 1000. Anything indexed by slot has to check for this value first, since 999 is no position in
  // a list of places.
  UnKnow = 999,
};
// The parameter has no name because only its type matters: it selects the overload, so that
// templates can write Members(E()) for whichever enumeration they are given.
constexpr auto Members(EquipmentSlotType) {
  // The length is deduced, so no count has to follow when a slot is added. A slot that is added to
  // the enumeration but not here still compiles, yet code that walks this list will not meet it.
  // The list has 12 entries while the highest value is 999, so its size is no upper bound for the
  // values.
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

// Here UnKnow is an ordinary first member, unlike the one of EquipmentSlotType with its 999, so
// the two must not be compared by number.
ENUMERATION(ArmorType, UnKnow, Plate, Leather, Cloth)

ENUMERATION(WeaponType, Sword, Bow, Wand, Dragger, Hammer, Axe)
// The weapon kind of a unit with empty hands: no member.
constexpr WeaponType kUnarmed = WeaponType(999);

// UnKnow is a listed member, so LocalizedEnumNames holds an entry for it as well. That differs
// from kUnarmed above, which is in no list: asking for its name there goes past the end of the
// table, and the checked access throws.
ENUMERATION(SubHandsType, UnKnow, Shield, Arrow, MagicBook, Drt)

ENUMERATION(DamageElementType, Melee, Range, Magic)

ENUMERATION(BuffType, Buff, DeBuff)

ENUMERATION(StatusCondition, None, MoveLimit, AttackLimit, SkillLimit, PotionLimit, Burn, Wet,
            Freezing, Shackles, Electric, Morass, Poison, Scared, Blind, Bleeding, ArmorBreaking,
            LostResistance, Immortal, LifeSaving)

ENUMERATION(RaceType, Humans, Undead, Orcs, Dwarfs, Demons, Elves, Vikings, Bandits)

ENUMERATION(MapPvpType, Normal, Share, Guild)

ENUMERATION(MapType, OriginLand, DragonIsland)

ENUMERATION(MapAreaType, None, Grassland, MonsterForest, Desert, MagicForest, FrozenLand,
            SouthDragonIsland)

ENUMERATION(MobMoveType, Crawl, Float, MJump, Jump, DiggMove, PhantomMove)

ENUMERATION(SkillUseType, Release, Charge, Passive)

// What a skill costs. SkillCostType, SkillHealType and VitalType have the same numbers.
ENUMERATION(SkillCostType, HP, MP, CP, HPMaxPercent, MPMaxPercent, CPMaxPercent, HPCurrentPercent,
            MPCurrentPercent, CPCurrentPercent, Shield)

ENUMERATION(SkillHealType, HP, MP, BP, HPMaxPercent, MPMaxPercent, BPMaxPercent, HPCurrentPercent,
            MPCurrentPercent, BPCurrentPercent, Shield)

ENUMERATION(VitalType, HP, MP, CP, HPMaxPercent, MPMaxPercent, CPMaxPercent, HPCurrentPercent,
            MPCurrentPercent, CPCurrentPercent, Shield)

// When a skill is held back: while its target has more than so many percent.
ENUMERATION(SkillUseLimit, Free, NoUseWhenMaxHp, NoUseWhenMaxMp, NoUseWhen50Hp, NoUseWhen50Mp,
            NoUseWhen25Hp, NoUseWhen25Mp, NoUseWhen10Hp, NoUseWhen10Mp, NoUseWhen75Hp,
            NoUseWhen75Mp)

ENUMERATION(PickTargetType, Own, Friendly, Enemy)

ENUMERATION(PrecedenceType, Free, LowHp, LowMp, LowHpPercent, LowMpPercent, HiHp, HiMp, HiHpPercent,
            HiMpPercent, HiAttack, LowAttack, HiMeleeAttack, LowMeleeAttack, HiRangeAttack,
            LowRangeAttack, HiMagicAttack, LowMagicAttack, HiDefence, LowDefence, HiCritical,
            LowCritical, HiCriticalDamage, LowCriticalDamage, LowCp, LowCpPercent, HiCp,
            HiCpPercent, HiMaxCp)

ENUMERATION(SkillDistanceValueType, AttackDistance, SKillDistance, AttackSKillMaxDistance,
            AttackSKillMinDistance)

ENUMERATION(TargetInfluenceType, Own, Friendly, Enemy, FriendlyNoSelf)

ENUMERATION(SkillMoveDestinationType, None, Target, TargetFront, TargetBack, TargetFrontNoLimit,
            TargetBackNoLimit)

ENUMERATION(TargetMoveDestinationType, None, SkillUserDistance, SkillReleasePosition,
            SkillReleaseAttackDistance)

// The events of a fight that feed and fire charge triggers.
ENUMERATION(ChargeType, NormalAttackHitCount, UnderNormalAttackHitCount, SkillHitCount,
            UnderSkillHitCount, AttackHitCount, UnderAttackHitCount, DamageMake, DamageTake, Time,
            Move, Kill, OnKilled, Block, HitBlock, Doge, HitDoge, Critical, UnderCritical,
            NormalAttackTime, UseSkillTime, AttackTime, NormalAttackOverTime, UseSkillOverTime,
            AttackOverTime, TranslocationSkill, Resurrection)

ENUMERATION(EffectTargetType, Own, Target, TriggerCombat, Creator, None)

ENUMERATION(SpecialCheckTargetType, Own, Target)

ENUMERATION(AoeMoveType, NoMove, Target, ReverseTarget, MoveDirection)

ENUMERATION(SkillSpecialEffectType, None, ExitWorldBossBattle, ExitAdventureBossBattle)

ENUMERATION(GuildBossType, Single, HunterBoss)

ENUMERATION(DifficultyLevel, Easy, Normal, Hard, ExtremelyHard, Master)

ENUMERATION(AdventureNodeType, Material, Equipment, Exp, SoulStone)

ENUMERATION(ActiveTriggerType, GlobalAdventureMobDrop)

ENUMERATION(SpecialEffectType, None, ExpandTradeSlot1, ExpandTradeSlot2, StrDown, DexDown, IntDown,
            ManaDown, ConsDown, Recall, UnlockThiefJob, RoleSlotAdd1, VipCard, AutoEatCard7Days,
            VipCard2, StateRestore, AllDungeonReset, ChallengeLife100)

}  // namespace game
