#pragma once

#include <vector>

#include "engine/scene/clocks.h"
#include "engine/scene/event.h"
#include "engine/scene/main_thread.h"
#include "engine/scene/scene.h"
#include "engine/scene/service.h"
#include "engine/text/random.h"

namespace engine {

// What runs a client: one frame after the other, each in the same order. The rooms of the layer
// (input, animation, drawing) hang themselves into it.
class Runtime : public Service<Runtime> {
 public:
  Runtime();
  ~Runtime();

  Clocks clocks;
  Random random;
  MainThread main_thread;

  // Places in the frame: after the fixed steps, after the routines, and last of all.
  Event<> on_input;
  Event<> on_animation;
  Event<> on_drawing;

  Event<> on_quit;

  Scene scene;  // goes first: its components may still leave the events above

  // A frame that came so many real seconds after the one before, with as many fixed steps as game
  // time asks for. Showing a picture takes up to a second in a window that is covered: what is
  // missing then runs in frames that aren't drawn. After a longer stall, the game goes on where it
  // was.
  void Frame(double real_seconds, std::int64_t unix_millis);
  // For tests: a frame with exactly one fixed step, which moves every clock by its length.
  void Step();
  // How much of the time until the next fixed step has passed, from 0 to 1. Pictures show whoever
  // goes in steps so far on its latest one; a test sees it where that has led.
  float step_share() const { return step_share_; }

  // Calls back on the main thread once so many real seconds have passed. Belongs to no object.
  void After(double seconds, Action<> call);

  // Runs the quit listeners at once; the main loop then ends.
  void Quit();
  bool quitting() const { return quitting_; }

 private:
  struct Timer {
    double due;
    Action<> call;
  };

  void PassTime(double real_seconds, std::int64_t unix_millis);
  void RunFrame(int fixed_steps);
  void RunTimers();

  std::vector<Timer> timers_;
  double step_time_ = 0;  // game time that no fixed step has used yet
  float step_share_ = 1;
  bool quitting_ = false;
};

// The shared source of chance.
inline Random& Chance() {
  return Runtime::Get().random;
}

}  // namespace engine
