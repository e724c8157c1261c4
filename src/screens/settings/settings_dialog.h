#pragma once

#include <cstddef>
#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/animator.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "ui/base_dialog.h"

namespace game {

// Sound, picture and language as the player likes them. A change takes effect at once; all of them
// are stored when the dialog is hidden, or the game ends.
class SettingsDialog : public BaseDialog<SettingsDialog> {
 public:
  engine::Handle<engine::Label> txVersion;

  engine::Handle<engine::Slider> effectAudio;
  engine::Handle<engine::Image> iconEffectAudio;
  engine::Sprite iconEffectOpenAudio;
  engine::Sprite iconEffectCloseAudio;
  engine::Handle<engine::Slider> musicAudio;
  engine::Handle<engine::Image> iconMusicAudio;
  engine::Sprite iconMusicOpenAudio;
  engine::Sprite iconMusicCloseAudio;

  engine::Handle<engine::Toggle> bangsToggle;
  engine::Handle<engine::Animator> bangsToggleAnimator;
  std::vector<engine::Handle<engine::Box>> bangsFitPanels;  // make room for the screen's notch

  engine::Handle<engine::Button> btOpenLanguage;
  engine::Handle<engine::Label> txLanguage;
  engine::Handle<engine::Button> btFrameRate;
  engine::Handle<engine::Label> txFrameRate;
  engine::Handle<engine::Button> btViewDistance;
  engine::Handle<engine::Label> txViewDistance;

  engine::Handle<engine::Button> btOpenCDKey;
  engine::Handle<engine::Button> btQrLogin;
  engine::Handle<engine::Button> btDeleteAccount;

  void Show() override;
  void Hide() override;

  // Fits the panels to the notch as stored, once they stand.
  void Refresh();
  void RefreshViewDistance();
  void RefreshLanguageType();

  FIELDS(btClose, txVersion, effectAudio, iconEffectAudio, iconEffectOpenAudio,
         iconEffectCloseAudio, musicAudio, iconMusicAudio, iconMusicOpenAudio, iconMusicCloseAudio,
         bangsToggle, bangsToggleAnimator, bangsFitPanels, btOpenLanguage, txLanguage, btFrameRate,
         txFrameRate, btViewDistance, txViewDistance, btOpenCDKey, btQrLogin, btDeleteAccount)

 protected:
  void SetupDialog() override;

 private:
  void Store();

  void ShowEffectVolume(float volume);
  void OnEffectVolumeChanged(float volume);
  void ShowMusicVolume(float volume);
  void OnMusicVolumeChanged(float volume);
  void OnNotchToggle(bool on);
  void FitPanels(bool on);

  void ApplyFrameRate();
  void NextFrameRate();
  void NextViewDistance();

  void OpenQrLoginScan();
  void ConfirmDeleteAccount();

  // Places in the tables of choices.
  std::size_t frameRateIndex_ = 0;
  std::size_t viewDistanceIndex_ = 0;
};

}  // namespace game
