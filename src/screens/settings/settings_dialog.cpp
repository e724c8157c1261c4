/*
 * Loads the stored sound, picture and notch choices into the widgets, applies what the player
 * changes and writes everything back together. SetupDialog fills the widgets and connects the
 * handlers; from then on the sliders, the toggle and the two indices hold the current values, and
 * Store reads them from there. Frame rate and view distance are kept as places in tables, so a
 * stored number is checked against its table before use. Hide and the engine's quit event both
 * lead to Store.
 */
#include "screens/settings/settings_dialog.h"

#include <array>
#include <string>
#include <string_view>

#include "base/delay_scheduler.h"
#include "core/game_manager.h"
#include "core/sound/music.h"
#include "core/sound/sound_effects.h"
#include "core/text/enum_names.h"
#include "core/text/language.h"
#include "engine/data/settings.h"
#include "engine/device/device.h"
#include "engine/scene/runtime.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "proto/default_data.pb.h"
#include "screens/settings/gift_code.h"
#include "screens/settings/language_dialog.h"
#include "screens/settings/qr_scan.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/screen_fit.h"

namespace game {

namespace {

constexpr char kEffectVolume[] = "EffectAudioValue";
constexpr char kMusicVolume[] = "MusicAudioValue";
constexpr char kFrameRate[] = "frameRate";
constexpr char kViewDistance[] = "viewDistance";
constexpr char kNotch[] = "bangsToggleValue";

struct ViewDistance {
  std::string_view name;
  float size;  // units of the world across the screen
};
// The place of a row is what gets stored, so reordering the rows changes the meaning of choices
// already saved. The names are keys for Word, not finished text.
constexpr auto kViewDistances =
    std::to_array<ViewDistance>({{"最远", 18}, {"远", 17.5f}, {"中", 17}, {"近", 16.5f}});

// A place in a table of choices, or the usual one when the stored place lies outside.
std::size_t StoredChoice(const char* key, std::size_t count, std::size_t usual) {
  // The sign is tested before the cast, because a negative int would become a huge size_t. With
  // four choices and a usual place of 0, a stored 3 is kept, while 4 and -1 both give 0.
  const int stored = engine::Settings::Get().GetInt(key, static_cast<int>(usual));
  return stored >= 0 && static_cast<std::size_t>(stored) < count ? static_cast<std::size_t>(stored)
                                                                 : usual;
}

bool IsFittedToNotch() {
  // This is the stored value, not the toggle's: a change made in the open dialog shows up here
  // only after Store.
  return engine::Settings::Get().GetInt(kNotch) == 1;
}

void OnAccountDeleted(const proto::Int32Data& reply) {
  constexpr int kGranted = 200;
  constexpr int kTimeToRead = 2000;
  const bool deleted = reply.value() == kGranted;
  // The notice and the delayed quit use the same figure, so the game does not end before the
  // player could read why. Any reply other than 200 leaves it running.
  Notify(Word(deleted ? "删除成功,游戏即将关闭" : "删除失败"), kTimeToRead);
  if (!deleted) return;
  DelayScheduler::GetInstance().InvokeAfterDelay(kTimeToRead,
                                                 [] { engine::Runtime::Get().Quit(); });
}

}  // namespace

void SettingsDialog::SetupDialog() {
  const engine::Settings& stored = engine::Settings::Get();
  const engine::Device& device = engine::Device::Get();
  txVersion->SetText("v" + device.app_version);
  // The window can be closed while the dialog is open.
  engine::Runtime::Get().on_quit.Add({this, &SettingsDialog::Store});

  // The value is set before the handler is added, so loading does not run OnEffectVolumeChanged,
  // and the icon has to be set separately. The music slider below follows the same order.
  effectAudio->SetValue(stored.GetFloat(kEffectVolume));
  ShowEffectVolume(effectAudio->value());
  effectAudio->on_change.Add({this, &SettingsDialog::OnEffectVolumeChanged});
  musicAudio->SetValue(stored.GetFloat(kMusicVolume));
  ShowMusicVolume(musicAudio->value());
  musicAudio->on_change.Add({this, &SettingsDialog::OnMusicVolumeChanged});

  btOpenLanguage->on_click.Add([] { UiLanguageDialog::GetInstance().Show(); });
  // Both labels show translated words and must be written again in the new language.
  // RefreshViewDistance also passes the unchanged size to ScreenFit once more.
  LanguageManager::GetInstance().AddChangeLanguageTypeListener({this, [this](LanguageType) {
                                                                  RefreshLanguageType();
                                                                  RefreshViewDistance();
                                                                }});
  RefreshLanguageType();

  // ApplyFrameRate and RefreshViewDistance use the index as it is, so it has to be loaded and
  // checked before they run.
  frameRateIndex_ = StoredChoice(kFrameRate, GameManager::frameRates.size(), 1);
  ApplyFrameRate();
  btFrameRate->on_click.Add({this, &SettingsDialog::NextFrameRate});
  viewDistanceIndex_ = StoredChoice(kViewDistance, kViewDistances.size(), 0);
  RefreshViewDistance();
  btViewDistance->on_click.Add({this, &SettingsDialog::NextViewDistance});

  // No handler is connected yet, so this moves no panels; Refresh fits them to the stored value.
  bangsToggle->SetOn(IsFittedToNotch());
  bangsToggle->on_change.Add({this, &SettingsDialog::OnNotchToggle});

  btQrLogin->on_click.Add({this, &SettingsDialog::OpenQrLoginScan});
  const bool isIPhone = device.platform == engine::Device::Platform::kIPhone;
  // An iPhone offers account deletion and hides the CD key button; other platforms do the reverse.
  // Both handlers are connected either way.
  btOpenCDKey->object().SetShown(!isIPhone);
  btOpenCDKey->on_click.Add([] { UseCdKeyDialog::GetInstance().Show(); });
  btDeleteAccount->object().SetShown(isIPhone);
  btDeleteAccount->on_click.Add({this, &SettingsDialog::ConfirmDeleteAccount});
}

void SettingsDialog::Show() {
  BaseDialog::Show();
  // SetupDialog sets the toggle but not its animator, so the flag is given here at each showing.
  bangsToggleAnimator->SetFlag("IsOn", IsFittedToNotch());
  btQrLogin->object().SetShown(QrLoginScanDialog::HasCamera());
}

void SettingsDialog::Hide() {
  BaseDialog::Hide();
  Store();
}

// Needs SetupDialog to have run, or the initial state of the widgets and indices would replace the
// stored choices. It can run twice, once from Hide and once at quit; the second run writes the
// current values again.
void SettingsDialog::Store() {
  engine::Settings& stored = engine::Settings::Get();
  stored.SetFloat(kEffectVolume, effectAudio->value());
  stored.SetFloat(kMusicVolume, musicAudio->value());
  stored.SetInt(kFrameRate, static_cast<int>(frameRateIndex_));
  stored.SetInt(kViewDistance, static_cast<int>(viewDistanceIndex_));
  stored.SetInt(kNotch, bangsToggle->on() ? 1 : 0);
  stored.Save();
}

// --- Sound.

void SettingsDialog::OnEffectVolumeChanged(float volume) {
  AudioManager::GetInstance().SetAudioValue(volume);
  ShowEffectVolume(volume);
}

void SettingsDialog::ShowEffectVolume(float volume) {
  iconEffectAudio->SetSprite(volume > 0 ? iconEffectOpenAudio : iconEffectCloseAudio);
}

void SettingsDialog::OnMusicVolumeChanged(float volume) {
  BGMManager::GetInstance().SetAudioValue(volume);
  ShowMusicVolume(volume);
}

void SettingsDialog::ShowMusicVolume(float volume) {
  iconMusicAudio->SetSprite(volume > 0 ? iconMusicOpenAudio : iconMusicCloseAudio);
}

// --- Picture.

void SettingsDialog::NextFrameRate() {
  // The remainder leads from the last place back to 0: with three rates the places go 0, 1, 2, 0.
  frameRateIndex_ = (frameRateIndex_ + 1) % GameManager::frameRates.size();
  ApplyFrameRate();
}

void SettingsDialog::ApplyFrameRate() {
  GameManager& game = GameManager::GetInstance();
  // The manager takes the place in the table, not the rate. The label then reads the rate back
  // from the manager, so it must be written after this call.
  game.SetFrameRate(static_cast<int>(frameRateIndex_));
  txFrameRate->SetText(engine::Format("FPS: {0}", game.frameRate()));
}

void SettingsDialog::NextViewDistance() {
  viewDistanceIndex_ = (viewDistanceIndex_ + 1) % kViewDistances.size();
  RefreshViewDistance();
}

void SettingsDialog::RefreshViewDistance() {
  // StoredChoice and the remainder in NextViewDistance keep the index inside the table; at() would
  // throw for a place outside it.
  const ViewDistance& chosen = kViewDistances.at(viewDistanceIndex_);
  ScreenFit::GetInstance().RefreshOrthographicSize(chosen.size);
  txViewDistance->SetText(Word(chosen.name));
}

void SettingsDialog::RefreshLanguageType() {
  txLanguage->SetText(LocalizedEnumNames::GetInstance().GetEnumName(
      LanguageManager::GetInstance().GetCurrentLanguageType()));
}

void SettingsDialog::OnNotchToggle(bool on) {
  bangsToggleAnimator->SetFlag("IsOn", on);
  // The new state is passed on directly, since IsFittedToNotch would still give the old one until
  // Store runs.
  FitPanels(on);
}

void SettingsDialog::Refresh() {
  FitPanels(IsFittedToNotch());
}

// The upper edge of a panel that fills the screen moves down, its lower edge stays.
void SettingsDialog::FitPanels(bool on) {
  constexpr float kNotchHeight = 90;
  // For a panel placed by its middle, a room of 90 takes 90 off the height and moves the middle
  // down by 45. The upper edge drops by 45 + 45 = 90, and at the lower edge the two 45s cancel
  // out. Without the notch both offsets return to 0.
  const float room = on ? kNotchHeight : 0;
  for (const auto& panel : bangsFitPanels) {
    panel->SetPosition({0, -room / 2});
    panel->SetSizeOffset({0, -room});
  }
}

// --- The account.

void SettingsDialog::OpenQrLoginScan() {
  // Hiding comes first and also stores the settings before the scanner opens.
  Hide();
  QrLoginScanDialog::GetInstance().Show();
}

void SettingsDialog::ConfirmDeleteAccount() {
  // Nothing is sent until OK is pressed. The reply goes to a free function that holds no pointer
  // to this dialog, so it does not matter whether the dialog is still open by then.
  WaringConfirmDialog::GetInstance()
      .Create()
      .SetTitle(Word("警告"))
      .AddOkButton([] { HttpApiClient::GetInstance().DeleteAccount(&OnAccountDeleted); }, 7000)
      .SetContent(Word("删除账户后将清空所有数据,并且无法恢复,确定要继续吗?"))
      .Show();
}

}  // namespace game
