/*
 * Works out what a clip does to one part of a figure at a moment. Move goes through the motions of
 * that part and mixes the two keys around the time. Shifts and turns add to the pose, scales and
 * colours multiply it, and a frame replaces the one before.
 */
#include "engine/draw/clip.h"

#include <algorithm>

#include "engine/draw/blend.h"

namespace engine {
namespace {

Vec2 Mix(Vec2 a, Vec2 b, float t) {
  return Lerp(a, b, t);
}
float Mix(float a, float b, float t) {
  return Lerp(a, b, t);
}

template <class T>
T At(const MotionClip::Keys<T>& keys, float time) {
  // Ends at the first key later than the time, so the division below is never by zero and two keys
  // at one time make a jump. Keys must not be empty.
  std::size_t next = 0;
  while (next < keys.size() && keys[next].first <= time) ++next;
  if (next == 0) return keys.front().second;
  if (next == keys.size()) return keys.back().second;
  const auto& [from, start] = keys[next - 1];
  const auto& [to, end] = keys[next];
  return Mix(start, end, (time - from) / (to - from));
}

}  // namespace

void MotionClip::Move(Pose& pose, std::size_t part, double at) const {
  const auto time = static_cast<float>(at);
  for (const MotionClip::Motion& motion : parts) {
    if (motion.part != part) continue;
    if (!motion.position.empty()) pose.shift += At(motion.position, time);
    if (!motion.turn.empty()) pose.turn += At(motion.turn, time);
    if (!motion.scale.empty()) {
      const Vec2 scale = At(motion.scale, time);
      pose.scale = {pose.scale.x * scale.x, pose.scale.y * scale.y};
    }
    if (!motion.colour.empty()) pose.colour = pose.colour * At(motion.colour, time);
    if (!motion.frames.empty()) {
      const auto count = static_cast<double>(motion.frames.size());
      // Three frames in 0.6 s: at 0.4 this is 2, even if the sum of steps fell a little short. At
      // the end the last frame stays.
      const double frame = length > 0 ? (at + kTolerance) / length * count : 0;
      pose.frame = motion.frames[static_cast<std::size_t>(std::clamp(frame, 0.0, count - 1))];
    }
  }
}

}  // namespace engine
