/*
 * Gives out and ends the lives that handles check: places are reused while numbers count on, so an
 * old handle no longer matches its place.
 */
#include "engine/scene/handle.h"

#include "engine/scene/class_name.h"

namespace engine {

namespace {
std::uint32_t last_number = 0;
std::vector<std::uint32_t> free_places;
}  // namespace

Life BeginLife() {
  if (free_places.empty()) {
    free_places.push_back(static_cast<std::uint32_t>(living.size()));
    living.push_back(0);
  }
  const Life life{free_places.back(), ++last_number};
  free_places.pop_back();
  living[life.place] = life.number;
  return life;
}

void EndLife(Life life) {
  // Ending a life twice must stop here, or its place would be free twice and two objects would
  // share it.
  if (!IsAlive(life)) return;
  living[life.place] = 0;
  free_places.push_back(life.place);
}

void FailMissing(const std::type_info& wanted, Life life) {
  const std::string name = ClassName(wanted);
  throw MissingObject(life.number == 0 ? "no " + name + " is set" : "the " + name + " is gone");
}

}  // namespace engine
