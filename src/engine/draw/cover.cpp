/*
 * Keeps a bit for each pixel of an area, set where something opaque lies in front. Begin clears
 * them; then, from front to back, Open asks which rows of a place still show and Add marks what it
 * covers, both by whole words through EachWord.
 */
#include "engine/draw/cover.h"

#include <algorithm>

namespace engine {
namespace {

constexpr int kBits = 64;

// Calls with each word that holds bits from left to right, and those bits; until it says no.
template <class F>
bool EachWord(int left, int right, F&& call) {
  for (int from = left; from < right;) {
    const int word = from / kBits;
    const int to = std::min(right, (word + 1) * kBits);
    // The lowest bit is the leftmost pixel. From 60 to 70 the first word gets its top four bits
    // and the second its lowest six. At least one pixel is left here, so the shift stays below 64.
    const std::uint64_t bits = ~std::uint64_t{0} >> (kBits - (to - from)) << from % kBits;
    if (!call(static_cast<std::size_t>(word), bits)) return false;
    from = to;
  }
  // Also for an empty range: a row without visible pixels counts as covered.
  return true;
}

}  // namespace

ShownRow ShownRow::Of(const std::uint32_t* pixels, int width) {
  ShownRow row;
  // Where the current solid piece began; of equally long ones the first is kept.
  int solid_from = 0;
  for (int x = 0; x < width; ++x) {
    const std::uint32_t alpha = pixels[x] >> 24;
    if (alpha != 0) {
      // The right end is 0 only until the first visible pixel.
      if (row.right == 0) row.left = x;
      row.right = x + 1;
    }
    if (alpha != 255) {
      solid_from = x + 1;
    } else if (x + 1 - solid_from > row.solid_right - row.solid_left) {
      row.solid_left = solid_from;
      row.solid_right = x + 1;
    }
  }
  return row;
}

void Cover::Begin(const SDL_Rect& area) {
  area_ = area;
  // Rounded up: a width of 100 takes two words.
  words_ = static_cast<std::size_t>((area.w + kBits - 1) / kBits);
  covered_.assign(words_ * static_cast<std::size_t>(area.h), 0);
}

void Cover::Add(const SDL_Rect& place, const std::vector<ShownRow>& rows) {
  const int top = std::max(place.y, area_.y);
  const int bottom = std::min(place.y + place.h, area_.y + area_.h);
  for (int y = top; y < bottom; ++y) {
    int left = 0;
    int right = place.w;
    if (!rows.empty()) {
      // Rows count from the top of the place, also where that lies above the area, so there must
      // be one for each pixel of its height.
      const ShownRow& row = rows[static_cast<std::size_t>(y - place.y)];
      left = row.solid_left;
      right = row.solid_right;
    }
    std::uint64_t* line = covered_.data() + static_cast<std::size_t>(y - area_.y) * words_;
    const int offset = place.x - area_.x;
    EachWord(std::max(0, left + offset), std::min(area_.w, right + offset),
             [line](std::size_t word, std::uint64_t bits) {
               line[word] |= bits;
               return true;
             });
  }
}

// The row must lie in the area; what sticks out at the sides is not asked about.
bool Cover::IsCovered(int y, int left, int right) const {
  const std::uint64_t* line = covered_.data() + static_cast<std::size_t>(y - area_.y) * words_;
  return EachWord(
      std::max(0, left - area_.x), std::min(area_.w, right - area_.x),
      [line](std::size_t word, std::uint64_t bits) { return (line[word] & bits) == bits; });
}

SDL_Rect Cover::Open(const SDL_Rect& place, const std::vector<ShownRow>& rows) const {
  const auto covered = [&](int y) {
    if (rows.empty()) return IsCovered(y, place.x, place.x + place.w);
    const ShownRow& row = rows[static_cast<std::size_t>(y - place.y)];
    return IsCovered(y, place.x + row.left, place.x + row.right);
  };
  int top = std::max(place.y, area_.y);
  int bottom = std::min(place.y + place.h, area_.y + area_.h);
  while (top < bottom && covered(top)) ++top;
  while (top < bottom && covered(bottom - 1)) --bottom;
  // Covered rows between open ones stay in. The height is 0 when nothing shows or the place lies
  // outside the area.
  return {place.x, top, place.w, std::max(0, bottom - top)};
}

}  // namespace engine
