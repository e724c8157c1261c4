#pragma once

#include <string>
#include <string_view>

namespace engine {

// For what players typed: a label finds no markup in it and shows it as it was typed, in one line.
// Word joiners (U+2060), which have no width and which labels do not draw, stand behind each "<",
// since "<" with anything but a tag behind it is plain text, and wherever a label would set a
// blank.
inline std::string Inert(std::string_view text) {
  constexpr std::string_view kJoiner = "\u2060";
  std::string line;
  for (const char letter : text) {
    if (letter == '(' || letter == '[') line += kJoiner;
    line += letter == '\n' || letter == '\r' ? ' ' : letter;
    if (letter == '<' || letter == ':' || letter == ',' || letter == ']') line += kJoiner;
  }
  return line;
}

}  // namespace engine
