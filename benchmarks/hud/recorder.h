#pragma once

#include <functional>
#include <vector>

// Stands between the game and SDL: hands every drawing call on and can keep those of a picture, so
// that the very same ones can be made again without the game.
class Recorder {
 public:
  using Calls = std::vector<std::function<void()>>;

  // All that the function draws.
  static Calls Record(const std::function<void()>& draw);
};
