/*
 * Opens the settings, the language list and the QR scanner in turn and hands each to See under a
 * name of its own.
 */
#include "engine/device/camera.h"
#include "screens/settings/language_dialog.h"
#include "screens/settings/qr_scan.h"
#include "screens/settings/settings_dialog.h"
#include "support/see.h"
#include "support/test_client.h"

namespace game {
namespace {

TEST(SettingsPictures, AreWhole) {
  engine::DeviceCamera camera;
  TestClient client([] { engine::Device::Get().app_version = "1.0"; });
  camera.permitted = true;
  camera.devices = {"back"};
  client.Steps(100);  // past the opening picture

  SettingsDialog& settings = SettingsDialog::GetInstance();
  // Shown by hand, so that the picture has this button whatever the platform.
  settings.btDeleteAccount->object().SetShown(true);
  settings.musicAudio->SetValue(0.6f);
  See("settings", settings, [&] { settings.Show(); });
  UiLanguageDialog& languages = UiLanguageDialog::GetInstance();
  See("languages", languages, [&] { languages.Show(); });
  // Both dialogs are closed again so that neither is left open behind the scanner.
  languages.Hide();
  settings.Hide();
  QrLoginScanDialog& scan = QrLoginScanDialog::GetInstance();
  See("qr_scan", scan, [&] { scan.Show(); });
}

}  // namespace
}  // namespace game
