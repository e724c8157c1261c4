#pragma once

namespace game {

// Squared: whoever is nearer than this has come to a door, or to a piece of the torn map.
constexpr float kNear = 0.5f;

}  // namespace game
