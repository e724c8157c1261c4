/*
 * Puts the shared parts of the interface on one page, from buttons, tabs and item cells to a card,
 * a player's row, bars and a text field. The layout stands in kPage; the test finds objects in it
 * by name and fills in what the layout leaves open, such as items, a price, texts and counts. The
 * body has no expectation of its own: once everything is filled, the page goes to See.
 */
#include "core/data/item_template.h"
#include "engine/ui/box.h"
#include "support/see.h"
#include "ui/count_badge.h"
#include "ui/item_cell.h"
#include "ui/price.h"
#include "ui_test.h"

namespace game {
namespace {

// The test looks up cells, card, player, b, t3, p1 and p2 by these names, so a change here needs
// one there. Seven cells of 132 and six gaps of 10 make 924 + 60 = 984, just the width of the
// grid.
constexpr char kPage[] = R"({
  "view": "PanelFrame", "with": {"text": "设置"},
  "children": [
    {"name": "rows", "Box": {"anchors": "top", "at": [0, -148], "size": [984, 0]},
     "ColumnGroup": {"fit": "height", "align": "top", "spacing": 24}, "children": [
      {"view": "SectionTitle", "with": {"text": "技能"}},
      {"name": "b", "Box": {"size": [984, 120]}, "RowGroup": {"align": "wide", "spacing": 20}, "children": [
        {"view": "MainButton", "with": {"text": "创建"}},
        {"view": "PlainButton", "with": {"text": "技能"}, "children": [{"view": "CountBadge"}]},
        {"view": "QuietButton", "with": {"text": "取消"}},
        {"view": "RedButton", "with": {"text": "删除角色"}}]},
      {"name": "o", "Box": {"size": [984, 120]}, "RowGroup": {"align": "wide", "spacing": 20}, "children": [
        {"view": "MainButton", "with": {"text": "确定"}, "Button": {"interactable": false}},
        {"view": "PictureButton", "with": {"picture": "ui_add"}},
        {"view": "PictureButton", "with": {"picture": "ui_lock"}},
        {"view": "PictureButton", "with": {"picture": "ui_share"}},
        {"view": "PictureButton", "with": {"picture": "ui_edit"}},
        {"view": "PictureButton", "with": {"picture": "ui_arrow_left", "look": "plain"}}]},
      {"view": "TabRow", "children": [
        {"view": "TabButton", "name": "t1", "with": {"text": "全部", "on": true, "group": "tabs"}},
        {"view": "TabButton", "name": "t2", "with": {"text": "玩家", "group": "tabs"}},
        {"view": "TabButton", "name": "t3", "with": {"text": "系统", "group": "tabs"}, "children": [{"view": "CountBadge"}]},
        {"view": "TabButton", "name": "t4", "with": {"text": "更换皮肤", "group": "tabs"}}]},
      {"name": "cells", "Box": {"size": [984, 0]}, "GridGroup": {"fit": "height", "cell": [132, 132], "spacing": [10, 10], "columns": 7}},
      {"name": "card", "view": "Card", "children": [
        {"view": "CardPrice", "Box": {"anchors": "right", "at": [-24, 0]}}]},
      {"name": "player", "view": "PlayerRow", "children": [
        {"view": "PlainButton", "with": {"text": "邀请", "size": [220, 120]}, "Box": {"anchors": "right", "at": [-18, 0]}}]},
      {"name": "bars", "Box": {"size": [984, 60]}, "RowGroup": {"align": "wide", "spacing": 20}, "children": [
        {"view": "ProgressBar", "name": "p1", "with": {"value": 0.62}},
        {"view": "ProgressBar", "name": "p2", "with": {"value": 0.8, "look": "red"}}]},
      {"name": "gap", "Box": {"size": [0, 36]}},
      {"view": "TextField", "with": {"caption": "公会", "hint": "请输入..."}}
    ]},
    {"view": "ButtonRow", "children": [{"view": "QuietButton", "with": {"text": "取消"}}, {"view": "MainButton", "with": {"text": "确定"}}]}
  ]})";

TEST_F(UiTest, EveryoneCanUseTheParts) {
  engine::Object& page = Show(kPage);
  const engine::Template cell = views.Get("ItemCell");
  engine::Object* cells = page.FindChild("cells");
  const char* pictures[] = {"icon_equipment_1", "icon_equipment_2", "icon_equipment_3",
                            "icon_equipment_4", "icon_equipment_5", "icon_item_1",
                            "icon_skill_1"};
  // Two lines of seven. Pictures repeat after 7 and rarities after 8, so the second line isn't a
  // copy of the first: cell 7 has the first picture again, but rarity 7 instead of 0.
  for (int i = 0; i < 14; ++i) {
    ItemTemplate item;
    item.sprite = engine::Sprite::Named(pictures[i % 7]);
    item.rarity = static_cast<ItemRarity>(i % 8);
    ItemCell& made = cell.Copy<ItemCell>(cells);
    // The last cell is made but gets no item, so that an empty one is on the page, too.
    if (i == 13) continue;
    // The counts run from 0 to 144, which shows numbers of one, two and three digits.
    made.SetItem(item, i * i);
    if (i == 8) made.ShowLocked(true);
    if (i == 9) made.ShowNew(true);
    if (i == 10) made.ShowChosen(true);
  }
  const auto text = [&](engine::Object& row, const char* name, const char* words) {
    row.FindChild(name)->Find<engine::Label>()->SetText(words);
  };
  engine::Object& card = *page.FindChild("card");
  card.FindChild("price")->Find<Price>()->SetStones(4800, false);
  engine::Object& player = *page.FindChild("player");
  text(player, "title", "Lv.24 Fenn");
  text(player, "line", "Online");
  // The words are set apart from the bars' values in kPage and have to agree with them: 62/100 is
  // 0.62, and 1,240/1,550 is 0.8.
  text(*page.FindChild("p1"), "numbers", "62/100");
  text(*page.FindChild("p2"), "numbers", "1,240/1,550");
  // Places count from 0, so this is the second button of the row, the only one there with a badge.
  // Another button in front of it would shift the place.
  page.FindChild("b")->child(1).FindChild("count")->Find<CountBadge>()->SetCount(12);
  page.FindChild("t3")->FindChild("count")->Find<CountBadge>()->SetCount(3);

  See("kit", *page.Find<engine::Box>());
}

}  // namespace
}  // namespace game
