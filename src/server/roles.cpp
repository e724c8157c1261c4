/*
 * Creates roles and answers the requests about their attributes, skills and buffs. AddRole fills
 * in a new role and puts it on the start map; AddMadeUpRoles uses it for the people of the
 * village. The handlers work on the role's own data: they answer with the skill or state as it
 * stands afterwards, even if a wish to learn or to spend points was turned down, and tell the team
 * through SendMember only after a change.
 */
#include "server/roles.h"

#include <algorithm>
#include <iterator>

#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "server/maps.h"
#include "server/team.h"

namespace game::server {

namespace {

constexpr int kStartMap = 56;
constexpr int kVillage = 57;
constexpr int kSlots = 20;  // in each pocket, without bags

// The pointer leads into the role's own data, so callers change the skill through it. It is null
// if the role doesn't have the skill.
proto::RoleSkillValue* FindSkill(Role& role, int index) {
  auto& skills = *role.data.mutable_skilldata()->mutable_roleskillvalues();
  const auto found = std::ranges::find(
      skills, index, [](const proto::RoleSkillValue& skill) { return skill.skillindex(); });
  return found != skills.end() ? &*found : nullptr;
}

bool MayLearn(const World& world, const Role& role, const proto::RoleSkillValue& skill) {
  const SkillTemplate* found = FindTemplate(world.data->skillTemplates, skill.skillindex());
  const int level = skill.skilllearnlevel();
  // The level learned so far is also the index of the next entry in learnLevels, so it has to be
  // below the size before the list is read further down.
  if (!found || level >= skill.skillunlocklevel() || level >= std::ssize(found->learnLevels)) {
    return false;
  }
  // Two points for each level of the role, and each learned level of any skill costs one. A new
  // role of level 1 whose first skill is learned has 2 - 1 = 1 left.
  int points = 2 * role.state().level();
  for (const proto::RoleSkillValue& learned : role.data.skilldata().roleskillvalues()) {
    points -= learned.skilllearnlevel();
  }
  return points > 0 && found->learnLevels[level].Value() <= role.state().unlock_level();
}

// The points of the level pay for the first three attributes; two others, and what the three take
// beyond that, are paid by the special points that come with every tenth level.
bool MaySpend(const proto::RoleStateData& state) {
  const std::int64_t plain =
      std::int64_t{state.strength()} + state.dexterity() + state.intelligence();
  const std::int64_t special = std::int64_t{state.mana()} + state.constitution();
  // At level 25 there are 24 plain points and 25 / 10 + 1 = 3 special ones. With 26 plain and 1
  // special spent, 1 + 2 = 3 still passes; one more of either doesn't. Plain points left over
  // don't pay for the other two attributes, as the difference stops at 0.
  return special + std::max<std::int64_t>(plain - (state.level() - 1), 0) <= state.level() / 10 + 1;
}

}  // namespace

Role& AddRole(World& world, std::int64_t id, const JobTemplate& job, const std::string& name) {
  // The id should be a new one: for a role that exists already, this finds the old entry, and the
  // skills below would be added to those it has. AddMadeUpRoles therefore looks for the role
  // first.
  Role& role = world.roles[id];
  proto::RoleStateData& state = role.state();
  state.set_id(id);
  state.set_createtime(world.Now());
  state.set_jobid(job.index.Value());
  state.set_level(1);
  state.set_unlock_level(1);
  state.set_name(name);

  proto::RoleInventoryData& money = *role.data.mutable_roleinventorydata();
  money.set_id(id);
  money.set_spritestones(1000);
  money.set_itemslot(kSlots);
  money.set_equipmentslot(kSlots);
  money.set_supplyslot(kSlots);
  money.set_specialslot(kSlots);

  proto::RoleSkillData& skills = *role.data.mutable_skilldata();
  for (const auto& listed : job.skillTemplates) {
    proto::RoleSkillValue& skill = *skills.add_roleskillvalues();
    skill.set_skillid(world.NextNumber());
    skill.set_skillindex(listed.value->index.Value());
    skill.set_skillunlocklevel(1);
    // The size already counts the skill just added, so it is 1 for the first of the job only.
    skill.set_skilllearnlevel(skills.roleskillvalues_size() == 1 ? 1 : 0);
  }
  proto::RoleJobValue& own = *skills.add_rolejobvalues();
  own.set_jobindex(job.index.Value());
  own.set_joblevel(1);

  EnterMap(world, role, kStartMap);
  return role;
}

void AddMadeUpRoles(World& world) {
  const struct {
    std::int64_t id;
    const char* name;
    engine::Vec2 position;
  } people[] = {
      {1001, "Moss", {-2.5f, 1.2f}}, {1002, "Wren", {0.4f, 0.6f}}, {1003, "Flint", {2.6f, 1}}};
  std::vector<const JobTemplate*> jobs;
  for (const auto& job : world.data->jobTemplates) {
    if (job && job->isOpenCreate) jobs.push_back(job.get());
  }
  // Also keeps the remainder below from dividing by zero.
  if (jobs.empty()) return;
  for (std::size_t i = 0; i < std::size(people); ++i) {
    Role* role = world.FindRole(people[i].id);
    // With two open jobs, the three people get the first, the second and the first again. A role
    // that exists keeps its job and name, but is put back in its place like a new one.
    if (!role) role = &AddRole(world, people[i].id, *jobs[i % jobs.size()], people[i].name);
    EnterMap(world, *role, kVillage);
    role->position = people[i].position;
  }
}

void OnSkillList(Player player) {
  player.client.hasSkills = true;
  player.client.Send(ERoleSkillList, player.role.data.skilldata());
}

namespace {

void OnAddSkill(Player player, const proto::Int32Data& index) {
  proto::RoleSkillValue* skill = FindSkill(player.role, index.value());
  if (!skill) return player.client.Refuse(Refusal::kGone);
  // Kept in a variable, because raising the level changes what MayLearn would answer afterwards.
  const bool learns = MayLearn(player.world, player.role, *skill);
  if (learns) skill->set_skilllearnlevel(skill->skilllearnlevel() + 1);
  player.client.Send(ERoleAddSkill, *skill);
  if (learns) SendMember(player.world, player.role);
}

void OnDisableSkill(Player player, const proto::Int32Data& index) {
  proto::RoleSkillValue* skill = FindSkill(player.role, index.value());
  if (!skill) return player.client.Refuse(Refusal::kGone);
  // The request names only the skill, not the state wanted, so sending it twice restores the first
  // state.
  skill->set_skilldisable(!skill->skilldisable());
  player.client.Send(ERoleDisableSkill, *skill);
  SendMember(player.world, player.role);
}

void OnAddAbility(Player player, const proto::Int32Array2Data& points) {
  const auto& added = points.values();
  // A copy: the points are tried on it, and the role changes only if MaySpend accepts the sum.
  proto::RoleStateData state = player.role.state();
  const bool isWhole = added.size() == 5 && std::ranges::all_of(added, [](int points) {
                         return points >= 0 && points <= 1000;
                       });
  if (isWhole) {
    state.set_strength(state.strength() + added[0]);
    state.set_dexterity(state.dexterity() + added[1]);
    state.set_intelligence(state.intelligence() + added[2]);
    state.set_mana(state.mana() + added[3]);
    state.set_constitution(state.constitution() + added[4]);
  }
  // The size is checked before the elements are read, and a negative number, which would take
  // points back, is turned down as well.
  const bool isAllowed = isWhole && MaySpend(state);
  if (isAllowed) player.role.state() = state;
  // The role's state and not the copy, so that after a refusal the client gets the old values
  // back.
  player.client.Send(ERoleAddAbility, player.role.state());
  if (isAllowed) SendMember(player.world, player.role);
}

void OnBuffList(Player player, const proto::Int64Data& version) {
  const proto::BuffData& buffs = player.role.buffs;
  if (buffs.version() > version.value()) player.client.Send(ERoleBuffList, buffs);
}

}  // namespace

Topic RoleTopic() {
  return {.routes = {{ERoleSkillList, &OnSkillList},
                     {ERoleAddSkill, &OnAddSkill},
                     {ERoleAddAbility, &OnAddAbility},
                     {ERoleDisableSkill, &OnDisableSkill},
                     {ERoleBuffList, &OnBuffList}},
          .welcomeBack = [](Player player) {
            player.client.Send(ERoleAddAbility, player.role.state());
          }};
}

}  // namespace game::server
