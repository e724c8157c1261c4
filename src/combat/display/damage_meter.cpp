/*
 * Follows the target of the watched actor and rewrites a text of damage rates at each hit on it.
 * Init hooks into target changes; each change moves the damage listener from the old target to the
 * new one and starts the sums afresh. Kills and their times add up across targets.
 */
#include "combat/display/damage_meter.h"

#include <utility>

#include "base/time_helper.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/data_store.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/scene/clocks.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "engine/ui/label.h"

namespace game {

using engine::Format;

void DpsModule::Init(CombatModule* module) {
  watchedModule_ = module;
  module->AddChangeTargetListener({this, &DpsModule::OnTargetChanged});
  engine::Clocks::Get().game_speed = timeScale;
}

void DpsModule::OnTargetChanged(const UnitRef& target) {
  const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis();
  if (const UnitRef previous = currentTarget_.lock()) {
    previous->RemoveDamageTakenListener({this, &DpsModule::RefreshDpsText});
    // Counts as a kill only when no new target follows at once; a direct switch to another adds
    // neither kill nor time.
    if (!target) {
      ++killCount_;
      totalKillTime_ += now - targetStartTime_;
    }
  }
  currentTarget_ = target;
  if (!target) return;  // the last figures stay
  // Must be the same pair that is removed above, or hits on a former target would go into the sums
  // of the next.
  target->AddDamageTakenListener({this, &DpsModule::RefreshDpsText});
  totalDamage_ = 0;
  damageBySkill_.Clear();
  targetStartTime_ = now;
}

void DpsModule::RefreshDpsText(CombatModule*, const UnitRef&, int skillIndex, int damage) {
  damageBySkill_[skillIndex] += static_cast<float>(damage);
  totalDamage_ += damage;

  const std::int64_t time = TimeHelper::GetInstance().ElapsedMillis() - targetStartTime_;
  // The half second keeps the first hits from counting as a huge rate.
  const float window = static_cast<float>(time + 500);
  // At game speed 2 this is 500, so 300 damage after 1000 ms gives 500 * 300 / 1500 = 100.
  const float second = 1000 / engine::Clocks::Get().game_speed;
  const auto rate = [&](float value) { return second * value / window; };
  const float totalRate = rate(static_cast<float>(totalDamage_));

  std::string text = Format("时间:{0}s\n", time / 1000);
  for (const auto& [skill, dealt] : damageBySkill_) {
    if (skill <= 0) {
      text += Format("普攻:{0:0}\n", rate(dealt));
      continue;
    }
    const SkillTemplate* known = ScriptObjectManager::GetInstance().GetSkillTemplate(skill);
    // Both rates share the same window, so it cancels out: 50 of 200 damage gives 0.25. The check
    // on the total keeps the division from a zero rate.
    const std::string share =
        totalDamage_ >= 1 ? Format("({0:P0})", engine::RoundEven(rate(dealt) / totalRate, 2)) : "";
    text += Format("{0}:{1:0}{2}\n", known ? known->name : "", rate(dealt), share);
  }
  text += Format("总秒伤:{0:0}\n", totalRate);

  const auto [lowest, highest] = watchedModule_->GetCombat()->GetAttackMinMax();
  text += Format("{0}:{1}~{2}({3})\n", Word("攻击力"), lowest, highest,
                 static_cast<float>(lowest) * 0.5f + highest * 0.5);
  // Left out before the first kill, when the average would divide by zero.
  if (killCount_ > 0) {
    text += Format("击杀怪物数量:{0} 平均耗时:{1:0}秒\n", killCount_,
                   totalKillTime_ / killCount_ / 1000);
  }
  txDps->SetText(text);
}

}  // namespace game
