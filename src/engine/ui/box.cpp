/*
 * Works out where rectangles lie from their anchors, pivot, position and size offset. The setters
 * change these and call PlaceIn, which moves the object and, when the rectangle has changed, goes
 * on to the boxes below. The object can also be moved from outside, so placed_at_ remembers where
 * the box last put it, and a difference is turned back into a position.
 */
#include "engine/ui/box.h"

#include <algorithm>

#include "engine/scene/object.h"
#include "engine/ui/elements.h"
#include "engine/ui/screen.h"

namespace engine {

namespace {

Vec2 Flat(const Vec3& point) {
  return {point.x, point.y};
}

Vec2 Span(const Anchors& anchors, const Rect& outer) {
  return {(anchors.upper.x - anchors.lower.x) * outer.width,
          (anchors.upper.y - anchors.lower.y) * outer.height};
}

}  // namespace

Box& Box::Of(const Component& component) {
  if (Box* box = component.object().Find<Box>()) return *box;
  throw MissingObject("the object " + component.object().name() + " has no Box");
}

Vec2 Box::position() const {
  // The object may have been moved past this box, as by a change of parent.
  const Vec2 place = Flat(object().position());
  return place == placed_at_ ? position_ : place - AnchorPoint(Outer());
}

void Box::SetAnchors(const Vec2& lower, const Vec2& upper) {
  // Takes over an outside move first, while AnchorPoint still works with the old anchors.
  OnMove();
  anchors_ = {lower, upper};
  PlaceIn(Outer());
}

void Box::SetPivot(const Vec2& pivot) {
  OnMove();
  pivot_ = pivot;
  PlaceIn(Outer());
}

void Box::SetPosition(const Vec2& position) {
  // Without this, PlaceIn would still find an object moved from outside and overwrite the new
  // position.
  OnMove();
  position_ = position;
  PlaceIn(Outer());
}

void Box::SetSizeOffset(const Vec2& size) {
  size_offset_ = size;
  PlaceIn(Outer());
}

void Box::SetSize(const Vec2& size) {
  // With anchors at 0 and 1 in a width of 200, a size of 150 becomes an offset of -50.
  SetSizeOffset(size - Span(anchors_, Outer()));
}

void Box::SetCorner(const Vec2& corner) {
  // Works with the present rectangle, so a new size has to be set before the corner.
  SetPosition(corner - Vec2{rect_.x, rect_.y} - AnchorPoint(Outer()));
}

Rect Box::world_rect() const {
  const Object::Space& space = object().space();
  const Vec3 a = space.ToWorld({rect_.x, rect_.y, 0});
  const Vec3 b = space.ToWorld({rect_.x + rect_.width, rect_.y + rect_.height, 0});
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

bool Box::Contains(Vec2 world_point) const {
  return rect_.Contains(Flat(object().space().FromWorld({world_point.x, world_point.y, 0})));
}

void Box::Rebuild() {
  Object* const root[] = {&object()};
  Elements elements;
  elements.Follow(root);
  elements.LayOut();
}

void Box::OnMove() {
  // Comes before placed_at_ is renewed, since position() needs the old one to notice a move.
  position_ = position();
  placed_at_ = Flat(object().position());
}

void Box::Hang(const Anchors& anchors) {
  anchors_ = anchors;
  // "left" gives the pivot 0 on its axis, "wide" 0.5. Placing is left to the caller.
  pivot_ = (anchors.lower + anchors.upper) * 0.5f;
  if (anchors.lower.x != anchors.upper.x) size_offset_.x = 0;
  if (anchors.lower.y != anchors.upper.y) size_offset_.y = 0;
}

Rect Box::Outer() const {
  if (const Object* above = object().parent()) {
    const Box* box = above->Find<Box>();
    return box ? box->rect_ : Rect();
  }
  return Screen::exists() ? Screen::Get().rect() : Rect();
}

Vec2 Box::AnchorPoint(const Rect& outer) const {
  // The pivot also picks the point between the anchors: from 0 to 1 with pivot 0.25, a width of
  // 200 starting at -100 gives -50.
  return {outer.x + outer.width * Lerp(anchors_.lower.x, anchors_.upper.x, pivot_.x),
          outer.y + outer.height * Lerp(anchors_.lower.y, anchors_.upper.y, pivot_.y)};
}

void Box::PlaceIn(const Rect& outer) {
  position_ = position();
  const Vec2 size = Span(anchors_, outer) + size_offset_;
  const Rect rect = {-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
  const Vec3& before = object().position();
  // Set before the object moves, so that position() does not take this for an outside move.
  placed_at_ = AnchorPoint(outer) + position_;
  if (placed_at_ != Flat(before)) {
    ++changes_;
    object().SetPosition({placed_at_.x, placed_at_.y, before.z});
  }
  // The rectangle is measured from the pivot, so a mere move leaves it equal, and the places
  // below, which are relative to it, still hold.
  if (rect == rect_) return;
  ++changes_;
  rect_ = rect;
  for (std::size_t i = 0; i < object().child_count(); ++i) {
    if (Box* box = object().child(i).Find<Box>()) box->PlaceIn(rect_);
  }
}

}  // namespace engine
