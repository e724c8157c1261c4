/*
 * Hits and restores take effect here, each with a floating number. ApplyHits turns the hits into
 * numbers, and the bubble manager calls back into TakeHit as each number appears; damage, thorns,
 * the hold and charges follow there. ApplyRestore goes the other way round: it changes the target
 * first and leaves just effects and sounds to the numbers. Thorns send a hit back through
 * ApplyHits with the roles swapped. Amounts are used as they come, so a duel factor has to be
 * worked in before the call.
 */
#include "combat/skills/damage_apply.h"

#include <array>
#include <cstdint>

#include "combat/battle_modes.h"
#include "combat/effects/damage_numbers.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "core/data/skill_records.h"
#include "core/sound/sound_effects.h"
#include "engine/text/numbers.h"

namespace game {
namespace {

constexpr int kHitEffect = 0;
constexpr int kBlockEffect = 1;

// Seconds for which a hit holds its target in place, by DamageType.
constexpr std::array kHoldTimes = {0.1f, 0.2f, 0.05f, 0.0f, 0.3f};

// Hits without a trigger still do damage, but in TakeHit they call up no thorns, no hold and no
// charges.
bool IsTriggered(const HitData& hit) {
  return hit.damageTriggerType != DamageTriggerType::NoTrigger;
}

DamageColor ColorOf(const HitData& hit, const CombatUnit& target) {
  const bool critical = hit.damageType == DamageType::Critical;
  // This test comes first, so whatever hurts the player's hero shows red, triggered or not.
  if (target.GetCombatTag() == CombatTag::PlayerHero) {
    return critical ? DamageColor::RedBig : DamageColor::RedSmall;
  }
  if (!IsTriggered(hit)) return critical ? DamageColor::LTGray : DamageColor::Gray;
  return critical ? DamageColor::Yellow : DamageColor::White;
}

// The floating numbers of one blow, as parallel lists.
class Numbers {
 public:
  // Entries at the same index belong to one number, so all five lists must grow together.
  void Add(int skillIndex, DamageColor color, DamageType type, int amount,
           DamageTriggerType trigger) {
    skillIndexes_.push_back(skillIndex);
    colors_.push_back(color);
    types_.push_back(type);
    amounts_.push_back(amount);
    triggers_.push_back(trigger);
  }
  // The lists are moved out, so an object can be shown just once.
  void Show(const engine::Vec3& position,
            engine::Action<int, DamageColor, DamageType, int, DamageTriggerType> onShown) {
    DamageBubbleManager::GetInstance().CreateDamageBubble(
        std::move(skillIndexes_), std::move(colors_), std::move(types_), std::move(amounts_),
        std::move(triggers_), position, std::move(onShown));
  }

 private:
  std::vector<int> skillIndexes_;
  std::vector<DamageColor> colors_;
  std::vector<DamageType> types_;
  std::vector<int> amounts_;
  std::vector<DamageTriggerType> triggers_;
};

// What a skill shows and plays where it lands.
void ShowLanding(const GFXDetail& gfx, bool critical, const CombatUnit& user,
                 const CombatUnit& target) {
  // Sound and effect fall back separately: a critical hit with a voice but no effect of its own
  // plays that voice and shows the normal effect.
  AudioManager::GetInstance().PlayOnce(critical && gfx.hitCriticalVoice ? gfx.hitCriticalVoice
                                                                        : gfx.hitVoice);
  EffectManager::GetInstance().CreateEffect(
      critical && gfx.hitCriticalEffect ? gfx.hitCriticalEffect : gfx.hitEffect, user.GetPosition(),
      target.GetHitPoint(), {}, 0, 0, nullptr, 1, 1);
}

void ShowHit(DamageType type, const GFXDetail* gfx, const CombatUnit& user,
             const CombatUnit& target) {
  // A block shows the block effect even when the skill brings its own gfx. With gfx, a type other
  // than Blocked, Normal or Critical shows no effect and just makes its sound.
  if (type == DamageType::Blocked || !gfx) {
    EffectManager::GetInstance().CreateEffect(
        type == DamageType::Blocked ? kBlockEffect : kHitEffect, user.GetPosition(),
        target.GetHitPoint(), {}, 0, 0, nullptr);
  } else if (type == DamageType::Normal || type == DamageType::Critical) {
    ShowLanding(*gfx, type == DamageType::Critical, user, target);
  }
  // The type is added to the first sound's number, so the hit sounds must stand in the order of
  // DamageType.
  AudioManager::GetInstance().PlayOnce(kHitSound + static_cast<int>(type));
}

// Tells both units, the attacker first, what became of the hit.
void Charge(const HitData& hit, const UnitRef& user, const UnitRef& target) {
  const auto tellBoth = [&](ChargeType made, ChargeType taken, int amount) {
    user->AddCharge(target, made, amount);
    target->AddCharge(user, taken, amount);
  };
  if (hit.damageType == DamageType::Miss) tellBoth(ChargeType::HitDoge, ChargeType::Doge, 1);
  if (hit.damageType == DamageType::Blocked) tellBoth(ChargeType::HitBlock, ChargeType::Block, 1);
  if (hit.damageType == DamageType::Critical) {
    tellBoth(ChargeType::Critical, ChargeType::UnderCritical, 1);
  }
  // This is the trigger type, not the damage type tested above. Such a hit adds to neither the hit
  // counts nor the damage events.
  if (hit.damageTriggerType == DamageTriggerType::Miss) return;

  const bool skill = hit.damageTriggerType == DamageTriggerType::SkillAttack;
  user->AddCharge(target, ChargeType::AttackHitCount, 1);
  user->AddCharge(target, skill ? ChargeType::SkillHitCount : ChargeType::NormalAttackHitCount, 1);
  target->AddCharge(user, ChargeType::UnderAttackHitCount, 1);
  target->AddCharge(
      user, skill ? ChargeType::UnderSkillHitCount : ChargeType::UnderNormalAttackHitCount, 1);
  // A critical normal attack of 50 thus gives the critical events, the hit counts and 50 for
  // DamageMake and DamageTake; one of 0 leaves out the last two.
  if (hit.damage >= 1) tellBoth(ChargeType::DamageMake, ChargeType::DamageTake, hit.damage);
}

// What the number of a restore shows: percent of what the unit has afterwards.
int ShownAmount(const RestoreData& restore, const CombatUnit& unit) {
  const auto percentOf = [&](std::int64_t base) {
    // The base has 64 bits, so large products do not overflow, and the division drops the
    // fraction: 15 percent of 1250 shows 187.
    return engine::ToInt(static_cast<double>(restore.value * base / 100));
  };
  switch (restore.skillHealType) {
    case SkillHealType::HPMaxPercent:
      return percentOf(unit.GetState(StateType::MaxHp));
    case SkillHealType::MPMaxPercent:
      return percentOf(unit.GetState(StateType::MaxMp));
    case SkillHealType::BPMaxPercent:
      return percentOf(unit.GetState(StateType::MaxCp));
    case SkillHealType::HPCurrentPercent:
      return percentOf(unit.vitals.hp.Value());
    case SkillHealType::MPCurrentPercent:
      return percentOf(unit.vitals.mp.Value());
    case SkillHealType::BPCurrentPercent:
      return percentOf(unit.vitals.cp.Value());
    default:
      return restore.value;
  }
}

DamageColor ColorOf(SkillHealType type) {
  switch (type) {
    case SkillHealType::HP:
    case SkillHealType::HPMaxPercent:
    case SkillHealType::HPCurrentPercent:
      return DamageColor::Green;
    case SkillHealType::Shield:
      return DamageColor::LTBlue;
    default:
      return DamageColor::Blue;
  }
}

// Heroes, while two sides of them fight.
bool IsDuel(const CombatUnit& user, const CombatUnit& target) {
  const auto isHero = [](const CombatUnit& unit) {
    const CombatTag tag = unit.GetCombatTag();
    return tag == CombatTag::PlayerHero || tag == CombatTag::EnemyHero;
  };
  const BattleModes& modes = BattleModes::GetInstance();
  // Both must be heroes: with a pet or a mob on either side the full factor stays, even in these
  // modes. A hero who restores itself counts as both.
  return isHero(user) && isHero(target) &&
         (modes.IsBusyWith(BattleMode::kMapBattle) || modes.IsBusyWith(BattleMode::kFriendDuel));
}

}  // namespace

void DamageApplyManager::ApplyHits(const UnitRef& user, const UnitRef& target,
                                   std::span<const HitData> hits, const GFXDetail* gfx) {
  // The hits are copied into the numbers, so the span need not outlast the call. The gfx is kept
  // as a pointer and must live until the last number has appeared.
  Numbers numbers;
  for (const HitData& hit : hits) {
    numbers.Add(hit.skillIndex, ColorOf(hit, *target), hit.damageType, hit.damage,
                hit.damageTriggerType);
  }
  numbers.Show(target->NextFloatingTextPosition(!hits.empty() && IsTriggered(hits.back()),
                                                static_cast<int>(hits.size())),
               {this, [=, this](int skillIndex, DamageColor, DamageType type, int damage,
                                DamageTriggerType trigger) {
                  // The hit is built anew from the four values that come back with its number;
                  // anything else a HitData held would not get here.
                  TakeHit({skillIndex, type, damage, trigger}, user, target, gfx);
                }});
}

void DamageApplyManager::TakeHit(const HitData& hit, const UnitRef& user, const UnitRef& target,
                                 const GFXDetail* gfx) {
  // Hits after the deadly one are still seen and heard: if the first of three kills, the other two
  // stop at the test below.
  ShowHit(hit.damageType, gfx, *user, *target);
  if (target->IsDeadOrInactive()) return;

  user->GainHitCp(hit.damageType, hit.damage, IsTriggered(hit));
  target->TakeDamage(user, hit.skillIndex, hit.damage);
  if (IsTriggered(hit)) {
    // Read without asking whether the target survived, so a dying one still strikes back. The
    // returned hit must count as untriggered, or two units with thorns would go on hitting each
    // other until one died.
    if (const int thorns = target->GetState(StateType::Thorns); thorns >= 1) {
      const HitData returned = {.damage = thorns};
      ApplyHits(target, user, {&returned, 1}, nullptr);
    }
  }
  // Nothing may cut a death short.
  const bool lives = !target->IsDeadOrInactive();
  if (lives) target->combatModule->OnGetDamageAnimation();
  if (!IsTriggered(hit)) return;
  if (lives && target->GetCombatTag() != CombatTag::PlayerHero) {
    // The table needs an entry for each DamageType that can get here, as the index is not checked.
    // An entry of 0 means no hold.
    const float held = kHoldTimes[static_cast<std::size_t>(hit.damageType)];
    if (held > 0) target->combatModule->GetMovementModule()->Hold(held);
  }
  // Done for a dead target too, so the killing blow counts like the others.
  Charge(hit, user, target);
}

void DamageApplyManager::ApplyRestore(const UnitRef& user, const UnitRef& target,
                                      const std::vector<RestoreData>& restores,
                                      const GFXDetail* gfx) {
  // Must come before the numbers are made, since ShownAmount reads the unit as it then stands: at
  // 220 hp, a restore of 10 percent of current hp shows 22.
  target->ApplyRestores(restores);
  Numbers numbers;
  for (const RestoreData& restore : restores) {
    numbers.Add(restore.skillIndex, ColorOf(restore.skillHealType), DamageType::Normal,
                ShownAmount(restore, *target), DamageTriggerType::NoTrigger);
  }
  numbers.Show(target->NextFloatingTextPosition(false, static_cast<int>(restores.size())),
               {this, [=](int, DamageColor, DamageType, int, DamageTriggerType) {
                  if (gfx) ShowLanding(*gfx, false, *user, *target);
                }});
}

// In a duel a hit of 200 comes to 20, and by the factor below a restore of 200 comes to 50.
float DamageApplyManager::PvpDamageFactor(const CombatUnit& user, const CombatUnit& target) const {
  return IsDuel(user, target) ? 0.1f : 1;
}

float DamageApplyManager::PvpRestoreFactor(const CombatUnit& user, const CombatUnit& target) const {
  return IsDuel(user, target) ? 0.25f : 1;
}

}  // namespace game
