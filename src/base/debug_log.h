#pragma once

namespace game {

// Where the game's code reports what it does. This client keeps none of it, so that no token or
// message of a player ever ends up in a log.
class DebugLog {
 public:
  template <class T>
  static void Log(const T&) {}
};

}  // namespace game
