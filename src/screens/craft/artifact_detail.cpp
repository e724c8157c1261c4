/*
 * Shows the rows of one artifact by status, with the materials that each asks for, and sends off
 * materials and the choice of a title. Show has the store build its rows, draws them at once and
 * then asks for newer ones; when the store raises onRowsBuilt, the page is drawn again. Tabs, page
 * buttons and the store all end in RefreshList, which reads the chosen artifact, status and page
 * from the dialog's fields. From there the data goes through ShowRow to a row, and from the row to
 * its material cells.
 */
#include "screens/craft/artifact_detail.h"

#include <algorithm>

#include "core/data/content_templates.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/craft/artifact_list.h"
#include "screens/items/item_pick.h"
#include "stores/inventory.h"
#include "ui/confirm_dialog.h"
#include "ui/item_pool.h"
#include "ui/tabs.h"

namespace game {

namespace {

// What has been handed in of a material. A completed level has everything.
proto::ArtifactRowItemValue FindHandedIn(const ArtifactRowState& state, const ItemTemplate& item,
                                         int amountOtherwise) {
  const int type = static_cast<int>(item.itemType);
  for (const proto::ArtifactRowItemValue& value : state.artifactRowItemValues) {
    // The index alone is not enough for a match; the item type must agree as well.
    if (value.index() == item.index.Value() && value.itemtype() == type) return value;
  }
  proto::ArtifactRowItemValue value;
  value.set_index(item.index.Value());
  value.set_itemtype(type);
  // Without a record the caller's amount counts. If 20 are required, a completed row reads as 20
  // handed in and any other as 0.
  value.set_value(amountOtherwise);
  return value;
}

// Each level is one rarer than the one before, but for rows that stay as they are.
ItemRarity RarityOf(const ArtifactStateInfo& row, int level) {
  // Level 1 has the default rarity itself, hence the - 1: a default of 2 at level 3 gives 2 + 3 -
  // 1 = 4.
  return row.sameRarity ? row.defaultRarity
                        : static_cast<ItemRarity>(static_cast<int>(row.defaultRarity) + level - 1);
}

}  // namespace

// --- A material.

void UIArtifactMaterialItem::OnStart() {
  btClick->on_click.Add({this, &UIArtifactMaterialItem::OnClick});
}

void UIArtifactMaterialItem::SetData(const KeyValue<const ItemTemplate*, IntValue>& required,
                                     const proto::ArtifactRowItemValue& handedIn, int artifactIndex,
                                     int rowIndex) {
  const ItemTemplate& item = *required.key;
  const int value = handedIn.value();
  // Everything the order needs is laid down now except the item's id, which is known only after
  // the player has picked a piece.
  handIn_.set_artifactindex(artifactIndex);
  handIn_.set_artifactrowindex(rowIndex);
  handIn_.set_itemindex(handedIn.index());
  handIn_.set_itemtype(handedIn.itemtype());
  requiredAmount_ = required.value.Value();
  // Only an amount equal to the required one closes the cell: it then shows the done mark, and
  // OnClick ignores taps.
  canSubmit_ = value != requiredAmount_;

  icon->SetPicture(item.sprite, item.rarity);
  const InventoryManager& inventory = InventoryManager::GetInstance();
  int held = 0;
  if (item.itemType == ItemType::Equipment) {
    // For equipment the number is a forge level, written as "+5" and left out at 0. The same level
    // goes into the count of pieces held.
    txNumber->SetText(requiredAmount_ > 0 ? engine::Format("+{0}", requiredAmount_) : "");
    held = inventory.CountEquipment(item.index.Value(), requiredAmount_);
  } else {
    // A requirement of 100 or more moves to a second line: 20 of 99 reads "20/99", while 20 of 100
    // breaks after the slash.
    txNumber->SetText(
        engine::Format(requiredAmount_ > 99 ? "{0}/\n{1}" : "{0}/{1}", value, requiredAmount_));
    held = inventory.GetItemCount(item);
  }
  // One piece in the bag is enough for the mark, even if 20 are still missing.
  uploadAbleMark->SetShown(value < requiredAmount_ && held > 0);
  doneMark->SetShown(!canSubmit_);
}

void UIArtifactMaterialItem::OnClick() {
  if (!canSubmit_ || OrderManager::GetInstance().MustWait(EAccountArtifactSubmitMaterial)) return;
  // The cell may show another material by the time something is picked.
  InventoryItemPickDialog::GetInstance().PickItemByItemIndex(
      handIn_.itemindex(), static_cast<ItemType>(handIn_.itemtype()), requiredAmount_,
      [handIn = handIn_](const ItemSnapshot& item) mutable {
        // The lambda is mutable because it completes its own copy of the order; handIn_ in the
        // cell stays without an id.
        handIn.set_itemid(item->Id.Value());
        OrderManager::GetInstance().Send(handIn, EAccountArtifactSubmitMaterial);
      });
}

// --- A row.

void UiArtifactRow::OnStart() {
  btSetTitle->on_click.Add({this, &UiArtifactRow::OnSetTitleClick});
}

void UiArtifactRow::SetData(const ArtifactStateInfo& info, const ArtifactRowState& state,
                            int artifactIndex, ArtifactRowStatus status) {
  // The status comes from the tab that the page is showing, not from the row's state. It settles
  // the colour, the title button and the amounts assumed for materials without a record.
  const bool isComplete = status == ArtifactRowStatus::OnComplete;
  const ItemTexts& texts = ItemTexts::GetInstance();
  const ItemRarity rarity = RarityOf(info, state.level.Value());
  artifactIndex_ = artifactIndex;
  rowIndex_ = state.rowIndex.Value();
  title_ = texts.ColorizeByRarity(rarity, "[" + info.GetName() + "]");
  btSetTitle->object().SetShown(isComplete);

  std::string text = "<b>" + texts.ColorizeByRarity(rarity, info.GetName()) + "</b>";
  for (const auto& [type, value] : state.artifactValue->states) {
    text +=
        "\n" + texts.ColorizeByRarity(rarity, "- " + texts.FormatStateLine(type, value.Value()));
  }
  txContent->SetColour(isComplete ? activeColor : normalColor);
  txContent->SetText(text);

  RowRefresh cells(uiArtifactMaterialItemPrefab, content.get());
  for (const auto& required : state.artifactValue->requireItems) {
    // A requirement without a template has nothing to draw, and both the key and FindHandedIn need
    // the item.
    if (!required.key) continue;
    cells.Row<UIArtifactMaterialItem>(KeyOf(required.key, 0))
        .SetData(required,
                 FindHandedIn(state, *required.key, isComplete ? required.value.Value() : 0),
                 artifactIndex_, rowIndex_);
  }
}

void UiArtifactRow::OnSetTitleClick() {
  // The row may show another title by the time the question is answered.
  Ask(std::string(Word("确定设置角色称号:")) + title_ + "?",
      [title = Numbers({artifactIndex_, rowIndex_})] {
        SendForPlayer(title, ERoleSetShowArtifact);
      });
}

// --- The page.

void ArtifactInfoDialog::InitDialog() {
  ArtifactManager::GetInstance().onRowsBuilt.Add({this, &ArtifactInfoDialog::RefreshList});
}

void ArtifactInfoDialog::SetupDialog() {
  // The tab's number is cast straight to the status, so toggleList must keep the order of
  // ArtifactRowStatus. The page number is left alone here; RefreshList lowers it if the new list
  // is shorter.
  OnTabPicked(toggleList, {this, [this](int status) {
                             statusFilter_ = static_cast<ArtifactRowStatus>(status);
                             RefreshList();
                           }});
  btLeft->on_click.Add({this, [this] { TurnPage(-1); }});
  btRight->on_click.Add({this, [this] { TurnPage(1); }});
}

void ArtifactInfoDialog::Show(const ArtifactTemplate& artifact) {
  const int index = artifact.index.Value();
  ArtifactManager& store = ArtifactManager::GetInstance();
  for (const auto status :
       {ArtifactRowStatus::InProgress, ArtifactRowStatus::OnComplete, ArtifactRowStatus::UnStart}) {
    store.BuildRows(index, status);
  }
  artifactTemplate_ = &artifact;
  artifactIcon->SetPicture(artifact.sprite);
  txTitle->SetText(artifact.GetName());
  Show();
  RefreshList();
  // Only completed rows and those in progress are asked for. Nothing waits for the answers here,
  // as the page has already been drawn from the store.
  for (const int rows : {EAccountCompleteArtifactInfo, EAccountInProgressArtifactInfo}) {
    ReliableRequestManager::GetInstance().SendForPage(object(), rows, Number(index));
  }
}

void ArtifactInfoDialog::OnCloseClick() {
  // The counterpart of UiArtifactItem::OnClick, which hid the list when it opened this page.
  Hide();
  ArtifactDialog::GetInstance().Show();
}

void ArtifactInfoDialog::TurnPage(int pages) {
  // Only the lower bound is kept here. The upper one depends on the number of rows, which
  // RefreshList looks up.
  pageIndex_ = std::max(pageIndex_ + pages, 0);
  RefreshList();
}

void ArtifactInfoDialog::RefreshList() {
  constexpr int kRows = 5;
  // The store can report rows before an artifact was ever opened; there is nothing to draw then.
  if (!artifactTemplate_) return;
  const std::vector<ArtifactRowState> rows =
      ArtifactManager::GetInstance().GetRows(artifactTemplate_->index.Value(), statusFilter_);
  const int count = static_cast<int>(rows.size());
  // Rounds up to whole pages and counts from 0: 11 rows give (11 + 4) / 5 - 1 = 2, so pages 0 to
  // 2. No rows give -1, which is raised to 0, and the label reads "1/1".
  const int lastPage = std::max((count + kRows - 1) / kRows - 1, 0);
  pageIndex_ = std::min(pageIndex_, lastPage);
  txPage->SetText(engine::Format("{0}/{1}", pageIndex_ + 1, lastPage + 1));
  btLeft->SetInteractable(pageIndex_ > 0);
  btRight->SetInteractable(pageIndex_ < lastPage);

  const int first = pageIndex_ * kRows;
  {
    // The block ends the refresher's life before the box is rebuilt below.
    RowRefresh shown(uiArtifactRowPrefab, &content->object());
    // The last page may be short: with 11 rows, page 2 starts at 10 and stops at 11.
    for (int i = first; i < std::min(first + kRows, count); ++i) {
      ShowRow(rows[static_cast<std::size_t>(i)], shown);
    }
  }
  content->Rebuild();
}

void ArtifactInfoDialog::ShowRow(const ArtifactRowState& state, RowRefresh& rows) {
  const auto& infos = artifactTemplate_->artifactInfos;
  // The store's state has the progress, the template has the name and rarity; the row index joins
  // the two.
  const auto info = std::ranges::find(infos, state.rowIndex.Value(),
                                      [](const auto& row) { return row.rowIndex.Value(); });
  // Rows that are hidden or not in the template were still counted for the paging, so a page can
  // show fewer than five.
  if (info == infos.end() || info->hideInlist) return;
  rows.Row<UiArtifactRow>(info->rowIndex.Value())
      .SetData(*info, state, artifactTemplate_->index.Value(), statusFilter_);
}

}  // namespace game
