/*
 * Turns text with tags into a flat list of characters, each with the number of its look in a
 * second list. ReadMarkup makes a Reader from the style of the label, and Run goes through the
 * text once from left to right. A tag that ReadTag knows changes the stacks of colours and sizes
 * or the count of bold tags, and a new look is added; what else can be seen is written under the
 * latest look. On the way blanks are put in where words and numbers would touch.
 */
#include "engine/draw/markup_reader.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>

#include "engine/data/files.h"
#include "engine/data/read.h"
#include "engine/text/numbers.h"
#include "engine/text/texts.h"

namespace engine {
namespace {

using Gradient = std::pair<Colour, Colour>;  // from top to bottom

std::optional<Gradient> FindGradient(std::string_view name) {
  if (!Files::exists()) return std::nullopt;
  const std::string file = Files::Get().Find("art", "gradients", ".json");
  if (file.empty()) return std::nullopt;
  static std::map<std::string, std::map<std::string, Gradient, std::less<>>> tables;  // by file
  // Lookup and mark in one: only the call that adds the entry reads the file, so later changes to
  // it go unnoticed.
  const auto [table, added] = tables.try_emplace(file);
  if (added) {
    const Document document = Document::Load(file);
    const Source source = document.source();
    for (std::size_t i = 0; i < source.size(); ++i) {
      Read(source.MemberAt(i), table->second[std::string(source.MemberName(i))]);
    }
  }
  const auto gradient = table->second.find(name);
  if (gradient == table->second.end()) return std::nullopt;
  return gradient->second;
}

// Joiners and marks that stand for nothing a reader sees.
bool IsInvisible(char32_t character) {
  return character < 0x20 || character == 0x7F || (character >= 0x200B && character <= 0x200F) ||
         (character >= 0x2060 && character <= 0x2064) ||
         (character >= 0xFE00 && character <= 0xFE0F) || character == 0xFEFF;
}

bool IsLetter(char32_t character) {
  return (character >= U'A' && character <= U'Z') || (character >= U'a' && character <= U'z') ||
         (character >= 0xC0 && character < 0x530);
}

bool IsDigit(char32_t character) {
  return character >= U'0' && character <= U'9';
}

// Texts are put together from words and numbers without blanks, as Chinese has it. Other scripts
// want one: "Level: 12, HP: 40", "Trade (Gems)", "+8 (forged)", "[Bound] Sword"; Korean has none
// before a bracket. `rest` is what follows the next character.
bool WantsBlank(char32_t before, char32_t last, char32_t next, std::string_view rest) {
  // "+8(forged)" gets a blank since a letter follows the bracket, "8(2)" gets none. A blank that
  // is already there is neither letter nor number, so it isn't doubled.
  if (next == U'(' || next == U'[') {
    const bool follows_number = IsDigit(last) || last == U'%';
    return IsLetter(last) || (follows_number && !rest.empty() && IsLetter(TakeCharacter(rest)));
  }
  const bool starts_word = IsLetter(next) || IsHangul(next);
  if (last == U',' || last == U']') return starts_word;
  const bool starts =
      starts_word || IsDigit(next) || next == U'-' || next == U'+' || next == kPictureMark;
  // Asks for a letter before the colon, so that "Level:12" is parted and "12:30" stays whole.
  return last == U':' && (IsLetter(before) || IsHangul(before)) && starts;
}

bool TakeBeginning(std::string_view& text, std::string_view beginning) {
  if (!text.starts_with(beginning)) return false;
  text.remove_prefix(beginning.size());
  return true;
}

class Reader {
 public:
  explicit Reader(const TextStyle& style)
      : ground_(style.ground),
        colours_{{ToneOn(ground_, style.colour), ToneOn(ground_, style.colour)}},
        sizes_{style.size},
        heavy_(style.heavy ? 1 : 0) {
    UseLook();
  }

  void Run(std::string_view text, bool markup) {
    constexpr char32_t kJoiner = 0x2060;
    bool joined = false;
    while (!text.empty()) {
      if (markup && text.front() == '<') {
        const std::size_t end = text.find('>');
        // A tag that can't be read falls through, and its "<" is written like any other character.
        if (end != text.npos && ReadTag(text.substr(1, end - 1))) {
          text.remove_prefix(end + 1);
          continue;
        }
      }
      const char32_t character = TakeCharacter(text);
      if (markup && !joined) PutBlankBefore(character, text);
      // The joiner isn't written itself, but keeps a blank away from the character that follows it
      // in the text.
      joined = character == kJoiner;
      if (character == U'\n' || !IsInvisible(character)) Put(character);
    }
  }

  MarkedText result;

 private:
  void PutBlankBefore(char32_t next, std::string_view rest = {}) {
    const auto& written = result.characters;
    // The last character but one is read below, so two must have been written.
    if (written.size() < 2) return;
    const char32_t before = written[written.size() - 2].character;
    if (WantsBlank(before, written.back().character, next, rest)) Put(U'\u00a0');
  }

  void Put(char32_t character) {
    result.characters.push_back({character, static_cast<std::uint32_t>(result.looks.size() - 1)});
  }

  void UseLook(Sprite picture = {}) {
    // Looks are only added, never changed, since characters already written point to them by
    // number.
    result.looks.push_back({sizes_.back(), colours_.back().first, colours_.back().second,
                            heavy_ > 0, std::move(picture)});
  }

  bool ReadTag(std::string_view tag) {
    if (tag == "b") {
      ++heavy_;
    } else if (tag == "/b") {
      if (heavy_ > 0) --heavy_;
    } else if (tag == "/color" || tag == "/gradient") {
      // Both closing tags share one stack. Its bottom entry is the label's own and stays however
      // many of them come, so that back() has something to give.
      if (colours_.size() > 1) colours_.pop_back();
    } else if (tag == "/size") {
      if (sizes_.size() > 1) sizes_.pop_back();
    } else if (TakeBeginning(tag, "color=#") || TakeBeginning(tag, "#")) {
      const std::optional<Colour> colour = Colour::FromHex(tag);
      // A tag that fails returns before anything is pushed, so what stays in the text as it stands
      // doesn't change the look.
      if (!colour) return false;
      const Colour tone = ToneOn(ground_, *colour);
      colours_.emplace_back(tone, tone);
    } else if (TakeBeginning(tag, "size=")) {
      // With a label of size 20, "size=10" gives 20 and "size=100" gives 80.
      const std::optional<int> size = ParseInt(tag);
      if (!size || *size <= 0) return false;
      // No smaller than the label, which has been made to be read. Texts come from other players,
      // too.
      sizes_.push_back(std::clamp(static_cast<float>(*size), sizes_.front(), 4 * sizes_.front()));
    } else if (TakeBeginning(tag, "gradient=\"") && tag.ends_with('"')) {
      const std::optional<Gradient> gradient = FindGradient(tag.substr(0, tag.size() - 1));
      if (!gradient) return false;
      colours_.emplace_back(ToneOn(ground_, gradient->first), ToneOn(ground_, gradient->second));
    } else if (TakeBeginning(tag, "sprite=")) {
      Sprite picture = Sprite::Find("text_" + std::string(tag));
      if (!picture) return false;
      // The blank has to come before the picture's look, or it would carry the picture too. The
      // look added at the end of this method has none again.
      PutBlankBefore(kPictureMark);
      UseLook(std::move(picture));
      Put(kPictureMark);
    } else {
      return false;
    }
    UseLook();
    return true;
  }

  // Stands before colours_, whose first entry is made with it.
  Ground ground_;
  std::vector<Gradient> colours_;
  std::vector<float> sizes_;
  int heavy_;
};

}  // namespace

MarkedText ReadMarkup(std::string_view text, const TextStyle& style) {
  Reader reader(style);
  reader.Run(text, style.markup);
  // A member isn't moved out by a plain return; without this both lists would be copied.
  return std::move(reader.result);
}

}  // namespace engine
