/*
 * Runs a unit from set-up to its end and keeps its vitals, timers and listeners. Initialize builds
 * the components and signs the unit up for searches and fixed steps; from then on OnFixedStep
 * drives charges, recovery, cooldowns and buffs. Damage comes in through TakeDamage, changes hp
 * through RestoreVital and, at 0, leads to Release. A unit ends in one of two ways: End tells
 * components and actor, while Abandon serves the destructor and tells far less. The flag released_
 * lets just one of them run, and makes later hits and restores do nothing.
 */
#include "combat/fighters/combat_unit.h"

#include <algorithm>
#include <tuple>

#include "base/time_helper.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/fighters/unit_equipment.h"
#include "combat/fighters/unit_skills.h"
#include "core/data/job_template.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "engine/scene/object.h"
#include "stores/roles.h"

namespace game {

namespace {

constexpr int kBaseThreat = 100;  // without a job

using Tags = std::vector<CombatTag>;

// Whom such a unit fights, and who is on its side.
std::pair<Tags, Tags> SidesOf(CombatTag tag) {
  using enum CombatTag;
  // The order of tags is the order of the search, so among equals a hero is met before a battle
  // pet. A unit without enemies gets the tag None, under which no unit is found.
  // EnemyHeroBattlePet stands in no list of enemies, so searches by these tags do not aim at it.
  switch (tag) {
    case PlayerHero:
    case PlayerBattlePet:
      return {{Mob, EnemyHero}, {PlayerHero, PlayerBattlePet}};
    case Mob:
      return {{PlayerHero, PlayerBattlePet}, {Mob}};
    case EnemyHero:
      return {{PlayerHero, PlayerBattlePet}, {EnemyHero, EnemyHeroBattlePet}};
    case EnemyHeroBattlePet:
      return {{None}, {EnemyHero, EnemyHeroBattlePet}};
    case None:
      break;
  }
  return {{None}, {None}};
}

// Moves a timer on by one fixed step. What is above the period counts towards the next one.
bool IsDue(float& timer, float period) {
  // If a step were 0.04 and the period 1, a timer at 0.98 would reach 1.02, be due and keep 0.02.
  // It is due at most once per call, however much has gathered.
  timer += engine::Clocks::kFixedStep;
  if (timer < period) return false;
  timer -= period;
  return true;
}

}  // namespace

CombatUnit::CombatUnit() = default;

CombatUnit::~CombatUnit() {
  // No shared pointer owns the unit any more, so End, which calls shared_from_this, cannot be used
  // here.
  Abandon();
}

void CombatUnit::Initialize(CombatUnitSetup newSetup, const JobTemplate* job,
                            DamageElementType element) {
  // The unit must be owned by a shared pointer before this call, because registering takes a weak
  // one from it.
  setup = std::move(newSetup);
  jobTemplate = job;
  damageElementType = element;
  std::tie(enemyTags, friendlyTags) = SidesOf(setup.combatTag);

  const auto add = [this]<class T>(std::unique_ptr<T>& component) {
    component = std::make_unique<T>();
    component->Initialize(*this);
    // Added after the component is set up, so changes it reports during its own Initialize do not
    // reach the unit, which is still half built.
    component->AddStatesListener({this, &CombatUnit::OnStatesChanged});
  };
  add(buffComponent);
  add(skillComponent);
  // Without a job there is no equipment component; all uses of it have to test for that.
  if (job) add(equipmentComponent);
  baseThreat_ = job ? job->baseThreatValue : kBaseThreat;

  CombatTargetManager::GetInstance().RegisterUnit(*this);
  GameManager::GetInstance().AddFixedUpdateEvent({this, &CombatUnit::OnFixedStep});
  // Before ResetVitals, which fills hp and mp from the maxima.
  RecalculateAttributes();
  ResetVitals();
}

void CombatUnit::OnStatesChanged(const StateArray&) {
  // The array passed in is not used: everything is worked out anew, and before the listeners are
  // told, so that they read the new values.
  RecalculateAttributes();
  onStateChanged_.Fire();
}

void CombatUnit::ResetVitals() {
  // Replaces the whole record: what is not named here, such as cp and the attack counter, goes
  // back to its default.
  vitals = {.hp = GetState(StateType::MaxHp), .mp = GetState(StateType::MaxMp)};
  onStateChanged_.Fire();
}

void CombatUnit::SetArtifactData(const EncryptionRoleArtifactData& data) {
  artifactData = data;
  // Emptied first, so a second call replaces the values of the first. Within one call equal types
  // add up: 3 and 4 of the same type give 7.
  artifactStates_ = {};
  for (const auto& [type, value] : data.encryptionRoleArtifactValues) {
    const std::size_t place = StateIndex(type);  // the server names it: it may lie outside
    if (place < artifactStates_.size()) artifactStates_[place] = artifactStates_[place] + value;
  }
}

void CombatUnit::SetEquipmentData(const EncryptionRoleEquipmentData& data) {
  if (equipmentComponent) equipmentComponent->SetEquipment(data);
}

void CombatUnit::SetSkills(const EncryptionRoleSkillData& data) {
  skillComponent->SetSkills(data);
}

void CombatUnit::SetSkills(std::vector<std::shared_ptr<CombatSkillData>> skills) {
  skillComponent->SetSkills(std::move(skills));
}

void CombatUnit::SetRoleState(const EncryptionRoleStateData& state) {
  RoleProfileData profile;
  profile.level = state.level;
  profile.unlockLevel = state.unlockLevel;
  profile.states = {{StateType::Strength, state.strength},
                    {StateType::Dexterity, state.dexterity},
                    {StateType::Intelligence, state.intelligence},
                    {StateType::Mana, state.mana},
                    {StateType::Constitution, state.constitution}};
  profile.skinNumber = state.skinNumber;
  ApplyRoleProfile(profile);
}

void CombatUnit::ApplyRoleProfile(const RoleProfileData& profile) {
  setup.level = profile.level;
  setup.unlockLevel = profile.unlockLevel;
  // Without this, states that the new profile does not name would keep their old values. If a type
  // comes twice, the later value holds.
  setup.states.Clear();
  for (const auto& [type, value] : profile.states) setup.states[type] = value;
  setup.skinNumber = profile.skinNumber;
  RecalculateAttributes();
  onStateChanged_.Fire();
}

void CombatUnit::OnFixedStep() {
  const UnitRef kept = shared_from_this();  // its own triggers may end it
  // While the actor is hidden, attack counter, charges over time, recovery and cooldowns stand
  // still, but buffs go on. If TickUnit ends the unit, the calls after it still find their
  // components: End releases them without destroying them.
  if (IsActorShown()) {
    TickUnit();
    skillComponent->TickCooldowns();
  }
  buffComponent->TickBuffs();
}

void CombatUnit::TickUnit() {
  const float speed = static_cast<float>(GetState(StateType::AttackSpeed));
  // Attack speed is a percentage: at 100 the counter gains 1 per second, at 150 it passes 1 after
  // about two thirds of a second. It goes on growing until ResetAttackCounter.
  vitals.attackCounter = vitals.attackCounter + engine::Clocks::kFixedStep * speed / 100.0f;

  if (IsDue(chargeTimer_, 1.0f)) {
    skillComponent->AddCharge(shared_from_this(), ChargeType::Time, 1);
    if (equipmentComponent) equipmentComponent->AddCharge(shared_from_this(), ChargeType::Time, 1);
  }
  // Buffs are charged in tenths of a second, skills and equipment in whole ones, as those take
  // whole amounts.
  if (IsDue(buffChargeTimer_, 0.1f)) {
    buffComponent->AddCharge(shared_from_this(), ChargeType::Time, 0.1f);
  }
  // IsDue stands first so that the timer runs even while there is nothing to recover; the other
  // way round it would stop at a rate of 0.
  if (IsDue(hpRecoverTimer_, 5.0f) && GetState(StateType::HpRecover) > 0) {
    RestoreVital(VitalType::HP, GetState(StateType::HpRecover));
  }
  if (IsDue(mpRecoverTimer_, 5.0f) && GetState(StateType::MpRecover) > 0) {
    RestoreVital(VitalType::MP, GetState(StateType::MpRecover));
  }
}

void CombatUnit::AddCharge(const UnitRef& source, ChargeType type, int amount) {
  skillComponent->AddCharge(source, type, amount);
  buffComponent->AddCharge(source, type, static_cast<float>(amount));
  if (equipmentComponent) equipmentComponent->AddCharge(source, type, amount);
}

void CombatUnit::TakeDamage(const UnitRef& attacker, int skillIndex, int damage) {
  // Stops hits on a unit that is already on its way out, among them those set off by its own
  // death. The attacker is used without a test and must not be null.
  if (damage < 1 || dying_ || released_) return;
  const UnitRef self = shared_from_this();
  // Both sides hear of the hit before hp falls, and with the full damage, even if hp is locked or
  // less than that is left.
  onDamageTaken_.Fire(combatModule.get(), attacker, skillIndex, damage);
  attacker->onDamageDealt_.Fire(attacker->combatModule.get(), self, skillIndex, damage);
  if (!hpLocked) RestoreVital(VitalType::HP, -damage);
  // Listeners may have ended the unit in the meantime, so the flags are tested again.
  if (vitals.hp.Value() >= 1 || dying_ || released_) return;

  // Set before the charge, since released_ is still false: a hit triggered by OnKilled would
  // otherwise kill the unit a second time. The charge comes before Release, while the components
  // still work, and healing it causes does not stop the death. The attacker gets its own charge
  // last, when this unit has already ended.
  dying_ = true;
  AddCharge(attacker, ChargeType::OnKilled, 1);
  Release();
  attacker->AddCharge(self, ChargeType::Kill, 1);
}

void CombatUnit::GainHitCp(DamageType type, int, bool triggered) {
  if (!triggered) return;
  // A critical hit gives 2, a normal one 1, other types nothing; RestoreVital keeps the sum within
  // MaxCp.
  if (type == DamageType::Critical) RestoreVital(VitalType::CP, 2);
  if (type == DamageType::Normal) RestoreVital(VitalType::CP, 1);
}

void CombatUnit::RestoreVital(VitalType type, int amount) {
  if (released_) return;
  struct Vital {
    IntValue UnitVitals::*current;
    StateType highest;
  };
  constexpr Vital kVitals[] = {{&UnitVitals::hp, StateType::MaxHp},
                               {&UnitVitals::mp, StateType::MaxMp},
                               {&UnitVitals::cp, StateType::MaxCp}};
  // The three vitals by amount, then in percent of the highest and of the current value.
  const int form = static_cast<int>(type) / 3;
  if (type < VitalType::Shield) {
    // The remainder names the vital, the quotient the form. Type 4 gives 1 and 1: mp, in percent
    // of MaxMp. With an amount of 25 and a maximum of 200 that adds 50. From Shield on no vital
    // changes, but the listeners are still told.
    const Vital& vital = kVitals[static_cast<int>(type) % 3];
    IntValue& value = vitals.*vital.current;
    // In 64 bits, so that adding a large change cannot overflow before the result is limited.
    const std::int64_t current = value.Value();
    const std::int64_t highest = GetState(vital.highest);
    std::int64_t change = amount;
    if (form > 0) {
      const float share = static_cast<float>(amount) / 100.0f;
      change = engine::ToLong(share * static_cast<float>(form == 1 ? highest : current));
    }
    // The lower limit is applied last, so the result is not negative even if the maximum is. A
    // value above the maximum comes down to it, whatever the amount.
    value = static_cast<int>(std::max<std::int64_t>(0, std::min(highest, current + change)));
  }
  onStateChanged_.Fire();
}

void CombatUnit::ApplyRestores(const std::vector<RestoreData>& restores) {
  for (const RestoreData& restore : restores) {
    const auto type = static_cast<VitalType>(restore.skillHealType);  // the same numbers
    // The number comes from data, so it is checked before RestoreVital makes an index of it.
    if (type >= VitalType::HP && type <= VitalType::Shield) RestoreVital(type, restore.value);
  }
}

void CombatUnit::SetHp(int hp) {
  // Reaching 0 here does not end the unit; death is tested in TakeDamage.
  vitals.hp = std::max(0, std::min(GetState(StateType::MaxHp), hp));
  onStateChanged_.Fire();
}

void CombatUnit::ResetAttackCounter() {
  vitals.attackCounter = 0.0f;
}

void CombatUnit::Release() {
  End(&CombatModule::OnDead);
}

void CombatUnit::ReleaseAndDestroy() {
  End(&CombatModule::Destroy);
}

void CombatUnit::End(void (CombatModule::*leave)()) {
  if (released_) return;
  // The actor or a listener may let go of the last reference while the rest still runs.
  const UnitRef kept = shared_from_this();
  // Both places must be stored before released_ is set: from then on the getters return the stored
  // ones and no longer ask the actor.
  lastPosition_ = GetPosition();
  lastHitPoint_ = GetHitPoint();
  // Set before the components are released, so that restores and hits they cause on the way out
  // have no effect.
  released_ = true;

  buffComponent->Release();
  skillComponent->Release();
  if (equipmentComponent) equipmentComponent->Release();
  onDamageTaken_.Clear();
  onDamageDealt_.Clear();
  onStateChanged_.Clear();
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &CombatUnit::OnFixedStep});

  // The actor is told while the unit still points to it; the link is cut afterwards.
  if (CombatModule* actor = combatModule.get()) (actor->*leave)();
  combatModule = nullptr;
}

void CombatUnit::Abandon() {
  if (released_) return;
  released_ = true;
  // The component is missing if Initialize never ran.
  if (buffComponent) buffComponent->Abandon();
  // At the end of the program the manager may be gone before the last unit.
  if (!GameManager::IsInitialized()) return;
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &CombatUnit::OnFixedStep});
}

void CombatUnit::AddDamageTakenListener(HitListener listener) {
  onDamageTaken_.Add(std::move(listener));
}

void CombatUnit::RemoveDamageTakenListener(const HitListener& listener) {
  onDamageTaken_.Remove(listener);
}

void CombatUnit::AddDamageDealtListener(HitListener listener) {
  onDamageDealt_.Add(std::move(listener));
}

void CombatUnit::RemoveDamageDealtListener(const HitListener& listener) {
  onDamageDealt_.Remove(listener);
}

void CombatUnit::AddStateChangedListener(engine::Action<> listener) {
  // A listener is added once at most, and a new one is called right away so that it starts with
  // the current values.
  if (onStateChanged_.Has(listener)) return;
  onStateChanged_.Add(listener);
  listener();
}

void CombatUnit::RemoveStateChangedListener(const engine::Action<>& listener) {
  onStateChanged_.Remove(listener);
}

void CombatUnit::SetState(StateType type, int value) {
  states[StateIndex(type)] = value;
  // Threat and Hide are among the states, so the lines used by the search for threat have to be
  // made again. State listeners are not told here.
  CombatTargetManager::OnUnitChanged();
}

bool CombatUnit::IsActorShown() const {
  const CombatModule* actor = combatModule.get();
  return actor && actor->object().shown();
}

bool CombatUnit::IsDeadOrInactive() const {
  return released_ || actionState == ActionState::Dead || actionState == ActionState::Destroy ||
         !IsActorShown();
}

bool CombatUnit::IsCastingOrInactive() const {
  return actionState == ActionState::UsingSkill || !IsActorShown();
}

float CombatUnit::GetAttackDistance() const {
  // Kept in hundredths: 250 means 2.5.
  return static_cast<float>(GetState(StateType::AttackDistance)) / 100.0f;
}

DamageElementType CombatUnit::AttackElement() const {
  if (!equipmentComponent) return damageElementType;
  const auto& weapon = equipmentComponent->weaponData();
  // A weapon without attack speed does not decide the element; the job does. The job is there,
  // because the equipment component is made only with one.
  if (weapon && weapon->attackSpeed > 0) return weapon->weaponMainElement;
  return jobTemplate->attackDamageElementType;
}

std::pair<int, int> CombatUnit::GetAttackMinMax(DamageElementType element) const {
  switch (element) {
    case DamageElementType::Melee:
      return {GetState(StateType::MeleeMinAttack), GetState(StateType::MeleeMaxAttack)};
    case DamageElementType::Range:
      return {GetState(StateType::RangeMinAttack), GetState(StateType::RangeMaxAttack)};
    case DamageElementType::Magic:
      return {GetState(StateType::MagicMinAttack), GetState(StateType::MagicMaxAttack)};
  }
  return {0, 0};
}

int CombatUnit::GetThreat() const {
  const IntValue threat = states[StateIndex(StateType::Threat)];
  // 100 with a Threat of 30 and a Hide of 50 gives 80; enough Hide takes it below 0.
  return (baseThreat_ + threat - states[StateIndex(StateType::Hide)]).Value();
}

bool CombatUnit::IsAttackReady() const {
  return vitals.attackCounter > 1.0f;
}

engine::Vec3 CombatUnit::GetPosition() const {
  const CombatModule* actor = released_ ? nullptr : combatModule.get();
  return actor ? actor->object().world_position() : lastPosition_;
}

engine::Vec3 CombatUnit::GetHitPoint() const {
  const CombatModule* actor = released_ ? nullptr : combatModule.get();
  return actor ? actor->GetFigure().world_position() + actor->beHitEffectPosition : lastHitPoint_;
}

engine::Vec3 CombatUnit::NextFloatingTextPosition(bool from_attack, int lines) {
  constexpr std::int64_t kTogether = 100;  // milliseconds
  constexpr float kLineHeight = 0.45f;

  FloatingTexts& texts = from_attack ? hitTexts_ : restoreTexts_;
  const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis();
  if (now - texts.time >= kTogether) texts.lines = 0;
  // Restores start one line up and stand 1 to the side, with a count of their own, so they stay
  // clear of the damage numbers.
  const int line = from_attack ? texts.lines : texts.lines + 1;
  texts.lines += lines;
  texts.time = now;

  const float aside = from_attack ? 0.0f : 1.0f;
  return GetHitPoint() + engine::Vec3{aside, static_cast<float>(line) * kLineHeight, 0};
}

}  // namespace game
