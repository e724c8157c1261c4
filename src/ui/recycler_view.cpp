/*
 * Shows a long list with few cells. NotifyDataChanged sets the content's height, recounts the
 * cells and refills those in sight, while OnScrollChanged refills them only when the first row in
 * sight changes. Both end in RefreshItem, which gets a cell for each index and has the adapter
 * fill it. A change that comes while the list is inactive or has no adapter is only noted, and
 * OnActive makes up for it.
 */
#include "ui/recycler_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/ui/group.h"
#include "engine/ui/input.h"
#include "ui/list_adapter.h"

namespace game {

void RecyclerView::InitRecycler() {
  if (auto* grid = object().Find<engine::GridGroup>()) {
    padding_ = grid->margins;
    cellSize_ = grid->cell;
    spacing_ = grid->spacing;
    fixedColumnCount_ = grid->columns;
    // Left on, the group would lay out the cells itself, against the places given by
    // GetLocalPosition.
    grid->SetSwitchedOn(false);
  }
  adapter_ = object().FindAbove<IRecyclerAdapter>();
  content_ = object().Find<engine::Box>();
  content_->SetPivot({0, 1});  // cells are placed from the upper left corner
  scrollRect_->on_scroll.Add({this, &RecyclerView::OnScrollChanged});
}

void RecyclerView::OnActive(bool active) {
  if (active && notifyDataChangedRequest_) NotifyDataChanged();
}

void RecyclerView::OnFrame() {
  // A count of zero means that no layout has been made yet, so there is none to renew.
  if (visibleCount_ > 0 && visibleCount_ != fixedColumnCount_ * CountVisibleRows()) {
    NotifyDataChanged();
  }
}

void RecyclerView::NotifyDataChanged() {
  notifyDataChangedRequest_ = !object().active() || !adapter_;
  if (notifyDataChangedRequest_) return;
  ResetLayout();
  RefreshItem(/*byScroll=*/false);
}

void RecyclerView::ResetLayout() {
  // Rounds up, so that 7 items in 2 columns get 4 rows.
  const int rows = (adapter_->GetItemCount() + fixedColumnCount_ - 1) / fixedColumnCount_;
  const float height = static_cast<float>(rows) * CellStep().y + padding_.top + padding_.bottom;
  content_->SetSize({content_->size().x, height});

  visibleCount_ = fixedColumnCount_ * CountVisibleRows();
  const auto count = static_cast<std::size_t>(visibleCount_);
  // Never shrinks: spare cells are hidden and kept for a larger viewport.
  cells_.resize(std::max(cells_.size(), count));
  for (std::size_t i = count; i < cells_.size(); ++i) Hide(cells_[i]);
}

void RecyclerView::OnScrollChanged(float position) {
  const float hidden = content_->size().y - viewPort_->size().y;
  const float scrolled = (1 - position) * std::max(hidden, 0.0f);
  // With steps of 110 and no padding, 250 scrolled gives row 2. Inside the top padding the row
  // would be -1, which the next line raises to 0.
  const int row = static_cast<int>(std::floor((scrolled - padding_.top) / CellStep().y));
  firstIndex_ = fixedColumnCount_ * std::max(row, 0);
  if (firstIndex_ == lastFirstIndex_) return;
  lastFirstIndex_ = firstIndex_;
  RefreshItem(/*byScroll=*/true);
}

void RecyclerView::RefreshItem(bool byScroll) {
  const int count = adapter_->GetItemCount();
  for (int index = firstIndex_; index < firstIndex_ + visibleCount_; ++index) {
    if (index < count) {
      adapter_->GetItemView(index, GetItemView(index, byScroll), GetLocalPosition(index));
    } else {
      RemoveView(index);
    }
  }
}

void RecyclerView::RemoveView(int index) {
  if (index < firstIndex_ || index >= firstIndex_ + visibleCount_) return;
  Hide(CellOf(index));
}

engine::Object& RecyclerView::GetItemView(int index, bool byScroll) {
  engine::Handle<engine::Object>& view = CellOf(index).view;
  const std::int64_t key = adapter_->GetItemKey(index);
  // The key is stored even when the cell has no view yet, since the next filling compares against
  // it.
  const std::int64_t before = std::exchange(CellOf(index).key, key);
  if (view) {
    if (before != key) MeanOther(*view, before, byScroll);
    view->SetShown(true);
    return *view;
  }
  // view refers to the entry in cells_, so the copy stays there for later rows.
  view = adapter_->GetItemTemplate(index).Copy(&object());
  view->SetScale({1, 1});
  engine::Box& box = *view->Find<engine::Box>();
  box.SetAnchors({0, 1}, {0, 1});
  box.SetSizeOffset(cellSize_);
  return *view;
}

// A tap on the cell meant what lay there before. If that has gone, the player foresees the next
// thing in its place; but not that something has moved it.
void RecyclerView::MeanOther(const engine::Object& view, std::int64_t before, bool byScroll) const {
  engine::Input& input = engine::Input::Get();
  if (byScroll) return input.DropPress(view);
  int now = 0;
  const int count = adapter_->GetItemCount();
  while (now < count && adapter_->GetItemKey(now) != before) ++now;
  // If the search ran to the end, no item has the old key any more: the thing has gone and not
  // just moved.
  input.HoldBack(view, /*is_foreseen=*/now == count);
}

engine::Vec3 RecyclerView::GetLocalPosition(int index) const {
  const auto column = static_cast<float>(index % fixedColumnCount_);
  const auto row = static_cast<float>(index / fixedColumnCount_);
  // Gives the cell's centre, with y negative downwards. For cells of 300 by 100, spacing 10, 2
  // columns and no padding, index 3 lies at (460, -160).
  return {padding_.left + column * CellStep().x + cellSize_.x * 0.5f,
          -(padding_.top + row * CellStep().y + cellSize_.y * 0.5f), 0};
}

}  // namespace game
