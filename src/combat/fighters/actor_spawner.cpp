/*
 * Each spawn takes an actor for the wanted figure from a pool, or copies one from its template,
 * and hands it a new CombatUnit through SetCombat. Heroes go through SpawnRole, fighters without a
 * role through SpawnCombat. Pools are kept by template number, so an actor is reused only for its
 * own figure, while units are made anew each time. A pooled actor keeps its last unit until
 * SetCombat replaces it, which is how RecycleFallen can tell whose life is over.
 */
#include "combat/fighters/actor_spawner.h"

#include <algorithm>
#include <utility>

#include "combat/effects/ground_order.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/movement.h"
#include "core/data/data_store.h"
#include "core/data/fighter_template.h"
#include "core/data/job_template.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/runtime.h"
#include "stores/roles.h"

namespace game {
namespace {

using engine::Template;
using engine::Vec3;

// That of the role's skin, if the job has such a skin.
const Template& FigureOf(const JobTemplate& job, const EncryptionRoleStateData& role) {
  // An index of 0 or less, or one that the job doesn't list, falls back to the job's own figure.
  const int worn = role.skinIndex.Value();
  const JobSkinInfo* const skin = worn > 0 ? job.FindSkin(worn) : nullptr;
  return skin ? skin->combatModulePrefab : job.combatModulePrefab;
}

void Place(CombatModule& actor, const Vec3& position) {
  actor.GetMovementModule()->SetPosition(position.x, position.y, position.z);
}

// Half of a random disc offset is added to x and to a random height, so y can end a little outside
// 0 to ySpread. With x 3, an offset of (0.6, -0.8) and a height of 0, the place is (3.3, -0.4).
Vec3 PlaceAround(float x, float ySpread) {
  const engine::Vec2 offset = engine::Chance().InDisc();
  const float y = engine::Chance().Between(0, ySpread);
  return {x + 0.5f * offset.x, y + 0.5f * offset.y, 0};
}

}  // namespace

CombatModule* CombatSpawner::SpawnRole(CombatTag tag, const EncryptionRoleStateData& role,
                                       const EncryptionRoleSkillData& skills,
                                       const EncryptionRoleEquipmentData& equipment,
                                       const EncryptionRoleArtifactData& artifacts,
                                       const Vec3& position) {
  const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(role.jobId.Value());
  // Checked before an actor is taken, so an unknown job leaves the pools untouched.
  if (!job) return nullptr;
  CombatModule& actor = GetCombatModule(FigureOf(*job, role));
  actor.SetCombatRoleId(role.id.Value());

  CombatUnitSetup setup{.combatTag = tag,
                        .level = role.level,
                        .unlockLevel = role.unlockLevel,
                        .skinNumber = role.skinNumber};
  // The figure follows the skin on both sides, but only a hero of the player also gets the index
  // into its setup; others keep the default.
  if (tag == CombatTag::PlayerHero) setup.stateSkinIndex = role.skinIndex;
  setup.states[StateType::Strength] = role.strength;
  setup.states[StateType::Dexterity] = role.dexterity;
  setup.states[StateType::Intelligence] = role.intelligence;
  setup.states[StateType::Mana] = role.mana;
  setup.states[StateType::Constitution] = role.constitution;

  const auto unit = std::make_shared<CombatUnit>();
  // Must come before SetCombat, which reads the unit's combat tag. The vitals are reset last, when
  // artifacts, equipment and skills are all in place.
  unit->Initialize(std::move(setup), job, DamageElementType::Melee);
  actor.SetCombat(unit);
  Place(actor, position);  // before its pets, which come with the equipment
  unit->SetArtifactData(artifacts);
  unit->SetEquipmentData(equipment);
  unit->SetSkills(skills);
  unit->ResetVitals();
  return &actor;
}

CombatModule* CombatSpawner::SpawnHero(const EncryptionRoleStateData& role,
                                       const EncryptionRoleSkillData& skills,
                                       const EncryptionRoleEquipmentData& equipment,
                                       const EncryptionRoleArtifactData& artifacts,
                                       const Vec3& position) {
  CombatModule* actor =
      SpawnRole(CombatTag::PlayerHero, role, skills, equipment, artifacts, position);
  const RoleProfile& current = RoleStateManager::GetInstance().CurrentRole();
  // Compared by id, since the role passed in may belong to another team member. Without a current
  // role the local hero stays as it was.
  if (current && current->id.Value() == role.id.Value()) {
    LocalHeroManager::GetInstance().SetLocalHero(actor);
  }
  return actor;
}

CombatModule* CombatSpawner::SpawnEnemyHero(const EncryptionRoleStateData& role,
                                            const EncryptionRoleSkillData& skills,
                                            const EncryptionRoleEquipmentData& equipment,
                                            const EncryptionRoleArtifactData& artifacts,
                                            const Vec3& position) {
  return SpawnRole(CombatTag::EnemyHero, role, skills, equipment, artifacts, position);
}

CombatModule* CombatSpawner::SpawnHero(const EncryptionTeamMemberValue& member, float x,
                                       float ySpread) {
  return SpawnHero(member.encryptionRoleStateData, member.encryptionRoleSkillData,
                   member.encryptionRoleEquipmentData, member.encryptionRoleArtifactData,
                   PlaceAround(x, ySpread));
}

CombatModule* CombatSpawner::SpawnEnemy(const EncryptionTeamMemberValue& member, float x,
                                        float ySpread) {
  return SpawnEnemyHero(member.encryptionRoleStateData, member.encryptionRoleSkillData,
                        member.encryptionRoleEquipmentData, member.encryptionRoleArtifactData,
                        PlaceAround(x, ySpread));
}

CombatModule& CombatSpawner::SpawnMonster(const FighterTemplate& monster, const Vec3& position) {
  std::vector<std::shared_ptr<CombatSkillData>> skills;
  for (CombatSkillData& skill : monster.BuildCombatSkills()) {
    skills.push_back(std::make_shared<CombatSkillData>(std::move(skill)));
  }
  const CombatUnitSetup setup{
      .combatTag = CombatTag::Mob, .level = monster.level, .states = monster.GetStateDictionary()};
  // SpawnCombat has no path that returns none, so its result can be dereferenced.
  CombatModule& actor = *SpawnCombat(monster.combatModulePrefab, setup, std::move(skills), position,
                                     monster.attackDamageElementType);
  // Monsters with the same figure share a pool, so a reused actor may have been another monster
  // before. Name, picture and move type are therefore set on each spawn.
  actor.SetCombatName(monster.GetName());
  actor.SetFrameMobSprite(monster.sprite);
  actor.SetFrameMobMoveType(static_cast<int>(monster.mobMoveType));
  return actor;
}

CombatModule* CombatSpawner::SpawnCombat(const Template& figure, const CombatUnitSetup& setup,
                                         std::vector<std::shared_ptr<CombatSkillData>> skills,
                                         const Vec3& position, DamageElementType element) {
  CombatModule& actor = GetCombatModule(figure ? figure : mobCombatPrefab);
  const auto unit = std::make_shared<CombatUnit>();
  unit->Initialize(setup, nullptr, element);
  actor.SetCombat(unit);
  unit->SetSkills(std::move(skills));
  unit->ResetVitals();
  // Placing can wait until the end here: unlike in SpawnRole, no equipment brings pets that need
  // the position.
  Place(actor, position);
  return &actor;
}

CombatModule& CombatSpawner::GetCombatModule(const Template& figure) {
  auto& pool = modulePools_[figure.number()];
  if (pool.empty()) {
    CombatModule& actor = figure.Copy<CombatModule>();
    // Recycle looks up the pool by this number, so it has to be the key used above.
    actor.prefabHashCode = figure.number();
    actors_.emplace_back(actor);
    return actor;
  }
  CombatModule& actor = *pool.front();
  pool.pop_front();
  // A reused actor comes back as its last life left it, so colour, turn and offsets are set back
  // before it is shown.
  if (engine::SpriteView* sprite = actor.GetGfxSpriteRenderer()) {
    sprite->colour = {};
    sprite->object().SetTurn(0);
    sprite->object().SetPosition({});
  }
  if (GroundOrder* order = actor.GetGroundOrder()) order->SetBeside({});
  actor.object().SetShown(true);
  return actor;
}

void CombatSpawner::Recycle(CombatModule& actor) {
  auto& pool = modulePools_[actor.prefabHashCode];
  // An actor can be handed back twice, for example by RecycleFallen and again at the end of its
  // death clip. A second entry in the pool would give one actor to two units.
  if (std::ranges::find(pool, &actor) != pool.end()) return;
  actor.object().SetShown(false);
  pool.emplace_back(actor);
}

void CombatSpawner::RecycleFallen() {
  // Actors that already wait can turn up here too, still holding their last unit; Recycle leaves
  // them alone. Handles whose actor is gone are skipped.
  for (const auto& actor : actors_) {
    if (actor && actor->GetCombat() && actor->GetCombat()->IsReleased()) Recycle(*actor);
  }
}

}  // namespace game
