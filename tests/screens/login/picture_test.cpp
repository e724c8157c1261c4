#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "core/text/language.h"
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

// Walks the way into the game. Every screen on it is whole at every height and in every language,
// and build/pictures gets it for the eye.
class LoginPictures : public testing::Test {
 protected:
  void See(const std::string& name) {
    player.Steps(40);
    LanguageManager& language = LanguageManager::GetInstance();
    for (const int height : {174, 192, 240}) {
      const auto canvas = engine::Canvas::InMemory(108, height);
      for (int i = 0; i < 8; ++i) {
        SCOPED_TRACE(testing::Message() << name << ", height " << height << "0, language " << i);
        language.SetLanguageType(static_cast<LanguageType>(i));
        player.Steps(1);
        for (const auto& view : player.runtime.scene.tops()) ExpectWhole(*view);
      }
    }
    std::filesystem::create_directories("build/pictures");
    const auto canvas = engine::Canvas::InMemory(1080, 1920);
    for (const LanguageType type : {LanguageType::EN, LanguageType::CN}) {
      language.SetLanguageType(type);
      player.Steps(1);
      const char* ending = type == LanguageType::EN ? "_en.png" : "_cn.png";
      canvas->SavePicture("build/pictures/" + name + ending);
    }
  }

  Player player;
};

TEST_F(LoginPictures, AreWhole) {
  MainPenal& title = player.Find<MainPenal>();
  RoleListPanel& roles = player.Find<RoleListPanel>();
  RoleCreatePanel& creation = player.Find<RoleCreatePanel>();
  See("title");

  player.Tap(*title.tgUserAgreement);
  player.Tap(*title.btQrCodeLogin);
  QrLoginDialog& code = QrLoginDialog::GetInstance();
  player.Await([&] { return static_cast<bool>(code.rawImage->sprite()); });
  code.btRetry->object().parent()->SetShown(true);
  See("qr_login");
  player.Tap(*code.btClose);

  player.Tap(*title.btTapTapLogin);
  player.Await([&] { return roles.object().shown(); });
  See("role_list_empty");
  player.Tap(*roles.btCreate);
  See("role_creation");
  player.Tap(*creation.inputName);
  player.Type("Alba");
  player.Tap(*creation.btCreate);
  player.Await([&] { return roles.btJoinGame->usable(); });
  See("role_list");

  player.Tap(*roles.btDeleteRole);
  See("role_deletion");
  DeleteRoleDialog::GetInstance().Hide();
  PayRequireDialog::GetInstance().Show();
  See("payment_wait");
}

}  // namespace
}  // namespace game
