/*
 * Sizes the curtain for the screen and starts its closing; the key frames then run the stored
 * action and hide the parts again.
 */
#include "ui/scene_curtain.h"

#include <utility>

#include "core/sound/sound_effects.h"
#include "engine/device/device.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"

namespace game {

void UiSwitchScene::OnCreate() {
  curtainAnimator_ = object().Find<engine::Animator>();
  // In the curtain's own units, of which 270 are the screen's width: twice what the screen needs.
  constexpr int kSixteenthsForSquare = 8460;
  const engine::Device& device = engine::Device::Get();
  // Multiplied before the whole-number divisions, to lose little: 1080 by 1920 gives 15040, then
  // 940 units.
  const int height = device.screen_height * kSixteenthsForSquare / device.screen_width / 16;
  auto& box = *object().Find<engine::Box>();
  box.SetSizeOffset({box.size_offset().x, static_cast<float>(height)});
}

void UiSwitchScene::StartAnimation(engine::Action<> action) {
  ShowCurtain(true);
  AudioManager::GetInstance().PlayOnce(kCurtainSound);
  // Stored before the trigger, ready for OnHideDone. That empties onCovered_ before it runs the
  // action, so the action may itself call StartAnimation.
  onCovered_ = std::move(action);
  curtainAnimator_->SetTrigger("start");
}

void UiSwitchScene::ShowCurtain(bool shown) {
  isShown_ = shown;
  for (const auto& part : gameObjects_) part->SetShown(shown);
}

}  // namespace game
