#pragma once

#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// Something that is sold for real money.
struct GemStoreItem {
  IntValue gems;          // 0: something else, which its row tells
  FloatValue price;       // in dollars
  std::string productId;  // as the store knows it

  FIELDS(gems, price, productId)
};

// A package in the gem store. A tap buys it.
class GemStoreItemView : public engine::Component {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Label> txGems;
  engine::Handle<engine::Label> txPrice;
  std::vector<KeyValue<LanguageType, std::string>> specialContentStrings;

  void SetData(const GemStoreItem& item);

  void OnStart() override;

  FIELDS(btClick, txGems, txPrice, specialContentStrings)

 private:
  void OnPurchaseClick();

  std::string productId_;
};

// Where gems are bought with real money. What stands here is also all that the store of the
// platform is asked to sell.
class GemStoreDialog : public BaseDialog<GemStoreDialog> {
 public:
  engine::Handle<engine::Object> rectTransform;
  engine::Template gemStoreItemViewPrefab;
  engine::Template specialVip1Prefab;  // for a package without gems

  void Show() override;

  const std::vector<GemStoreItem>& GetGemStoreItems() const { return gemStoreItems_; }

  FIELDS(btClose, rectTransform, gemStoreItemViewPrefab, specialVip1Prefab, gemStoreItems_)

 private:
  std::vector<GemStoreItem> gemStoreItems_;
};

}  // namespace game
