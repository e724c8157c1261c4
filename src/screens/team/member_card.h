#pragma once

#include "engine/data/fields.h"
#include "engine/ui/button.h"
#include "screens/team/role_card.h"
#include "ui/base_dialog.h"

namespace game {

// The card of a role that the server wants to show.
class TeamMemberInfoDialog : public BaseDialog<TeamMemberInfoDialog>, public RoleCard {
 public:
  engine::Handle<engine::Button> btClick;

  using BaseDialog::Show;
  void Show(const proto::TeamMemberValue& member);

  FIELDS(btClick, txName, txLevel, txRoleId, animator, petAnimator, equipmentSlotViews)

 protected:
  void InitDialog() override;
};

}  // namespace game
