#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/fwd.h"
#include "core/data/role_snapshots.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/text/vectors.h"

namespace game {

struct RoleProfileData;

// One combatant: a hero, a monster or a boss. It holds the numbers of the fight (attributes,
// vitals, buffs, skills, equipment); its actor on the map, a CombatModule, shows it and drives its
// life.
class CombatUnit : public std::enable_shared_from_this<CombatUnit> {
 public:
  using HitListener = engine::Action<CombatModule*, const UnitRef&, int, int>;

  CombatUnit();
  ~CombatUnit();

  // --- Set-up. The spawner attaches the actor afterwards and gives artifacts, equipment and skills
  // in this order, then fills the vitals once more.
  void Initialize(CombatUnitSetup setup, const JobTemplate* job, DamageElementType element);
  void ResetVitals();
  void SetArtifactData(const EncryptionRoleArtifactData& data);
  void SetEquipmentData(const EncryptionRoleEquipmentData& data);
  void SetSkills(const EncryptionRoleSkillData& data);
  void SetSkills(std::vector<std::shared_ptr<CombatSkillData>> skills);
  void SetRoleState(const EncryptionRoleStateData& state);
  void ApplyRoleProfile(const RoleProfileData& profile);

  // --- The fight.
  void AddCharge(const UnitRef& source, ChargeType type, int amount);
  void TakeDamage(const UnitRef& attacker, int skillIndex, int damage);
  void GainHitCp(DamageType type, int damage, bool triggered);
  void RestoreVital(VitalType type, int amount);
  void ApplyRestores(const std::vector<RestoreData>& restores);
  void SetHp(int hp);
  void ResetAttackCounter();
  // Ends the unit: its actor dies, or goes at once.
  void Release();
  void ReleaseAndDestroy();
  // The same when its actor goes with the scene, in the middle of a fight: tells nobody.
  void Abandon();

  // Rebuilds all attributes from everything that adds to them. Vitals stay.
  void RecalculateAttributes();
  // What adds to them tells of its changes here.
  void OnStatesChanged(const StateArray& states);

  // --- Listeners get the hit unit's or the attacker's actor, the other unit, the skill's index and
  // the damage.
  void AddDamageTakenListener(HitListener listener);
  void RemoveDamageTakenListener(const HitListener& listener);
  void AddDamageDealtListener(HitListener listener);
  void RemoveDamageDealtListener(const HitListener& listener);
  // Refuses one it has already; calls a new one at once.
  void AddStateChangedListener(engine::Action<> listener);
  void RemoveStateChangedListener(const engine::Action<>& listener);

  // --- Questions.
  int GetState(StateType type) const { return states[StateIndex(type)].Value(); }
  void SetState(StateType type, int value);
  CombatTag GetCombatTag() const { return setup.combatTag; }
  // Released units stay dead, whatever their last actor does next.
  bool IsReleased() const { return released_; }
  bool IsDeadOrInactive() const;
  bool IsCastingOrInactive() const;
  float GetAttackDistance() const;
  // With its own kind of attack, or with another.
  std::pair<int, int> GetAttackMinMax() const { return GetAttackMinMax(AttackElement()); }
  std::pair<int, int> GetAttackMinMax(DamageElementType element) const;
  int GetThreat() const;
  bool IsAttackReady() const;
  // Where its actor stands; once that serves another unit, where it stood last.
  engine::Vec3 GetPosition() const;
  // Where hits land on it: the actor's hit point in the world.
  engine::Vec3 GetHitPoint() const;
  engine::Vec3 NextFloatingTextPosition(bool from_attack, int lines);

  CombatUnitSetup setup;
  const JobTemplate* jobTemplate = nullptr;
  DamageElementType damageElementType = DamageElementType::Melee;
  std::optional<EncryptionRoleArtifactData> artifactData;
  std::vector<CombatTag> enemyTags;
  std::vector<CombatTag> friendlyTags;
  bool hpLocked = false;  // the server reports its hit points, or its fight is over
  StateArray states{};

  // From here on stands together what every step reads of every unit.
  UnitVitals vitals;
  ActionState actionState = ActionState::Idle;
  engine::Handle<CombatModule> combatModule;  // none once released
  std::unique_ptr<UnitSkillComponent> skillComponent;
  std::unique_ptr<UnitBuffComponent> buffComponent;
  std::unique_ptr<UnitEquipmentComponent> equipmentComponent;  // only with a job

 private:
  // Numbers that follow one another closely rise in lines.
  struct FloatingTexts {
    std::int64_t time = 0;  // of the last ones, in elapsed milliseconds
    int lines = 0;
  };

  void OnFixedStep();
  void TickUnit();
  void End(void (CombatModule::*leave)());
  bool IsActorShown() const;
  DamageElementType AttackElement() const;

  // Seconds towards the next of each.
  float chargeTimer_ = 0;
  float buffChargeTimer_ = 0;
  float hpRecoverTimer_ = 0;
  float mpRecoverTimer_ = 0;
  IntValue baseThreat_;
  bool dying_ = false;
  bool released_ = false;

  engine::Event<CombatModule*, const UnitRef&, int, int> onDamageTaken_;
  engine::Event<CombatModule*, const UnitRef&, int, int> onDamageDealt_;
  engine::Event<> onStateChanged_;
  StateArray artifactStates_{};
  FloatingTexts hitTexts_;
  FloatingTexts restoreTexts_;
  engine::Vec3 lastPosition_;
  engine::Vec3 lastHitPoint_;
};

}  // namespace game
