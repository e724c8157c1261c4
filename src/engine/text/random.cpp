#include "engine/text/random.h"

#include <cmath>

namespace engine {
namespace {

template <class T>
T TakeFirst(std::deque<T>& script) {
  const T result = script.front();
  script.pop_front();
  return result;
}

}  // namespace

int Random::Whole(int from, int below) {
  if (!wholes_.empty()) return TakeFirst(wholes_);
  const uint64_t draw = Next();
  if (below <= from) return from;
  const auto count = static_cast<uint64_t>(int64_t{below} - from);
  return static_cast<int>(from + static_cast<int64_t>(draw % count));
}

float Random::Between(float a, float b) {
  if (!betweens_.empty()) return TakeFirst(betweens_);
  // 24 bits are what a float holds exactly.
  constexpr float kHighest = (1 << 24) - 1;
  return std::lerp(a, b, static_cast<float>(Next() >> 40) / kHighest);
}

Vec2 Random::InDisc() {
  if (!discs_.empty()) return TakeFirst(discs_);
  // Points of the square around the disc, until one lies on it.
  for (;;) {
    const uint64_t draw = Next();
    const Vec2 point{static_cast<float>(static_cast<int32_t>(draw)) / 0x1p31f,
                     static_cast<float>(static_cast<int32_t>(draw >> 32)) / 0x1p31f};
    if (LengthSquared(point) <= 1) return point;
  }
}

void Random::ScriptWhole(std::initializer_list<int> results) {
  wholes_.insert(wholes_.end(), results);
}
void Random::ScriptBetween(std::initializer_list<float> results) {
  betweens_.insert(betweens_.end(), results);
}
void Random::ScriptDisc(std::initializer_list<Vec2> results) {
  discs_.insert(discs_.end(), results);
}

// SplitMix64: a counter whose bits are stirred until neighbours have nothing in common.
uint64_t Random::Next() {
  state_ += 0x9E3779B97F4A7C15;
  uint64_t bits = state_;
  bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
  bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
  return bits ^ (bits >> 31);
}

}  // namespace engine
