#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "base/values.h"
#include "combat/fwd.h"
#include "core/data/charge_records.h"
#include "core/data/state_values.h"
#include "core/enums.h"
#include "engine/data/members.h"

namespace game {

enum class ActionState : std::int32_t { Idle, Attacking, UsingSkill, Dead, Destroy };

ENUMERATION(CombatTag, None, PlayerHero, Mob, EnemyHero, PlayerBattlePet, EnemyHeroBattlePet)

struct CombatTagMask {
  static constexpr std::uint32_t Player = 1;
  static constexpr std::uint32_t Mob = 2;
  static constexpr std::uint32_t EnemyHero = 4;
  static constexpr std::uint32_t PlayerBattlePet = 8;
  static constexpr std::uint32_t EnemyHeroBattlePet = 16;
};

enum class BuffChangeKind : std::int32_t { Added, Removed, Updated, Clear };
ENUMERATION(DamageType, Normal, Critical, Blocked, Miss, deadly)
ENUMERATION(DamageTriggerType, NoTrigger, NormalAttack, SkillAttack, Miss)
enum class DamageColor : std::int32_t {
  White,
  Yellow,
  Gray,
  LTGray,
  Green,
  Blue,
  LTBlue,
  RedSmall,
  RedBig,
  Red,
  Orange,
};
// The moments that the clips of a figure tell: the hit, its sound, and the end.
enum class AnimationEventType : std::int32_t { Effect, EffectAudio, AnimationOver };

// One number for each attribute, by StateType.
using StateArray = std::array<IntValue, kStateTypeCount>;
constexpr std::size_t StateIndex(StateType type) {
  return static_cast<std::size_t>(type);
}

// What a unit is set up with.
struct CombatUnitSetup {
  CombatTag combatTag = CombatTag::None;
  IntValue level;
  IntValue unlockLevel;
  IntValue stateSkinIndex;  // the job skin whose attributes count
  StateValues states;
  IntValue skinNumber;
};

struct UnitVitals {
  IntValue hp;
  IntValue mp;
  IntValue cp;
  FloatValue attackCounter;  // above 1 the next normal attack is ready
};

// Buffs and cool-downs lose so many seconds at a time.
constexpr float kCountDownStep = 0.25f;

// A live buff.
struct CombatBuffData {
  UnitRef buffCreator;
  const BuffTemplate* buffTemplate = nullptr;
  IntValue buffLevel;
  IntValue stack;
  FloatValue buffLeftDuring;  // seconds
  LongValue buffOverTime;     // of buffs that the server gives: when they end, in Unix seconds
};

// One hit on one unit, decided but not yet taken.
struct HitData {
  int skillIndex = 0;  // 0: no skill
  DamageType damageType = DamageType::Normal;
  int damage = 0;
  // NoTrigger for what comes from no attack, such as thorns: it sets off nothing further.
  DamageTriggerType damageTriggerType = DamageTriggerType::NoTrigger;
};

// One restore of one unit.
struct RestoreData {
  int skillIndex = 0;
  SkillHealType skillHealType = SkillHealType::HP;
  int value = 0;  // an amount, or percent
};

struct WeaponAttackData {
  DamageElementType weaponMainElement = DamageElementType::Melee;
  IntValue attackSpeed;  // above 0: the unit holds a weapon
  IntValue attackDistance;
  std::array<IntValue, 2> weaponAttacks;       // lowest and highest
  std::array<IntValue, 3> weaponDamageScales;  // percent, by element
  WeaponType weaponType = kUnarmed;
  SubHandsType subHandsType = SubHandsType::UnKnow;
};

// A live charge trigger of a skill or a piece of equipment.
struct ChargeEffectState {
  IntValue level;
  IntValue currentValue;
  const ChargeDetail* chargeDetail = nullptr;
};

// A live charge trigger of a buff, which it knows weakly: the buff's end ends it.
struct BuffChargeState {
  std::weak_ptr<CombatBuffData> combatBuffData;
  const ChargeDetail* chargeDetail = nullptr;
  FloatValue currentValue;
};

}  // namespace game
