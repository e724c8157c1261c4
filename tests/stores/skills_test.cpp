/*
 * Checks what the skill store says about a role's skills, which it works out from the job's
 * templates, the current role and the slots sent by the server. The test first builds a job with
 * two skills, then makes a role of that job the current one, and then plays messages. The order
 * matters, because without a current role each skill has status 0.
 */
#include "stores/skills.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <utility>
#include <vector>

#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "proto/message_ids.h"
#include "stores/roles.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;

constexpr int kGuard = 1;
constexpr int kSlash = 1;
constexpr int kShout = 2;
constexpr int kFireball = 3;  // of another job

proto::RoleSkillValue Learned(int skill, int unlockLevel, int learnLevel) {
  proto::RoleSkillValue value;
  value.set_skillindex(skill);
  value.set_skillunlocklevel(unlockLevel);
  value.set_skilllearnlevel(learnLevel);
  return value;
}

TEST(Skills, SayHowFarTheRoleHasLearnedThem) {
  TestClient client;
  auto data = std::make_unique<DataTemplate>();
  // Fireball gets a place in the table but no template, and the guard's list leaves it out.
  data->skillTemplates.resize(kFireball + 1);
  data->jobTemplates.resize(kGuard + 1);
  JobTemplate& guard = *(data->jobTemplates[kGuard] = std::make_unique<JobTemplate>());
  for (const int skill : {kSlash, kShout}) {
    data->skillTemplates[static_cast<std::size_t>(skill)] = std::make_unique<SkillTemplate>();
    SkillTemplate& made = *data->skillTemplates[static_cast<std::size_t>(skill)];
    made.index = skill;
    // The job points at templates owned by data. Moving data into the manager moves only the
    // owning pointers, so these addresses stay good.
    guard.skillTemplates.push_back({skill, &made});
  }
  ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));

  SkillManager& skills = SkillManager::GetInstance();
  EXPECT_EQ(skills.GetSkillLearnStatus(kShout, 1), 0);  // nobody plays yet
  RoleStateManager::GetInstance().SetCurrentRole(
      std::make_shared<RoleProfileData>(RoleProfileData{.job = kGuard}));

  std::vector<std::size_t> sizes;
  skills.AddSkillsListener([&](const auto& slots) { sizes.push_back(slots.size()); });
  // Slash comes twice and the later entry holds, which unlocks it up to level 3.
  proto::RoleSkillData all;
  *all.add_roleskillvalues() = Learned(kSlash, 1, 1);
  *all.add_roleskillvalues() = Learned(kSlash, 3, 2);
  client.Receive(ERoleSkillList, all);

  const struct {
    int skill, level, status;
    bool opensMore;
  } kCases[] = {
      {kSlash, 2, 2, false}, {kSlash, 3, 2, false},   {kSlash, 4, 1, true},
      {kShout, 1, 1, true},  {kFireball, 1, 0, true},
  };
  // Status 2 means that the level is unlocked, 1 that it is not yet, and 0 that the skill is not
  // the job's. Slash at 3 is within its unlocked levels and 4 is beyond them. CanUnlockSkillLevel
  // compares levels without regard to the job, so it is true even for Fireball.
  for (const auto& [skill, level, status, opensMore] : kCases) {
    SCOPED_TRACE(testing::Message() << "skill " << skill << " to level " << level);
    EXPECT_EQ(skills.GetSkillLearnStatus(skill, level), status);
    EXPECT_EQ(skills.CanUnlockSkillLevel(skill, level), opensMore);
  }

  client.Receive(ERoleAddSkill, Learned(kShout, 1, 1));
  proto::RoleSkillValue off = Learned(kShout, 1, 1);
  off.set_skilldisable(true);
  client.Receive(ERoleDisableSkill, off);
  EXPECT_EQ(skills.GetSkillSlots().at(kShout).Disable.Value(), 1);
  EXPECT_EQ(skills.GetSkillSlots().at(kSlash).SkillLearnLevel.Value(), 2);
  client.Receive(ERoleSkillList);
  // The listener sees Slash alone, then Shout added, then the same two when one is disabled, and
  // at last none, as an empty list clears the slots.
  EXPECT_THAT(sizes, ElementsAre(1u, 2u, 2u, 0u));
}

}  // namespace
}  // namespace game
