#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <string>

#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "proto/default_data.pb.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"

namespace game {

// Puts something from the bag up for sale: how many pieces, and for how much each. The server
// proposes a price, which the player may change.
template <class T>
class OfferDialog : public BaseDialog<T> {
 public:
  engine::Handle<ItemCell> imgIcon;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::TextInput> inputNumber;
  engine::Handle<engine::TextInput> inputSinglePrice;
  engine::Handle<engine::Label> txFee;
  engine::Handle<engine::Label> txTradeSlot;
  engine::Handle<engine::Label> txTotalPrice;
  engine::Handle<engine::Button> btPut;

  using BaseDialog<T>::btClose;
  using BaseDialog<T>::Show;
  virtual void Show(const ItemSnapshot& item);

  void RefreshSinglePrice(const proto::Int32Array2Data& itemAndPrice);
  void RefreshTradeSlot(const proto::Int32Array2Data& usedAndAll);

  FIELDS(btClose, imgIcon, txName, inputNumber, inputSinglePrice, txFee, txTradeSlot, txTotalPrice,
         btPut)

 protected:
  struct Market {
    int askPrice;  // requests
    int askSlots;
    int lowestPrice;
    int numberWhenEmpty;
  };
  explicit OfferDialog(const Market& market) : market_(market) {}

  void InitDialog() override;
  virtual std::string GetFeeText(std::int64_t total) const = 0;
  virtual std::string GetTotalText(std::int64_t total) const = 0;
  virtual void Put() = 0;

  // The pieces on offer, as the server wants to have them named.
  proto::ItemData GetOffered() const;
  // The dialog stays until the pieces have left the bag: who is refused keeps what he typed.
  void Send(const google::protobuf::MessageLite& offer, int id);
  std::int64_t singlePrice() const { return singlePrice_; }

 private:
  void OnNumberEdit(const std::string& text);
  void OnNumberEndEdit();
  void OnSinglePriceEdit(const std::string& text);
  void OnSinglePriceEndEdit();
  // True when something else stood there.
  bool Write(engine::TextInput& field, std::int64_t number);
  void FollowEntry();
  void RefreshFeeAndTotal();
  void ShowTradeSlots();

  Market market_;
  ItemSnapshot putItem_;
  int putNumber_ = 0;
  int order_ = 0;                     // the request that offers them, once it is sent
  std::int64_t singlePrice_ = 0;      // until one is proposed or typed
  std::string tradeSlots_ = "--/--";  // as last told
};

// On the trading post, for soul stones; if the player likes, for one buyer alone.
class ExchangePutDialog : public OfferDialog<ExchangePutDialog> {
 public:
  ExchangePutDialog();

  engine::Handle<engine::Toggle> tgTargetRole;
  engine::Handle<engine::Object> targetRoleView;
  engine::Handle<engine::TextInput> inputTargetRoleId;

  void Show(const ItemSnapshot& item) override;

  FIELDS_OF(OfferDialog, tgTargetRole, targetRoleView, inputTargetRoleId)

 protected:
  void InitDialog() override;
  std::string GetFeeText(std::int64_t total) const override;
  std::string GetTotalText(std::int64_t total) const override;
  void Put() override;
};

// On the gem market.
class GemExchangePutDialog : public OfferDialog<GemExchangePutDialog> {
 public:
  GemExchangePutDialog();

 protected:
  std::string GetFeeText(std::int64_t total) const override;
  std::string GetTotalText(std::int64_t total) const override;
  void Put() override;
};

extern template class OfferDialog<ExchangePutDialog>;
extern template class OfferDialog<GemExchangePutDialog>;

}  // namespace game
