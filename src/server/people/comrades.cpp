#include "server/people/comrades.h"

#include <algorithm>
#include <iterator>

#include "core/data/item_template.h"
#include "core/data/job_template.h"
#include "core/rules.h"
#include "server/fights/maps.h"
#include "server/hero/roles.h"
#include "server/people/team.h"

namespace game::server {

namespace {

constexpr int kVillage = 57;

struct Person {
  std::int64_t id;
  const char* name;
  engine::Vec2 position;  // in the village
};
constexpr Person kPeople[] = {
    {1001, "Moss", {-2.5f, 1.2f}}, {1002, "Wren", {0.4f, 0.6f}}, {1003, "Flint", {2.6f, 1}}};
static_assert(std::size(kPeople) + 1 >= kTeamSize);  // who plays alone finds a whole party

bool IsForHands(int slot) {
  return slot == static_cast<int>(EquipmentSlotType::MainHands) ||
         slot == static_cast<int>(EquipmentSlotType::SubHands);
}

// The best that a role of this level can wield.
const EquipmentTemplate* FindWeapon(const World& world, DamageElementType element, int level) {
  const EquipmentTemplate* best = nullptr;
  for (const auto& piece : world.data->equipmentTemplates) {
    if (!piece || piece->equipmentType != EquipmentSlotType::MainHands ||
        piece->attackDamageElementType != element || piece->level.Value() > level) {
      continue;
    }
    if (!best || best->level.Value() < piece->level.Value()) best = piece.get();
  }
  return best;
}

// Everything that the player has put into his own attack.
void SetAttack(proto::RoleStateData& state, DamageElementType element, int points) {
  state.set_strength(element == DamageElementType::Melee ? points : 0);
  state.set_dexterity(element == DamageElementType::Range ? points : 0);
  state.set_intelligence(element == DamageElementType::Magic ? points : 0);
}

}  // namespace

void AddComrades(World& world) {
  std::vector<const JobTemplate*> jobs;
  for (const auto& job : world.data->jobTemplates) {
    if (job && job->isOpenCreate) jobs.push_back(job.get());
  }
  if (jobs.empty()) return;
  for (std::size_t i = 0; i < std::size(kPeople); ++i) {
    Role* role = world.FindRole(kPeople[i].id);
    if (!role) role = &AddRole(world, kPeople[i].id, *jobs[i % jobs.size()], kPeople[i].name);
    if (role->state().teamid() == 0) SendHome(world, *role);
  }
}

void SendHome(World& world, Role& comrade) {
  EnterMap(world, comrade, kVillage);
  const auto person = std::ranges::find(kPeople, comrade.id(), &Person::id);
  if (person != std::end(kPeople)) comrade.position = person->position;
}

proto::TeamMemberValue ComradeValue(const World& world, const Role& comrade, const Role& player) {
  proto::TeamMemberValue value = MemberValue(comrade);
  const JobTemplate* job = FindTemplate(world.data->jobTemplates, comrade.state().jobid());
  if (!job) return value;
  const DamageElementType element = job->attackDamageElementType;
  const proto::RoleStateData& strong = player.state();
  proto::RoleStateData& state = *value.mutable_statedata();
  state.set_mapindex(strong.mapindex());
  state.set_level(strong.level());
  state.set_unlock_level(strong.unlock_level());
  state.set_mana(strong.mana());
  state.set_constitution(strong.constitution());
  SetAttack(state, element, strong.strength() + strong.dexterity() + strong.intelligence());

  proto::RoleEquipmentData& worn = *value.mutable_roleequipmentdata();
  worn.Clear();
  int forged = 0;
  for (const proto::RoleEquipmentValue& piece : player.data.roleequipmentdata().equipmentvalue()) {
    if (!IsForHands(piece.equipmenttype())) *worn.add_equipmentvalue() = piece;
    if (piece.equipmenttype() == static_cast<int>(EquipmentSlotType::MainHands)) {
      forged = piece.equipmentdata().itemextravalue2();
    }
  }
  if (const EquipmentTemplate* weapon = FindWeapon(world, element, strong.level())) {
    proto::RoleEquipmentValue& piece = *worn.add_equipmentvalue();
    piece.set_equipmenttype(static_cast<int>(EquipmentSlotType::MainHands));
    piece.mutable_equipmentdata()->set_id(comrade.id());
    piece.mutable_equipmentdata()->set_itemindex(weapon->index.Value());
    piece.mutable_equipmentdata()->set_itemextravalue(forged);
    piece.mutable_equipmentdata()->set_itemextravalue2(forged);
  }
  return value;
}

}  // namespace game::server
