/*
 * Creates roles and lets players develop them: attributes, skills and soul power. Two numbers
 * govern a skill: books raise the level up to which it is open, and skill points raise the level
 * learned within that limit. Requests are checked against the role's own data, and most are
 * answered with the resulting state even when refused, so that the client shows what really holds.
 * Changes that succeed are also passed on through SendMember.
 */
#include "server/hero/roles.h"

#include <algorithm>
#include <iterator>

#include "core/data/item_template.h"
#include "core/data/job_template.h"
#include "core/data/level_table.h"
#include "core/data/skill_template.h"
#include "core/rules.h"
#include "proto/numbers.h"
#include "server/base/members.h"
#include "server/hero/cards.h"
#include "server/hero/inventory.h"
#include "server/hero/rewards.h"

namespace game::server {

namespace {

constexpr int kSlots = 20;  // in each pocket, without bags
constexpr int kFirstCardDays = 7;

// Points into the role's own data, so changes through it last. Null when the role has no entry for
// the skill, even if its job teaches it.
proto::RoleSkillValue* FindSkill(Role& role, int index) {
  auto& skills = *role.data.mutable_skilldata()->mutable_roleskillvalues();
  const auto found = std::ranges::find(
      skills, index, [](const proto::RoleSkillValue& skill) { return skill.skillindex(); });
  return found != skills.end() ? &*found : nullptr;
}

bool MayLearn(const World& world, const Role& role, const proto::RoleSkillValue& skill) {
  const SkillTemplate* found = FindTemplate(world.data->skillTemplates, skill.skillindex());
  // The level learned so far is also the index of the next level's requirement: at level 2,
  // learnLevels[2] is what the third level asks for. The bounds test must therefore come before
  // the lookup.
  const int level = skill.skilllearnlevel();
  if (!found || level >= skill.skillunlocklevel() || level >= std::ssize(found->learnLevels)) {
    return false;
  }
  // Points are not stored but worked out anew: the total for the role's level, less one for each
  // level learned. Skills learned to 3 and 2 take 5 points, and the first level given at creation
  // counts too.
  int points = kSkillPointsPerLevel * role.state().level();
  for (const proto::RoleSkillValue& learned : role.data.skilldata().roleskillvalues()) {
    points -= learned.skilllearnlevel();
  }
  // The requirement is measured against the soul power, not the role's level.
  return points > 0 && found->learnLevels[level].Value() <= role.state().unlock_level();
}

// Compares addresses, so `skill` must be the template in the world's data and not a copy of it.
bool Teaches(const JobTemplate& job, const SkillTemplate& skill) {
  return std::ranges::count(job.shareSkills, &skill) > 0 ||
         std::ranges::any_of(job.skillTemplates,
                             [&skill](const auto& listed) { return listed.value == &skill; });
}

// A weapon, a book to read first, and stones for the first forging.
void GiveStarterBag(World& world, Role& role, const JobTemplate& job) {
  // The first level 1 main-hand weapon that shares the job's element, in the order of the table.
  // Empty entries are passed over, and without a match the role simply gets no weapon.
  const auto fits = [&job](const auto& piece) {
    return piece && piece->equipmentType == EquipmentSlotType::MainHands &&
           piece->level.Value() == 1 &&
           piece->attackDamageElementType == job.attackDamageElementType;
  };
  const auto weapon = std::ranges::find_if(world.data->equipmentTemplates, fits);
  if (weapon != world.data->equipmentTemplates.end()) GiveItem(world, role, **weapon, 1, true);
  constexpr struct {
    int item;
    int count;
  } kGifts[] = {{kFirstBook, 1}, {5, 10}};
  for (const auto& gift : kGifts) {
    const ItemTemplate* item = FindTemplate(world.data->itemTemplates, gift.item);
    if (item) GiveItem(world, role, *item, gift.count, true);
  }
  GiveCard(world, role, Card::kAutoUse, kFirstCardDays);
}

// Expects the attributes as they would be after spending. Widening the first term makes each sum
// 64 bits wide, so large attributes cannot overflow an int.
bool MaySpend(const proto::RoleStateData& state) {
  const AttributePoints given = {
      .usual = std::int64_t{state.strength()} + state.dexterity() + state.intelligence(),
      .special = std::int64_t{state.mana()} + state.constitution()};
  return GetPointsLeft(state.level(), given).special >= 0;
}

void OnAddSkill(Player player, const proto::Int32Data& index) {
  proto::RoleSkillValue* skill = FindSkill(player.role, index.value());
  if (!skill) return player.client.Tell(Notice::kGone);
  const bool learns = MayLearn(player.world, player.role, *skill);
  if (learns) skill->set_skilllearnlevel(skill->skilllearnlevel() + 1);
  // Sent whether or not the level was raised, so a refusal shows as an unchanged skill.
  player.client.Send(ERoleAddSkill, *skill);
  if (learns) SendMember(player.world, player.role);
}

void OnDisableSkill(Player player, const proto::Int32Data& index) {
  proto::RoleSkillValue* skill = FindSkill(player.role, index.value());
  if (!skill) return player.client.Tell(Notice::kGone);
  // The same request switches the skill off and on again.
  skill->set_skilldisable(!skill->skilldisable());
  player.client.Send(ERoleDisableSkill, *skill);
  SendMember(player.world, player.role);
}

void OnAddAbility(Player player, const proto::Int32Array2Data& points) {
  const auto& added = points.values();
  // A copy: the points are added to it first and it replaces the real state only if the whole
  // request is allowed, so nothing is ever half applied.
  proto::RoleStateData state = player.role.state();
  // Five amounts, in the order in which they are added below. The size test guards the indexing,
  // and refusing negative amounts keeps points from being moved out of one attribute into another.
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
  const bool isAllowed = isWhole && MaySpend(state);
  if (isAllowed) player.role.state() = state;
  player.client.Send(ERoleAddAbility, player.role.state());
  if (isAllowed) SendMember(player.world, player.role);
}

// Paid in soul points, and in soul stones where they do not suffice.
void OnRaiseSoulPower(Player player) {
  World& world = player.world;
  Role& role = player.role;
  proto::RoleStateData& state = role.state();
  // Soul power has a fixed ceiling and may run ahead of the role's level by no more than
  // kSoulPowerLead.
  if (state.unlock_level() >= kHighestSoulPower ||
      state.unlock_level() >= state.level() + kSoulPowerLead) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  const std::int64_t price = GetSoulPowerPrice(state.unlock_level());
  // At a price of 100 with 70 soul points, 70 points and 30 soul stones are taken. With 100 points
  // or more, no stones are needed.
  const std::int64_t points = std::min(price, state.soulexp());
  // Checked before anything is taken, so a refusal costs nothing.
  if (role.data.roleinventorydata().spritestones() < price - points) {
    return player.client.Tell(Notice::kSoulStonesShort);
  }
  GainSoulPoints(world, role, -points);
  PaySoulStones(world, role, price - points);
  state.set_unlock_level(state.unlock_level() + 1);
  player.client.Send(ERoleUnlockLevel, IdsAndNumbers({role.id()}, {state.unlock_level()}));
  SendMember(world, role);
}

}  // namespace

Role& AddRole(World& world, std::int64_t id, const JobTemplate& job, const std::string& name) {
  // The id must be new: for one in use this returns the existing role, and the skills below would
  // be added to it a second time.
  Role& role = world.roles[id];
  proto::RoleStateData& state = role.state();
  state.set_id(id);
  state.set_createtime(world.Now());
  state.set_jobid(job.index.Value());
  state.set_level(1);
  state.set_unlock_level(1);
  state.set_name(name);

  // The slots have to be set before GiveStarterBag runs, or the pockets would have no room for its
  // gifts.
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
    // The size is 1 only right after the first skill has been added, so that one starts learned
    // and the others merely open.
    skill.set_skilllearnlevel(skills.roleskillvalues_size() == 1 ? 1 : 0);
  }
  proto::RoleJobValue& own = *skills.add_rolejobvalues();
  own.set_jobindex(job.index.Value());
  own.set_joblevel(1);

  GiveStarterBag(world, role, job);
  role.SetMap(kStartMap);
  return role;
}

bool MayUnlock(const World& world, Role& role, const SkillTemplate& skill, int level) {
  const proto::RoleSkillValue* known = FindSkill(role, skill.index.Value());
  // For a known skill only the level counts; the job is asked only when the role does not have the
  // skill yet.
  if (known) return known->skillunlocklevel() < level;
  const JobTemplate* job = FindTemplate(world.data->jobTemplates, role.state().jobid());
  return job && Teaches(*job, skill);
}

void UnlockSkill(World& world, Role& role, const SkillTemplate& skill, int level) {
  // Checks for itself, so a call with nothing to open is harmless and a level already open is
  // never lowered.
  if (!MayUnlock(world, role, skill, level)) return;
  proto::RoleSkillValue* known = FindSkill(role, skill.index.Value());
  if (!known) {
    known = role.data.mutable_skilldata()->add_roleskillvalues();
    known->set_skillid(world.NextNumber());
    known->set_skillindex(skill.index.Value());
  }
  // Jumps straight to the book's level, from 1 to 3 for instance. The learned level stays as it
  // was, and for a new skill it is 0.
  known->set_skillunlocklevel(level);
  world.Send(role, ERoleAddSkill, *known);
}

void OnSkillList(Player player) {
  player.client.hasSkills = true;
  player.client.Send(ERoleSkillList, player.role.data.skilldata());
}

Topic RoleTopic() {
  return {.routes = {{ERoleSkillList, &OnSkillList, When::kAnyTime},
                     {ERoleAddSkill, &OnAddSkill},
                     {ERoleAddAbility, &OnAddAbility},
                     {ERoleDisableSkill, &OnDisableSkill},
                     {ERoleUnlockLevel, &OnRaiseSoulPower}},
          .welcomeBack = [](Player player) {
            // A returning player gets attributes and skills without asking for them.
            player.client.Send(ERoleAddAbility, player.role.state());
            OnSkillList(player);
          }};
}

}  // namespace game::server
