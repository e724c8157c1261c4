/*
 * Tells how far a skill is learnt, from slots that the server fills and from the job of the played
 * role. A full message rebuilds the slots, a single value overwrites its own, and both then pass
 * the whole map to the listeners.
 */
#include "stores/skills.h"

#include <algorithm>

#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "stores/roles.h"

namespace game {

namespace {

bool IsForCurrentJob(int skillIndex) {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  if (!role) return false;
  const JobTemplate* const job =
      ScriptObjectManager::GetInstance().GetJobTemplate(role->job.Value());
  return job && std::ranges::any_of(job->skillTemplates, [&](const auto& entry) {
           // Entries of the job without a template are skipped.
           return entry.value && entry.value->index.Value() == skillIndex;
         });
}

}  // namespace

// A slot unlocked to level 3 gives 2 for level 3 and 1 for level 4. Without a slot, a skill of the
// current job gives 1 and any other 0.
int SkillManager::GetSkillLearnStatus(int skillIndex, int level) const {
  const auto slot = skillSlots_.find(skillIndex);
  if (slot != skillSlots_.end()) return slot->second.SkillUnlockLevel < level ? 1 : 2;
  return IsForCurrentJob(skillIndex) ? 1 : 0;
}

bool SkillManager::CanUnlockSkillLevel(int skillIndex, int level) const {
  return GetSkillLearnStatus(skillIndex, level) != 2;
}

void SkillManager::OnRoleSkillData(const proto::RoleSkillData& data) {
  skillSlots_.clear();
  // Put does not fire, so listeners run once for the whole message.
  for (const proto::RoleSkillValue& value : data.roleskillvalues()) Put(value);
  onSkillsChanged_.Fire(skillSlots_);
}

void SkillManager::OnRoleSkillValue(const proto::RoleSkillValue& value) {
  Put(value);
  onSkillsChanged_.Fire(skillSlots_);
}

void SkillManager::Put(const proto::RoleSkillValue& value) {
  skillSlots_[value.skillindex()] = {
      .SkillId = value.skillid(),
      .SkillIndex = value.skillindex(),
      .SkillUnlockLevel = value.skillunlocklevel(),
      .SkillLearnLevel = value.skilllearnlevel(),
      .Disable = value.skilldisable() ? 1 : 0,
      .skillTemplate = ScriptObjectManager::GetInstance().GetSkillTemplate(value.skillindex()),
  };
}

}  // namespace game
