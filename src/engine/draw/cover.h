#pragma once

#include <SDL_rect.h>

#include <cstdint>
#include <vector>

namespace engine {

// What shows of one row of a picture, from its left edge.
struct ShownRow {
  int left = 0, right = 0;              // with nothing but clear pixels outside
  int solid_left = 0, solid_right = 0;  // the longest piece through which nothing shines

  static ShownRow Of(const std::uint32_t* pixels, int width);
};

// Which pixels are covered by something in front of them. Asked from the front to the back, it
// tells what needs no drawing: of a crowd that is most.
class Cover {
 public:
  void Begin(const SDL_Rect& area);  // nothing is covered yet

  // Something that has these rows, or all of its place when there are none.
  void Add(const SDL_Rect& place, const std::vector<ShownRow>& rows);
  // The place without the rows above and below of which nothing can be seen.
  SDL_Rect Open(const SDL_Rect& place, const std::vector<ShownRow>& rows) const;

 private:
  bool IsCovered(int y, int left, int right) const;

  SDL_Rect area_ = {};
  std::size_t words_ = 0;  // in a row
  std::vector<std::uint64_t> covered_;
};

}  // namespace engine
