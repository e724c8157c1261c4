/*
 * Registers five types with the engine's view registry: the settings dialog, the language dialog
 * with its item, the QR login scanner and the CD key dialog.
 */
#include "screens/settings/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/settings/gift_code.h"
#include "screens/settings/language_dialog.h"
#include "screens/settings/qr_scan.h"
#include "screens/settings/settings_dialog.h"

namespace game {

void RegisterSettings(engine::Views& views) {
  views.Register<SettingsDialog>();
  views.Register<UiLanguageDialog>();
  views.Register<UiLanguageItem>();
  views.Register<QrLoginScanDialog>();
  views.Register<UseCdKeyDialog>();
}

}  // namespace game
