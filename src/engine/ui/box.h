#pragma once

#include "engine/scene/component.h"
#include "engine/text/vectors.h"

namespace engine {

// A rectangle of the interface. Its corners hang on two anchors in the parent's rectangle (parts of
// its size, from the lower left corner); `position` is where its pivot lies, from the anchors. With
// equal anchors `size_offset` is its size, else it is added to the anchored span. Setting any of
// them, or the object's own place, moves everything at once.
class Box : public Component {
 public:
  const Vec2& lower_anchor() const { return lower_anchor_; }
  const Vec2& upper_anchor() const { return upper_anchor_; }
  const Vec2& pivot() const { return pivot_; }
  const Vec2& position() const { return position_; }
  const Vec2& size_offset() const { return size_offset_; }
  void SetAnchors(const Vec2& lower, const Vec2& upper);
  void SetPivot(const Vec2& pivot);
  void SetPosition(const Vec2& position);
  void SetSizeOffset(const Vec2& size);

  Vec2 size() const;
  // In the object's own coordinates, whose origin is the pivot.
  Rect rect() const;

  // Lays out this rectangle and what lies below it now instead of before the next drawing.
  void Rebuild();

  void OnCreate() override;
  void OnMove() override;

  // In a view file: "anchors": [[0, 0], [1, 1]] or a word such as "fill", "top", "bottom left";
  // "pivot", "at", "size".
  template <class F>
  void Fields(F&& field);

 private:
  Vec2 lower_anchor_ = {0.5f, 0.5f};
  Vec2 upper_anchor_ = {0.5f, 0.5f};
  Vec2 pivot_ = {0.5f, 0.5f};
  Vec2 position_;
  Vec2 size_offset_ = {100, 100};
};

}  // namespace engine
