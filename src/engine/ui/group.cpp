/*
 * Arranges the boxes of the shown children in a row, a column or a grid, and can fit the group's
 * own box to them. Spread, on the way down, gives stretched members their size from the room there
 * is; FitContent, on the way up, measures them, resizes the group and sets their corners. Rows and
 * columns share one code, which reaches x and y through the member pointers along_ and across_.
 */
#include "engine/ui/group.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/object.h"
#include "engine/ui/box.h"

namespace engine {

const std::vector<Box*>& Group::FindMembers() {
  // The same vector is filled anew in each call, so a result taken earlier changes with it.
  // Switched off, the group has no members.
  members_.clear();
  if (!switched_on()) return members_;
  for (std::size_t i = 0; i < object().child_count(); ++i) {
    const Object& child = object().child(i);
    Box* member = child.shown() ? child.Find<Box>() : nullptr;
    if (member) members_.push_back(member);
  }
  return members_;
}

void Group::FitTo(const Vec2& content) {
  if (fit == Fit::kNone || !switched_on()) return;
  Box& box = Box::Of(*this);
  const Vec2 size = box.size();
  box.SetSize({FitsWidth(fit) ? content.x + margins.left + margins.right : size.x,
               FitsHeight(fit) ? content.y + margins.top + margins.bottom : size.y});
}

Rect Group::Inner() const {
  const Rect& rect = Box::Of(*this).rect();
  return {rect.x + margins.left, rect.y + margins.bottom, rect.width - margins.left - margins.right,
          rect.height - margins.top - margins.bottom};
}

void LineGroup::Stretch(const std::vector<Box*>& members) {
  const bool across = align.lower.*across_ != align.upper.*across_;
  const bool along = align.lower.*along_ != align.upper.*along_;
  if (members.empty() || !(across || along)) return;
  const Rect inner = Inner();
  const Vec2 room = {inner.width, inner.height};
  const auto count = static_cast<float>(members.size());
  // Rounded down to whole units: three members in a room of 310 with a spacing of 10 get (310 -
  // 20) / 3, so 96 each.
  const float share = std::floor((room.*along_ - spacing * (count - 1)) / count);
  for (Box* member : members) {
    Vec2 size = member->size();
    if (across) size.*across_ = room.*across_;
    if (along) size.*along_ = share;
    member->SetSize(size);
  }
}

// Texts must know their width before they can tell their height.
void LineGroup::Spread() {
  Stretch(FindMembers());
}

void LineGroup::FitContent() {
  const std::vector<Box*>& members = FindMembers();
  Vec2 content;
  for (const Box* member : members) {
    content.*along_ += member->size().*along_ + spacing;
    content.*across_ = std::max(content.*across_, member->size().*across_);
  }
  // The loop adds a spacing behind every member, and the last one is taken off. Without members
  // there is none, and the content would become negative.
  if (!members.empty()) content.*along_ -= spacing;
  FitTo(content);
  // FitTo may have changed the group's own size, and with it the room that the members are
  // stretched to.
  Stretch(members);

  const Rect inner = Inner();
  const Vec2 room = {inner.width, inner.height};
  Vec2 corner = {inner.x, inner.y};
  corner.*along_ += (room.*along_ - content.*along_) * align.lower.*along_;
  // Corners are counted from the lower left, so a column is built from its last member up.
  const bool upwards = along_ == &Vec2::y;
  for (std::size_t i = 0; i < members.size(); ++i) {
    Box& member = *members[upwards ? members.size() - 1 - i : i];
    const Vec2 size = member.size();
    Vec2 place = corner;
    place.*across_ += (room.*across_ - size.*across_) * align.lower.*across_;
    member.SetCorner(place);
    corner.*along_ += size.*along_ + spacing;
  }
}

void GridGroup::FitContent() {
  const std::vector<Box*>& members = FindMembers();
  const int count = static_cast<int>(members.size());
  const int across = std::max(columns, 1);
  // Rounded up: 7 members in 3 columns make (7 + 2) / 3 = 3 rows, and none make 0. At least one
  // column is assumed above, as this divides by it.
  const int rows = (count + across - 1) / across;
  const Vec2 step = cell + spacing;
  const Vec2 content = {static_cast<float>(across) * step.x - spacing.x,
                        rows == 0 ? 0 : static_cast<float>(rows) * step.y - spacing.y};
  FitTo(content);
  const Rect inner = Inner();
  const float left = inner.x + (inner.width - content.x) * align.lower.x;
  const float top = inner.y + content.y + (inner.height - content.y) * align.lower.y;
  for (int i = 0; i < count; ++i) {
    Box& member = *members[static_cast<std::size_t>(i)];
    member.SetSize(cell);
    // Corners are lower left ones, so the first row begins one cell below `top`. With cells of
    // 100, a spacing of 10 and 3 columns, member 4 is in column 1 of row 1, at left + 110 and top
    // - 210.
    member.SetCorner({left + static_cast<float>(i % across) * step.x,
                      top - cell.y - static_cast<float>(i / across) * step.y});
  }
}

}  // namespace engine
