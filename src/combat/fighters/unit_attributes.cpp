/*
 * Sums up what a unit's attributes consist of and derives the fighting values from the total.
 * RecalculateAttributes starts afresh each time: first come the plain additions from artifacts,
 * set-up, job, skills, buffs, equipment and server buffs, then vitals, attacks and speed that
 * build on them, and last the transfers. The order matters, since a bonus added after a derived
 * value would not count in it. The result replaces the unit's states in one go, and the actor's
 * animation gets the new attack speed.
 */
#include "combat/battle_modes.h"
#include "combat/effects/animation.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/server_buffs.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/fighters/unit_equipment.h"
#include "combat/fighters/unit_skills.h"
#include "core/data/job_template.h"
#include "engine/text/numbers.h"

// How a unit's attributes come together.
namespace game {

namespace {

using enum StateType;

constexpr int kReach = 100;        // of a unit without a weapon, in hundredths
constexpr int kUnarmedSpeed = 75;  // attacks in 100 seconds

// The attributes while they are summed up.
struct Sum {
  StateArray states{};

  IntValue operator[](StateType type) const { return states[StateIndex(type)]; }
  void Set(StateType type, IntValue value) { states[StateIndex(type)] = value; }
  void Add(StateType type, IntValue value) { Set(type, (*this)[type] + value); }
  void Add(const StateArray& bonuses) {
    for (std::size_t i = 0; i < states.size(); ++i) states[i] = states[i] + bonuses[i];
  }
};

// The job's own values come first, then those of the chosen skin if the job has it. Each skin
// counted in skinNumber is worth 3 hit points: 4 of them add 12.
void AddJob(const JobTemplate& job, const CombatUnitSetup& setup, Sum& sum) {
  for (const auto& [type, value] : job.states) sum.Add(type, value);
  if (const JobSkinInfo* const skin = job.FindSkin(setup.stateSkinIndex.Value())) {
    for (const auto& [type, value] : skin->combatState) sum.Add(type, value);
  }
  sum.Add(MaxHp, setup.skinNumber * 3);
}

// At level 10 with Constitution 21 this adds 10 * (21 + 4) = 250 MaxHp and 21 / 3 + 2 = 9
// HpRecover. With Mana 20 it adds (20 * 2 + 2) * 10 = 420 MaxMp and 25 MpRecover.
void AddVitals(IntValue level, Sum& sum) {
  sum.Add(MaxHp, level * (sum[Constitution] + 4));
  sum.Add(HpRecover, sum[Constitution] / 3 + 2);
  sum.Add(MaxMp, (sum[Mana] * 2 + 2) * level);
  sum.Add(MpRecover, sum[Mana] + 5);
}

// Two thirds of the attribute that an attack rests on.
IntValue AttackFrom(IntValue attribute) {
  // Multiplies first, because 2 / 3 in whole numbers would be 0. An attribute of 30 gives 20.
  return attribute * 2 / 3;
}

void AddAttacks(const std::optional<WeaponAttackData>& weapon, Sum& sum) {
  struct Attack {
    StateType attribute, lowest, highest, power, bonus;
  };
  constexpr Attack kAttacks[] = {
      {Strength, MeleeMinAttack, MeleeMaxAttack, MeleePower, MeleeAttack},
      {Dexterity, RangeMinAttack, RangeMaxAttack, RangePower, RangeAttack},
      {Intelligence, MagicMinAttack, MagicMaxAttack, MagicPower, MagicAttack},
  };

  // A weapon without attack speed counts as none: its attacks, scales and distance are all
  // ignored.
  const bool armed = weapon && weapon->attackSpeed > 0;
  for (std::size_t element = 0; element < std::size(kAttacks); ++element) {
    const Attack& attack = kAttacks[element];
    const IntValue own = AttackFrom(sum[attack.attribute]);
    // In percent. Own 20, weapon 40, weapon scale 120 and power 30 give (20 + 40) * 150 / 100 =
    // 90. Unarmed, the scale of 100 leaves the own part as it is, and power has no effect.
    const IntValue scale = armed ? weapon->weaponDamageScales[element] + sum[attack.power] : 100;
    const auto of = [&](std::size_t end) {
      return (own + (armed ? weapon->weaponAttacks[end] : 0)) * scale / 100;
    };
    // The flat bonuses are added after scaling, so power does not raise them.
    sum.Add(attack.lowest, of(0) + sum[MinAttack] + sum[attack.bonus]);
    sum.Add(attack.highest, of(1) + sum[MaxAttack] + sum[attack.bonus]);
  }
  sum.Add(AttackSpeed, armed ? weapon->attackSpeed : kUnarmedSpeed);
  // Comes on top of the reach that every unit starts with.
  if (armed) sum.Add(AttackDistance, weapon->attackDistance);

  // Strength 36 gives 3 DamageReduce; Dexterity 36 gives 3 + 5 = 8 Critical and 3 Dodge.
  sum.Add(DamageReduce, sum[Strength] / 12);
  sum.Add(Critical, sum[Dexterity] / 12 + 5);
  sum.Add(Dodge, sum[Dexterity] / 12);
}

// Stands in for AddAttacks where a hero has no equipment component. It fills melee alone; ranged
// and magic attacks get nothing derived here.
void AddBareHands(Sum& sum) {
  const IntValue own = AttackFrom(sum[Strength]) + sum[MeleeAttack];
  sum.Add(AttackSpeed, kUnarmedSpeed);
  sum.Add(MeleeMinAttack, own + sum[MinAttack]);
  sum.Add(MeleeMaxAttack, own + sum[MaxAttack]);
}

// All of them measure what was there before the first.
void Transfer(const std::vector<StateTransValue>& transfers, Sum& sum) {
  // With Strength 100 and Dexterity 40, moving half of each to the other takes 50 and 20, so both
  // end at 70 whatever the order. Without the copy the second transfer would also take half of
  // what the first had just brought.
  const Sum before = sum;
  for (const auto& [origin, percent, target] : transfers) {
    const IntValue moved = before[origin] * percent / 100;
    sum.Add(target, moved);
    sum.Set(origin, sum[origin] - moved);
  }
}

}  // namespace

void CombatUnit::RecalculateAttributes() {
  Sum sum{artifactStates_};
  // Replaces the value instead of adding to it, so it must stand before the other sources, whose
  // distances then add to it.
  sum.Set(AttackDistance, kReach);
  for (const auto& [type, value] : setup.states) sum.Add(type, value);
  if (jobTemplate) AddJob(*jobTemplate, setup, sum);
  sum.Add(MaxCp, setup.level / 10);

  sum.Add(skillComponent->states());
  sum.Add(buffComponent->states());
  if (equipmentComponent) sum.Add(equipmentComponent->states());
  const bool hero = setup.combatTag == CombatTag::PlayerHero;
  // Server buffs count for the player's heroes alone, and not while a map battle is on.
  if (hero && !BattleModes::GetInstance().IsBusyWith(BattleMode::kMapBattle)) {
    sum.Add(BuffManager::GetInstance().states());
  }

  // Needs the final Constitution and Mana, so it follows every source above.
  AddVitals(setup.level, sum);
  if (equipmentComponent) {
    AddAttacks(equipmentComponent->weaponData(), sum);
  } else if (hero || setup.combatTag == CombatTag::EnemyHero) {
    AddBareHands(sum);
  }
  // A speed of 200 with 25 percent extra gives 200 * 125 / 100 = 250.
  const IntValue speed = sum[MoveSpeed] * (sum[MoveSpeedPercent] + 100);
  sum.Set(MoveSpeed, engine::ToInt(engine::RoundEven(static_cast<float>(speed.Value()) / 100.0f)));
  // Comes last, so Strength moved away here still counts in the attacks derived from it above.
  Transfer(skillComponent->stateTransValues(), sum);
  states = sum.states;
  CombatTargetManager::OnUnitChanged();

  if (const CombatModule* actor = combatModule.get(); actor && actor->GetAnimationModule()) {
    // The attribute counts attacks in 100 seconds, the animator wants them per second: 75 becomes
    // 0.75.
    const float attacks = static_cast<float>(GetState(AttackSpeed)) / 100.0f;
    actor->GetAnimationModule()->SetFloat("AttackSpeed", attacks);
  }
}

}  // namespace game
