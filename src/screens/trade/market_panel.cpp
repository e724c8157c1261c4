/*
 * Draws the offers of a market and keeps the choice of which to see. Category, page, sorting and
 * the own-offers filter are held as state; a change to them ends in RequestRefreshData, which
 * sends them together. The answer comes back through the derived panel to ShowPage, which takes
 * over the page number it carries. Offer rows are drawn in a fixed order, as the widths of the
 * texts depend on the marks and the price.
 */
#include "screens/trade/market_panel.h"

#include <algorithm>

#include "base/debug_log.h"
#include "base/time_helper.h"
#include "base/value_animation.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "engine/text/numbers.h"
#include "net/list_request.h"
#include "net/listener_registry.h"
#include "proto/numbers.h"
#include "screens/items/item_lines.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "ui/tabs.h"

namespace game {

void OfferRow::OnStart() {
  btClick->on_click.Add({this, &OfferRow::OnGoodsClick});
}

void OfferRow::ShowSeller(std::int64_t id, const std::string& name) {
  txRoleName->SetText(name.empty() ? std::string(Word("无")) : engine::Inert(name));
  lbMine->SetShown(RoleStateManager::GetInstance().CurrentRole()->id.Value() == id);
}

void OfferRow::ShowState(bool isSold, std::int64_t expireTime) {
  // A sold offer doesn't count as expired, however old. With expireTime 1000 the offer still holds
  // at second 1000 and has expired at 1001.
  const bool isExpired = !isSold && expireTime < TimeHelper::GetInstance().UnixNowSeconds();
  lbSold->SetShown(isSold);
  lbExpire->SetShown(isExpired);
  shade->SetShown(isSold || isExpired);
}

void OfferRow::ShowGoods(const proto::ItemData& goods, std::int64_t price) {
  const auto type = static_cast<ItemType>(goods.itemtype());
  const ItemTemplate* known =
      ScriptObjectManager::GetInstance().GetItemTemplate(type, goods.itemindex());
  const ItemRarity rarity = known ? known->rarity : ItemRarity::Normal;
  icon->SetPicture(known ? known->sprite : defaultSprite, rarity);
  txName->SetColour(ItemTexts::GetInstance().GetRarityColor(rarity));
  // Hidden until ShowLevel brings it back, so goods other than known equipment show no level.
  txLevel->object().SetShown(false);

  // Widened to 64 bits before the multiplication, so that a large index can't overflow. Index 10
  // gives 1304.
  const std::int64_t unknownNumber = std::int64_t{goods.itemindex()} * 7 + 1234;
  if (type != ItemType::Equipment) {
    const std::string name =
        known ? known->GetName() : engine::Format(Word("未知物品{0}"), unknownNumber);
    txName->SetText(engine::Format("{0} x{1}", name, goods.itemparam()));
    // Goods that aren't equipment are sold as a stack: 3 pieces at 200 each read 600(200).
    txPrice->SetText(
        engine::Format("{0:N0}<size=44>({1})</size>", price * goods.itemparam(), price));
    return;
  }
  txPrice->SetText(engine::Format("{0:N0}", price));
  if (!known) return txName->SetText(engine::Format(Word("未知装备{0}"), unknownNumber));
  txName->SetText(engine::Format("{0} {1}", known->GetName(),
                                 ItemTexts::GetInstance().FormatDataForgeLevel(goods)));
  if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(known)) ShowLevel(*piece);
}

// The name takes what the marks leave, and who sells what the price leaves.
void OfferRow::FitTexts() {
  constexpr float kNameRow = 778;
  constexpr float kSellerRow = 730;
  const auto leave = [](const engine::Label& label, float width) {
    engine::Box& box = engine::Box::Of(label);
    box.SetSize({width, box.size().y});
  };
  // The level and the marks have just been shown or hidden, so the box must be laid out anew
  // before its width is read. A state 200 wide leaves 578 for the name.
  state->Rebuild();
  leave(*txName, kNameRow - state->size().x);
  leave(*txRoleName, kSellerRow - txPrice->layout().size().x);
}

void OfferRow::ShowLevel(const EquipmentTemplate& piece) {
  txLevel->object().SetShown(true);
  txLevel->SetText(engine::Format(
      IsLevelReached(piece.level.Value()) ? "Lv.{0}" : "<color=#f33>Lv.{0}</color>", piece.level));
}

void MarketPanel::InitPanel() {
  BasePanel::InitPanel();
  inputKeyWords->on_submit.Add([](const std::string& text) { DebugLog::Log("输入完毕:" + text); });
  toggleMine->on_change.Add({this, &MarketPanel::OnMineToggle});
  txPageIndex->on_submit.Add({this, &MarketPanel::OnPageIndexSubmit});
  // Puts the current page number back over whatever was typed but not accepted.
  txPageIndex->on_end_editing.Add(
      {this, [this](const std::string&) { ShowPageIndex(currentPageIndex_); }});
  MessageListenerRegistry::GetInstance().AddSignalListener(
      refresh_, {this, &MarketPanel::RequestRefreshData});
  OnTabPicked(toggles, {this, &MarketPanel::OnCategoryPicked});
  uiSortButton->SetPageItemType(categoryIndex_);
  uiSortButton->AddOnActionListener({this, &MarketPanel::OnSortTypePicked});
  btLeft->on_click.Add({this, [this] { TurnPage(-1); }});
  btRight->on_click.Add({this, [this] { TurnPage(1); }});
  InventoryManager::GetInstance().AddInventoryDataListener({this, &MarketPanel::RefreshBalance});
}

void MarketPanel::Show() {
  // The panel comes back with the category, page and filters it had when it was hidden.
  BasePanel::Show();
  RefreshBalance();
  uiSortButton->HideSortTypeItems();
  RequestRefreshData();
}

std::string_view MarketPanel::GetEmptyText() const {
  return Word(mineOnly_ ? "你没有出售这类东西" : "现在没有人卖这类东西");
}

void MarketPanel::RequestRefreshData() {
  // Set before each request, since the filter that decides the text may just have changed.
  listState->SayWhenEmpty(GetEmptyText());
  // The order of the numbers is part of the request: category 2, second page, own offers only,
  // sorting 0 goes out as 2, 1, 1, 0.
  AskForList(*listState, GetPageRequest(),
             Numbers({categoryIndex_, currentPageIndex_, mineOnly_ ? 1 : 0, sortTypeIndex_}),
             offers_);
}

// Asks again after a change of choice but leaves the page as it is; a caller that wants another
// page sets currentPageIndex_ first.
void MarketPanel::ReadFromTop() {
  uiSortButton->HideSortTypeItems();
  ShowPageIndex(currentPageIndex_);
  listState->TurnPage();
  RequestRefreshData();
}

void MarketPanel::ShowPageIndex(int page) {
  // Stored even while the player types, so that the end of editing restores the newest page.
  currentPageIndex_ = page;
  if (txPageIndex->editing()) return;  // it shows what the player types
  txPageIndex->SetText(engine::Format("{0}", std::int64_t{page} + 1));
}

void MarketPanel::OnMineToggle(bool on) {
  mineOnly_ = on;
  ReadFromTop();
}

void MarketPanel::OnCategoryPicked(int category) {
  // Page and sorting belong to the old category and are reset before ReadFromTop sends them.
  currentPageIndex_ = 0;
  sortTypeIndex_ = 0;
  categoryIndex_ = category;
  uiSortButton->SetPageItemType(category);
  ReadFromTop();
}

void MarketPanel::OnSortTypePicked(int, int sortType) {
  sortTypeIndex_ = sortType;
  ReadFromTop();
}

void MarketPanel::OnPageIndexSubmit(const std::string& text) {
  const auto typed = engine::ParseInt(text);
  if (!typed) return;
  // Clamped before the subtraction: 5 becomes index 4, while 0 and -3 become index 0.
  currentPageIndex_ = std::max(*typed, 1) - 1;
  ReadFromTop();
}

// A page that is not there is the server's business: it answers with the last one.
void MarketPanel::TurnPage(int by) {
  constexpr float kPause = 0.2f;
  const int page = currentPageIndex_ + by;
  if (page >= 0) {
    currentPageIndex_ = page;
    ReadFromTop();
  }
  // Both buttons rest for 0.2 seconds, also when the first page had nothing before it, which
  // limits how fast requests follow one another.
  EnablePageButtons(false);
  ValueAnimationSupport::GetInstance().DelayCall(
      kPause, {this, [this] { EnablePageButtons(true); }}, name_);
}

void MarketPanel::EnablePageButtons(bool enabled) {
  btLeft->SetInteractable(enabled);
  btRight->SetInteractable(enabled);
}

void MarketPanel::OpenOther(BasePanel& other) {
  Hide();
  other.Show();
}

}  // namespace game
