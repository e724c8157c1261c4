/*
 * Builds views from JSON and looks at the objects and components that come out. Parse turns a text
 * into a Template and already reports its faults; Copy then makes a tree of objects, in which
 * names written in the text have become handles, templates and actions. The components declared
 * here stand for the kinds of field a view can fill. Most tests pass the texts in directly, and
 * the last one reads them from files.
 */
#include "engine/data/views.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/data/fields.h"
#include "engine/data/files.h"
#include "engine/scene/runtime.h"
#include "scratch_folder.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Label : Component {
  std::string text = "none";
  float size = 32;
  Colour colour;

  FIELDS(text, size, colour)
};

// Brings together the fields that a view fills by name: a component, an object, a list of
// components, a template and an event. Operations lists the methods that events may call by name.
struct Dialog : Component {
  Handle<Label> title;
  Handle<Object> ground;
  std::vector<Handle<Label>> rows;
  Template cell;
  Action<> onClose;

  // Left out of FIELDS, so a view cannot set it; it records which operations ran. Close empties
  // it, which makes that call visible too.
  std::vector<int> tabs;
  void Close() { tabs.clear(); }
  void ShowTab(int tab) { tabs.push_back(tab); }

  FIELDS(title, ground, rows, cell, onClose)
  template <class F>
  void Operations(F&& operation) {
    operation("Close", &Dialog::Close);
    operation("ShowTab", &Dialog::ShowTab);
  }
};

// Has no FIELDS, so a view may add it with an empty record, but any field inside is a fault.
struct Mark : Component {};

class ViewsTest : public testing::Test {
 protected:
  ViewsTest() {
    views.Register<Label>();
    views.Register<Dialog>();
    views.Register<Mark>();
  }

  // The only copy of a view made from text.
  Object& Show(const std::string& json) { return views.Parse("Test", json).Copy(); }

  Runtime runtime;
  Views views;
};

TEST_F(ViewsTest, BuildsATreeWhoseFieldsNameEachOther) {
  // A name means an object anywhere among the children, and "list/row" gives the way to a nested
  // one. Where a Label is wanted, the name leads to the component on that object.
  const Template view = views.Parse("Test", R"({
    "shown": false, "at": [1, 2], "turn": 90, "scale": [-1, 1],
    "Dialog": {"title": "title", "ground": "ground", "rows": ["title", "list/row"]},
    "children": [
      {"name": "ground", "Mark": {}},
      {"name": "title", "Label": {"text": "Shop", "size": 48}},
      {"name": "list", "children": [{"name": "row", "Label": {}}]}
    ]
  })");
  // Handles must point into the copy they belong to. Comparing addresses in both rounds would
  // reveal a second copy still tied to the objects of the first.
  for (int copy = 0; copy < 2; ++copy) {
    const Object& root = view.Copy();
    EXPECT_EQ(root.name(), "Test");
    EXPECT_FALSE(root.shown());
    // Two numbers are enough for a position; the third stays 0.
    EXPECT_EQ(root.position(), (Vec3{1, 2, 0}));
    EXPECT_EQ(root.turn(), 90);
    EXPECT_EQ(root.scale(), (Vec2{-1, 1}));
    ASSERT_EQ(root.child_count(), 3u);
    const Dialog& dialog = *root.Find<Dialog>();
    EXPECT_EQ(dialog.ground, &root.child(0));
    EXPECT_EQ(dialog.title->text, "Shop");
    EXPECT_EQ(&dialog.title->object(), &root.child(1));
    ASSERT_EQ(dialog.rows.size(), 2u);
    EXPECT_EQ(&dialog.rows[1]->object(), &root.child(2).child(0));
    EXPECT_FALSE(dialog.cell);
  }
}

TEST_F(ViewsTest, PutsViewsIntoOneAnother) {
  // "takes" lists the values the view accepts, with their defaults. Those set to null leave the
  // field alone if nobody gives them, so colour keeps its own default. In "$5" no name follows the
  // sign, so it stays as text.
  views.Parse("Button", R"({
    "takes": {"text": "OK", "size": 16, "colour": null, "target": null},
    "name": "button", "at": [5, 5],
    "Dialog": {"title": "label", "ground": "$target"},
    "children": [
      {"name": "label", "Label": {"text": "<$text> $5", "size": "$size", "colour": "$colour"}}
    ]
  })");
  // The name "label" occurs both out here and inside Button, and "ground" only out here, which
  // puts to the test where each name is looked up.
  const Object& root = Show(R"({
    "Dialog": {"title": "ok/label", "rows": ["label"]},
    "children": [
      {"name": "label", "Label": {}},
      {"name": "ok", "view": "Button", "with": {"text": "Buy", "size": 48, "target": "ground"},
       "turn": 45, "Dialog": {"rows": ["label"]}, "Mark": {},
       "children": [{"name": "more"}]},
      {"name": "ground", "view": "Button"}
    ]
  })");
  const Object& ok = root.child(1);
  const Label& label = *ok.child(0).Find<Label>();
  // Inside a longer text the value is put in its place: "<$text> $5" with "Buy" gives "<Buy> $5".
  // A "$size" standing alone passes the number 48 on as a number.
  EXPECT_EQ(label.text, "<Buy> $5");
  EXPECT_EQ(label.size, 48);
  EXPECT_EQ(label.colour, Colour());
  // From outside, a path leads into the view that was put in.
  EXPECT_EQ(root.Find<Dialog>()->title, &label);

  // What stands beside "view" is added to the file or holds over it, and means the names out here.
  EXPECT_EQ(ok.name(), "ok");
  EXPECT_EQ(ok.position(), (Vec3{5, 5, 0}));
  EXPECT_EQ(ok.turn(), 45);
  // Dialog stands in the file and beside "view", but the two are merged into one component; Mark
  // is the second.
  EXPECT_EQ(ok.components().size(), 2u);
  EXPECT_EQ(ok.child(1).name(), "more");
  const Dialog& dialog = *ok.Find<Dialog>();
  // The title comes from the file and so means Button's own label. The target was handed in and
  // the rows were written out here, so "ground" and "label" below mean the children of root.
  EXPECT_EQ(dialog.title, &label);
  EXPECT_EQ(dialog.ground, &root.child(2));
  EXPECT_EQ(&dialog.rows[0]->object(), &root.child(0));

  // Nothing was given to this Button, so the default "OK" holds.
  EXPECT_EQ(root.child(2).child(0).Find<Label>()->text, "<OK> $5");
}

TEST_F(ViewsTest, HoldTemplates) {
  // Row names itself as its cell, which is allowed: a template is only referred to and makes no
  // objects until somebody copies it. Putting a view into itself with "view" would never end and
  // is a fault.
  views.Parse("Row", R"({"Label": {"text": "row"}, "Dialog": {"cell": "Row"}})");
  const Template view = views.Parse("Test", R"({
    "Dialog": {"cell": "Row"},
    "children": [{"Dialog": {"cell": {"name": "cell", "Dialog": {"title": "label"},
                                      "children": [{"name": "label", "Label": {}}]}}}]
  })");
  const Object& first = view.Copy();
  const Object& second = view.Copy();
  EXPECT_EQ(first.Find<Dialog>()->cell, views.Get("Row"));
  EXPECT_EQ(first.Find<Dialog>()->cell.Copy<Label>().text, "row");
  // A template written in place belongs to the view, so both copies of the view share it.
  const Template& inner = first.child(0).Find<Dialog>()->cell;
  EXPECT_EQ(inner, second.child(0).Find<Dialog>()->cell);
  EXPECT_EQ(inner.name(), "cell");
  // The title was bound within the inner template, whose label got no text and keeps "none".
  EXPECT_EQ(inner.Copy<Dialog>().title->text, "none");
}

TEST_F(ViewsTest, BindEventsToNamedOperations) {
  // An event names an object and an operation, here once on the object itself and once on a
  // sibling. The longer form adds a value, so calling the second onClose without arguments runs
  // ShowTab(2).
  const Object& root = Show(R"({
    "children": [
      {"name": "shop", "Mark": {}, "Dialog": {"onClose": "shop.Close"}},
      {"Dialog": {"onClose": {"call": "shop.ShowTab", "value": 2}}}
    ]
  })");
  Dialog& shop = *root.child(0).Find<Dialog>();
  root.child(1).Find<Dialog>()->onClose();
  EXPECT_TRUE(CallOperation(root.child(0), "ShowTab", 3));
  EXPECT_THAT(shop.tabs, ElementsAre(2, 3));
  // An unknown operation called by name gives false here, whereas the same mistake in a view is a
  // fault when it is parsed.
  EXPECT_FALSE(CallOperation(root.child(0), "Open"));
  shop.onClose();
  EXPECT_THAT(shop.tabs, ElementsAre());
}

TEST_F(ViewsTest, TellFaults) {
  // Takes a text, so the faults below can show who is blamed: a value that the view does not take
  // is reported where it is given, in Test.json, but one of the wrong kind where it is used, in
  // Row.json.
  views.Parse("Row", R"({"takes": {"text": ""}, "children": [{"Label": {"text": "$text"}}]})");
  // Each message gives the file, the way down to the field and the reason. The root goes by the
  // name of its view, which is why "Test.Open" finds an object and fails only at the operation.
  const std::pair<const char*, const char*> kFaults[] = {
      {R"({"Labl": {}})", "Test.json: Labl: neither a field of objects nor a registered component"},
      {R"({"children": [{"show": true}]})",
       "Test.json: children[0].show: neither a field of objects nor a registered component"},
      {R"({"shown": 1})", "Test.json: shown: true or false is wanted"},
      {R"({"Mark": {"text": ""}})", "Test.json: Mark: the component has no fields"},
      {R"({"children": [{}, {"Label": {"txt": ""}}]})",
       "Test.json: children[1].Label.txt: unknown field"},
      {R"({"Dialog": {"rows": ["a"]}})", "Test.json: Dialog.rows[0]: the view has no object \"a\""},
      {R"({"Dialog": {"ground": "a"}, "children": [{"name": "a"}, {"name": "a"}]})",
       "Test.json: Dialog.ground: the view has several objects \"a\""},
      {R"({"Dialog": {"title": "a"}, "children": [{"name": "a"}]})",
       "Test.json: Dialog.title: \"a\" has no Label"},
      {R"({"Dialog": {"onClose": "Close"}})",
       "Test.json: Dialog.onClose: a text like \"object.Operation\" is wanted"},
      {R"({"Dialog": {"onClose": "Test.Open"}})",
       "Test.json: Dialog.onClose: the object has no operation \"Open\""},
      {R"({"Dialog": {"cell": "Cell"}})", "Test.json: Dialog.cell: there is no view \"Cell\""},
      {R"({"Dialog": {"cell": {"Label": {"size": ""}}}})",
       "Test.json: Dialog.cell.Label.size: a number is wanted"},
      {R"({"view": "Cell"})", "Test.json: view: there is no view \"Cell\""},
      {R"({"children": [{"view": "Test"}]})",
       "Test.json: children[0].view: the view would contain itself"},
      {R"({"Dialog": {"cell": {"view": "Test"}}})",
       "Test.json: Dialog.cell.view: the view would contain itself"},
      {R"({"with": {}})", "Test.json: with: there is no view to take it"},
      {R"({"view": "Row", "with": {"txt": ""}})",
       "Test.json: with.txt: the view takes no such value"},
      {R"({"view": "Row", "with": {"text": 1}})",
       "Row.json: children[0].Label.text: a text is wanted"},
      {R"({"Label": {"text": "a $b"}})", "Test.json: Label.text: the view takes no \"b\""},
  };
  for (const auto& [json, message] : kFaults) {
    try {
      // Nothing is copied here, so these faults must arise while the text is parsed, not when the
      // view is first shown.
      views.Parse("Test", json);
      ADD_FAILURE() << json << " was built";
    } catch (const DataError& fault) {
      EXPECT_STREQ(fault.what(), message);
    }
  }
}

TEST_F(ViewsTest, FindTheFaultsOfAllFiles) {
  const ScratchFolder folder;
  folder.Write("views/Good.json", R"({"Label": {"text": "good"}})");
  // Two faults in one file, both of which must be told: the search does not stop at the first.
  folder.Write("views/Bad.json", R"({"Label": {"text": 1}, "Mark": {"a": 1}})");
  // Puts Bad into itself but has no fault of its own, so it is missing from the list below;
  // otherwise the faults of Bad would be told twice.
  folder.Write("views/Holder.json", R"({"children": [{"view": "Bad"}, {"view": "Good"}]})");
  folder.Write("views/Worse.json", "{");
  const Files files(folder.Path(""));
  // No view of that name has been parsed in this test, so Get has to fetch it from the files by
  // its stem.
  EXPECT_EQ(views.Get("Good").Copy<Label>().text, "good");
  EXPECT_THAT(views.FindFaults(), ElementsAre("Bad.json: Label.text: a text is wanted",
                                              "Bad.json: Mark: the component has no fields",
                                              testing::StartsWith("Worse.json: parse error")));
}

}  // namespace
}  // namespace engine
