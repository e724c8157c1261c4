/*
 * Runs small coroutines that wait and call back: tweens, delays, frame counts and countdowns. The
 * public calls build one and hand it to Run or, with an animation tag, to Replace, which stops the
 * tag's former routine and notes the new one in tags_. Callbacks can run before the starting call
 * returns, so they may start or stop work under the same tag; Replace copes with that.
 */
#include "base/value_animation.h"

#include <utility>

namespace game {

using engine::Action;
using engine::Routine;
using engine::RoutineId;
using engine::Wait;

namespace {

Wait Seconds(float seconds, bool real_time) {
  return real_time ? Wait::RealSeconds(seconds) : Wait::GameSeconds(seconds);
}

// Parameters are taken by value because the routine outlives the call. From 0 to 10 in steps of
// 0.25 over 1 second it tells 0, 2.5, 5 and 7.5, with a change of 2.5 each time, then 10 with 0.
// The step must be above 0, or elapsed never gets to the end; a during of 0 skips the loop and
// with it the division.
Routine Tween(float start, float end, float step, float during, Action<float, float> callback) {
  for (float elapsed = 0; elapsed < during; elapsed += step) {
    callback(start + (end - start) * (elapsed / during), (end - start) * (step / during));
    co_yield Wait::RealSeconds(step);
  }
  callback(end, 0);
}

Routine Tween(float start, float end, float step, float during, Action<float> callback) {
  return Tween(start, end, step, during,
               Action<float, float>([callback](float value, float) { callback(value); }));
}

Routine Delay(float seconds, bool real_time, Action<> callback) {
  co_yield Seconds(seconds, real_time);
  callback();
}

Routine CountFrames(int frames, Action<> callback) {
  for (int i = 0; i < frames; ++i) co_yield Wait::FrameEnd();
  callback();
}

Routine CountDown(std::shared_ptr<TweenTimer> timer, float during, Action<> on_complete,
                  Action<float> on_update, float delay, bool real_time) {
  // With 2.5 seconds and a delay of 1 it tells 2.5, 1.5 and 0.5 and completes after 3 seconds. A
  // stop is noticed after the current wait and leads to neither callback.
  for (float left = during; timer->isRunning; left -= delay) {
    if (left <= 0) {
      on_complete();
      break;
    }
    on_update(left);
    co_yield Seconds(delay, real_time);
  }
}

}  // namespace

void ValueAnimationSupport::Value2Value(float startValue, float endValue,
                                        float waitForSecondsRealtime, float during,
                                        Action<float> callback) {
  Run(Tween(startValue, endValue, waitForSecondsRealtime, during, std::move(callback)));
}

void ValueAnimationSupport::Value2Value(float startValue, float endValue,
                                        float waitForSecondsRealtime, float during,
                                        Action<float> callback, const std::string& animationTag) {
  Replace(animationTag,
          Tween(startValue, endValue, waitForSecondsRealtime, during, std::move(callback)));
}

void ValueAnimationSupport::InValue2ValueQueue(float startValue, float endValue, float during,
                                               Action<float> callback) {
  Run(Tween(startValue, endValue, 1.0f / 60, during, std::move(callback)));
}

void ValueAnimationSupport::InValue2ValueQueue(float startValue, float endValue, float during,
                                               Action<float, float> callback) {
  Run(Tween(startValue, endValue, 0.01f, during, std::move(callback)));
}

void ValueAnimationSupport::DelayCall(float during, Action<> callback) {
  Run(Delay(during, true, std::move(callback)));
}

void ValueAnimationSupport::DelayCall(float during, Action<> callback,
                                      const std::string& animationTag) {
  WaitExecute(during, std::move(callback), animationTag, true);
}

void ValueAnimationSupport::WaitExecute(float during, Action<> callback,
                                        const std::string& animationTag, bool isRealTime) {
  Replace(animationTag, Delay(during, isRealTime, std::move(callback)));
}

void ValueAnimationSupport::RunNextFrame(Action<> callback, int times) {
  Run(CountFrames(times, std::move(callback)));
}

void ValueAnimationSupport::StopExecute(const std::string& animationTag) {
  const auto found = tags_.find(animationTag);
  if (found == tags_.end()) return;
  Stop(found->second);
  tags_.erase(found);
}

std::shared_ptr<TweenTimer> ValueAnimationSupport::CreateTimer(float during, Action<> onComplete,
                                                               Action<float> onUpdate, float delay,
                                                               bool isRealTime) {
  auto timer = std::make_shared<TweenTimer>();
  Run(CountDown(timer, during, std::move(onComplete), std::move(onUpdate), delay, isRealTime));
  return timer;
}

void ValueAnimationSupport::Replace(const std::string& animationTag, Routine routine) {
  StopExecute(animationTag);
  // Holds the place while Run carries out the first part. If a callback there stops the tag, the
  // entry is gone; if it starts another routine, the entry bears that one's id. Either way the
  // routine started here has lost its place.
  tags_[animationTag] = RoutineId::kNone;
  const RoutineId started = Run(std::move(routine));
  const auto found = tags_.find(animationTag);
  if (found != tags_.end() && found->second == RoutineId::kNone) {
    found->second = started;
  } else {
    Stop(started);  // its own first part has stopped or replaced it
  }
}

}  // namespace game
