#pragma once

#include <vector>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/default_data.pb.h"
#include "screens/items/weapon_scale.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"
#include "ui/price.h"

namespace game {

// Goods of a shop in full, and buying them. Of goods that are sold only so often, the server says
// how many are left and when there will be more.
class BuyItemDialog : public BaseDialog<BuyItemDialog> {
 public:
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txDesc;
  engine::Handle<engine::Label> txLimitInfo;
  engine::Handle<ItemCell> imgIcon;
  engine::Handle<engine::Image> imgFlag;
  engine::Handle<engine::Box> content;
  engine::Handle<Price> txPrice;
  engine::Handle<engine::Object> priceView;
  engine::Handle<engine::Label> txGuildLevelRequire;
  engine::Handle<engine::Button> btBuy;
  engine::Handle<WeaponScale> weaponScale;
  std::vector<engine::Sprite> defaultFlags;  // by ItemType

  using BaseDialog::Show;
  void Show(int shopIndex, const ShopItemDetail& goods);
  void Hide() override;

  // The shop, the item and its type, how many are left, and the seconds until there are more.
  void RefreshLimitInfo(const proto::Int32Array2Data& limit);
  void OnBought();

  FIELDS(btClose, txName, txDesc, txLimitInfo, imgIcon, imgFlag, content, txPrice, priceView,
         txGuildLevelRequire, btBuy, weaponScale, defaultFlags)

 protected:
  void InitDialog() override;

 private:
  void ShowItem();
  void ShowTerms();
  void ShowGuildLevel();
  void ShowLimit();
  void ShowTimesLeft();
  void OnBuyClick();
  void ResetCountdownStep();
  void StopCountdown();

  int shopIndex_ = 0;
  const ShopItemDetail* shopItemDetail_ = nullptr;
  int timesLeft_ = 0;
  int resetSeconds_ = 0;
  float resetTickTime_ = 0;
};

}  // namespace game
