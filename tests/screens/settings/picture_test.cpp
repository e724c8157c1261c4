#include <filesystem>
#include <functional>
#include <string>

#include "../../ui/whole.h"
#include "core/text/language.h"
#include "engine/device/camera.h"
#include "engine/device/qr_codes.h"
#include "engine/draw/canvas.h"
#include "screens/settings/language_dialog.h"
#include "screens/settings/qr_scan.h"
#include "screens/settings/settings_dialog.h"
#include "support/test_client.h"

namespace game {
namespace {

class SettingsPictureTest : public testing::Test {
 protected:
  SettingsPictureTest() {
    camera.permitted = true;
    camera.devices = {"back"};
    client.Steps(100);  // past the opening picture
  }

  // Opens one dialog after the other and hands it over once it has been drawn.
  void ForEach(const std::function<void(const engine::Object&, const std::string& name)>& look) {
    const auto open = [&](auto& dialog, const char* name) {
      dialog.Show();
      client.Steps(15);
      if (camera.playing()) camera.See(engine::DrawQrCode("5", 640, 480));
      client.Steps(2);
      look(dialog.object(), name);
      dialog.Hide();
    };
    open(SettingsDialog::GetInstance(), "settings");
    open(UiLanguageDialog::GetInstance(), "languages");
    open(QrLoginScanDialog::GetInstance(), "qr_scan");
  }

  engine::DeviceCamera camera;
  TestClient client{[] { engine::Device::Get().app_version = "1.0"; }};
};

TEST_F(SettingsPictureTest, AreWholeOnEveryScreenInEveryLanguage) {
  SettingsDialog::GetInstance().btDeleteAccount->object().SetShown(true);
  for (const int height : {174, 192, 240}) {
    const auto canvas = engine::Canvas::InMemory(108, height);
    for (int i = 0; i < 8; ++i) {
      SCOPED_TRACE(testing::Message() << "height " << height << "0, language " << i);
      LanguageManager::GetInstance().SetLanguageType(static_cast<LanguageType>(i));
      ForEach([](const engine::Object& dialog, const std::string&) { ExpectWhole(dialog); });
    }
  }
}

// For the eye, in build/pictures.
TEST_F(SettingsPictureTest, Dialogs) {
  const auto canvas = engine::Canvas::InMemory(1080, 1920);
  std::filesystem::create_directories("build/pictures");
  for (const auto& [language, end] :
       {std::pair(LanguageType::CN, "_cn"), std::pair(LanguageType::EN, "_en")}) {
    LanguageManager::GetInstance().SetLanguageType(language);
    SettingsDialog::GetInstance().musicAudio->SetValue(0.6f);
    ForEach([&](const engine::Object&, const std::string& name) {
      canvas->SavePicture("build/pictures/" + name + end + ".png");
    });
  }
}

}  // namespace
}  // namespace game
