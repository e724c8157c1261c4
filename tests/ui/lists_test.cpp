/*
 * Tests how lists make, place and reuse their rows. ListTest builds a scroll view around a small
 * adapter, changes its data, scrolls or steps, and then reads which cells are shown and how often
 * rows were bound; one of its tests compares taps on such a list with taps on plain rows. PoolTest
 * asks the item pool which object it hands out after others were given back, and checks that lists
 * sharing one template keep their rows apart.
 */
#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/data/fields.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "ui/child_cleaner.h"
#include "ui/item_pool.h"
#include "ui/list_adapter.h"
#include "ui/list_state.h"
#include "ui_test.h"

namespace game {
namespace {

using engine::Vec2;
using engine::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;

struct Cell : engine::Component {
  // No test uses this number for a row, so a cell that was never bound can be told.
  int row = -1;
};

struct Rows : BaseListAdapter<int, Cell> {
  engine::Template cell;
  // Counts the calls of InitItemView. A test sets it to 0 and then sees how many cells a change
  // has bound.
  int bound = 0;

  engine::Template GetItemTemplate(int) override { return cell; }

  // Lets a layout fill in the template, as the "Rows" entry in MakeList does.
  FIELDS(cell)

 protected:
  void InitItemView(const int& row, int, Cell& view) override {
    view.row = row;
    ++bound;
  }
};

// A panel fills its list in its own creation step, which comes before that of the list.
struct Panel : engine::Component {
  void OnCreate() override { object().child(0).Find<Rows>()->AddItem(5); }
};

class ListTest : public UiTest {
 protected:
  // The layouts name these types, so they have to be known before Show reads one.
  ListTest() {
    views.Register<Cell>();
    views.Register<Panel>();
    views.Register<Rows>();
  }

  // `measures` are those of the list itself.
  Rows& MakeList(const std::string& measures, int viewport_height, int count) {
    // The measures are pasted in behind a comma as members of the RecyclerView, so they can't be
    // empty or end with a comma.
    engine::Object& list = Show(R"({
      "Box": {"size": [600, )" + std::to_string(viewport_height) +
                                R"(]},
      "name": "view", "ScrollView": {"content": "content"},
      "children": [{
        "name": "content",
        "Box": {"anchors": "top wide"},
        "RecyclerView": {"viewPort": "view", "scrollRect": "view", )" +
                                measures + R"(},
        "Rows": {"cell": {"Box": {}, "Cell": {}}}
      }]
    })");
    scroll = list.Find<engine::ScrollView>();
    Rows& rows = *list.child(0).Find<Rows>();
    // Row i holds the number i, so what a cell shows is also its place in the data. The list is
    // told once, after the last row.
    for (int i = 0; i < count; ++i) rows.datas.push_back(i);
    rows.NotifyDataChanged();
    return rows;
  }

  // What the shown cells show, by place.
  static std::vector<int> Shown(const Rows& rows) {
    std::vector<int> shown;
    for (std::size_t i = 0; i < rows.object().child_count(); ++i) {
      const engine::Object& cell = rows.object().child(i);
      if (cell.shown()) shown.push_back(cell.Find<Cell>()->row);
    }
    // A reused cell keeps its place among the children while its row changes, so the children
    // needn't be in the order of the rows.
    std::sort(shown.begin(), shown.end());
    return shown;
  }

  // Belongs to the list that MakeList built last; null before that.
  engine::ScrollView* scroll = nullptr;
};

TEST_F(ListTest, StandsInColumnsFromTheTop) {
  const Rows& plain = MakeList(R"("fixedColumnCount": 2)", 1000, 5);
  // Two columns share the width of 600, so their middles lie at 150 and 450. Lines are 100 high,
  // with middles at -50, -150 and -250, and three of them make the height of 300.
  const std::vector<Vec3> places = {
      {150, -50, 0}, {450, -50, 0}, {150, -150, 0}, {450, -150, 0}, {150, -250, 0}};
  for (std::size_t i = 0; i < places.size(); ++i) {
    EXPECT_EQ(plain.object().child(i).position(), places[i]) << i;
  }
  EXPECT_EQ(plain.object().Find<engine::Box>()->size(), (Vec2{600, 300}));

  const Rows& spaced = MakeList(R"("cellSize": [100, 40], "spacing": [10, 5], "fixedColumnCount": 3,
                                   "padding": [7, 0, 20, 4])",
                                1000, 4);
  // The padding is left, right, top, bottom. Cell 1 lies at 7 + 100 + 10 + 50 = 167 and 20 + 20 =
  // 40 down; cell 3 begins the second line at 7 + 50 = 57 and 20 + 40 + 5 + 20 = 85 down.
  EXPECT_EQ(spaced.object().child(1).position(), (Vec3{167, -40, 0}));
  EXPECT_EQ(spaced.object().child(3).position(), (Vec3{57, -85, 0}));
  // The gap counts after the last line, too: 20 + 2 * (40 + 5) + 4 = 114.
  EXPECT_EQ(spaced.object().Find<engine::Box>()->size(), (Vec2{600, 114}));
}

TEST_F(ListTest, KeepsOnlyTheCellsInSight) {
  struct Case {
    float position;
    int first;
    int last;
  };
  const Case cases[] = {{1, 0, 23}, {0.5f, 40, 63}, {0, 80, 99}, {1, 0, 23}};
  Rows& rows = MakeList(R"("fixedColumnCount": 2)", 1000, 100);
  for (const Case& each : cases) {
    scroll->SetPosition(each.position);
    const std::vector<int> shown = Shown(rows);
    EXPECT_EQ(shown.front(), each.first) << each.position;
    EXPECT_EQ(shown.back(), each.last) << each.position;
    EXPECT_EQ(static_cast<int>(shown.size()), each.last - each.first + 1) << each.position;
  }
  EXPECT_EQ(rows.object().child_count(), 24u);  // the others were used again

  rows.bound = 0;
  // The last case has left the list at the top. After 99 the first line, 100 high, is still partly
  // in sight, and nothing is bound. Two more take it out of sight, and then all 24 cells are bound
  // anew, not just those of the new line.
  scroll->ScrollBy(99);
  EXPECT_EQ(rows.bound, 0);
  scroll->ScrollBy(2);
  EXPECT_EQ(rows.bound, 24);

  scroll->viewport().SetSize({600, 1400});
  runtime.Step();
  // 14 lines in sight and two more, with two cells each.
  EXPECT_EQ(Shown(rows).size(), 32u);  // a window that grows shows more
}

TEST_F(ListTest, FollowsItsRows) {
  Rows& rows = MakeList(R"("fixedColumnCount": 1)", 300, 100);
  // At the very end, so that the place it has scrolled to no longer exists once three rows are
  // left.
  scroll->SetPosition(0);
  rows.datas.resize(3);
  rows.NotifyDataChanged();
  runtime.Step();  // the list moves back to what is left
  EXPECT_THAT(Shown(rows), ElementsAre(0, 1, 2));
  rows.AddItem(7);
  rows.RemoveItem(0);
  // Only 1, 2 and 7 are left, so there is nothing for this to remove, and the list has to stay as
  // it is.
  rows.RemoveItem(3);
  EXPECT_THAT(Shown(rows), ElementsAre(1, 2, 7));

  // Built once when it can be seen again.
  rows.bound = 0;
  scroll->object().SetShown(false);
  rows.AddItem(8);
  rows.AddItem(9);
  EXPECT_EQ(rows.bound, 0);
  scroll->object().SetShown(true);
  // One for each of the five rows: the two additions while it was hidden cost a single rebuild,
  // not two.
  EXPECT_EQ(rows.bound, 5);
  EXPECT_THAT(Shown(rows), ElementsAre(1, 2, 7, 8, 9));
  rows.datas.clear();
  rows.NotifyDataChanged();
  EXPECT_THAT(Shown(rows), IsEmpty());
}

// A thing that the tests can tell from others by its number, and a cell that tells what is tapped.
struct Thing {
  int number;
  int id() const { return number; }
};

struct ThingCell : engine::Component {
  Thing thing;
  // Set when the cell gets its thing, which is after OnCreate; the click reads it only when a tap
  // comes.
  std::vector<int>* tapped = nullptr;
  void SetData(const Thing& other) { thing = other; }
  void OnCreate() override {
    // Reads the number at the moment of the click, so a cell that was bound again in the meantime
    // would report its new thing.
    object().Find<engine::Button>()->on_click.Add([this] { tapped->push_back(thing.number); });
  }
};

struct Things : BaseListAdapter<Thing, ThingCell> {
  engine::Template cell;
  std::vector<int> tapped;

  engine::Template GetItemTemplate(int) override { return cell; }

  FIELDS(cell)

 protected:
  void InitItemView(const Thing& thing, int, ThingCell& view) override {
    view.tapped = &tapped;
    view.SetData(thing);
  }
};

// The finger lies on the second of five things while the list changes under it, or comes right
// after. Who has just tapped foresees the next one where a thing has gone.
TEST_F(ListTest, ATapMeansTheThingThatLayUnderTheFinger) {
  views.Register<ThingCell>();
  views.Register<Things>();
  const engine::Object& list = Show(R"({
    "Box": {"size": [600, 300]}, "name": "view", "ScrollView": {"content": "content"},
    "children": [{
      "name": "content", "Box": {"anchors": "top wide"},
      "RecyclerView": {"viewPort": "view", "scrollRect": "view", "fixedColumnCount": 1},
      "Things": {"cell": {"Box": {}, "Button": {}, "ThingCell": {}}}
    }]})");
  engine::Object& rows = runtime.scene.Make("rows");
  rows.Add<engine::Box>().SetPosition({0, -400});
  const engine::Template row =
      views.Parse("Row", R"({"Box": {"size": [300, 100]}, "Button": {}, "ThingCell": {}})");
  Things& things = *list.child(0).Find<Things>();

  struct Case {
    std::vector<int> after;
    std::vector<int> tapped;
    std::vector<int> sure;  // by whoever foresees nothing
  };
  // The finger lies on 2. In {7, 2, 8} it is still second, and the tap counts. In {1, 3, 4, 5} it
  // has gone and 3 has taken its place: who foresees takes 3, others nothing. In {6, 1, 2, 3, 4,
  // 5} it still exists but has moved away from the finger, so the tap must not go to 1.
  const Case cases[] = {
      {{1, 2, 3, 4, 5}, {2}, {2}},
      {{1, 2}, {2}, {2}},
      {{7, 2, 8}, {2}, {2}},
      {{1, 3, 4, 5}, {3}, {}},
      {{6, 1, 2, 3, 4, 5}, {}, {}},
      {{7, 8, 9}, {8}, {}},
      {{}, {}, {}},
  };
  // Gives both lists the same numbers: one through its adapter, the other as plain rows that are
  // placed by hand.
  const auto fill = [&](const std::vector<int>& numbers) {
    things.datas.clear();
    for (const int number : numbers) things.datas.push_back({number});
    things.NotifyDataChanged();
    RowRefresh shown(row, &rows);
    // Rows stand 100 apart from 100 downwards, so the second lies at 0 within its parent.
    float top = 100;
    for (const int number : numbers) {
      auto& cell = shown.Row<ThingCell>(number);
      cell.tapped = &things.tapped;
      cell.SetData({number});
      engine::Box::Of(cell).SetPosition({0, top});
      top -= 100;
    }
  };
  // Always starts from the same five things. The pause is the time since the tap before, and the
  // change comes either before the press or between press and release.
  const auto tap = [&](Vec2 second, int pause, bool changesBefore, const std::vector<int>& after) {
    fill({1, 2, 3, 4, 5});
    for (int i = 0; i < pause; ++i) runtime.Step();
    if (changesBefore) fill(after);
    input.PressAt(screen.ToPixels(second));
    runtime.Step();
    if (!changesBefore) fill(after);
    input.Release();
    runtime.Step();
    // Empties the record, so that the next tap starts without this one.
    return std::exchange(things.tapped, {});
  };
  // The middle of the second row in each. The list is 300 high around 0, so its second row of 100
  // has its middle at 0; the plain rows hang on an object at -400.
  constexpr Vec2 kInList = {-150, 0};
  constexpr Vec2 kInRows = {0, -400};
  for (const Case& each : cases) {
    SCOPED_TRACE(testing::PrintToString(each.after));
    // When the change comes under the finger, the list still foresees, but plain rows take only
    // what is sure.
    EXPECT_EQ(tap(kInList, 30, false, each.after), each.tapped);
    EXPECT_EQ(tap(kInRows, 30, false, each.after), each.sure);
    for (const Vec2 second : {kInList, kInRows}) {
      // When the change comes before the press, both foresee 30 steps after the last tap, and
      // neither does after 60.
      EXPECT_EQ(tap(second, 30, true, each.after), each.tapped) << second.y;
      EXPECT_EQ(tap(second, 60, true, each.after), each.sure) << second.y;
    }
  }
}

TEST_F(ListTest, TakesTheMeasuresOfAGrid) {
  Rows& rows = *Show(R"({
    "Box": {"size": [600, 300]}, "name": "view", "ScrollView": {"content": "content"}, "Panel": {},
    "children": [{
      "name": "content", "Box": {"anchors": "top wide"},
      "GridGroup": {"cell": [50, 60], "columns": 4, "spacing": [10, 0], "margins": 5},
      "RecyclerView": {"viewPort": "view", "scrollRect": "view"},
      "Rows": {"cell": {"Box": {}, "Cell": {}}}
    }]})")
                    .child(0)
                    .Find<Rows>();
  // This row comes from Panel alone: it was added before the list was ready, and has to be shown
  // without a further notice.
  EXPECT_THAT(Shown(rows), ElementsAre(5));
  rows.datas = {0, 1, 2, 3, 4};
  rows.NotifyDataChanged();
  runtime.Step();
  // The RecyclerView names no measures here, so they come from the GridGroup. Cell 4 begins the
  // second line: 5 + 25 = 30 across and 5 + 60 + 30 = 95 down.
  EXPECT_EQ(rows.object().child(4).position(), (Vec3{30, -95, 0}));
}

TEST_F(ListTest, ShowsItsHandleOnlyWhereThereIsMore) {
  const engine::Object& page = Show(R"({
    "Box": {"anchors": "fill"}, "children": [{
      "view": "FittedFrame", "with": {"text": ""}, "children": [{
        "view": "FrameBody", "children": [{"view": "FittedList"}]
      }]
    }]})");
  const engine::Object& handle = *page.FindBelow<ListState>()->object().FindChild("bar");
  engine::Box& rows = *page.FindBelow<engine::ScrollView>()->content();
  const engine::Template row = views.Parse("Row", R"({"Box": {"size": [300, 200]}})");
  // The rows add up: the two of the first round stay, so the second has 22.
  for (const auto& [count, isLong] : {std::pair{2, false}, {20, true}}) {
    for (int i = 0; i < count; ++i) row.Copy(&rows.object());
    rows.Rebuild();  // the list takes its height from them only when the page is laid out
    int pictures = 0;
    for (int i = 0; i < 5; ++i) {
      runtime.Step();
      // Looks at five frames in turn, as the handle needn't be shown in each. For the short list a
      // single frame with it would already be too much.
      pictures += handle.shown() ? 1 : 0;
    }
    EXPECT_EQ(pictures > 0, isLong);
  }
}

TEST_F(ListTest, IsClearedAlsoOutsideTheScene) {
  engine::Object outside("list");
  // One list hangs in the scene and the other stands alone. In both, the children behind the first
  // have to be gone at once, without a step in between.
  for (engine::Object* list : {&runtime.scene.Make("list"), &outside}) {
    for (const char* row : {"1", "2", "3"}) list->Adopt(std::make_unique<engine::Object>(row));
    TransformChildCleaner::GetInstance().ClearChildrenFrom(*list, 1);
    EXPECT_EQ(list->child_count(), 1u);
  }
}

class PoolTest : public UiTest {
 protected:
  PoolTest() {
    views.Register<Cell>();
    source = views.Parse("Cell", R"({"Cell": {}})");
  }
  Cell& Get() { return pool.Get<Cell>(source, nullptr); }

  engine::Template source;
  UiItemPool& pool = UiItemPool::GetInstance();
};

TEST_F(PoolTest, KeepsAnItemForEachKey) {
  Cell& seven = pool.GetKeyed<Cell>(source, nullptr, 7);
  Cell& none = pool.GetKeyed<Cell>(source, nullptr, 0);
  EXPECT_EQ(&pool.GetKeyed<Cell>(source, nullptr, 7), &seven);
  pool.RecycleAll(source);
  EXPECT_FALSE(seven.object().shown());
  EXPECT_FALSE(none.object().shown());
  // 0 is a key like 7: its own item comes back, not just one that happens to be free.
  EXPECT_EQ(&pool.GetKeyed<Cell>(source, nullptr, 0), &none);
  EXPECT_NE(&pool.GetKeyed<Cell>(source, nullptr, 0), &seven);
  EXPECT_EQ(&pool.GetKeyed<Cell>(source, nullptr, 7), &seven);
  EXPECT_TRUE(seven.object().shown());
}

TEST_F(PoolTest, HandsOutTheSameItemsInTheSameOrder) {
  std::vector<Cell*> items;
  for (int i = 0; i < 3; ++i) items.push_back(&Get());
  pool.RecycleAll(source);
  for (Cell* item : items) EXPECT_FALSE(item->object().shown());
  engine::Object& list = runtime.scene.Make("list");
  EXPECT_EQ(&pool.Get<Cell>(source, &list), items[0]);
  EXPECT_EQ(items[0]->object().parent(), &list);
  EXPECT_TRUE(items[0]->object().active());

  pool.Recycle(source, *items[0]);
  // Given back twice, it may still wait only once. The free ones are now items 1, 2 and 0, in this
  // order.
  pool.Recycle(source, *items[0]);
  EXPECT_EQ(&Get(), items[1]);
  // Destroyed while it waits in the pool, so the next call has to pass over it and hand out item
  // 0.
  items[2]->object().Destroy();
  runtime.Step();
  EXPECT_EQ(&Get(), items[0]);
  // Nothing is free any more, so a new one is made. Had the second Recycle counted, item 0 would
  // come again while it is in use.
  EXPECT_NE(&Get(), items[0]);
}

TEST_F(PoolTest, GivesEachListItsOwnRows) {
  engine::Object& list = runtime.scene.Make("list");
  engine::Object& other = runtime.scene.Make("other");
  const auto fill = [&](engine::Object& where, const std::vector<int>& numbers) {
    ShowRows<Cell>(source, where, numbers, [](Cell& cell, int number) { cell.row = number; });
  };
  const auto shown = [](const engine::Object& where) {
    std::vector<int> rows;
    for (std::size_t i = 0; i < where.child_count(); ++i) {
      if (where.child(i).shown()) rows.push_back(where.child(i).Find<Cell>()->row);
    }
    return rows;
  };
  fill(list, {1, 2, 3});
  fill(other, {4, 5});
  // Another order, one number twice and one row more: the rows must follow the numbers as given,
  // and those of the other list stay untouched.
  fill(list, {3, 1, 1, 6});
  EXPECT_THAT(shown(list), ElementsAre(3, 1, 1, 6));
  EXPECT_THAT(shown(other), ElementsAre(4, 5));
  HideRows(source, list);
  EXPECT_THAT(shown(list), IsEmpty());
  // This list has two rows and needs six, so it takes just the four that HideRows has set free,
  // and none stays behind in the first list.
  fill(other, {4, 5, 7, 8, 9, 10});
  EXPECT_THAT(shown(other), ElementsAre(4, 5, 7, 8, 9, 10));
  EXPECT_EQ(list.child_count(), 0u) << "they were used again";
}

}  // namespace
}  // namespace game
