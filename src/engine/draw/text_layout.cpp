/*
 * Sets marked text into lines of runs and keeps the result together with its pixels. The
 * constructor first looks for a living equal text in Known; failing that, it reads the markup and
 * has a Setter break, place and align the lines. InkAt writes the pixels when they are first asked
 * for and renews them as the scale changes. Equal texts share one Content, so ink renewed through
 * one layout is renewed for all of them.
 */
#include "engine/draw/text_layout.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <utility>

#include "engine/draw/font.h"
#include "engine/draw/markup_reader.h"
#include "engine/draw/picture.h"
#include "engine/draw/text_ink.h"

namespace engine {

struct TextLayout::Content {
  Vec2 size;
  std::vector<Run> runs;
  float outline = 0;

  // These two change with each scale asked of InkAt, while the members above stay as they were
  // set.
  Ink ink;
  float last_scale = 0;
};

namespace {

constexpr char32_t kNoBreakSpace = U'\u00a0';

bool IsBlank(char32_t character) {
  return character == U' ' || character == kNoBreakSpace;
}

// Characters of Chinese and Japanese may begin and end a line anywhere.
bool BreaksAnywhere(char32_t character) {
  // Hangul is left out, so its words stay whole and break at blanks.
  return character >= 0x1100 && character != kPictureMark && !IsHangul(character) &&
         Font::Get().Advance(character) == 1;
}

// Never begins a line.
bool Closes(char32_t character) {
  constexpr std::u32string_view kMarks =
      U"，。、；：？！）》」』】”,.;:?!)]%ーぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";
  return character == kPictureMark || kMarks.find(character) != kMarks.npos;
}

// Whether a line may end between them, though there is no blank.
bool MayBreak(char32_t before, char32_t after) {
  // An opening bracket may begin a line after any character. Otherwise one neighbour must be free
  // to break, and a closing mark stays with what it follows.
  return after == U'(' || ((BreaksAnywhere(before) || BreaksAnywhere(after)) && !Closes(after));
}

// Breaks a marked text into lines and places what stands on them.
class Setter {
 public:
  Setter(const MarkedText& text, const TextStyle& style) : text_(text), style_(style) {}

  void Run() {
    // One pass fills each line as far as it goes. When a character no longer fits, the line ends
    // at the last ordinary place, else behind a no-break blank, else right before that character.
    const std::size_t count = text_.characters.size();
    std::size_t first = 0;  // of the line
    std::size_t cut = 0;    // the last place at which it may end
    float width = 0;        // from the first on
    float cut_width = 0;
    std::size_t last_resort = 0;  // behind a no-break blank: better than within a word
    float last_resort_width = 0;
    for (std::size_t i = 0; i < count; ++i) {
      const char32_t character = text_.characters[i].character;
      if (character == U'\n') {
        EndLine(first, i);
        first = cut = i + 1;
        width = cut_width = 0;
        continue;
      }
      if (i > first && MayBreak(text_.characters[i - 1].character, character)) {
        cut = i;
        cut_width = width;
      }
      const float advance = Advance(i);
      // Blanks at the end of a line may stand over.
      if (style_.wrap_width > 0 && !IsBlank(character) && i > first &&
          width + advance > style_.wrap_width + kTolerance) {
        // No ordinary place has come up since the line began. A last resort from an earlier line
        // is not behind first, so it does not count.
        if (cut == first) {
          const bool has_resort = last_resort > first;
          cut = has_resort ? last_resort : i;
          cut_width = has_resort ? last_resort_width : width;
        }
        EndLine(first, cut);
        first = cut;
        // What stood behind the cut moves to the new line: a width of 90 cut at 60 goes on with
        // 30. The last resort may lie there too, so its width shifts as well.
        width -= cut_width;
        last_resort_width -= cut_width;
        cut_width = 0;
      }
      width += advance;
      if (character == U' ') {
        // The cut lies behind the blank, which therefore stays on the old line, where EndLine
        // drops it.
        cut = i + 1;
        cut_width = width;
      } else if (character == kNoBreakSpace) {
        last_resort = i + 1;
        last_resort_width = width;
      }
    }
    // A text that ends with a line feed gets an empty last line here.
    if (count > 0) EndLine(first, count);
    Align();
  }

  Vec2 size;
  std::vector<TextLayout::Run> runs;

 private:
  static constexpr float kTolerance = 0.01f;

  struct Line {
    std::size_t first_run;
    float width;
  };

  const Look& LookOf(std::size_t place) const { return text_.looks[text_.characters[place].look]; }

  float Advance(std::size_t place) const {
    const Look& look = LookOf(place);
    const char32_t character = text_.characters[place].character;
    if (character == kPictureMark && look.picture) return look.size;
    return (Font::Get().Advance(character) + (look.heavy ? Font::kHeavyStep : 0)) * look.size;
  }

  void EndLine(std::size_t first, std::size_t end) {
    while (end > first && IsBlank(text_.characters[end - 1].character)) --end;
    float height = 0;
    for (std::size_t i = first; i < end; ++i) height = std::max(height, LookOf(i).size);
    // An empty line, or one of blanks alone, is as high as the style's own size.
    if (height == 0) height = style_.size;
    if (!lines_.empty()) size.y += style_.line_spacing;
    size.y += height;
    // With y up, lines go down into negative numbers. Runs of different sizes on a line share this
    // base, and each one's corner lies below it by its own descent.
    const float base = Font::kDescent * height - size.y;

    // Noted before any run is added, so an empty line has the same first run as the next one. The
    // reference stays valid because no line joins while this one is filled.
    lines_.push_back({runs.size(), 0});
    float& width = lines_.back().width;
    for (std::size_t i = first; i < end; ++i) {
      const Look& look = LookOf(i);
      // A run holds one picture at most, so each picture starts its own, even beside an equal one.
      const bool starts =
          i == first || look.picture || text_.characters[i].look != text_.characters[i - 1].look;
      if (starts) {
        TextLayout::Run& run = runs.emplace_back();
        run.at = {width, base - Font::kDescent * look.size};
        run.size = look.size;
        run.colour = look.colour;
        run.lower_colour = look.lower_colour;
        run.heavy = look.heavy;
        run.picture = look.picture;
      }
      const float advance = Advance(i);
      if (!look.picture) runs.back().characters += text_.characters[i].character;
      runs.back().width += advance;
      width += advance;
    }
    size.x = std::max(size.x, width);
  }

  void Align() {
    if (style_.align == TextAlign::kLeft) return;
    // Needs the final width of all lines, so it runs last. In a text 100 wide, a line of 60 moves
    // by 20 to the middle or by 40 to the right.
    const float part = style_.align == TextAlign::kMiddle ? 0.5f : 1;
    for (std::size_t i = 0; i < lines_.size(); ++i) {
      const std::size_t end = i + 1 < lines_.size() ? lines_[i + 1].first_run : runs.size();
      for (std::size_t r = lines_[i].first_run; r < end; ++r) {
        runs[r].at.x += (size.x - lines_[i].width) * part;
      }
    }
  }

  // Both are only referred to and must outlive the Setter.
  const MarkedText& text_;
  const TextStyle& style_;
  std::vector<Line> lines_;
};

}  // namespace

// Lists say the same in many places, such as "+1". What is alike is set and written only once.
class TextLayout::Known {
 public:
  // None for a text that nobody shows in this style.
  std::shared_ptr<Content> Find(std::string_view text, const TextStyle& style) const {
    const auto [begin, end] = contents_.equal_range(std::string(text));
    const auto known = std::find_if(begin, end, [&](const auto& entry) {
      return entry.second.style == style && !entry.second.content.expired();
    });
    return known == end ? nullptr : known->second.content.lock();
  }
  void Add(std::string_view text, const TextStyle& style, const std::shared_ptr<Content>& content) {
    // Dead entries are swept out only when the list is full: if 40 of 100 still live, the next
    // sweep comes at 180.
    if (contents_.size() >= most_) {
      std::erase_if(contents_, [](const auto& known) { return known.second.content.expired(); });
      most_ = 2 * contents_.size() + 100;
    }
    contents_.emplace(text, Entry{style, content});
  }

 private:
  struct Entry {
    TextStyle style;
    // Weak, so that a text goes with the last layout that shows it.
    std::weak_ptr<Content> content;
  };
  std::unordered_multimap<std::string, Entry> contents_;
  std::size_t most_ = 100;
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style) {
  if (text.empty()) return;
  static Known known;
  content_ = known.Find(text, style);
  if (content_) return;
  const MarkedText marked = ReadMarkup(text, style);
  Setter setter(marked, style);
  setter.Run();
  content_ = std::make_shared<Content>();
  content_->size = setter.size;
  content_->runs = std::move(setter.runs);
  content_->outline = style.outline;
  known.Add(text, style, content_);
}

Vec2 TextLayout::size() const {
  return content_ ? content_->size : Vec2();
}

const std::vector<TextLayout::Run>& TextLayout::runs() const {
  static const std::vector<Run> none;
  return content_ ? content_->runs : none;
}

const TextLayout::Ink& TextLayout::InkAt(float scale) const {
  // Needs a text that is not empty, since an empty one has no content.
  Content& content = *content_;
  Ink& ink = content.ink;
  // While its size changes, a text is stretched; it is written anew when it has come to rest or has
  // grown much.
  const bool rests = scale == content.last_scale && scale != ink.scale;
  // Ink made at 1 is stretched for a first request at 1.2 and written anew if 1.2 comes again. A
  // jump to 1.6 does not wait, being over 1.5 times as much.
  if (!ink.picture || ink.picture->lost() || rests || scale > ink.scale * 1.5f) {
    ink.scale = scale;
    // Heavy strokes reach below the last line.
    float growth = 0;
    for (const Run& run : content.runs) {
      if (run.heavy) growth = std::max(growth, run.size * Font::kHeavyStep);
    }
    // Rounded up, so that neither the edge nor the foot of heavy strokes is cut off.
    ink.margin = static_cast<int>(std::ceil((content.outline + growth) * scale));
    ink.picture = std::make_unique<Picture>(
        WriteText(content.runs, content.size, scale, content.outline * scale, ink.margin));
  }
  content.last_scale = scale;
  return ink;
}

}  // namespace engine
