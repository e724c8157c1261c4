#include "ui/scene_curtain.h"

#include <utility>

#include "core/sound/sound_effects.h"
#include "engine/device/device.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"

namespace game {

void UiSwitchScene::OnCreate() {
  curtainAnimator_ = object().Find<engine::Animator>();
  const engine::Device& device = engine::Device::Get();
  const int height = device.screen_height * 8460 / device.screen_width / 16;
  auto& box = *object().Find<engine::Box>();
  box.SetSizeOffset({box.size_offset().x, static_cast<float>(height)});
}

void UiSwitchScene::StartAnimation(engine::Action<> action) {
  constexpr int kSwitchSound = 4;
  ShowCurtain(true);
  AudioManager::GetInstance().PlayOnce(kSwitchSound);
  onCovered_ = std::move(action);
  curtainAnimator_->SetTrigger("start");
}

void UiSwitchScene::ShowCurtain(bool shown) {
  for (const auto& part : gameObjects_) part->SetShown(shown);
}

}  // namespace game
