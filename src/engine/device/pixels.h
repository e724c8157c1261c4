#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// A picture made or seen at run time: rows from the top, four bytes a pixel (red, green, blue and
// alpha).
struct Pixels {
  int width = 0;
  int height = 0;
  std::vector<std::uint8_t> rgba;
};

}  // namespace engine
