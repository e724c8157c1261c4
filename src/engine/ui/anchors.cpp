/*
 * Reads anchors from a view file, either as two points or as words that each set one axis.
 */
#include "engine/ui/anchors.h"

#include <utility>

#include "engine/data/read.h"
#include "engine/text/texts.h"

namespace engine {

namespace {

struct Word {
  std::string_view word;
  float Vec2::*axis;
  float lower;
  float upper;
};

constexpr Word kWords[] = {
    {"left", &Vec2::x, 0, 0},   {"right", &Vec2::x, 1, 1}, {"wide", &Vec2::x, 0, 1},
    {"bottom", &Vec2::y, 0, 0}, {"top", &Vec2::y, 1, 1},   {"tall", &Vec2::y, 0, 1},
};

}  // namespace

void Read(const Source& source, Anchors& value) {
  if (!source.IsText()) {
    std::pair<Vec2, Vec2> points;
    Read(source, points);
    value = {points.first, points.second};
    return;
  }
  // An axis that no word names stays in the middle: "top" alone gives (0.5, 1) for both points.
  value = {};
  if (source.Text() == "middle") return;
  if (source.Text() == "fill") {
    value = {{0, 0}, {1, 1}};
    return;
  }
  // Two spaces in a row make an empty piece, which is not a known word.
  for (const std::string_view part : Split(source.Text(), ' ')) {
    bool known = false;
    for (const Word& word : kWords) {
      if (word.word != part) continue;
      // The member pointer picks the axis, so a later word for the same axis replaces an earlier
      // one.
      value.lower.*word.axis = word.lower;
      value.upper.*word.axis = word.upper;
      known = true;
    }
    if (!known) source.Fail("words like \"top left\" or two points are wanted");
  }
}

}  // namespace engine
