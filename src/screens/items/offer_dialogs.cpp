#include "screens/items/offer_dialogs.h"

#include <algorithm>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/items/item_texts.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "engine/ui/input.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/items/item_lines.h"
#include "ui/notice_dialog.h"

namespace game {

namespace {

std::int64_t ShareOf(std::int64_t total, int part, int of, std::int64_t most) {
  return std::min(total * part / of, most);
}

void Request(const google::protobuf::MessageLite& question, int id) {
  HttpApiClient::GetInstance().SendServerMessage(question, id);
}

}  // namespace

template <class T>
void OfferDialog<T>::InitDialog() {
  inputNumber->on_end_editing.Add({this, &OfferDialog::OnNumberEndEdit});
  inputSinglePrice->on_end_editing.Add({this, &OfferDialog::OnSinglePriceEndEdit});
  btPut->on_click.Add({this, &OfferDialog::OnPutClick});
}

template <class T>
void OfferDialog<T>::Show(const ItemSnapshot& item) {
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(*item);
  if (!known) return;
  putItem_ = item;
  imgIcon->SetItem(*item);
  txName->SetText(TitleWithLevel(*known, item->ItemExtraValue.Value(), "\n"));
  txName->SetColour(ItemTexts::GetInstance().GetRarityColor(known->rarity));

  const bool isPiece = known->itemType == ItemType::Equipment;
  putNumber_ = isPiece ? 1 : item->ItemParam.Value();
  inputNumber->SetText(engine::Format("{0}", putNumber_));
  inputNumber->SetInteractable(!isPiece);
  singlePrice_ = 0;
  inputSinglePrice->SetText({});
  ShowTradeSlots();
  RefreshFeeAndTotal();
  Show();
  Request(Numbers({item->ItemIndex.Value(), item->ItemType.Value()}), market_.askPrice);
  HttpApiClient::GetInstance().SendServerCommand(market_.askSlots);
}

template <class T>
void OfferDialog<T>::OnNumberEndEdit(const std::string& text) {
  const auto typed = text.empty() ? market_.numberWhenEmpty : engine::ParseInt(text);
  if (!typed) return;
  putNumber_ = text.empty() ? *typed : std::max(std::min(*typed, putItem_->ItemParam.Value()), 1);
  Settle(*inputNumber, text, putNumber_);
}

template <class T>
void OfferDialog<T>::OnSinglePriceEndEdit(const std::string& text) {
  constexpr std::int64_t kHighestPrice = 999999999;
  const std::int64_t lowest = market_.lowestPrice;
  const auto typed = text.empty() ? lowest : engine::ParseLong(text);
  if (!typed) return;
  singlePrice_ = std::clamp(*typed, lowest, kHighestPrice);
  Settle(*inputSinglePrice, text, singlePrice_);
}

// A field may get another number than was typed when the player leaves it. He may do so with the
// tap on the button, which then must not offer anything for a price that he has never seen.
template <class T>
void OfferDialog<T>::Settle(engine::TextInput& field, const std::string& typed,
                            std::int64_t number) {
  field.SetText(engine::Format("{0}", number));
  RefreshFeeAndTotal();
  if (engine::ParseLong(typed) == number) return;
  engine::Input::Get().HoldBack(btPut->object());
  Notify(Word("价格已更新"), 500);
}

template <class T>
void OfferDialog<T>::RefreshFeeAndTotal() {
  const std::int64_t total = singlePrice_ * putNumber_;
  txFee->SetText(GetFeeText(total));
  txTotalPrice->SetText(GetTotalText(total));
  btPut->SetInteractable(total > 0);
}

template <class T>
void OfferDialog<T>::RefreshSinglePrice(const proto::Int32Array2Data& itemAndPrice) {
  const bool isAsked = itemAndPrice.values_size() == 3 && putItem_ &&
                       itemAndPrice.values(0) == putItem_->ItemIndex.Value() &&
                       itemAndPrice.values(1) == putItem_->ItemType.Value();
  // What the player has typed meanwhile holds, and what he is about to type.
  const bool isTouched = !inputSinglePrice->text().empty() ||
                         engine::Input::Get().selected() == inputSinglePrice.get();
  if (!isAsked || isTouched) return;
  singlePrice_ = itemAndPrice.values(2);
  inputSinglePrice->SetText(engine::Format("{0}", singlePrice_));
  RefreshFeeAndTotal();
  Notify(Word("价格已更新"), 500);
}

template <class T>
void OfferDialog<T>::RefreshTradeSlot(const proto::Int32Array2Data& usedAndAll) {
  if (usedAndAll.values_size() != 2) return;
  const int used = usedAndAll.values(0);
  const int all = usedAndAll.values(1);
  txTradeSlot->SetColour(ItemTexts::GetInstance().GetRarityColor(used < all ? ItemRarity::Special
                                                                            : ItemRarity::Ancient));
  tradeSlots_ = engine::Format("{0}/{1}", used, all);
  ShowTradeSlots();
}

template <class T>
void OfferDialog<T>::ShowTradeSlots() {
  txTradeSlot->SetText(engine::Format("{0}:{1}", Word("交易栏位"), tradeSlots_));
}

// Only what the fields say is offered: a text that is no number has left the one before in force.
template <class T>
void OfferDialog<T>::OnPutClick() {
  const bool isAsShown = engine::ParseInt(inputNumber->text()) == putNumber_ &&
                         engine::ParseLong(inputSinglePrice->text()) == singlePrice_;
  if (isAsShown) Put();
}

template <class T>
proto::ItemData OfferDialog<T>::GetOffered() const {
  proto::ItemData offered;
  offered.set_id(putItem_->Id.Value());
  offered.set_itemtype(putItem_->ItemType.Value());
  offered.set_itemparam(putNumber_);
  return offered;
}

template <class T>
void OfferDialog<T>::Send(const google::protobuf::MessageLite& offer, int id) {
  if (OrderManager::GetInstance().Send(offer, id)) this->Hide();
}

template class OfferDialog<ExchangePutDialog>;
template class OfferDialog<GemExchangePutDialog>;

ExchangePutDialog::ExchangePutDialog()
    : OfferDialog({.askPrice = EExCheckLowestPrice,
                   .askSlots = ECheckRoleTradeSlot,
                   .lowestPrice = 1,
                   .numberWhenEmpty = 0}) {}

void ExchangePutDialog::InitDialog() {
  OfferDialog::InitDialog();
  tgTargetRole->on_change.Add({this, [this](bool on) { targetRoleView->SetShown(on); }});
}

void ExchangePutDialog::Show(const ItemSnapshot& item) {
  tgTargetRole->SetQuietly(false);
  targetRoleView->SetShown(false);
  inputTargetRoleId->SetText({});
  OfferDialog::Show(item);
}

std::string ExchangePutDialog::GetFeeText(std::int64_t total) const {
  return engine::Format("- {0}:{1:N0}\n- {2}:{3:N0}", Word("上架手续费"),
                        ShareOf(total, 5, 400, 6000), Word("成交手续费"),
                        ShareOf(total, 5, 100, 24000));
}

std::string ExchangePutDialog::GetTotalText(std::int64_t total) const {
  return engine::Format("{0}: {1:N0}", Word("总价"), total);
}

void ExchangePutDialog::Put() {
  proto::ExPutOnTheShelfData offer;
  if (tgTargetRole->on()) {
    const auto buyer = engine::ParseLong(inputTargetRoleId->text());
    if (!buyer || *buyer < 1) return;
    offer.set_targetroleid(*buyer);
  }
  *offer.mutable_itemdata() = GetOffered();
  offer.set_price(singlePrice());
  offer.set_issold(true);
  Send(offer, tgTargetRole->on() ? EExPutOnTheShelfV2 : EExPutOnTheShelf);
}

GemExchangePutDialog::GemExchangePutDialog()
    : OfferDialog({.askPrice = EExGemCheckLowestPrice,
                   .askSlots = EExGemCheckRoleTradeSlot,
                   .lowestPrice = 20,
                   .numberWhenEmpty = 1}) {}

std::string GemExchangePutDialog::GetFeeText(std::int64_t total) const {
  return engine::Format(
      "- {0}:<sprite=20><color=#59C134> x20000</color>\n"
      "- <color=#849BE4>{1}:<sprite=23> x{2}</color>",
      Word("上架手续费"), Word("成交手续费"), ShareOf(total, 7, 100, 3000));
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
