/*
 * Builds the values by which clients know the members of a team, and sends them. An ordinary
 * member goes out as it is, but a comrade is fitted to the role that looks at him, so his value
 * differs from viewer to viewer. That is why SendMember, after a role's own value, sends its
 * comrades to it again before it tells the rest of the team.
 */
#include "server/base/members.h"

#include "core/data/item_template.h"
#include "core/data/job_template.h"

namespace game::server {

namespace {

proto::TeamMemberValue MemberValue(const Role& role) {
  proto::TeamMemberValue value;
  *value.mutable_statedata() = role.state();
  *value.mutable_roleequipmentdata() = role.data.roleequipmentdata();
  *value.mutable_skilldata() = role.data.skilldata();
  *value.mutable_roleartifactdata() = role.artifacts;
  return value;
}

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
    // For level 30, weapons of levels 10, 25 and 40 give the one of 25. Among equals the first in
    // the list stays, and null is returned if none fits.
    if (!best || best->level.Value() < piece->level.Value()) best = piece.get();
  }
  return best;
}

// Everything that the player has put into his own attack.
void SetAttack(proto::RoleStateData& state, DamageElementType element, int points) {
  // All three are written, so nothing of the comrade's own points remains beside the new ones.
  state.set_strength(element == DamageElementType::Melee ? points : 0);
  state.set_dexterity(element == DamageElementType::Range ? points : 0);
  state.set_intelligence(element == DamageElementType::Magic ? points : 0);
}

// A comrade, on the map of the player whom he fights for or against, as strong and as well armed.
proto::TeamMemberValue ComradeValue(const World& world, const Role& comrade, const Role& player) {
  proto::TeamMemberValue value = MemberValue(comrade);
  const JobTemplate* job = FindTemplate(world.data->jobTemplates, comrade.state().jobid());
  // Without a job there is no element to arm him for, so he goes out with his own values.
  if (!job) return value;
  const DamageElementType element = job->attackDamageElementType;
  const proto::RoleStateData& strong = player.state();
  proto::RoleStateData& state = *value.mutable_statedata();
  state.set_mapindex(strong.mapindex());
  state.set_level(strong.level());
  state.set_unlock_level(strong.unlock_level());
  state.set_mana(strong.mana());
  state.set_constitution(strong.constitution());
  // The viewer's points are pooled: 10 strength, 5 dexterity and 40 intelligence make 55 strength
  // for a melee comrade.
  SetAttack(state, element, strong.strength() + strong.dexterity() + strong.intelligence());

  proto::RoleEquipmentData& worn = *value.mutable_roleequipmentdata();
  // Drops the comrade's own gear, which MemberValue has copied.
  worn.Clear();
  int forged = 0;
  for (const proto::RoleEquipmentValue& piece : player.data.roleequipmentdata().equipmentvalue()) {
    // Pieces for the hands stay behind, as the comrade may fight with another element; his weapon
    // is chosen below.
    if (!IsForHands(piece.equipmenttype())) *worn.add_equipmentvalue() = piece;
    if (piece.equipmenttype() == static_cast<int>(EquipmentSlotType::MainHands)) {
      // Remembered for the comrade's weapon; it stays 0 if the viewer has nothing in the main
      // hand.
      forged = piece.equipmentdata().itemextravalue2();
    }
  }
  if (const EquipmentTemplate* weapon = FindWeapon(world, element, strong.level())) {
    proto::RoleEquipmentValue& piece = *worn.add_equipmentvalue();
    piece.set_equipmenttype(static_cast<int>(EquipmentSlotType::MainHands));
    // This piece is made up for the message, and the comrade's role id serves as its id.
    piece.mutable_equipmentdata()->set_id(comrade.id());
    piece.mutable_equipmentdata()->set_itemindex(weapon->index.Value());
    piece.mutable_equipmentdata()->set_itemextravalue(forged);
    piece.mutable_equipmentdata()->set_itemextravalue2(forged);
  }
  return value;
}

}  // namespace

proto::TeamMemberValue ValueFor(const World& world, const Role& member, const Role& viewer) {
  return member.IsComrade() ? ComradeValue(world, member, viewer) : MemberValue(member);
}

void SendMember(World& world, Role& role) {
  world.Send(role, ERefreshTeamMember, MemberValue(role));
  SendComrades(world, role);
  SendMemberToOthers(world, role);
}

void SendComrades(World& world, Role& role) {
  for (const Role* member : world.TeamOf(role)) {
    if (!member->IsComrade()) continue;
    world.Send(role, ERefreshTeamMember, ComradeValue(world, *member, role));
  }
}

void SendMemberToOthers(World& world, Role& role) {
  for (const Role* member : world.TeamOf(role)) {
    // Built anew for each receiver, since a comrade looks different to each of them.
    if (member != &role) world.Send(*member, ERefreshTeamMember, ValueFor(world, role, *member));
  }
}

}  // namespace game::server
