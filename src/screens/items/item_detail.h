#pragma once

#include <memory>
#include <string>

#include "base/singletons.h"
#include "core/data/fwd.h"
#include "core/data/role_snapshots.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"

namespace game {

class ItemDialog;

// Tells about an item wherever it is met, and opens the item dialog for it with what can be done
// there. An item without a template opens nothing.
class ItemDetailManager : public LazySingleton<ItemDetailManager> {
 public:
  // How often the role may still let things be used by themselves, as the server says.
  int autoUseCount = 0;

  // Of an item that nobody owns yet; what will be rolled is left open.
  std::string GetItemTemplateText(const ItemTemplate* item) const;
  // Of an item that somebody owns.
  std::string GetItemDataText(const ItemSnapshot& item) const;

  // In the player's own bag, with everything that can be done with it.
  void ShowBagItemDetail(const ItemSnapshot& item) const;
  // A piece that the role wears.
  void ShowWornEquipmentDetail(const ItemSnapshot& item) const;
  // A bag that the role wears.
  void ShowBagDetail(const proto::BagValue& bag, bool canRemove) const;
  // Linked in a chat message.
  void ShowChatItemDetail(const ItemSnapshot& item) const;
  // A piece that can only be looked at.
  void ShowEquipmentSlotDetail(const ItemSnapshot& item) const;
  // On the trading post. With a buyer alone, the goods looked at last, if it is those that were
  // bought.
  void ShowSoldGoodsNotice(const proto::ExPutOnTheShelfData* goods,
                           const proto::ExBuyerInfo* buyer);
  void ShowGemGoodsDetail(const proto::ExGemPutOnTheShelfData* goods) const;

  // Closes or opens the lock of what the item dialog shows. `now`: the thing as it is by now; none
  // when it is gone.
  static void OrderLock(const google::protobuf::MessageLite& order, int request, bool locked,
                        const ItemSnapshot& now);

  // The server's answers about things that are used by themselves.
  void OnInt32Array2Data(const proto::Int32Array2Data& data);
  void OnExBuyerInfo(const proto::ExBuyerInfo& buyer) { ShowSoldGoodsNotice(nullptr, &buyer); }

 private:
  // Each fills the dialog with what several kinds of detail show alike: what the item is, ...
  static ItemDialog& Begin(const ItemTemplate& item, const std::string& forgeMark);
  // ... and what this one is worth. None when there is no such item.
  const ItemTemplate* BeginOwned(const ItemSnapshot& item) const;

  struct Offer;
  static std::string PriceLine(const Offer& offer);
  void ShowOffer(const Offer& offer, const std::string& buyer) const;

  std::unique_ptr<proto::ExPutOnTheShelfData> lastShownGoods_;
};

}  // namespace game
