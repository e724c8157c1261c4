#pragma once

#include <vector>

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/text/vectors.h"
#include "engine/ui/anchors.h"
#include "engine/ui/fitted.h"
#include "engine/ui/margins.h"

namespace engine {

class Box;

// Places the rectangles right below its own, in order; hidden ones take no room. Switched off, it
// leaves them alone.
class Group : public Component, public Fitted {
 public:
  Margins margins;
  // Where they stand in the room that is left. An axis that is spanned stretches them: "top wide"
  // in a column makes all as wide as the group, in a row it shares the width evenly.
  Anchors align = {{0, 1}, {0, 1}};
  Fit fit = Fit::kNone;

  FIELDS(margins, align, fit)

 protected:
  // The shown ones in order.
  const std::vector<Box*>& FindMembers();
  // Takes the measures that `fit` asks for from a content of this size.
  void FitTo(const Vec2& content);
  // What the margins leave, in the group's own coordinates.
  Rect Inner() const;

 private:
  std::vector<Box*> members_;
};

// One beside the other.
class LineGroup : public Group {
 public:
  float spacing = 0;

  void Spread() override;
  void FitContent() override;

  FIELDS_OF(Group, spacing)

 protected:
  LineGroup(float Vec2::*along, float Vec2::*across) : along_(along), across_(across) {}

 private:
  void Stretch(const std::vector<Box*>& members);

  float Vec2::*along_;
  float Vec2::*across_;
};

// From left to right.
class RowGroup final : public LineGroup {
 public:
  RowGroup() : LineGroup(&Vec2::x, &Vec2::y) {}
};

// From top to bottom.
class ColumnGroup final : public LineGroup {
 public:
  ColumnGroup() : LineGroup(&Vec2::y, &Vec2::x) {}
};

// Cells of one size, row by row from the top.
class GridGroup final : public Group {
 public:
  Vec2 cell = {100, 100};
  Vec2 spacing;
  int columns = 1;

  void FitContent() override;

  FIELDS_OF(Group, cell, spacing, columns)
};

}  // namespace engine
