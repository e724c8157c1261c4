#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/object.h"
#include "engine/scene/routine.h"
#include "engine/scene/service.h"

namespace engine {

// All objects there are, in order, and the steps that they get.
class Scene : public Service<Scene> {
 public:
  Scene();
  ~Scene();

  // A new object at the top of the scene or last under a parent; it is active at once.
  Object& Make(std::string name, Object* parent = nullptr);
  // Takes in a tree that was built outside: first all of it stands, then its creation steps run,
  // parents before children.
  Object& Add(std::unique_ptr<Object> tree, Object* parent = nullptr);

  const std::vector<std::unique_ptr<Object>>& tops() const { return tops_; }

  // The first active one in scene order; none when there is none.
  template <class T>
  T* FindFirst() const {
    for (const auto& top : tops_) {
      if (!top->active()) continue;
      if (T* found = top->FindBelow<T>()) return found;
    }
    return nullptr;
  }

  // The parts of a frame, called by the runtime.
  void BeginFrame() { ++frame_; }
  void RunStarts();
  void RunFixedStep();
  // The number of the latest fixed step, always above 0.
  int step() const { return step_; }
  void RunFrame();
  void RunRoutines();
  void RunFrameEnd();
  void FreeDestroyed();

  // Destroys everything, the last top first, with its destruction steps.
  void Clear();

 private:
  friend class Object;
  friend class Component;

  struct Running;

  RoutineId Run(Component& owner, Routine routine);
  void Stop(RoutineId routine);
  void StopRoutinesOf(const Component& owner);
  void Continue(Running& running);
  bool IsOver(const Running& running) const;
  void ForgetEnded();

  void TellActivity(Object& tree);
  void Tell(Component& component);
  void Gather(Object& tree);

  std::vector<std::unique_ptr<Object>> tops_;
  std::vector<Object*> destroyed_;

  std::vector<Component*> starting_;
  std::vector<Component*> fixed_steppers_;  // by rank, then by start
  std::vector<Component*> framers_;
  std::vector<Object*> told_;  // a stack: objects whose activity has changed

  std::vector<std::unique_ptr<Running>> routines_;
  std::uint64_t next_routine_ = 1;
  std::uint64_t frame_ = 0;
  int step_ = 1;
};

}  // namespace engine
