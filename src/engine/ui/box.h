#pragma once

#include <cstdint>

#include "engine/scene/component.h"
#include "engine/text/vectors.h"
#include "engine/ui/anchors.h"

namespace engine {

// A rectangle of the interface. Its corners hang on two anchors in the rectangle of the object
// above (at the top of the scene: in the screen); `position` is where its pivot lies, from the
// anchors. With equal anchors `size_offset` is its size, else it is added to the anchored span.
// Setting any of them, or the object's own place, moves everything at once.
//
// Every object between the top of the scene and a Box has a Box itself.
class Box final : public Component {
 public:
  // The one beside a component; throws MissingObject when there is none.
  static Box& Of(const Component& component);

  const Vec2& lower_anchor() const { return anchors_.lower; }
  const Vec2& upper_anchor() const { return anchors_.upper; }
  const Vec2& pivot() const { return pivot_; }
  Vec2 position() const;
  const Vec2& size_offset() const { return size_offset_; }
  void SetAnchors(const Vec2& lower, const Vec2& upper);
  void SetPivot(const Vec2& pivot);
  void SetPosition(const Vec2& position);
  void SetSizeOffset(const Vec2& size);

  Vec2 size() const { return {rect_.width, rect_.height}; }
  // By way of the offset.
  void SetSize(const Vec2& size);
  // In the object's own coordinates, whose origin is the pivot.
  const Rect& rect() const { return rect_; }
  // In those of the interface.
  Rect world_rect() const;
  // Puts the lower left corner at a point of the object above, by way of the position.
  void SetCorner(const Vec2& corner);
  bool Contains(Vec2 world_point) const;

  // Nothing below it is drawn or pressed outside its rectangle.
  bool clips() const { return clips_; }
  void SetClips(bool clips) { clips_ = clips; }

  // Fits this rectangle and what lies below it to their content now instead of before the next
  // drawing.
  void Rebuild();

  void OnCreate() override { PlaceIn(Outer()); }
  void OnMove() override;

  // In a view file: "anchors" as a word also puts the pivot on that side and lets the size offset
  // of a spanned axis be 0; then "pivot", "at", "size" and "clip".
  template <class F>
  void Fields(F&& field) {
    Anchors anchors = anchors_;
    field("anchors", anchors);
    if (anchors != anchors_) Hang(anchors);
    Vec2 at = position();
    field("pivot", pivot_);
    field("at", at);
    field("size", size_offset_);
    field("clip", clips_);
    SetPosition(at);
  }

 private:
  friend class Elements;

  void Hang(const Anchors& anchors);
  // The rectangle that the anchors are parts of.
  Rect Outer() const;
  Vec2 AnchorPoint(const Rect& outer) const;
  void PlaceIn(const Rect& outer);

  // Counts what has been moved or resized, to see when a layout has come to rest.
  static inline std::uint64_t changes_ = 0;

  Anchors anchors_;
  Vec2 pivot_ = {0.5f, 0.5f};
  Vec2 position_;
  Vec2 size_offset_ = {100, 100};
  bool clips_ = false;

  Rect rect_ = {-50, -50, 100, 100};
  Vec2 placed_at_;  // where this box has put its object
};

}  // namespace engine
