#pragma once

#include "base/singletons.h"
#include "engine/scene/action.h"

namespace game {

// Calls back after real milliseconds, on behalf of no object. A callback that fails ends only its
// own delay.
class DelayScheduler : public LazySingleton<DelayScheduler> {
 public:
  // Set when the client quits: what is still waiting then never calls back.
  bool GameOver = false;

  // Inside the call when the delay is 0 or less.
  void InvokeAfterDelay(int millisecondsDelay, engine::Action<> callback);

  // Calls back with 0 at once, with the elapsed milliseconds after each step, and last with the
  // total.
  void InvokeRepeatedly(int totalMillisecondsDelay, int onceDelay, engine::Action<int> callback);

  // Every repeating callback gets its total at its next step and ends, unless a new one is started
  // before that: they all share one switch.
  void StopRepeating() { repeatActive_ = false; }

 private:
  struct Repetition {
    int total;
    int step;
    engine::Action<int> callback;
  };
  void Repeat(const Repetition& repetition, int elapsed);

  bool repeatActive_ = false;
};

}  // namespace game
