/*
 * Registers the component types of the login screens one by one, including the skill cell and the
 * adapter inside the role creation panel; a new type needs its own line here.
 */
#include "screens/login/register.h"

#include "engine/data/views.h"
#include "screens/login/qr_login.h"
#include "screens/login/role_creation.h"
#include "screens/login/role_deletion.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"

namespace game {

void RegisterLogin(engine::Views& views) {
  views.Register<MainPenal>();
  views.Register<QrLoginDialog>();
  views.Register<RoleListPanel>();
  views.Register<RoleCreatePanel>();
  views.Register<UiCreateRoleSkillItem>();
  views.Register<UiCreateRoleSkillAdapter>();
  views.Register<DeleteRoleDialog>();
}

}  // namespace game
