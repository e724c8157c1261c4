#include "ui/screen_fit.h"

#include <algorithm>

#include "engine/device/device.h"
#include "engine/scene/clocks.h"
#include "engine/scene/object.h"
#include "engine/ui/screen.h"

namespace game {

namespace {

float Ratio(const engine::Device& device) {
  return static_cast<float>(device.screen_height) / static_cast<float>(device.screen_width);
}

// Below this the interface shows more width, and with it the camera.
constexpr float kSquatCamera = 1.5f;

// Half the height of the world in which a squat screen sees 18 units and what the interface adds.
float SquatSize(const engine::Device& device, float part) {
  return part * static_cast<float>(9 * device.screen_height) *
         ScreenFitModule::GetInstance().GetScale() / static_cast<float>(device.screen_width);
}

}  // namespace

void ScreenFitModule::Fit() {
  constexpr float kDesignWidth = 1080;
  const float ratio = Ratio(engine::Device::Get());
  scale_ = ratio < 1.61f ? (1.778f - ratio) * 0.75f + 1 : 1;
  engine::Screen::Get().SetReferenceWidth(scale_ * kDesignWidth);
}

void ScreenFit::FitCamera() {
  const engine::Device& device = engine::Device::Get();
  const float ratio = Ratio(device);
  mainCamera_->size =
      ratio < kSquatCamera ? SquatSize(device, 1) : fitRate_ + (ratio - 2) * fitRate_ * 0.5f;
}

void ScreenFit::Raise(float height) {
  height_ += height;
  onRaise.Fire(height_ > 0.1f);  // what is added and taken away leaves a trace
}

void ScreenFit::OnFrame() {
  constexpr double kSpeed = 6;  // units a second
  const engine::Vec3 at = mainCamera_->object().position();
  if (at.y == height_) return;
  const auto most = static_cast<float>(kSpeed * engine::Clocks::Get().real_delta());
  const float y = at.y + std::clamp(height_ - at.y, -most, most);
  mainCamera_->object().SetPosition({at.x, y, at.z});
}

void ScreenFit::RefreshOrthographicSize(float viewDistance) {
  const engine::Device& device = engine::Device::Get();
  const float ratio = Ratio(device);
  if (ratio < kSquatCamera) {
    const float part = (fitRate_ - (fitRate_ - viewDistance) * 2) / fitRate_;
    mainCamera_->size = SquatSize(device, part);
  } else {
    mainCamera_->size = (ratio - 2) * viewDistance * 0.5f + viewDistance;
  }
}

void KeepsWidth::OnCreate() {
  size_ = object().Find<engine::Camera>()->size;
  OnFrame();
}

void KeepsWidth::OnFrame() {
  object().Find<engine::Camera>()->size =
      size_ * std::max(1.0f, Ratio(engine::Device::Get()) * 9 / 16);
}

}  // namespace game
