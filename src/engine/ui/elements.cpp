/*
 * Keeps a tree of objects as a flat list in which each element stands before all that is below it
 * and knows where that stretch ends. Follow compares the tree with the list and rebuilds it on a
 * difference; the other methods then walk the list alone. Going forwards meets parents before
 * children, going backwards children before parents, and a jump to `end` skips a whole branch.
 * Follow therefore has to run before the rest, as the list holds plain pointers into the objects.
 */
#include "engine/ui/elements.h"

#include <algorithm>

#include "engine/draw/canvas.h"
#include "engine/scene/contain.h"
#include "engine/ui/box.h"
#include "engine/ui/fitted.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"

namespace engine {

void Elements::Follow(std::span<Object* const> roots) {
  std::size_t next = 0;
  // The second test notices objects that have gone from the end: all roots may match while
  // elements are left over.
  if (std::ranges::all_of(roots, [&](const Object* root) { return Matches(*root, next); }) &&
      next == list_.size()) {
    return;
  }
  list_.clear();
  drawn_.clear();
  scroll_views_.clear();
  for (const Object* root : roots) Append(*root, list_.size());
}

bool Elements::Matches(const Object& object, std::size_t& next) const {
  if (next == list_.size()) return false;
  const Element& element = list_[next++];
  if (element.number != object.number()) return false;
  if (element.components != object.components().size()) return false;
  for (std::size_t i = 0; i < object.child_count(); ++i) {
    const Object& child = object.child(i);
    if (child.shown() && !Matches(child, next)) return false;
  }
  // The numbers alone don't tell the shape. A, B, C in this order may be C below B or C beside B;
  // the end of B is 3 in the first case and 2 in the second.
  return element.end == next;
}

void Elements::Append(const Object& object, std::size_t above) {
  const std::size_t place = list_.size();
  Element& element =
      list_.emplace_back(Element{object.number(), object.components().size(), above});
  element.first_drawn = drawn_.size();
  for (const auto& component : object.components()) {
    if (auto* drawn = dynamic_cast<const Drawn*>(component.get())) drawn_.push_back(drawn);
  }
  element.end_drawn = drawn_.size();
  element.box = object.Find<Box>();
  element.control = object.Find<Control>();
  element.fitted = object.Find<Fitted>();
  const Image* image = object.Find<Image>();
  element.board = image && image->blocks() ? image : nullptr;
  if (ScrollView* view = object.Find<ScrollView>()) scroll_views_.push_back(view);
  for (std::size_t i = 0; i < object.child_count(); ++i) {
    if (object.child(i).shown()) Append(object.child(i), place);
  }
  // By its place and not through `element`, since the calls for the children may have made the
  // vector move its contents.
  list_[place].end = list_.size();
}

void Elements::LayOut() {
  // A rectangle that grows may change how a text above or below it wraps; it comes to rest soon.
  constexpr int kRounds = 4;
  for (int round = 0; round < kRounds; ++round) {
    // Box::changes_ serves as a counter of changes: a round that leaves it as it was has found
    // everything at rest, and further rounds would give the same.
    const std::uint64_t before = Box::changes_;
    for (std::size_t i = 0; i < list_.size(); ++i) {
      const Element& element = list_[i];
      if (!element.box) continue;
      const Box* above = list_[element.above].box;
      // A root, whose `above` is its own place, and a child of an object without a box are both
      // placed in Outer(). The others need the rectangle of their parent, which this pass has
      // already set.
      element.box->PlaceIn(element.above != i && above ? above->rect() : element.box->Outer());
      if (element.fitted) element.fitted->Spread();
    }
    // Backwards, so that the content has its size before the rectangle around it is fitted.
    for (auto element = list_.rbegin(); element != list_.rend(); ++element) {
      if (element->box && element->fitted) element->fitted->FitContent();
    }
    if (Box::changes_ == before) return;
  }
}

std::size_t Elements::FindFront(const Rect& rect) const {
  const auto fills = [&rect](const Rect& board) {
    return board.x <= rect.x && board.y <= rect.y && board.x + board.width >= rect.x + rect.width &&
           board.y + board.height >= rect.y + rect.height;
  };
  // From the last drawn to the first, so the first hit is the frontmost board. Place 0 and no hit
  // give the same answer, as both mean drawing from the start.
  for (std::size_t i = list_.size(); i-- > 0;) {
    const Element& element = list_[i];
    if (element.board && element.box && element.board->colour().a >= 1 &&
        fills(element.box->world_rect())) {
      return i;
    }
  }
  return 0;
}

Rect Elements::FindOpening(const Rect& rect) const {
  constexpr float kCorner = 24;  // which may be round
  float low = rect.y;
  float high = rect.y + rect.height;
  constexpr int kMostBoards = 2;  // one above the other
  // A board may come in the list before the one it adjoins, and then counts in the second round.
  // With `low` at 0, a board from 90 to 200 is passed over; once another from 0 to 100 has raised
  // `low` to 76, it lies within the corner and raises it to 176.
  for (int round = 0; round < kMostBoards; ++round) {
    for (const Element& element : list_) {
      if (!element.board || !element.box || element.board->colour().a < 1 ||
          element.board->animated_colour.a < 1) {
        continue;
      }
      const Rect board = element.box->world_rect();
      const float top = board.y + board.height;
      if (board.x > rect.x || board.x + board.width < rect.x + rect.width) continue;
      if (board.y <= low + kCorner) low = std::max(low, top - kCorner);
      if (top >= high - kCorner) high = std::min(high, board.y + kCorner);
    }
  }
  // A board that covers everything moves both edges past each other, which gives height 0.
  return {rect.x, low, rect.width, std::max(0.0f, high - low)};
}

void Elements::Draw(Canvas& canvas, std::size_t front) const {
  for (std::size_t i = 0; i < list_.size();) i = Draw(i, front, canvas);
}

std::size_t Elements::Draw(std::size_t place, std::size_t front, Canvas& canvas) const {
  const Element& element = list_[place];
  // With front 3, a branch that ends at 3 is skipped whole. One that begins at 0 and ends at 6
  // doesn't draw its own pictures, but still sets its clip and goes on to its children.
  if (element.end <= front) return element.end;
  for (std::size_t i = element.first_drawn; place >= front && i < element.end_drawn; ++i) {
    Contain("drawing", [&] { drawn_[i]->Draw(canvas); });
  }
  const bool clips = element.box && element.box->clips();
  if (clips) canvas.PushClip(element.box->world_rect());
  for (std::size_t i = place + 1; i < element.end;) i = Draw(i, front, canvas);
  if (clips) canvas.PopClip();
  return element.end;
}

Elements::Met Elements::Find(Vec2 point) const {
  Met met;
  for (std::size_t i = 0; i < list_.size();) i = Find(i, point, nullptr, met);
  return met;
}

// What is drawn later lies above, so the last one that takes the press gets it. A picture hands it
// to the control that it belongs to. One that takes none lets it through with all that it holds.
std::size_t Elements::Find(std::size_t place, Vec2 point, Control* above, Met& met) const {
  const Element& element = list_[place];
  const bool under = element.box && element.box->Contains(point);
  if (element.control) {
    if (!element.control->TakesPointer()) return element.end;
    above = element.control;
  }
  if (under && (element.control || element.board)) met = {above, true};
  // Children may stick out of their parent's box, so a miss here ends the search below it just
  // where the box clips them.
  if (under || !element.box || !element.box->clips()) {
    for (std::size_t i = place + 1; i < element.end;) i = Find(i, point, above, met);
  }
  return element.end;
}

}  // namespace engine
