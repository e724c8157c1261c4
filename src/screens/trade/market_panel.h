#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/data/fwd.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "proto/default_data.pb.h"
#include "ui/base_panel.h"
#include "ui/item_cell.h"
#include "ui/item_pool.h"
#include "ui/list_state.h"
#include "ui/sort_button.h"

namespace game {

// Something that a player has put up for sale, on whichever market.
class OfferRow : public engine::Component {
 public:
  engine::Sprite defaultSprite;  // of what this client doesn't know
  engine::Handle<engine::Button> btClick;
  engine::Handle<ItemCell> icon;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txRoleName;
  engine::Handle<engine::Label> txPrice;
  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Object> lbMine;
  engine::Handle<engine::Object> lbSold;
  engine::Handle<engine::Object> lbExpire;
  engine::Handle<engine::Object> shade;  // darkens what nobody can buy any more
  engine::Handle<engine::Box> state;     // the level and the marks at the right of the name

  void OnStart() override;

  FIELDS(defaultSprite, btClick, icon, txName, txRoleName, txPrice, txLevel, lbMine, lbSold,
         lbExpire, shade, state)

 protected:
  // `price` is that of one piece.
  template <class Offer>
  void ShowOffer(const Offer& offer, std::int64_t price) {
    ShowSeller(offer.roleid(), offer.rolename());
    ShowState(offer.issold(), offer.expiretime());
    ShowGoods(offer.itemdata(), price);
    FitTexts();
  }
  virtual void OnGoodsClick() = 0;

 private:
  void ShowSeller(std::int64_t id, const std::string& name);
  void ShowState(bool isSold, std::int64_t expireTime);
  void ShowGoods(const proto::ItemData& goods, std::int64_t price);
  void ShowLevel(const EquipmentTemplate& piece);
  void FitTexts();
};

// What players offer one another for one currency. The server picks and sorts the offers; only the
// page in sight is here, and is asked for anew whenever the player wants to see something else.
class MarketPanel : public BasePanel {
 public:
  engine::Handle<engine::TextInput> inputKeyWords;
  engine::Handle<engine::Object> itemContainer;
  engine::Handle<ListState> listState;
  engine::Handle<engine::Toggle> toggleMine;
  engine::Handle<UiSortButton> uiSortButton;
  std::vector<engine::Handle<engine::Toggle>> toggles;  // by ItemType
  engine::Handle<engine::Button> btLeft;
  engine::Handle<engine::Button> btRight;
  engine::Handle<engine::TextInput> txPageIndex;

  void Show() override;
  void RequestRefreshData();

  FIELDS(btClose, inputKeyWords, itemContainer, listState, toggleMine, uiSortButton, toggles,
         btLeft, btRight, txPageIndex)

 protected:
  // The name is the panel's own. Message `offers` asks for a page of them and brings it, `refresh`
  // says that they have changed.
  MarketPanel(std::string name, int offers, int refresh)
      : name_(std::move(name)), offers_(offers), refresh_(refresh) {}

  void InitPanel() override;
  virtual int GetPageRequest() const { return offers_; }
  // What the list says when the page has no offers.
  virtual std::string_view GetEmptyText() const;
  virtual void RefreshBalance() = 0;
  virtual void OnMineToggle(bool on);
  // After the player has chosen to see other offers.
  void ReadFromTop();

  void OpenOther(BasePanel& other);
  template <class Row, class Offers>
  void ShowPage(int page, const engine::Template& row, const Offers& offers) {
    ShowPageIndex(page);
    ShowRows<Row>(row, *itemContainer, offers);
  }

  bool mineOnly_ = false;

 private:
  void ShowPageIndex(int page);
  void OnCategoryPicked(int category);
  void OnSortTypePicked(int category, int sortType);
  void OnPageIndexSubmit(const std::string& text);
  void TurnPage(int by);
  void EnablePageButtons(bool enabled);

  const std::string name_;
  const int offers_;
  const int refresh_;
  int categoryIndex_ = 0;
  int sortTypeIndex_ = 0;
  int currentPageIndex_ = 0;  // from 0, the player sees it from 1
};

}  // namespace game
