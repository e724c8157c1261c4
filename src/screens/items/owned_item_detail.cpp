/*
 * Fills the one shared ItemDialog for things that are worn, linked in chat, used as a bag or
 * looked at in a slot. Begin sets title, icon and flag; BeginOwned adds the text and returns null
 * if there is nothing to show. The Show methods then add what their case allows, such as a lock or
 * a take-off button, and open the dialog last. The buttons act through OrderManager.
 */
#include <algorithm>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/text/language.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/items/item_lines.h"
#include "stores/worn_equipment.h"

// What somebody owns but the player can at most take off: worn, linked in the chat, on another
// role.

namespace game {

namespace {

void AddTakeOffButton(ItemDialog& dialog, std::int64_t id, int request) {
  // The button is pressed long after this function has returned, so id and request are captured by
  // value. The detail closes only if the order was sent.
  dialog.AddButton(Word("卸载"), ItemAction::Risky, [id, request] {
    if (OrderManager::GetInstance().Send(LongNumber(id), request)) {
      ItemDialog::GetInstance().Hide();
    }
  });
}

}  // namespace

ItemDialog& ItemDetailManager::Begin(const ItemTemplate& item, const std::string& forgeMark) {
  constexpr int kNoEquipment = 0;
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(&item);
  return ItemDialog::GetInstance()
      .Create()
      .SetTile(piece ? item.GetName() + " " + forgeMark : item.GetName(),
               ItemTexts::GetInstance().GetRarityColor(item.rarity))
      .SetIcon(item.sprite, item.rarity)
      .SetFlag(piece ? static_cast<int>(piece->equipmentType) + 1 : kNoEquipment);
}

const ItemTemplate* ItemDetailManager::BeginOwned(const ItemSnapshot& item) const {
  // Empty and unknown items leave before Begin, so the shared dialog is not touched for them. On
  // success it is filled but not yet shown, which is left to the caller.
  if (!item) return nullptr;
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(*item);
  if (!known) return nullptr;
  ItemDialog& dialog = Begin(*known, ItemTexts::GetInstance().FormatForgeLevel(*item));
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(known);
  if (!piece) {
    dialog.SetContent(GetItemDataText(item));
    return known;
  }
  const std::string about =
      DescriptionLine(*piece) +
      (item->IsBinding || piece->cantTrade ? TagLine(kGreyTag, "已绑定") : "") +
      (item->IsBroken ? TagLine(kRedTag, "已损坏") : "");
  dialog.SetWeaponScale(*piece).SetContent(OwnedPieceText(*piece, *item->origin, about));
  return known;
}

// The same request opens the lock again, should it have closed since the page was opened.
void ItemDetailManager::OrderLock(const google::protobuf::MessageLite& order, int request,
                                  bool locked, const ItemSnapshot& now) {
  OrderManager& orders = OrderManager::GetInstance();
  // `locked` is the state the player has just asked for, so its opposite puts the switch back
  // while an earlier order is pending.
  if (orders.MustWait(request)) return ItemDialog::GetInstance().SetLock(!locked);
  // If the piece is no longer found, `now` is null and the order is still sent, leaving the answer
  // to the server.
  const bool isDone = now && now->IsLocked == locked;
  if (!isDone) orders.Send(order, request);
}

void ItemDetailManager::ShowWornEquipmentDetail(const ItemSnapshot& item) const {
  if (!BeginOwned(item)) return;
  ItemDialog& dialog = ItemDialog::GetInstance();
  const std::int64_t id = item->Id.Value();
  // The state is set before the listener is added, so that showing it cannot order a change.
  dialog.SetLock(item->IsLocked);
  dialog.AddLockListener([id](bool locked) {
    // The piece is looked up by id at the time of the click, because the snapshot this page was
    // opened with may be out of date by then.
    const auto& worn = EquipmentManager::GetInstance().wornEquipments();
    const auto now =
        std::ranges::find(worn, id, [](const ItemSnapshot& piece) { return piece->Id.Value(); });
    OrderLock(LongNumber(id), ELockEquipment, locked, now == worn.end() ? nullptr : *now);
  });
  AddTakeOffButton(dialog, id, EUnInstallEquipment);
  dialog.Show();
}

void ItemDetailManager::ShowChatItemDetail(const ItemSnapshot& item) const {
  if (BeginOwned(item)) ItemDialog::GetInstance().Show();
}

void ItemDetailManager::ShowEquipmentSlotDetail(const ItemSnapshot& item) const {
  if (!item) return;
  // Only equipment is looked up here, so an index without an equipment template shows nothing. The
  // repair dialog uses this to present a chosen material, hence no buttons.
  const EquipmentTemplate* piece =
      ScriptObjectManager::GetInstance().GetEquipmentTemplate(item->ItemIndex.Value());
  if (!piece) return;
  const std::string about =
      DescriptionLine(*piece) + (item->IsBroken ? "<color=#f33>[已损坏]</color>\n" : "");
  Begin(*piece, ItemTexts::GetInstance().FormatForgeLevel(*item))
      .SetContent(OwnedPieceText(*piece, *item->origin, about))
      .Show();
}

void ItemDetailManager::ShowBagDetail(const proto::BagValue& bag, bool canRemove) const {
  constexpr int kBagFlag = 3;
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(bag.bagindex());
  if (!known) return;
  ItemDialog& dialog = Begin(*known, {});
  // This replaces the flag that Begin has just set, so it must come after it.
  dialog.SetFlag(kBagFlag).SetContent(GetItemTemplateText(known) +
                                      (bag.bound() == 1 ? "\n" + TagLine(kGreyTag, "已绑定") : ""));
  // The id sent is that of the worn bag, not the index its template was found by.
  if (canRemove) AddTakeOffButton(dialog, bag.bagid(), EUnWearBag);
  dialog.Show();
}

}  // namespace game
