/*
 * Hands a component's routines to the one scene, which is told whose they are, and takes the
 * component's life from its object.
 */
#include "engine/scene/component.h"

#include "engine/scene/object.h"
#include "engine/scene/scene.h"

namespace engine {

Life Component::life() const {
  return object_->life();
}

RoutineId Component::Run(Routine routine) {
  return Scene::Get().Run(*this, std::move(routine));
}

void Component::Stop(RoutineId routine) {
  Scene::Get().Stop(routine);
}

void Component::StopRoutines() {
  Scene::Get().StopRoutinesOf(*this);
}

}  // namespace engine
