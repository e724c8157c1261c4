#pragma once

#include <utility>
#include <vector>

#include "base/singletons.h"
#include "engine/data/fields.h"
#include "engine/draw/animator.h"
#include "engine/scene/action.h"
#include "engine/scene/handle.h"

namespace game {

// The curtain that hides a change of maps. It closes over the screen, runs the caller's action
// while nothing else can be seen, and opens again.
class UiSwitchScene : public SingletonSerializedComponent<UiSwitchScene> {
 public:
  // An action that still waits for the curtain to close gives way to this one.
  void StartAnimation(engine::Action<> action);
  // From its first move until it is open again.
  bool IsShown() const { return isShown_; }
  // Whether something waits behind it for everything to be hidden.
  bool IsClosing() const { return static_cast<bool>(onCovered_); }

  void OnCreate() override;

  // Key frames of the curtain.
  void OnHideDone() { std::exchange(onCovered_, {})(); }
  void OnVisibleDone() { ShowCurtain(false); }

  FIELDS(gameObjects_)
  template <class F>
  void Operations(F&& operation) {
    operation("OnHideDone", &UiSwitchScene::OnHideDone);
    operation("OnVisibleDone", &UiSwitchScene::OnVisibleDone);
  }

 private:
  void ShowCurtain(bool shown);

  std::vector<engine::Handle<engine::Object>> gameObjects_;  // hidden while the curtain is open
  engine::Handle<engine::Animator> curtainAnimator_;
  engine::Action<> onCovered_;
  bool isShown_ = false;
};

}  // namespace game
