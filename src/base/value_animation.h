#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "base/singletons.h"
#include "engine/scene/action.h"

namespace game {

// A countdown that its owner can stop.
struct TweenTimer {
  bool isRunning = true;
};

// Work over time that belongs to no screen: numbers that run from one value to another, delayed
// calls, countdowns. The first part of each runs inside the call. Times are real seconds, which a
// pause of the game does not stop, unless the caller asks for game time.
//
// A new call under an animation tag stops the one before it, so a screen can start its countdown
// anew without keeping anything.
class ValueAnimationSupport : public SingletonComponent<ValueAnimationSupport> {
 public:
  // Calls back with startValue, then after each step with the value reached, and last with exactly
  // endValue. Progress counts steps: on a slow device it takes longer but leaves none out.
  void Value2Value(float startValue, float endValue, float waitForSecondsRealtime, float during,
                   engine::Action<float> callback);
  void Value2Value(float startValue, float endValue, float waitForSecondsRealtime, float during,
                   engine::Action<float> callback, const std::string& animationTag);

  // The same in steps of a sixtieth second.
  void InValue2ValueQueue(float startValue, float endValue, float during,
                          engine::Action<float> callback);
  // In steps of a hundredth second; also tells by how much each step moves the value.
  void InValue2ValueQueue(float startValue, float endValue, float during,
                          engine::Action<float, float> callback);

  void DelayCall(float during, engine::Action<> callback);
  void DelayCall(float during, engine::Action<> callback, const std::string& animationTag);
  void WaitExecute(float during, engine::Action<> callback, const std::string& animationTag,
                   bool isRealTime);

  // Calls back at the end of the current frame, or so many frames later.
  void RunNextFrame(engine::Action<> callback, int times);

  void StopExecute(const std::string& animationTag);

  // Tells the time left at once and after each delay while there is some, then completes.
  std::shared_ptr<TweenTimer> CreateTimer(float during, engine::Action<> onComplete,
                                          engine::Action<float> onUpdate, float delay,
                                          bool isRealTime);

 private:
  void Replace(const std::string& animationTag, engine::Routine routine);

  // The last routine under each tag; it may have ended.
  std::unordered_map<std::string, engine::RoutineId> tags_;
};

}  // namespace game
