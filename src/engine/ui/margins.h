#pragma once

namespace engine {

class Source;

// Room kept free within a rectangle.
struct Margins {
  float left = 0;
  float right = 0;
  float top = 0;
  float bottom = 0;
};

void Read(const Source& source, Margins& value);  // one number, or [left, right, top, bottom]

}  // namespace engine
