#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Texts are UTF-8 throughout. Bytes that are none read as U+FFFD, one for each, so that every text
// can be shown and counted.

// Takes the first character off the text, which must not be empty.
char32_t TakeCharacter(std::string_view& text);
std::u32string Characters(std::string_view text);
void AppendCharacter(std::string& text, char32_t character);

// In UTF-16 units, the measure of all limits: a character beyond U+FFFF counts twice.
std::size_t Utf16Length(std::string_view text);

// The longest beginning of whole characters that has at most so many units.
std::string_view Utf16Prefix(std::string_view text, std::size_t units);

// For a line that has room for so many columns: what is too long ends in "…". A Chinese, Japanese
// or Korean character takes two.
std::string Shorten(std::string_view text, int columns);

// Takes spaces of every width, no-break ones too, tabs and line ends off both sides.
std::string_view Trim(std::string_view text);
// Leaves all of them out.
std::string WithoutSpaces(std::string_view text);

// The same on every device, whatever its language.
std::string ToLower(std::string_view text);

inline bool Contains(std::string_view text, std::string_view part) {
  return text.find(part) != std::string_view::npos;
}
std::string Replace(std::string_view text, std::string_view part, std::string_view replacement);

// Always one piece more than there are separators. The pieces lend from the text.
std::vector<std::string_view> Split(std::string_view text, char separator);

}  // namespace engine
