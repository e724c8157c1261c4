#include "engine/ui/label.h"

#include "engine/draw/blend.h"
#include "engine/draw/canvas.h"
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

const TextLayout& Label::layout() const {
  const Box* box = object().Find<Box>();
  const float width = box && wraps_ && !FitsWidth(fit_) ? box->size().x : 0;
  if (laid_out_ && width == style_.wrap_width) return layout_;
  style_.wrap_width = width;
  style_.colour = {colour_.r, colour_.g, colour_.b, 1};
  style_.align = align_.lower.x == 0   ? TextAlign::kLeft
                 : align_.lower.x == 1 ? TextAlign::kRight
                                       : TextAlign::kMiddle;
  layout_ = TextLayout(text_, style_);
  laid_out_ = true;
  return layout_;
}

Vec2 Label::corner() const {
  const Vec2 size = layout().size();
  const Box* box = object().Find<Box>();
  const Rect rect = box ? box->rect() : Rect();
  return {rect.x + (rect.width - size.x) * align_.lower.x,
          rect.y + size.y + (rect.height - size.y) * align_.lower.y};
}

Vec2 Label::PlaceOf(std::size_t byte) const {
  layout();
  // A mark shows where a character behind the others would come, also after a line feed.
  constexpr float kMarkWidth = 0.5f;
  TextStyle style = style_;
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
  const Vec2 at = corner();
  canvas.DrawText(layout_, object().space(), at, shown);
}

void Label::FitContent() {
  if (fit_ == Fit::kNone) return;
  Box& box = Box::Of(*this);
  const Vec2 content = layout().size();
  box.SetSize(
      {FitsWidth(fit_) ? content.x : box.size().x, FitsHeight(fit_) ? content.y : box.size().y});
}

}  // namespace engine
