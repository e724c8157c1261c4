/*
 * Shifts an object's space by the offset of its walker, which is worked out anew at each call from
 * the share of the current step and rounded to whole pixels.
 */
#include "engine/draw/drawn_space.h"

#include <cmath>

#include "engine/draw/canvas.h"
#include "engine/scene/runtime.h"

namespace engine {
namespace {

// At a scale of 4, 1.3 becomes 5.2, then 5, and comes back as 1.25.
float OnPixel(float place, float scale) {
  return std::round(place * scale) / scale;
}

// How far from its place something is seen.
Vec2 Aside(const Object& walker, float scale) {
  const Object* carrier = walker.parent() ? walker.parent()->walker() : nullptr;
  // The carrier's offset is added before rounding, so a carried walker moves along with it.
  const Vec2 carried = carrier ? Aside(*carrier, scale) : Vec2();
  // At a share of 0.25, three quarters of the way are still to go.
  const Vec2 behind = walker.way() * (1 - Runtime::Get().step_share());
  const Vec3 place = walker.world_position();
  return {OnPixel(place.x + carried.x - behind.x, scale) - place.x,
          OnPixel(place.y + carried.y - behind.y, scale) - place.y};
}

}  // namespace

Object::Space DrawnSpace(const Object& object, const Canvas& canvas) {
  Object::Space space = object.space();
  if (const Object* walker = object.walker()) {
    const Vec2 aside = Aside(*walker, canvas.view().scale);
    space.origin += Vec3{aside.x, aside.y, 0};
  }
  return space;
}

}  // namespace engine
