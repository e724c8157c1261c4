#pragma once

namespace game {

// Seconds in which a second tap is still meant for what lay under the finger at the first, not for
// a dialog that has opened there meanwhile.
inline constexpr double kDoubleTap = 0.4;

}  // namespace game
