/*
 * Runs the two dialogs that offer goods for sale, with the shared work in OfferDialog and the
 * fees, total text and order in each market's own class. Show stores the entry, resets the price
 * and asks the server for a price and the trade slots. Typed text and server answers change the
 * stored number and price, from which the fee, the total and the state of the put button are
 * worked out anew. After an order is sent, the dialog waits for the inventory to change and closes
 * in FollowEntry.
 */
#include "screens/items/offer_dialogs.h"

#include <algorithm>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "engine/ui/input.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/items/item_lines.h"
#include "stores/inventory.h"
#include "ui/notice_dialog.h"

namespace game {

namespace {

// A piece of equipment counts as one whatever its ItemParam says, as that field carries its roll;
// for other items it is the size of the stack.
int CountPieces(const EncryptionItemData& entry) {
  const bool isPiece = entry.ItemType.Value() == static_cast<int>(ItemType::Equipment);
  return isPiece ? 1 : entry.ItemParam.Value();
}

}  // namespace

template <class T>
void OfferDialog<T>::InitDialog() {
  // The limit counts characters: a highest price of 9999 would allow four.
  inputNumber->limit = inputSinglePrice->limit = std::to_string(kHighestPrice).size();
  inputNumber->on_change.Add({this, &OfferDialog::OnNumberEdit});
  inputNumber->on_end_editing.Add({this, [this](const std::string&) { OnNumberEndEdit(); }});
  inputSinglePrice->on_change.Add({this, &OfferDialog::OnSinglePriceEdit});
  inputSinglePrice->on_end_editing.Add(
      {this, [this](const std::string&) { OnSinglePriceEndEdit(); }});
  btPut->on_click.Add({this, &OfferDialog::Put});
  // The listener is added once and also hears changes while the dialog is hidden, which
  // FollowEntry has to sort out itself.
  InventoryManager::GetInstance().AddEntriesListener({this, &OfferDialog::FollowEntry});
}

template <class T>
void OfferDialog<T>::Show(const ItemSnapshot& item) {
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(*item);
  if (!known) return;
  putItem_ = item;
  imgIcon->SetItem(*item);
  txName->SetText(TitleWithLevel(*known, item->ItemExtraValue.Value(), "\n"));
  txName->SetColour(ItemTexts::GetInstance().GetRarityColor(known->rarity));

  putNumber_ = CountPieces(*item);
  inputNumber->SetText(engine::Format("{0}", putNumber_));
  inputNumber->SetInteractable(known->itemType != ItemType::Equipment);
  // Zero means that no price is known yet. It keeps the put button off and lets RefreshSinglePrice
  // accept the server's proposal.
  singlePrice_ = 0;
  inputSinglePrice->SetText({});
  ShowTradeSlots();
  RefreshFeeAndTotal();
  Show();
  ReliableRequestManager& requests = ReliableRequestManager::GetInstance();
  // Index and type are sent because the answer repeats them, and RefreshSinglePrice uses them to
  // drop an answer about an item shown earlier.
  requests.SendForPage(this->object(), market_.askPrice,
                       Numbers({item->ItemIndex.Value(), item->ItemType.Value()}));
  requests.SendForPage(this->object(), market_.askSlots);
}

template <class T>
void OfferDialog<T>::OnNumberEdit(const std::string& text) {
  // For a stack of 20, "50" becomes 20 and "0" becomes 1. An emptied field gives the market's own
  // value: 0 on the trading post, which turns the button off, and 1 on the gem market. The entry
  // must hold at least one piece, since std::clamp needs its bounds in order.
  const int lowest = text.empty() ? market_.numberWhenEmpty : 1;
  putNumber_ = std::clamp(engine::ParseInt(text).value_or(0), lowest, CountPieces(*putItem_));
  RefreshFeeAndTotal();
}

template <class T>
void OfferDialog<T>::OnNumberEndEdit() {
  // The stored number was clamped at each edit; the field catches up only now, so that half-typed
  // text is not overwritten.
  Write(*inputNumber, putNumber_);
}

template <class T>
void OfferDialog<T>::OnSinglePriceEdit(const std::string& text) {
  // Empty or unreadable text also ends at the lowest price. From the first edit on the price is
  // therefore above zero where the lowest price is, and a late proposal no longer replaces it.
  singlePrice_ = std::max(engine::ParseInt(text).value_or(0), market_.lowestPrice);
  RefreshFeeAndTotal();
}

template <class T>
void OfferDialog<T>::OnSinglePriceEndEdit() {
  // The check for zero comes first, so leaving an untouched field does not write a 0 into it.
  if (singlePrice_ > 0 && Write(*inputSinglePrice, singlePrice_)) Notify(Word("价格已更新"), 500);
}

// The player may just be tapping the button, which then must not offer anything for a price that he
// has never seen.
template <class T>
bool OfferDialog<T>::Write(engine::TextInput& field, std::int64_t number) {
  // This has to be compared before SetText replaces the text. Unreadable text equals no number and
  // so counts as new.
  const bool isNew = engine::ParseLong(field.text()) != number;
  field.SetText(engine::Format("{0}", number));
  RefreshFeeAndTotal();
  if (isNew) engine::Input::Get().HoldBack(btPut->object());
  return isNew;
}

template <class T>
void OfferDialog<T>::FollowEntry() {
  // Before the first Show there is no entry to follow, so this test must come before putItem_ is
  // used.
  if (!this->object().shown()) return;
  const ItemSnapshot now = InventoryManager::GetInstance().GetNow(*putItem_);
  // Fewer pieces alone do not prove a sale, as the player may have used some. With 20 in the stack
  // and 5 on offer, a drop to 15 closes the dialog only if the order is due. Equipment counts as
  // one throughout and closes it by leaving the bag.
  const bool isOffered = now && CountPieces(*now) < CountPieces(*putItem_) &&
                         OrderManager::GetInstance().IsDue(order_);
  if (!now || isOffered) return this->Hide();
  // Later edits are clamped to this newer entry. If a stack shrinks to 3 while 5 are on offer, the
  // number becomes 3.
  putItem_ = now;
  if (putNumber_ <= CountPieces(*now)) return;
  putNumber_ = CountPieces(*now);
  Write(*inputNumber, putNumber_);
}

template <class T>
void OfferDialog<T>::RefreshFeeAndTotal() {
  // The price is 64 bits wide, so the product is too: 5000 pieces at 2000000 each make
  // 10000000000, which would not fit into an int.
  const std::int64_t total = singlePrice_ * putNumber_;
  txFee->SetText(GetFeeText(total));
  txTotalPrice->SetText(GetTotalText(total));
  btPut->SetInteractable(total > 0);
}

template <class T>
void OfferDialog<T>::RefreshSinglePrice(const proto::Int32Array2Data& itemAndPrice) {
  // The three values are item index, item type and price, in this order.
  const bool isAsked = itemAndPrice.values_size() == 3 && putItem_ &&
                       itemAndPrice.values(0) == putItem_->ItemIndex.Value() &&
                       itemAndPrice.values(1) == putItem_->ItemType.Value();
  if (!isAsked || singlePrice_ > 0) return;  // what the player has typed meanwhile holds
  singlePrice_ = itemAndPrice.values(2);
  Write(*inputSinglePrice, singlePrice_);
  Notify(Word("价格已更新"), 500);
}

template <class T>
void OfferDialog<T>::RefreshTradeSlot(const proto::Int32Array2Data& usedAndAll) {
  if (usedAndAll.values_size() != 2) return;
  const int used = usedAndAll.values(0);
  const int all = usedAndAll.values(1);
  // 3 of 10 used takes the Special colour, 10 of 10 the Ancient one.
  txTradeSlot->SetColour(ItemTexts::GetInstance().GetRarityColor(used < all ? ItemRarity::Special
                                                                            : ItemRarity::Ancient));
  tradeSlots_ = engine::Format("{0}/{1}", used, all);
  ShowTradeSlots();
}

template <class T>
void OfferDialog<T>::ShowTradeSlots() {
  txTradeSlot->SetText(engine::Format("{0}:{1}", Word("交易栏位"), tradeSlots_));
}

template <class T>
proto::ItemData OfferDialog<T>::GetOffered() const {
  proto::ItemData offered;
  offered.set_id(putItem_->Id.Value());
  offered.set_itemtype(putItem_->ItemType.Value());
  // The count goes into the field that holds the roll in an owned piece; for equipment it is 1.
  offered.set_itemparam(putNumber_);
  return offered;
}

template <class T>
void OfferDialog<T>::Send(const google::protobuf::MessageLite& offer, int id) {
  // The id is kept only if the order went out, because FollowEntry reads it to tell a sale from
  // any other loss of pieces.
  if (OrderManager::GetInstance().Send(offer, id)) order_ = id;
}

// The member functions are defined in this source file alone, so each new dialog needs its
// instantiation here and the matching extern line in the header.
template class OfferDialog<ExchangePutDialog>;
template class OfferDialog<GemExchangePutDialog>;

ExchangePutDialog::ExchangePutDialog()
    : OfferDialog({.askPrice = EExCheckLowestPrice,
                   .askSlots = ECheckRoleTradeSlot,
                   .lowestPrice = kLowestStonePrice,
                   .numberWhenEmpty = 0}) {}

void ExchangePutDialog::InitDialog() {
  OfferDialog::InitDialog();
  tgTargetRole->on_change.Add({this, [this](bool on) { targetRoleView->SetShown(on); }});
}

void ExchangePutDialog::Show(const ItemSnapshot& item) {
  // Toggle, view and text are all reset, so that a buyer named for the last offer is not carried
  // over to this one.
  tgTargetRole->SetQuietly(false);
  targetRoleView->SetShown(false);
  inputTargetRoleId->SetText({});
  OfferDialog::Show(item);
}

std::string ExchangePutDialog::GetFeeText(std::int64_t total) const {
  return engine::Format("- {0}:{1:N0}\n- {2}:{3:N0}", Word("上架手续费"), GetOfferFee(total),
                        Word("成交手续费"), GetSaleFee(total));
}

std::string ExchangePutDialog::GetTotalText(std::int64_t total) const {
  return engine::Format("{0}: {1:N0}", Word("总价"), total);
}

void ExchangePutDialog::Put() {
  proto::ExPutOnTheShelfData offer;
  if (tgTargetRole->on()) {
    const auto buyer = engine::ParseLong(inputTargetRoleId->text());
    // A missing or non-positive buyer ends the attempt before anything is sent, and the dialog
    // stays open with its input.
    if (!buyer || *buyer < 1) return Notify(Word("请输入玩家编号"), 2000);
    offer.set_targetroleid(*buyer);
  }
  *offer.mutable_itemdata() = GetOffered();
  offer.set_price(singlePrice());
  offer.set_issold(true);
  // The request id follows the same toggle as the buyer's id above; the two have to change
  // together.
  Send(offer, tgTargetRole->on() ? EExPutOnTheShelfV2 : EExPutOnTheShelf);
}

GemExchangePutDialog::GemExchangePutDialog()
    : OfferDialog({.askPrice = EExGemCheckLowestPrice,
                   .askSlots = EExGemCheckRoleTradeSlot,
                   .lowestPrice = kLowestGemPrice,
                   .numberWhenEmpty = 1}) {}

std::string GemExchangePutDialog::GetFeeText(std::int64_t total) const {
  // The offer fee is a constant here, and only the sale fee grows with the total.
  return engine::Format(
      "- {0}:<sprite=20><color=#59C134> x{1}</color>\n"
      "- <color=#849BE4>{2}:<sprite=23> x{3}</color>",
      Word("上架手续费"), kGemOfferFee, Word("成交手续费"), GetGemSaleFee(total));
}

std::string GemExchangePutDialog::GetTotalText(std::int64_t total) const {
  return engine::Format("{0}:<sprite=23> x{1:N0}", Word("总价"), total);
}

void GemExchangePutDialog::Put() {
  proto::ExGemPutOnTheShelfData offer;
  *offer.mutable_itemdata() = GetOffered();
  offer.set_gem(singlePrice());
  Send(offer, EExGemPutOnTheShelf);
}

}  // namespace game
