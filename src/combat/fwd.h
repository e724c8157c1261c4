#pragma once

#include <memory>

// Everything of the fight that others name in their headers.

namespace game {

class AiModule;
class AnimationEvent;
class AnimationModule;
class AOEManager;
class CombatModule;
class CombatSpawner;
class CombatTargetManager;
class CombatUnit;
class DamageApplyManager;
class EffectManager;
class GroundOrder;
class AnimationEffect;
class MoveLineModule;
class MovementModule;
class PetModule;
class SkillExecutionManager;
class UnitBuffComponent;
class UnitEquipmentComponent;
class UnitSkillComponent;

struct BuffChargeState;
struct ChargeEffectState;
struct CombatBuffData;
struct CombatUnitSetup;
struct HitData;
struct RestoreData;
struct UnitVitals;
struct WeaponAttackData;

// A unit is still read after its death, when its actor already serves another one. So its actor
// shares it with the buffs it gave, its areas and the hits under way; all others only know it.
using UnitRef = std::shared_ptr<CombatUnit>;

}  // namespace game
