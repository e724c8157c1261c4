#pragma once

#include "engine/text/vectors.h"

namespace engine {

class Source;

// Where something hangs in a rectangle: two points in parts of its size, from its lower left
// corner. View files write a word for each axis that is not in the middle: "left", "right" or
// "wide", and "top", "bottom" or "tall"; "fill" is "wide tall" and "middle" neither. Two points
// [[0, 0], [1, 0.5]] do for the rest.
struct Anchors {
  Vec2 lower = {0.5f, 0.5f};
  Vec2 upper = {0.5f, 0.5f};

  friend bool operator==(const Anchors&, const Anchors&) = default;
};

void Read(const Source& source, Anchors& value);

}  // namespace engine
