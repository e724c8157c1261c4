/*
 * Shows one offer of a shop, asks before buying it and follows how many purchases are left. Show
 * stores the shop and the goods before the parts are filled from them. For limited goods ShowLimit
 * asks the server, RefreshLimitInfo takes the answer, and a countdown on the fixed update runs
 * until the reset, when ShowLimit asks anew. The goods are held by address, by the dialog and by
 * the question's OK action, so they must outlive both.
 */
#include "screens/trade/buy_dialog.h"

#include <algorithm>
#include <cstddef>
#include <string>

#include "base/time_helper.h"
#include "core/data/content_templates.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/game_manager.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/scene/clocks.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/items/item_detail.h"
#include "screens/trade/shop_row.h"
#include "stores/own_guild.h"
#include "ui/confirm_dialog.h"
#include "world/guide/newbie_guide.h"

namespace game {

namespace {

// How the server knows the goods.
proto::Int32Array2Data Named(int shop, const ShopItemDetail& goods) {
  const ItemTemplate& item = *goods.itemTemplate;
  // RefreshLimitInfo compares these three with the start of an answer, so their number and order
  // must match what the server sends back.
  return Numbers({shop, item.index.Value(), static_cast<int>(item.itemType)});
}

// One price at most is named, the first that is set: price, then gems, then the cost item. Goods
// with a price of 100 and 5 gems show just the 100. The line brings its own line break, and goods
// with none of the three give an empty string.
std::string PriceLine(const ShopItemDetail& goods) {
  const auto line = [](std::string_view format, IntValue amount) {
    return "\n" + engine::Format(format, Word("价格"), amount);
  };
  if (goods.price.Value() > 0)
    return line("<color=#59C134>{0}:{1:N0}<sprite=20></color>", goods.price);
  if (goods.gem.Value() > 0) return line("<color=#849BE4>{0}:{1:N0}<sprite=23></color>", goods.gem);
  if (goods.costItemNum.Value() < 1 || !goods.costItem) return {};
  return line(goods.costItem->index.Value() == kShopToken
                  ? "<color=#5A5A5A>{0}:{1:N0}<sprite=51></color>"
                  : "<color=#5A5A5A>{0}:{1:N0}</color>",
              goods.costItemNum);
}

void Buy(int shop, const ShopItemDetail& goods) {
  const ItemTemplate& item = *goods.itemTemplate;
  BuyItemDialog& dialog = BuyItemDialog::GetInstance();
  const engine::Action<> done = {&dialog, &BuyItemDialog::OnBought};
  // The guide moves on once the order has been sent, without waiting for the answer; an order that
  // wasn't sent moves nothing.
  if (!OrderManager::GetInstance().Send(Named(shop, goods), EShopBuyItem, done)) return;
  NewbieGuideManager& guide = NewbieGuideManager::GetInstance();
  if (item.itemType == ItemType::Equipment) guide.TriggerEvent(GuideStep::BuyEquipment);
  if (!item.suppliesDetail.skillUnlockDetails.empty()) {
    guide.TriggerEvent(GuideStep::BuySkillBook);
  }
}

}  // namespace

void BuyItemDialog::InitDialog() {
  btBuy->on_click.Add({this, &BuyItemDialog::OnBuyClick});
}

void BuyItemDialog::Show(int shopIndex, const ShopItemDetail& goods) {
  shopItemDetail_ = &goods;
  shopIndex_ = shopIndex;
  ShowItem();
  ShowGuildLevel();
  ShowTerms();
  Show();
  // Laid out last, when the texts and the visibility of the parts are settled.
  content->Rebuild();
}

void BuyItemDialog::ShowTerms() {
  ShowPrice(*txPrice, *shopItemDetail_);
  // Follows the visibility that txPrice has after ShowPrice, so it must come second.
  priceView->SetShown(txPrice->object().shown());
  ShowLimit();
}

// What was opened before the answer came has shown how things were, and the player may be about to
// buy once more for want of it.
void BuyItemDialog::OnBought() {
  // OnBuyClick has hidden the dialog, so it is up here only if it was opened again before the
  // answer.
  if (!object().shown()) return;
  ShowTerms();
  engine::Input::Get().HoldBack(object());
}

void BuyItemDialog::ShowItem() {
  const ItemTemplate& item = *shopItemDetail_->itemTemplate;
  const ItemTexts& texts = ItemTexts::GetInstance();
  txName->SetText(engine::Format("{0} x{1}", texts.ColorizeByRarity(item.rarity, item.GetName()),
                                 shopItemDetail_->num));
  imgIcon->SetItem(item);
  const auto type = static_cast<std::size_t>(item.itemType);
  // A type past the end of the list has no flag. The image is then made fully transparent, and the
  // colour is set in both cases because the same image serves the next goods.
  const bool hasFlag = type < defaultFlags.size();
  if (hasFlag) imgFlag->SetSprite(defaultFlags[type]);
  imgFlag->SetColour(hasFlag ? engine::Colour{1, 1, 1, 0.4f} : engine::Colour{0, 0, 0, 0});

  std::string text(engine::Trim(ItemDetailManager::GetInstance().GetItemTemplateText(&item)));
  if (shopItemDetail_->isBinding) {
    text += engine::Format("\n<color=#ccc>[{0}]</color>", Word("购买后绑定"));
  }
  txDesc->SetText(text);
  // The cast gives null for goods that aren't equipment, so the scale is told of those too.
  weaponScale->SetPiece(dynamic_cast<const EquipmentTemplate*>(&item));
}

void BuyItemDialog::ShowGuildLevel() {
  const int required = shopItemDetail_->GuildLevelRequire.Value();
  const proto::RoleGuildInfo* guild = OwnGuild::GetInstance().GetRoleGuildInfo();
  // With level 5 required, a guild of level 3 is too low: the button is blocked and the
  // requirement shown. A guild of level 5 passes, and a requirement of 0 asks for nothing.
  const bool isLow = required > 0 && guild && guild->guildlevel() < required;
  btBuy->SetInteractable(!isLow);
  txGuildLevelRequire->object().SetShown(isLow);
  txGuildLevelRequire->SetText(
      engine::Format("{0} Lv.{1} {2}", Word("要求"), required, Word("公会")));
}

void BuyItemDialog::ShowLimit() {
  StopCountdown();  // of other goods, whose answer may have come after they were closed
  const ShopItemDetail& goods = *shopItemDetail_;
  // One limit above 0 is enough. Goods without any hide the label and cost no request.
  const bool isLimited = goods.AccountLimit.Value() > 0 || goods.AccountDailyLimit.Value() > 0 ||
                         goods.RoleLimit.Value() > 0;
  txLimitInfo->object().SetShown(isLimited);
  if (!isLimited) return;
  // Stands until RefreshLimitInfo brings the numbers, so those of the goods before aren't left on
  // show.
  txLimitInfo->SetText("--");
  ReliableRequestManager::GetInstance().SendForPage(object(), EGetItemLeftBuyTimes,
                                                    Named(shopIndex_, goods));
}

void BuyItemDialog::Hide() {
  BaseDialog::Hide();
  StopCountdown();
}

// What is told late about other goods says nothing about these.
void BuyItemDialog::RefreshLimitInfo(const proto::Int32Array2Data& limit) {
  // The values 2, 17, 1, 3, 60 mean shop 2, item 17 of type 1, with 3 left and 60 seconds until
  // the reset. Before the first Show there are no goods to compare with.
  if (limit.values_size() != 5 || !shopItemDetail_) return;
  const proto::Int32Array2Data shown = Named(shopIndex_, *shopItemDetail_);
  // Reads as many values of the answer as Named gives, which the check of the size above has made
  // sure are there.
  if (!std::equal(shown.values().begin(), shown.values().end(), limit.values().begin())) return;
  timesLeft_ = limit.values(3);
  resetSeconds_ = limit.values(4);
  resetTickTime_ = 0;
  if (resetSeconds_ > 0) {
    GameManager::GetInstance().AddFixedUpdateEvent({this, &BuyItemDialog::ResetCountdownStep});
  }
  ShowTimesLeft();
}

void BuyItemDialog::ShowTimesLeft() {
  // With 3 left and no reset ahead the label reads [剩余:3]; otherwise the clock follows the number
  // in brackets.
  const std::string reset =
      resetSeconds_ < 1 ? ""
                        : engine::Format("({0}:{1})", Word("重置"),
                                         TimeHelper::GetInstance().FormatClock(resetSeconds_));
  txLimitInfo->SetText(engine::Format("[{0}:{1}{2}]", Word("剩余"), timesLeft_, reset));
}

void BuyItemDialog::ResetCountdownStep() {
  // Adds up fixed steps until a second is full; with a step of 0.25 every fourth call would take
  // one off resetSeconds_.
  resetTickTime_ += engine::Clocks::kFixedStep;
  if (resetTickTime_ < 1) return;
  resetTickTime_ = 0;
  --resetSeconds_;
  if (resetSeconds_ > 0) return ShowTimesLeft();
  // At zero the new number isn't worked out here: ShowLimit stops the countdown and asks the
  // server again.
  ShowLimit();
}

void BuyItemDialog::StopCountdown() {
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &BuyItemDialog::ResetCountdownStep});
}

void BuyItemDialog::OnBuyClick() {
  if (OrderManager::GetInstance().MustWait(EShopBuyItem)) return;
  const ShopItemDetail& goods = *shopItemDetail_;
  const ItemTemplate& item = *goods.itemTemplate;
  const std::string wanted = ItemTexts::GetInstance().ColorizeByRarity(
      item.rarity, engine::Format("{0} x{1}", item.GetName(), goods.num));
  // The action keeps the shop's number and refers to the goods themselves, not to shopItemDetail_,
  // so opening other goods before OK doesn't change what is bought.
  Ask(engine::Format("{0} [{1}]", Word("即将购买"), wanted) + PriceLine(goods),
      [shop = shopIndex_, &goods] { Buy(shop, goods); });
  Hide();
}

}  // namespace game
