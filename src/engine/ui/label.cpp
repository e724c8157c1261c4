/*
 * Turns a text and its style into a layout, places that in the rectangle of the object's Box and
 * draws it. The setters just mark the layout as stale, and layout() makes it anew when it is next
 * asked for. The methods that place, draw or fit the text go through layout() first, because
 * layout_ and set_style_ may be out of date until then. The room it was made for is kept as well,
 * so a resized Box also leads to a new layout.
 */
#include "engine/ui/label.h"

#include <algorithm>

#include "engine/draw/blend.h"
#include "engine/draw/canvas.h"
#include "engine/draw/drawn_space.h"
#include "engine/text/texts.h"
#include "engine/ui/box.h"

namespace engine {

void Label::SetText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  laid_out_ = false;
}

void Label::SetColour(const Colour& colour) {
  // Fading costs no new layout.
  const Colour faded = {colour_.r, colour_.g, colour_.b, colour.a};
  if (colour != faded) laid_out_ = false;
  colour_ = colour;
}

void Label::ShowState(const Colour& instead) {
  if (instead == state_colour_) return;
  state_colour_ = instead;
  laid_out_ = false;
}

const TextLayout& Label::layout() const {
  const Box* box = object().Find<Box>();
  Vec2 room = box ? box->size() : Vec2();
  // A width that follows the text must not depend on the Box's present width, or FitContent()
  // would feed its own result back in.
  if (FitsWidth(fit_)) room.x = limit_;
  if (FitsHeight(fit_)) room.y = 0;
  if (laid_out_ && room == room_) return layout_;
  room_ = room;
  style_.wrap_width = wraps_ ? room.x : 0;
  const Colour& colour = state_colour_.a > 0 ? state_colour_ : colour_;
  // Alpha stays out of the layout. Draw() brings in that of colour_, so a state colour fades along
  // with it.
  style_.colour = {colour.r, colour.g, colour.b, 1};
  style_.align = align_.lower.x == 0   ? TextAlign::kLeft
                 : align_.lower.x == 1 ? TextAlign::kRight
                                       : TextAlign::kMiddle;
  laid_out_ = true;
  set_style_ = style_;
  layout_ = TextLayout(text_, set_style_);
  // A room of 0 in either direction sets no bound, as without a Box, so the text keeps its wanted
  // style.
  if (room.x <= 0 || room.y <= 0) return layout_;
  // A title gets smaller first: a thin one among heavy ones would look like another kind of text.
  for (const auto& [size, heavy] : {std::pair(48.0f, true), {48.0f, false}, {32.0f, false}}) {
    if (FitsIn(room)) break;
    const TextStyle before = set_style_;
    set_style_.size = std::min(set_style_.size, size);
    set_style_.heavy &= heavy;
    if (set_style_ != before) layout_ = TextLayout(text_, set_style_);
  }
  return layout_;
}

bool Label::FitsIn(Vec2 room) const {
  if (layout_.size().x > room.x || layout_.size().y > room.y) return false;
  // Chinese and Japanese may break anywhere. Korean stands between them.
  const bool broken = layout_.size().y > set_style_.size && std::ranges::none_of(text_, [](char c) {
                        const auto byte = static_cast<unsigned char>(c);
                        return byte >= 0xE3 && (byte < 0xEA || byte > 0xED);
                      });
  if (!broken) return true;
  // With each word on a line of its own, the widest line is the widest word. "Save (all)" becomes
  // "Save", an empty line and "(all)".
  std::string words = Replace(Replace(text_, "\u00a0", "\n"), " ", "\n");
  words = Replace(words, "(", "\n(");
  TextStyle unbroken = set_style_;
  unbroken.wrap_width = 0;
  return TextLayout(words, unbroken).size().x <= room.x;
}

Vec2 Label::corner() const {
  const Vec2 size = layout().size();
  const Box* box = object().Find<Box>();
  const Rect rect = box ? box->rect() : Rect();
  // This is the upper edge: in a height of 100, a text 40 high starts at rect.y + 100 when aligned
  // to the top, and at rect.y + 40 at the bottom.
  return {rect.x + (rect.width - size.x) * align_.lower.x,
          rect.y + size.y + (rect.height - size.y) * align_.lower.y};
}

Vec2 Label::PlaceOf(std::size_t byte) const {
  // Called for set_style_, which may have become lighter or smaller than the wanted style.
  layout();
  // A mark shows where a character behind the others would come, also after a line feed.
  constexpr float kMarkWidth = 0.5f;
  TextStyle style = set_style_;
  style.align = TextAlign::kLeft;
  const TextLayout before(text_.substr(0, byte) + "|", style);
  const TextLayout::Run& last = before.runs().back();
  // An empty text has no height yet.
  const float higher = text_.empty() ? before.size().y * (1 - align_.lower.y) : 0;
  return corner() + last.at + Vec2{last.width - kMarkWidth * style.size, higher};
}

void Label::Draw(Canvas& canvas) const {
  const Colour shown = Colour{1, 1, 1, colour_.a} * animated_colour;
  if (text_.empty() || shown.a <= 0) return;
  // corner() also brings layout_ up to date for the next line.
  const Vec2 at = corner();
  canvas.DrawText(layout_, DrawnSpace(object(), canvas), at, shown);
}

void Label::FitContent() {
  if (fit_ == Fit::kNone) return;
  Box& box = Box::Of(*this);
  const Vec2 content = layout().size();
  box.SetSize(
      {FitsWidth(fit_) ? content.x : box.size().x, FitsHeight(fit_) ? content.y : box.size().y});
}

}  // namespace engine
