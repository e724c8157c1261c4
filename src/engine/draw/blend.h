#pragma once

#include "engine/text/colour.h"
#include "engine/text/vectors.h"

namespace engine {

// One colour laid over another as light through stained glass.
constexpr Colour operator*(const Colour& a, const Colour& b) {
  return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}

// a at 0, b at 1.
constexpr Colour Mix(const Colour& a, const Colour& b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

}  // namespace engine
