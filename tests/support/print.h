#pragma once

#include <algorithm>
#include <ostream>

#include "engine/text/colour.h"
#include "engine/text/vectors.h"

// How failed expectations tell of values that they would else tell byte by byte.

namespace engine {

inline void PrintTo(const Vec2& point, std::ostream* out) {
  *out << "(" << point.x << ", " << point.y << ")";
}
inline void PrintTo(const Vec3& point, std::ostream* out) {
  *out << "(" << point.x << ", " << point.y << ", " << point.z << ")";
}
inline void PrintTo(const Colour& colour, std::ostream* out) {
  *out << "(" << colour.r << ", " << colour.g << ", " << colour.b << ", " << colour.a << ")";
}

}  // namespace engine

namespace game {

// Members of enumerations by the names that data files give them.
template <class E>
requires requires(E value) {
  Members(value);
}
void PrintTo(const E& value, std::ostream* out) {
  for (const auto& member : Members(value)) {
    if (member.value == value) *out << member.name;
  }
}

}  // namespace game
