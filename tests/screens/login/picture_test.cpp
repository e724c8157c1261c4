/*
 * Walks from the title through code login, sign-in, role creation and deletion, and takes a
 * picture of each screen on the way. Later pictures need the earlier steps, since the role list is
 * filled by the role created just before.
 */
#include <gtest/gtest.h>

#include <string>

#include "screens/login/qr_login.h"
#include "screens/login/role_creation.h"
#include "screens/login/role_deletion.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "screens/store/payment_wait.h"
#include "support/player.h"
#include "support/see.h"

namespace game {
namespace {

// The way into the game.
TEST(LoginPictures, AreWhole) {
  Player player;
  // Runs 40 steps first, so that what the last tap set moving can settle. Without open, the screen
  // is taken as it stands.
  const auto see = [&](
                       const std::string& name, const engine::Component& screen,
                       const std::function<void()>& open = [] {}) {
    player.Steps(40);
    See(name, screen, open);
  };
  MainPenal& title = player.Find<MainPenal>();
  RoleListPanel& roles = player.Find<RoleListPanel>();
  RoleCreatePanel& creation = player.Find<RoleCreatePanel>();
  see("title", title);

  player.Tap(*title.tgUserAgreement);
  player.Tap(*title.btQrCodeLogin);
  QrLoginDialog& code = QrLoginDialog::GetInstance();
  player.Await([&] { return static_cast<bool>(code.rawImage->sprite()); });
  // The code has arrived, so the retry part is shown by hand to have both in one picture.
  code.btRetry->object().parent()->SetShown(true);
  see("qr_login", code);
  player.Tap(*code.btClose);

  player.Tap(*title.btTapTapLogin);
  player.Await([&] { return roles.object().shown(); });
  see("role_list_empty", roles);
  player.Tap(*roles.btCreate);
  see("role_creation", creation, [&] { creation.Show(); });
  player.Tap(*creation.inputName);
  player.Type("Alba");
  player.Tap(*creation.btCreate);
  // Joining becomes possible once the new role is in the list.
  player.Await([&] { return roles.btJoinGame->usable(); });
  see("role_list", roles, [&] { roles.Show(); });

  player.Tap(*roles.btDeleteRole);
  see("role_deletion", DeleteRoleDialog::GetInstance());
  DeleteRoleDialog::GetInstance().Hide();
  // Shown directly, as no purchase is made here.
  PayRequireDialog::GetInstance().Show();
  see("payment_wait", PayRequireDialog::GetInstance());
}

}  // namespace
}  // namespace game
