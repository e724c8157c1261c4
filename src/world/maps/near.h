#pragma once

namespace game {

// Whoever is nearer than this has come to a door, or to a piece of the torn map.
constexpr float kNearSq = 0.5f;

}  // namespace game
