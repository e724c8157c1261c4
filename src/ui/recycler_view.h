#pragma once

#include <cstdint>
#include <vector>

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/text/vectors.h"
#include "engine/ui/box.h"
#include "engine/ui/margins.h"
#include "engine/ui/scroll_view.h"

namespace game {

class IRecyclerAdapter;

// A list of any length in a scroll view. Cells of one size stand in columns, row by row from the
// top, but only those around the visible part exist: what scrolls out at one end is used again at
// the other. It stands on the content of the scroll view, which holds nothing else; its adapter
// stands beside it or above, as on the part "GridList".
//
// The viewport takes its size from its anchors, so that it is known as soon as the list is filled.
class RecyclerView : public engine::Component {
 public:
  // Fills every cell anew; at once, or as soon as the list becomes active. A finger that lies on a
  // cell still means it if it shows the same thing, or the next one after what has gone; whatever
  // has moved can be tapped a moment later.
  void NotifyDataChanged();
  void RemoveView(int index);
  void ScrollToTop() { scrollRect_->SetPosition(1); }

  void OnCreate() override { InitRecycler(); }
  void OnActive(bool active) override;
  void OnFrame() override;  // a window can grow

  // A GridGroup on the same object gives the measures, too.
  FIELDS(padding_, cellSize_, spacing_, fixedColumnCount_, viewPort_, scrollRect_)

 private:
  struct Cell {
    engine::Handle<engine::Object> view;
    std::int64_t key = 0;  // of what it shows
  };
  static void Hide(const Cell& cell) {
    if (cell.view) cell.view->SetShown(false);
  }

  void InitRecycler();
  void OnScrollChanged(float position);
  void ResetLayout();
  // Those that fit, one that is cut off, and one more.
  int CountVisibleRows() const { return static_cast<int>(viewPort_->size().y / CellStep().y + 2); }
  void RefreshItem(bool byScroll);
  Cell& CellOf(int index) { return cells_[static_cast<std::size_t>(index % visibleCount_)]; }
  engine::Object& GetItemView(int index, bool byScroll);
  void MeanOther(const engine::Object& view, std::int64_t before, bool byScroll) const;
  engine::Vec3 GetLocalPosition(int index) const;
  engine::Vec2 CellStep() const { return cellSize_ + spacing_; }

  engine::Margins padding_;
  engine::Vec2 cellSize_ = {300, 100};
  engine::Vec2 spacing_;
  int fixedColumnCount_ = 2;
  engine::Handle<engine::Box> viewPort_;
  engine::Handle<engine::ScrollView> scrollRect_;

  IRecyclerAdapter* adapter_ = nullptr;  // none before the creation step
  engine::Handle<engine::Box> content_;

  // The rows in sight are those from firstIndex_ on, visibleCount_ of them. Each has the cell at
  // its index modulo that count, so a row that comes into sight takes the cell of one that has
  // left.
  int firstIndex_ = 0;
  int lastFirstIndex_ = -1;
  int visibleCount_ = 0;
  std::vector<Cell> cells_;  // those behind the count are hidden
  bool notifyDataChangedRequest_ = false;
};

}  // namespace game
