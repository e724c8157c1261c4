/*
 * Shows and hides the panels that fill the screen and keeps track of what is open. Panels enter
 * the registry through InitPanel when they are created. Each later Show or Hide changes the object
 * first and then has the registry count again, so the count is right once the call returns.
 * Dialogs are not counted but looked at afresh with each question.
 */
#include "ui/base_panel.h"

#include <algorithm>

#include "core/game_manager.h"
#include "core/sound/sound_effects.h"
#include "engine/scene/object.h"
#include "engine/ui/input.h"

namespace game {

namespace {

void Switch(engine::Object& panel, bool shown) {
  panel.SetShown(shown);
  OpenPanelRegistry::GetInstance().RefreshActivePanelCount();
  AudioManager::GetInstance().PlayOnce(shown ? kOpenSound : kCloseSound);
}

// Climbs the parents until it meets the whole. An object is part of itself; running off the top
// gives false.
bool IsPartOf(const engine::Object* object, const engine::Object* whole) {
  while (object && object != whole) object = object->parent();
  return object != nullptr;
}

}  // namespace

void BasePanel::Show() {
  Switch(object(), true);
  engine::Input::Get().HoldBack(object());
}

void BasePanel::Hide() {
  Switch(object(), false);
}

void BasePanel::OnCreate() {
  if (btClose) btClose->on_click.Add({this, &BasePanel::OnCloseClick});
  InitPanel();
}

void BasePanel::OnStart() {
  SetSwitchedOn(false);
  SetupPanel();
}

void BasePanel::InitPanel() {
  OpenPanelRegistry::GetInstance().RegisterPanel(*this);
}

// One open panel alone is no cover: the count must reach 2. A HUD that is itself hidden counts as
// covered.
bool OpenPanelRegistry::IsHudCovered() const {
  const engine::Object* hud = GameManager::GetInstance().menuPanel.get();
  return activePanelCount_ > 1 || (hud && !hud->shown()) || IsDialogOpen();
}

bool OpenPanelRegistry::IsDialogOpen() const {
  const engine::Object* hud = GameManager::GetInstance().menuPanel.get();
  return std::ranges::any_of(dialogs_, [hud](const auto& dialog) {
    return dialog && dialog->shown() && !(hud && IsPartOf(dialog.get(), hud));
  });
}

// A panel listed twice would be counted twice.
void OpenPanelRegistry::RegisterPanel(BasePanel& panel) {
  if (std::ranges::find(panels_, &panel, &engine::Handle<BasePanel>::get) == panels_.end()) {
    panels_.push_back(panel);
  }
}

// Handles whose panel is gone are erased first, because the count dereferences each one that is
// left.
void OpenPanelRegistry::RefreshActivePanelCount() {
  std::erase_if(panels_, [](const auto& panel) { return !panel; });
  activePanelCount_ = static_cast<int>(
      std::ranges::count_if(panels_, [](const auto& panel) { return panel->object().shown(); }));
}

void OpenPanelRegistry::Uncover(const BasePanel& panel) {
  // Hide can lead to RefreshActivePanelCount, which erases from panels_ and would break a loop
  // over the member itself.
  const auto panels = panels_;  // each that hides has them counted anew
  for (const auto& other : panels) {
    if (other && other.get() != &panel && other->object().shown()) other->Hide();
  }
}

}  // namespace game
