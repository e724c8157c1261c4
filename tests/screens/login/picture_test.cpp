#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "engine/draw/canvas.h"
#include "screens/login/qr_login.h"
#include "screens/login/role_creation.h"
#include "screens/login/role_deletion.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "screens/store/payment_wait.h"
#include "support/player.h"
#include "ui/whole.h"

namespace game {
namespace {

// Walks the way into the game in one language. Every screen on it is whole at every height, and
// build/pictures gets it for the eye.
class LoginPictures : public testing::TestWithParam<std::string> {
 protected:
  void See(const std::string& name, const engine::Component& view) {
    player.Steps(40);
    for (const int height : {174, 192, 240}) {
      SCOPED_TRACE(testing::Message() << name << ", height " << height << 0);
      const auto canvas = engine::Canvas::InMemory(108, height);
      player.Steps(1);
      ExpectWhole(view.object());
    }
    if (GetParam() != "zh" && GetParam() != "en") return;
    const auto canvas = engine::Canvas::InMemory(1080, 1920);
    player.Steps(1);
    std::filesystem::create_directories("build/pictures");
    canvas->SavePicture("build/pictures/" + name + (GetParam() == "zh" ? "_cn.png" : "_en.png"));
  }

  Player player{[] { engine::Device::Get().language = GetParam(); }};
};

TEST_P(LoginPictures, AreWhole) {
  MainPenal& title = player.Find<MainPenal>();
  RoleListPanel& roles = player.Find<RoleListPanel>();
  RoleCreatePanel& creation = player.Find<RoleCreatePanel>();
  See("title", title);

  player.Tap(*title.tgUserAgreement);
  player.Tap(*title.btQrCodeLogin);
  QrLoginDialog& code = QrLoginDialog::GetInstance();
  player.Await([&] { return static_cast<bool>(code.rawImage->sprite()); });
  code.btRetry->object().parent()->SetShown(true);
  See("qr_login", code);
  player.Tap(*code.btClose);

  player.Tap(*title.btTapTapLogin);
  player.Await([&] { return roles.object().shown(); });
  See("role_list_empty", roles);
  player.Tap(*roles.btCreate);
  See("role_creation", creation);
  player.Tap(*creation.inputName);
  player.Type("Alba");
  player.Tap(*creation.btCreate);
  player.Await([&] { return roles.btJoinGame->usable(); });
  See("role_list", roles);

  player.Tap(*roles.btDeleteRole);
  See("role_deletion", DeleteRoleDialog::GetInstance());
  DeleteRoleDialog::GetInstance().Hide();
  PayRequireDialog::GetInstance().Show();
  See("payment_wait", PayRequireDialog::GetInstance());
}

INSTANTIATE_TEST_SUITE_P(Languages, LoginPictures,
                         testing::Values("zh", "en", "ja", "ko", "zh-Hant", "ru", "es", "it"));

}  // namespace
}  // namespace game
