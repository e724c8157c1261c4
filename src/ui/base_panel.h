#pragma once

#include <vector>

#include "base/singletons.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"

namespace game {

// A view that fills the screen: the menu, the bag, the mail. Dialogs open over it.
class BasePanel : public engine::Component {
 public:
  engine::Handle<engine::Button> btClose;  // if the view has one: closes the panel

  virtual void Show();
  virtual void Hide();

  void OnCreate() override;
  void OnStart() override;

 protected:
  // Once, when the panel first becomes active. A panel that doesn't call this one is never counted
  // as open.
  virtual void InitPanel();
  // Once, right before its first frame.
  virtual void SetupPanel() {}
  virtual void OnCloseClick() { Hide(); }
};

// Knows what is open.
class OpenPanelRegistry : public LazySingleton<OpenPanelRegistry> {
 public:
  int ActivePanelCount() const { return activePanelCount_; }
  // By a panel, by a dialog that is no part of it, or by the map of the world, which hides it.
  bool IsHudCovered() const;
  // One that is no part of the HUD.
  bool IsDialogOpen() const;

  void RegisterPanel(BasePanel& panel);
  void RegisterDialog(engine::Object& dialog) { dialogs_.emplace_back(dialog); }
  // Counts anew. Panels do so whenever they show or hide.
  void RefreshActivePanelCount();
  // Hides all others, which may lie over it.
  void Uncover(const BasePanel& panel);

 private:
  std::vector<engine::Handle<BasePanel>> panels_;
  std::vector<engine::Handle<engine::Object>> dialogs_;
  int activePanelCount_ = 0;
};

}  // namespace game
