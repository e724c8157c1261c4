#pragma once

#include <cstddef>
#include <string>
#include <utility>
#include <vector>

#include "engine/text/colour.h"
#include "engine/text/vectors.h"

namespace engine {

// How a part of a figure differs from the way it was made.
struct Pose {
  Vec2 shift;
  float turn = 0;
  Vec2 scale = {1, 1};
  Colour colour;
  int frame = -1;  // none: it keeps the one it has
};

// A motion of a figure: what its parts do over time and which operations it calls on the way.
struct MotionClip {
  template <class T>
  using Keys = std::vector<std::pair<float, T>>;  // by time, with a straight way between them

  struct Motion {
    std::size_t part = 0;
    std::vector<int> frames;  // spread evenly over the clip
    Keys<Vec2> position;
    Keys<float> turn;
    Keys<Vec2> scale;
    Keys<Colour> colour;
  };
  struct Call {
    float time = 0;
    std::string operation;
    int value = 0;
  };

  float length = 0;  // in seconds
  bool loops = false;
  std::vector<Motion> parts;
  std::vector<Call> events;  // by time

  // What the clip does to a part at a moment, on top of what the pose has.
  void Move(Pose& pose, std::size_t part, double time) const;

  // Makes up for what sums of steps lose: a clip of 0.6 s is over after 30 steps of 0.02.
  static constexpr double kTolerance = 1e-6;
};

}  // namespace engine
