/*
 * Holds the top objects and calls the hooks of all components through Contain, so that a failing
 * one does not stop the rest. TellActivity leads to Tell, which creates components and queues
 * their starts; RunStarts then enters them in the lists that RunFixedStep and RunFrame walk.
 * Routines are resumed by RunRoutines or RunFrameEnd, according to their wait. Destroying and
 * stopping only mark; FreeDestroyed and ForgetEnded remove later, outside those walks, because the
 * lists hold bare pointers.
 */
#include "engine/scene/scene.h"

#include <algorithm>
#include <optional>

#include "engine/scene/clocks.h"
#include "engine/scene/contain.h"

namespace engine {

Scene::Scene() = default;

Scene::~Scene() = default;

Object& Scene::Make(std::string name, Object* parent) {
  return Add(std::make_unique<Object>(std::move(name)), parent);
}

Object& Scene::Add(std::unique_ptr<Object> tree, Object* parent) {
  if (parent) return parent->Adopt(std::move(tree));
  Object& added = *tree;
  tops_.push_back(std::move(tree));
  added.EnterScene(this);
  added.ForgetSpace();
  added.SetActiveBelow(true);
  TellActivity(added);
  return added;
}

void Scene::Gather(Object& tree) {
  // Parents come before their children. All walks share told_ as a stack: each appends its tree
  // and cuts the list back to where it began.
  told_.push_back(&tree);
  for (const auto& child : tree.children_) Gather(*child);
}

// Hooks may switch, move and destroy objects, so the walk goes over a list of its own; nothing on
// it is freed before the end of the frame.
void Scene::TellActivity(Object& tree) {
  // A hook may start another walk, which appends behind this one and may move the list in memory;
  // hence places instead of iterators.
  const std::size_t first = told_.size();
  Gather(tree);
  const std::size_t last = told_.size();
  for (std::size_t i = first; i < last; ++i) {
    // The hooks may add components while they are walked.
    for (std::size_t c = 0; c < told_[i]->components_.size(); ++c) Tell(*told_[i]->components_[c]);
  }
  told_.resize(first);
}

void Scene::Tell(Component& component) {
  const Object& object = component.object();
  if (object.active_ && !component.created_) {
    // Set before the call, since the hook may switch its object and so come back here.
    component.created_ = true;
    Contain(object.name(), [&] { component.OnCreate(); });
  }
  if (object.active_ && !component.started_ && !component.start_queued_) {
    component.start_queued_ = true;
    starting_.push_back(&component);
  }
  // Also those of a creation step that has hidden its own object.
  if (!object.active_) StopRoutinesOf(component);
  // Only a change is told. A component whose creation step has hidden its object was never told
  // that it is active, so it hears nothing.
  if (object.active_ == component.told_active_) return;
  component.told_active_ = object.active_;
  Contain(object.name(), [&] { component.OnActive(component.told_active_); });
}

void Scene::RunStarts() {
  // By place, since a start step may queue more; those are started in this same pass.
  for (std::size_t i = 0; i < starting_.size(); ++i) {
    Component& component = *starting_[i];
    component.start_queued_ = false;
    if (!component.object().active_) continue;  // it comes again with the next activation
    component.started_ = true;
    Contain(component.object().name(), [&] { component.OnStart(); });
    if (component.frames_) framers_.push_back(&component);
    if (!component.fixed_steps_) continue;
    // Behind all of equal rank: among ranks 0, 0, 5, a new 0 goes third, before the 5.
    const auto place = std::upper_bound(fixed_steppers_.begin(), fixed_steppers_.end(), &component,
                                        [](const Component* a, const Component* b) {
                                          return a->FixedStepRank() < b->FixedStepRank();
                                        });
    fixed_steppers_.insert(place, &component);
  }
  starting_.clear();
}

void Scene::RunFixedStep() {
  // Counted before the hooks, so that a way set in one of them belongs to this step.
  ++step_;
  // What a hook adds waits in starting_ until RunStarts, so this list doesn't grow under the walk.
  for (Component* component : fixed_steppers_) {
    if (!component->object().active_ || !component->switched_on_) continue;
    Contain(component->object().name(), [&] { component->OnFixedStep(); });
  }
}

void Scene::RunFrame() {
  for (Component* component : framers_) {
    if (!component->object().active_ || !component->switched_on_) continue;
    Contain(component->object().name(), [&] { component->OnFrame(); });
  }
}

void Scene::FreeDestroyed() {
  // Destruction steps may destroy more, and may move something out of its tree, which lives on.
  for (std::size_t i = 0; i < destroyed_.size(); ++i) {
    Object& object = *destroyed_[i];
    // Set before hiding, so that no hook can show the object again.
    object.ending_ = true;
    object.SetShown(false);
    const std::size_t first = told_.size();
    Gather(object);
    for (std::size_t t = first; t < told_.size(); ++t) {
      // If a hook has moved this one out of the tree, the climb ends at none and its components
      // are passed over.
      const Object* above = told_[t];
      while (above && above != &object) above = above->parent_;
      for (std::size_t c = 0; above && c < told_[t]->components_.size(); ++c) {
        Component& component = *told_[t]->components_[c];
        if (!component.created_) continue;
        // An object may be reached twice, by itself and through a destroyed parent; clearing the
        // flag keeps OnDestroy to one call.
        component.created_ = false;
        Contain(told_[t]->name(), [&] { component.OnDestroy(); });
      }
    }
    told_.resize(first);
  }
  if (destroyed_.empty()) return;

  // Handles read as none before any memory goes.
  std::vector<Object*> objects;
  objects.swap(destroyed_);
  for (Object* object : objects) {
    const std::size_t first = told_.size();
    Gather(*object);
    for (std::size_t t = first; t < told_.size(); ++t) EndLife(told_[t]->life_);
    told_.resize(first);
  }
  const auto gone = [](const Component* component) { return !IsAlive(component->life()); };
  // The test reads through the pointers, so the lists are cleared while the components still
  // stand.
  std::erase_if(starting_, gone);
  std::erase_if(fixed_steppers_, gone);
  std::erase_if(framers_, gone);
  // Hiding has ended the routines of these trees; they go before the owners that they point to.
  ForgetEnded();

  // One that lies below another goes with it.
  std::vector<std::unique_ptr<Object>> freed;
  // All are taken out before any is freed. Freeing each at once could delete another on the list
  // that lies below it.
  for (Object* object : objects) freed.push_back(object->Leave());
}

void Scene::Clear() {
  // Destruction steps may add new top objects, so this goes on until none is left.
  while (!tops_.empty()) {
    tops_.back()->Destroy();
    FreeDestroyed();
  }
}

// --- Routines

struct Scene::Running {
  RoutineId id;
  Component* owner;
  Routine routine;
  double due = 0;
  std::uint64_t waits_since = 0;  // the frame in which its wait began
  bool ended = false;
};

RoutineId Scene::Run(Component& owner, Routine routine) {
  // Nothing would stop such a routine later, since its owner is already inactive.
  if (!owner.object().active_) return RoutineId::kNone;
  const RoutineId id{next_routine_++};
  // Held by pointer, so that the reference given to Continue stays good when the routine starts
  // others and the list grows.
  routines_.push_back(std::make_unique<Running>(Running{id, &owner, std::move(routine)}));
  Continue(*routines_.back());
  return id;
}

void Scene::Continue(Running& running) {
  bool waits = false;
  // A failure leaves `waits` false, so a routine that throws ends like one that has finished.
  Contain(running.owner->object().name(), [&] { waits = running.routine.Continue(); });
  if (!waits) running.ended = true;
  if (running.ended) return;  // it may have been stopped from inside
  const Wait& wait = running.routine.wait();
  running.waits_since = frame_;
  // At real time 10, a wait of 0.5 is due at 10.5 and ends in the first later frame that has
  // reached it.
  if (wait.what == Wait::For::kRealTime) running.due = Clocks::Get().RealTime() + wait.seconds;
  if (wait.what == Wait::For::kGameTime) running.due = Clocks::Get().GameTime() + wait.seconds;
}

bool Scene::IsOver(const Running& running) const {
  // Even a wait of 0 seconds lasts until the next frame.
  if (running.waits_since == frame_) return false;
  const Wait& wait = running.routine.wait();
  switch (wait.what) {
    case Wait::For::kRealTime:
      return Clocks::Get().RealTime() >= running.due;
    case Wait::For::kGameTime:
      return Clocks::Get().GameTime() >= running.due;
    case Wait::For::kCondition:
      return wait.done();
    case Wait::For::kFrameEnd:
      // RunFrameEnd looks after these.
      return false;
  }
  return false;
}

void Scene::RunRoutines() {
  // What starts meanwhile waits for the next frame.
  const std::size_t count = routines_.size();
  for (std::size_t i = 0; i < count; ++i) {
    Running& running = *routines_[i];
    if (running.ended) continue;
    std::optional<bool> over;
    Contain(running.owner->object().name(), [&] { over = IsOver(running); });
    if (!over) running.ended = true;  // the question has failed
    // The condition may have stopped its own routine, so the flag is asked again.
    if (!running.ended && *over) Continue(running);
  }
  ForgetEnded();
}

void Scene::RunFrameEnd() {
  const std::size_t count = routines_.size();
  for (std::size_t i = 0; i < count; ++i) {
    Running& running = *routines_[i];
    if (!running.ended && running.routine.wait().what == Wait::For::kFrameEnd) Continue(running);
  }
  ForgetEnded();
}

void Scene::ForgetEnded() {
  std::erase_if(routines_, [](const auto& running) { return running->ended; });
}

void Scene::Stop(RoutineId routine) {
  for (const auto& running : routines_) {
    // Only marked, since the routine may be the one now running, or a walk may be on the list;
    // ForgetEnded removes it afterwards.
    if (running->id == routine) running->ended = true;
  }
}

void Scene::StopRoutinesOf(const Component& owner) {
  for (const auto& running : routines_) {
    if (running->owner == &owner) running->ended = true;
  }
}

}  // namespace engine
