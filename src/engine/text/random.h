#pragma once

#include <cstdint>
#include <deque>
#include <initializer_list>

#include "engine/text/vectors.h"

namespace engine {

// The client's source of chance. Every call is one draw: the same seed and the same calls give the
// same results on every machine. A test scripts the draws it cares about: each kind first hands out
// what was scripted for it, in order and as it stands, and then draws again.
class Random {
 public:
  explicit Random(uint64_t seed) : state_(seed) {}

  // From `from` up to but not including `below`; `from` when there is nothing between them.
  int Whole(int from, int below);

  // Both ends are possible, and a may be above b.
  float Between(float a, float b);

  // Spread evenly over the disc of radius 1 around (0, 0).
  Vec2 InDisc();

  void ScriptWhole(std::initializer_list<int> results);
  void ScriptBetween(std::initializer_list<float> results);
  void ScriptDisc(std::initializer_list<Vec2> results);

 private:
  uint64_t Next();

  uint64_t state_;
  std::deque<int> wholes_;
  std::deque<float> betweens_;
  std::deque<Vec2> discs_;
};

}  // namespace engine
