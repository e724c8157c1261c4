#pragma once

#include <cstdint>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

namespace game {

// An amount that the player would have to pay is red when he can't.
void ShowPayable(engine::Label& amount, bool payable);

// What something costs, with the picture of what is paid; red when the player can't pay it. Part
// "Price".
class Price : public engine::Component {
 public:
  void SetStones(std::int64_t amount, bool payable) { Set(amount, stones_, 72, payable); }
  void SetGems(std::int64_t amount, bool payable) { Set(amount, gems_, 72, payable); }
  void SetItem(const ItemTemplate& item, std::int64_t amount, bool payable);
  // Nobody can say what it costs.
  void SetUnknown() { amount_->SetText("--"); }

  FIELDS(amount_, icon_, stones_, gems_)

 private:
  // Goods fill their pictures, while the signs of stones and gems stand in much air.
  void Set(std::int64_t amount, const engine::Sprite& picture, float size, bool payable);

  engine::Handle<engine::Label> amount_;
  engine::Handle<engine::Image> icon_;
  engine::Sprite stones_;
  engine::Sprite gems_;
};

}  // namespace game
