/*
 * Runs callbacks after a delay or in steps, on the runtime's timers. Both kinds check GameOver
 * when a timer fires, so quitting silences what still waits.
 */
#include "base/delay_scheduler.h"

#include <utility>

#include "engine/scene/contain.h"
#include "engine/scene/runtime.h"

namespace game {

void DelayScheduler::InvokeAfterDelay(int millisecondsDelay, engine::Action<> callback) {
  if (millisecondsDelay <= 0) return engine::Contain("delayed callback", callback);
  engine::Runtime::Get().After(millisecondsDelay / 1000.0, [this, callback] {
    if (!GameOver) callback();
  });
}

void DelayScheduler::InvokeRepeatedly(int totalMillisecondsDelay, int onceDelay,
                                      engine::Action<int> callback) {
  repeatActive_ = true;
  engine::Contain("repeating callback", [&] {
    Repeat({totalMillisecondsDelay, onceDelay, std::move(callback)}, 0);
  });
}

// With a total of 900 and a step of 300 it calls back with 0, 300, 600 and 900. The switch is read
// after the callback, so a callback that stops the repetition gets the total at once.
void DelayScheduler::Repeat(const Repetition& repetition, int elapsed) {
  repetition.callback(elapsed);
  if (!repeatActive_) return repetition.callback(repetition.total);
  engine::Runtime::Get().After(repetition.step / 1000.0, [this, repetition, elapsed] {
    if (GameOver) return;
    if (repetition.step < repetition.total - elapsed) {
      Repeat(repetition, elapsed + repetition.step);
    } else {
      repetition.callback(repetition.total);
    }
  });
}

}  // namespace game
