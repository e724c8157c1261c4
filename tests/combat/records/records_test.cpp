#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "combat/actors/actor_spawner.h"
#include "combat/actors/combat_module.h"
#include "combat/actors/pets.h"
#include "combat/targeting/combat_targets.h"
#include "combat/unit/combat_unit.h"
#include "combat/unit/unit_buffs.h"
#include "combat/unit/unit_skills.h"
#include "core/data/buff_template.h"
#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/data/monster_template.h"
#include "core/data/skill_template.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::IsSupersetOf;

// A fight of all jobs, armed and fully taught, against every kind of monster.
class RecordsTest : public testing::Test {
 protected:
  void AddHero(int job, std::vector<int> pieces) {
    EncryptionRoleStateData role;
    role.id = job;
    role.jobId = job;
    role.level = 8;
    EncryptionRoleSkillData skills;
    for (const auto& [place, skill] : data.GetJobTemplate(job)->skillTemplates) {
      skills.roleSkillValues.push_back({place.Value(), skill->index, 4, 4, false});
    }
    skills.roleJobValues.push_back({job, 30});
    EncryptionRoleEquipmentData equipment;
    for (const int piece : pieces) {
      equipment.encryptionRoleEquipmentValues.push_back(
          {0, std::make_shared<EncryptionItemData>(
                  EncryptionItemData{.Id = piece, .ItemIndex = piece})});
    }
    const engine::Vec3 place = {-4, static_cast<float>(job), 0};
    Watch(*CombatSpawner::GetInstance().SpawnHero(role, skills, equipment, {}, place)->GetCombat());
  }

  void AddMonster(int index, float x, float y) {
    const MonsterTemplate& kind = *data.GetMonsterTemplate(index);
    std::vector<std::shared_ptr<CombatSkillData>> skills;
    for (const CombatSkillData& skill : kind.BuildCombatSkills()) {
      skills.push_back(std::make_shared<CombatSkillData>(skill));
    }
    CombatModule* monster = CombatSpawner::GetInstance().SpawnCombat(
        kind.combatModulePrefab,
        {.combatTag = CombatTag::Mob, .level = kind.level, .states = kind.GetStateDictionary()},
        std::move(skills), {x, y, 0}, kind.attackDamageElementType);
    Watch(*monster->GetCombat());
  }

  void Watch(CombatUnit& unit) {
    unit.AddDamageDealtListener(
        [this](CombatModule*, const UnitRef&, int skill, int) { hits.insert(skill); });
  }

  // What every unit carries and has just begun to use.
  void Look() {
    CombatTargetManager::GetInstance().GetAllUnits(units);
    for (const UnitRef& unit : units) {
      for (const auto& buff : unit->buffComponent->buffs()) {
        buffs.insert(buff->buffTemplate->index.Value());
      }
      for (const auto& skill : unit->skillComponent->combatSkills()) {
        const float left = skill->skillCoolDownCounter.Value();
        const auto [known, first] = coolDowns.try_emplace(skill.get(), left);
        if (left > known->second) casts.insert(skill->skillTemplate->index.Value());
        known->second = left;
      }
    }
  }

  TestClient client;
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  std::vector<UnitRef> units;
  std::map<const CombatSkillData*, float> coolDowns;
  std::set<int> casts;
  std::set<int> hits;
  std::set<int> buffs;
};

TEST_F(RecordsTest, EachPlaysItsPartInAFight) {
  constexpr int kSword = 1, kBow = 2, kWand = 3, kShield = 4, kRing = 5, kPet = 6;
  AddHero(1, {kSword, kShield, kPet});
  AddHero(2, {kWand, kRing});
  AddHero(3, {kBow});
  for (int kind = 1; kind <= 6; ++kind) {
    for (int i = 0; i < 3; ++i) {
      AddMonster(kind, static_cast<float>(1 + i), static_cast<float>(kind) - 3);
    }
  }
  EXPECT_NE(client.runtime.scene.FindFirst<PetModule>(), nullptr);
  for (int step = 0; step < 60 * 50; ++step) {
    client.Step();
    Look();
  }
  EXPECT_THAT(casts, IsSupersetOf({1, 2, 3, 4, 5, 6, 7, 10, 12, 14}));
  EXPECT_THAT(hits, IsSupersetOf({1, 2, 6, 7, 11, 12, 13, 14}));
  EXPECT_THAT(buffs, IsSupersetOf({2, 3, 4, 5, 6}));
}

}  // namespace
}  // namespace game
