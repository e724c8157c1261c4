/*
 * Decodes UTF-8 one character at a time and builds counting, cutting, trimming and lower case on
 * that step. ReadCharacter checks a sequence, and TakeCharacter turns its failure into a
 * replacement character and one consumed byte, so the loops over it move on whatever the input.
 * Trim, Utf16Prefix and Split return views into the caller's text, while WithoutSpaces and ToLower
 * encode anew and so write U+FFFD for broken bytes. Replace and Split compare bytes and decode
 * nothing.
 */
#include "engine/text/texts.h"

#include <algorithm>
#include <iterator>

namespace engine {
namespace {

constexpr char32_t kReplacement = 0xFFFD;

// The bytes of the character at the start of the text, which is not empty; 0 when it is not UTF-8.
std::size_t ReadCharacter(std::string_view text, char32_t& character) {
  struct Length {
    unsigned char mask, mark;  // of the first byte
    char32_t lowest;           // what is lower has a shorter form, the only valid one
  };
  constexpr Length kLengths[] = {
      {0x80, 0x00, 0}, {0xE0, 0xC0, 0x80}, {0xF0, 0xE0, 0x800}, {0xF8, 0xF0, 0x10000}};

  const auto first = static_cast<unsigned char>(text[0]);
  for (std::size_t length = 1; length <= std::size(kLengths); ++length) {
    const auto& [mask, mark, lowest] = kLengths[length - 1];
    // The high bits of the first byte tell the length. A stray continuation byte such as 0x80
    // matches no row and ends at the 0 below the loop.
    if ((first & mask) != mark) continue;
    if (text.size() < length) return 0;
    // For 0xC3 0xA9 the first byte leaves 3, and 3 << 6 | 0x29 gives 0xE9.
    character = first & ~mask;
    for (const char next : text.substr(1, length - 1)) {
      if ((next & 0xC0) != 0x80) return 0;
      character = character << 6 | (next & 0x3F);
    }
    const bool surrogate = character >= 0xD800 && character <= 0xDFFF;
    // 0xC0 0x80 would decode to 0, which is below the 0x80 that two bytes start at, and is
    // refused.
    return character < lowest || character > 0x10FFFF || surrogate ? 0 : length;
  }
  return 0;
}

std::size_t Utf16Units(char32_t character) {
  return character > 0xFFFF ? 2 : 1;
}

bool IsWhiteSpace(char32_t character) {
  constexpr std::u32string_view kSingle = U"\x20\x85\xA0\x1680\x2028\x2029\x202F\x205F\x3000";
  return (character >= 0x09 && character <= 0x0D) || (character >= 0x2000 && character <= 0x200A) ||
         kSingle.find(character) != kSingle.npos;
}

// The capitals of the Latin, Greek and Cyrillic scripts.
char32_t LowerCase(char32_t character) {
  struct Capitals {
    char32_t first, last;
    int distance;  // to the small letter
    int step;      // 2 where capitals and small letters alternate
  };
  constexpr Capitals kCapitals[] = {
      {0x41, 0x5A, 32, 1},     {0xC0, 0xD6, 32, 1},     {0xD8, 0xDE, 32, 1},
      {0x100, 0x12E, 1, 2},    {0x132, 0x136, 1, 2},    {0x139, 0x147, 1, 2},
      {0x14A, 0x176, 1, 2},    {0x178, 0x178, -121, 1}, {0x179, 0x17D, 1, 2},
      {0x386, 0x386, 38, 1},   {0x388, 0x38A, 37, 1},   {0x38C, 0x38C, 64, 1},
      {0x38E, 0x38F, 63, 1},   {0x391, 0x3A1, 32, 1},   {0x3A3, 0x3AB, 32, 1},
      {0x400, 0x40F, 80, 1},   {0x410, 0x42F, 32, 1},   {0x460, 0x480, 1, 2},
      {0x48A, 0x4BE, 1, 2},    {0x4C1, 0x4CD, 1, 2},    {0x4D0, 0x52E, 1, 2},
      {0xFF21, 0xFF3A, 32, 1},
  };
  for (const auto& [first, last, distance, step] : kCapitals) {
    if (character >= first && character <= last) {
      // With step 2 only even distances from `first` are capitals: 0x100 becomes 0x101, while
      // 0x101 stays. The distance -121 wraps in unsigned arithmetic and takes 0x178 to 0xFF.
      return (character - first) % step == 0 ? character + distance : character;
    }
  }
  return character;
}

}  // namespace

char32_t TakeCharacter(std::string_view& text) {
  char32_t character;
  const std::size_t length = ReadCharacter(text, character);
  // A broken sequence gives up only its first byte, so the next call can find a valid character
  // right behind it.
  text.remove_prefix(std::max<std::size_t>(length, 1));
  return length == 0 ? kReplacement : character;
}

std::u32string Characters(std::string_view text) {
  std::u32string characters;
  while (!text.empty()) characters += TakeCharacter(text);
  return characters;
}

void AppendCharacter(std::string& text, char32_t character) {
  // Six bits behind the mark of a continuation byte. U+20AC starts with 0xE2, then tail(6) adds
  // 0x82 and tail(0) 0xAC.
  const auto tail = [&](int shift) {
    text += static_cast<char>(0x80 | (character >> shift & 0x3F));
  };
  if (character < 0x80) {
    text += static_cast<char>(character);
  } else if (character < 0x800) {
    text += static_cast<char>(0xC0 | character >> 6);
    tail(0);
  } else if (character < 0x10000) {
    text += static_cast<char>(0xE0 | character >> 12);
    tail(6);
    tail(0);
  } else {
    text += static_cast<char>(0xF0 | character >> 18);
    tail(12);
    tail(6);
    tail(0);
  }
}

std::size_t Utf16Length(std::string_view text) {
  std::size_t units = 0;
  while (!text.empty()) units += Utf16Units(TakeCharacter(text));
  return units;
}

std::string_view Utf16Prefix(std::string_view text, std::size_t units) {
  std::string_view rest = text;
  while (!rest.empty()) {
    std::string_view after = rest;
    const std::size_t needed = Utf16Units(TakeCharacter(after));
    // Stops before a pair that would be cut in half: of 2 units "a" takes one, and a character
    // beyond U+FFFF no longer fits. Testing first also keeps the unsigned count from wrapping.
    if (needed > units) break;
    units -= needed;
    rest = after;
  }
  return text.substr(0, text.size() - rest.size());
}

std::string Shorten(std::string_view text, int columns) {
  std::string_view rest = text;
  std::string_view shorter;  // leaves room for the dots
  while (!rest.empty()) {
    constexpr char32_t kFirstWide = 0x1100;
    columns -= TakeCharacter(rest) < kFirstWide ? 1 : 2;
    // Above 0, a column is still free for the dots. With 3 columns "abcd" counts down 2, 1, 0, -1,
    // so `shorter` stays at "ab" and the result is "ab…"; "abc" ends at 0 and comes back whole.
    if (columns > 0) shorter = text.substr(0, text.size() - rest.size());
  }
  return columns >= 0 ? std::string(text) : std::string(shorter) + "…";
}

std::string_view Trim(std::string_view text) {
  // Both stay null for text of nothing but white space, which gives an empty view.
  const char* begin = nullptr;
  const char* end = nullptr;
  while (!text.empty()) {
    const char* at = text.data();
    if (IsWhiteSpace(TakeCharacter(text))) continue;
    if (!begin) begin = at;
    // Moves only behind characters that are not blank, so blanks between words stay and those at
    // the end are left off.
    end = text.data();
  }
  return {begin, end};
}

std::string WithoutSpaces(std::string_view text) {
  std::string solid;
  for (const char32_t character : Characters(text)) {
    if (!IsWhiteSpace(character)) AppendCharacter(solid, character);
  }
  return solid;
}

std::string ToLower(std::string_view text) {
  std::string lower;
  // A first guess only: a broken byte grows to the three bytes of U+FFFD.
  lower.reserve(text.size());
  while (!text.empty()) AppendCharacter(lower, LowerCase(TakeCharacter(text)));
  return lower;
}

std::string Replace(std::string_view text, std::string_view part, std::string_view replacement) {
  // An empty part would be found again and again at the same place, and the loop would not end.
  if (part.empty()) return std::string(text);
  std::string result;
  std::size_t from = 0;
  for (std::size_t at; (at = text.find(part, from)) != std::string_view::npos;) {
    result += text.substr(from, at - from);
    result += replacement;
    // Goes on behind the match and never searches the replacement: "aa" to "b" turns "aaa" into
    // "ba".
    from = at + part.size();
  }
  result += text.substr(from);
  return result;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (std::size_t at; (at = text.find(separator)) != std::string_view::npos;) {
    pieces.push_back(text.substr(0, at));
    text.remove_prefix(at + 1);
  }
  // What follows the last separator, even if empty: "a,,b" split at commas gives "a", "" and "b",
  // and an empty text gives one empty piece.
  pieces.push_back(text);
  return pieces;
}

}  // namespace engine
