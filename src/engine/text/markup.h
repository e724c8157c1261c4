#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "engine/text/texts.h"

namespace engine {

// For what players typed: the text reads the same, but a label finds no markup in it, and it stays
// in its line. Each "<" is followed by a word joiner (U+2060), which has no width and which labels
// do not draw; "<" with anything but a tag behind it is plain text.
inline std::string Inert(std::string_view text) {
  std::string line = Replace(text, "<", "<\u2060");
  std::ranges::replace_if(
      line, [](char letter) { return letter == '\n' || letter == '\r'; }, ' ');
  return line;
}

}  // namespace engine
