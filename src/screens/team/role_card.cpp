/*
 * Fills what role cards have in common from one member message: the texts, the worn pieces, the
 * pet and the look of the hero.
 */
#include "screens/team/role_card.h"

#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"

namespace game {

void RoleCard::ShowCard(const proto::TeamMemberValue& member) {
  const proto::RoleStateData& role = member.statedata();
  txName->SetText(engine::Inert(role.name()));
  txLevel->SetText(engine::Format("{0}:{1}", Word("魂力"), role.unlock_level()));
  txRoleId->SetText(engine::Format("#{0}", role.id()));
  ShowWornPieces(equipmentSlotViews, member.roleequipmentdata());

  engine::Object& companion = *petAnimator->object().parent();
  // Hidden first and shown again only when a worn piece is a pet, so a card that is filled anew
  // doesn't keep the companion of the role before.
  companion.SetShown(false);
  for (const proto::RoleEquipmentValue& worn : member.roleequipmentdata().equipmentvalue()) {
    if (worn.equipmenttype() != static_cast<int>(EquipmentSlotType::Pet)) continue;
    companion.SetShown(true);
    petAnimator->SetInt("PetIndex", worn.equipmentdata().itemindex());
  }
  animator->SetTrigger("Change");
  animator->SetInt("JobIndex", role.jobid());
  animator->SetInt("SkinIndex", role.skinindex());
}

}  // namespace game
