#pragma once

#include "base/singletons.h"
#include "engine/data/fields.h"
#include "engine/draw/camera.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"

namespace game {

// Screens are laid out for 1080 by 1920. A squat screen shows more width instead of cutting off
// the height.
class ScreenFitModule : public SingletonComponent<ScreenFitModule> {
 public:
  // How much wider than the design the interface is.
  float GetScale() const { return scale_; }

  // To the screen as it is now.
  void Fit();

 protected:
  void InitSingleton() override { Fit(); }

 private:
  float scale_ = 1;
};

// Lets the camera of the maps see the same width of the world on every upright screen.
class ScreenFit : public SingletonComponent<ScreenFit> {
 public:
  // The view distance that the player has chosen, in units of the world across the screen.
  void RefreshOrthographicSize(float viewDistance);

  // Raises the camera by so many units; less than 0 lowers it again. It gets there smoothly.
  void Raise(float height);

  engine::Event<bool> onRaise;  // whether it belongs higher than usual by now

  void OnCreate() override { FitCamera(); }
  void OnFrame() override;

  FIELDS(mainCamera_, fitRate_)

 private:
  void FitCamera();

  engine::Handle<engine::Camera> mainCamera_;
  float fitRate_ = 18;  // the width seen at first
  float height_ = 0;    // where the camera belongs
};

// Shows more above and below on a tall screen, not less beside. For a camera that sees 9 by 16
// parts of its world.
class KeepsWidth : public engine::Component {
 public:
  void OnCreate() override;
  void OnFrame() override;

 private:
  float size_ = 0;  // the camera's, on the screen of the design
};

// Hides the upper part of a fight while it is shown: the camera makes up for it.
class RaisesCamera : public engine::Component {
 public:
  void OnActive(bool active) override { ScreenFit::GetInstance().Raise(active ? by_ : -by_); }

  FIELDS(by_)

 private:
  float by_ = 0;  // units of the world
};

}  // namespace game
