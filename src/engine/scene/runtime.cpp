/*
 * Drives the frame: Frame splits long gaps, PassTime moves the clocks and counts the fixed steps
 * due, and RunFrame calls the scene, timers and events in a set order. Drawing fires only after
 * the last part, so catching up shows no pictures.
 */
#include "engine/scene/runtime.h"

#include <random>
#include <utility>

namespace engine {

Runtime::Runtime() : random(std::random_device()()) {}

// While all of it still stands: destruction steps may set timers and start routines.
Runtime::~Runtime() {
  scene.Clear();
}

void Runtime::Frame(double real_seconds, std::int64_t unix_millis) {
  constexpr double kLatest = 2;
  if (real_seconds <= kLatest) {
    // With 2.5 longest frames to make up, two full ones run, dated 1.5 and 0.5 of that length
    // before now, and the last half is drawn.
    for (; real_seconds > Clocks::kLongestFrame; real_seconds -= Clocks::kLongestFrame) {
      const double rest = real_seconds - Clocks::kLongestFrame;
      PassTime(Clocks::kLongestFrame, unix_millis - static_cast<std::int64_t>(rest * 1000));
    }
  }
  PassTime(real_seconds, unix_millis);
  on_drawing.Fire();
}

void Runtime::PassTime(double real_seconds, std::int64_t unix_millis) {
  clocks.Advance(real_seconds, unix_millis);
  step_time_ += clocks.game_delta();
  int steps = 0;
  // With steps of 0.02 s, 0.05 s gives two steps, leaves 0.01 s for later and makes the share 0.5.
  while (step_time_ >= Clocks::kFixedStep) {
    step_time_ -= Clocks::kFixedStep;
    ++steps;
  }
  step_share_ = static_cast<float>(step_time_ / Clocks::kFixedStep);
  RunFrame(steps);
}

void Runtime::Step() {
  constexpr double kStep = 0.02;
  clocks.Advance(kStep, clocks.UnixMillis() + 20);
  step_share_ = 1;
  RunFrame(clocks.game_speed > 0 ? 1 : 0);
  on_drawing.Fire();
}

void Runtime::RunFrame(int fixed_steps) {
  scene.BeginFrame();
  main_thread.RunPosted();
  RunTimers();
  for (int i = 0; i < fixed_steps; ++i) {
    // Before every step, so that what one step has made is started before the next.
    scene.RunStarts();
    scene.RunFixedStep();
  }
  on_input.Fire();
  scene.RunStarts();
  scene.RunFrame();
  scene.RunRoutines();
  on_animation.Fire();
  scene.RunFrameEnd();
  scene.FreeDestroyed();
  // Once more, so that what appeared late in the frame has started before it is drawn.
  scene.RunStarts();
}

void Runtime::After(double seconds, Action<> call) {
  timers_.push_back({clocks.RealTime() + seconds, std::move(call)});
}

void Runtime::RunTimers() {
  // In the order of their due times; a timer set meanwhile waits for the next frame.
  std::vector<Timer> due;
  // Due timers are moved out before the first call, so a call may add to timers_ without
  // disturbing this walk.
  std::erase_if(timers_, [&](Timer& timer) {
    if (timer.due > clocks.RealTime()) return false;
    due.push_back(std::move(timer));
    return true;
  });
  std::stable_sort(due.begin(), due.end(),
                   [](const Timer& a, const Timer& b) { return a.due < b.due; });
  for (const Timer& timer : due) Contain("timer", [&] { timer.call(); });
}

void Runtime::Quit() {
  if (quitting_) return;
  quitting_ = true;
  on_quit.Fire();
}

}  // namespace engine
