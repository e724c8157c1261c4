#pragma once

#include "engine/scene/handle.h"
#include "engine/scene/routine.h"

namespace engine {

class Object;

// What an object can do. Lives exactly as long as its object.
//
// The hooks, in the order in which they come:
//   OnCreate     once, inside the call that first makes the object active
//   OnStart      once, later, before its first fixed step, frame and drawing
//   OnFixedStep  every 0.02 s of game time while the object is active
//   OnFrame      every frame while the object is active
//   OnActive     each time the object becomes active or stops being so
//   OnMove       when somebody sets the object's own place
//   OnDestroy    once, when the object goes, if it was ever created
// A class overrides the ones it needs, publicly; the others cost nothing.
class Component {
 public:
  Component() = default;
  Component(const Component&) = delete;
  Component& operator=(const Component&) = delete;
  virtual ~Component() = default;

  virtual void OnCreate() {}
  virtual void OnStart() {}
  virtual void OnFixedStep() {}
  virtual void OnFrame() {}
  virtual void OnActive([[maybe_unused]] bool active) {}
  virtual void OnMove() {}
  virtual void OnDestroy() {}

  // Where the class stands among the fixed steps: lower ones first, equal ones in the order of
  // their start steps.
  virtual int FixedStepRank() const { return 0; }

  Object& object() const { return *object_; }
  Life life() const;

  // The component's own switch stops OnFixedStep and OnFrame, nothing else.
  void SetSwitchedOn(bool on) { switched_on_ = on; }
  bool switched_on() const { return switched_on_; }

  // Runs the first part before it returns. The routine ends for good when the object becomes
  // inactive or is destroyed.
  RoutineId Run(Routine routine);
  void Stop(RoutineId routine);
  void StopRoutines();

 private:
  friend class Object;
  friend class Scene;

  Object* object_ = nullptr;
  bool switched_on_ = true;
  bool created_ = false;
  bool told_active_ = false;
  bool start_queued_ = false;
  bool started_ = false;
  // Which hooks the class has.
  bool fixed_steps_ = false;
  bool frames_ = false;
  bool moves_ = false;
};

}  // namespace engine
