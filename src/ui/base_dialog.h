#pragma once

#include "base/singletons.h"
#include "core/sound/sound_effects.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "ui/base_panel.h"

namespace game {

// What was asked about it is over.
void CloseQuestionsAbout(const engine::Object& screen);

// A window over the panels, of which the scene has one of each class:
//   ItemDialog::GetInstance().Show();
// Its view file bears the name of the class. It is hidden until somebody shows it: in its start
// step it hides itself, even when it has been shown before that.
template <class T>
class BaseDialog : public SingletonComponent<T> {
 public:
  static constexpr bool kHasPlace = true;  // in views/scene/Dialogs.json: taps find it only there

  static constexpr bool kIsSmall = false;  // it leaves the HUD in sight

  engine::Handle<engine::Button> btClose;  // if the view has one: closes the dialog

  // Also when it is open already and shows something else from now on.
  virtual void Show() {
    Open();
    AudioManager::GetInstance().PlayOnce(kOpenSound);
  }

  virtual void Hide() {
    this->object().SetShown(false);
    CloseQuestionsAbout(this->object());
  }

  void OnStart() override {
    SetupDialog();
    this->object().SetShown(false);
    this->SetSwitchedOn(false);
  }

 protected:
  // Once, as soon as the dialog can be reached. Buttons and listeners are wired here.
  virtual void InitDialog() {}
  // Once, right before the first frame, when everything else in the scene stands.
  virtual void SetupDialog() {}
  virtual void OnCloseClick() { Hide(); }

  // Show without its sound.
  void Open() {
    this->object().SetShown(true);
    engine::Input::Get().HoldBack(this->object());
  }

  void InitSingleton() override {
    if (btClose) btClose->on_click.Add({this, &BaseDialog::OnCloseClick});
    if (!T::kIsSmall) OpenPanelRegistry::GetInstance().RegisterDialog(this->object());
    InitDialog();
  }
};

}  // namespace game
