#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/draw/drawn.h"
#include "engine/draw/text_layout.h"
#include "engine/text/colour.h"
#include "engine/ui/anchors.h"
#include "engine/ui/fitted.h"

namespace engine {

// A text, plain or with markup. In the interface it wraps at its rectangle, and where that has no
// room it gets lighter and then smaller; on an object without a Box it stands in the world, around
// the object's place.
class Label final : public WorldDrawn, public Fitted {
 public:
  // Exactly as it was set.
  const std::string& text() const { return text_; }
  void SetText(std::string_view text);
  const Colour& colour() const { return colour_; }
  void SetColour(const Colour& colour);
  // How a control shows its state: in place of the colour, unless it is clear.
  void ShowState(const Colour& instead);

  // With its lines broken.
  const TextLayout& layout() const;
  // The upper left corner of the text, in the object's own coordinates.
  Vec2 corner() const;
  // The lower left corner of the character that starts at this byte, or of where the next one
  // would stand.
  Vec2 PlaceOf(std::size_t byte) const;

  void Draw(Canvas& canvas) const override;
  void FitContent() override;

  template <class F>
  void Fields(F&& field) {
    field("text", text_);
    field("size", style_.size);
    field("colour", colour_);
    field("heavy", style_.heavy);
    field("ground", style_.ground);
    field("markup", style_.markup);
    field("align", align_);
    field("wrap", wraps_);
    field("spacing", style_.line_spacing);
    field("outline", style_.outline);
    field("fit", fit_);
    field("limit", limit_);
    field("draw_order", draw_order);
    laid_out_ = false;
  }

 private:
  // Whether all of it stands in a rectangle, and no word is broken.
  bool FitsIn(Vec2 room) const;

  std::string text_;
  Colour colour_;
  Colour state_colour_ = {0, 0, 0, 0};
  mutable TextStyle style_ = {.size = 48};
  Anchors align_ = {{0, 1}, {0, 1}};  // where the text stands in the rectangle
  bool wraps_ = true;
  Fit fit_ = Fit::kNone;
  float limit_ = 0;  // one that takes its width from its text gets no wider; 0: it may

  // Kept until something that it was made from changes.
  mutable TextLayout layout_;
  mutable TextStyle set_style_;  // the one that had room
  mutable Vec2 room_;
  mutable bool laid_out_ = false;
};

}  // namespace engine
