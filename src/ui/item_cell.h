#pragma once

#include <string_view>
#include <vector>

#include "core/data/fwd.h"
#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

namespace game {

// The one look of items, skills and heads: a picture in a frame whose colour tells the rarity, with
// a number and small marks. Part "ItemCell". Each call below shows something new without marks.
class ItemCell : public engine::Component {
 public:
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Label> number;

  void Clear();  // an empty place
  void SetPicture(const engine::Sprite& sprite, ItemRarity rarity = {});
  // A number that says nothing, 1, is left out.
  void SetItem(const ItemTemplate& item, int count = 1);
  // From a bag: with how many there are or how it is forged, and whether it is locked, bound,
  // broken.
  void SetItem(const EncryptionItemData& item);

  void SetNumber(std::string_view text) { number->SetText(text); }
  void ShowNew(bool shown) { new_->SetShown(shown); }
  void ShowChosen(bool shown) { chosen_->SetShown(shown); }
  void ShowLocked(bool shown) { lock_->SetShown(shown); }

  FIELDS(frame_, frames_, empty_, icon, number, lock_, bound_, new_, broken_, chosen_)

 private:
  engine::Handle<engine::Image> frame_;
  std::vector<engine::Sprite> frames_;  // by rarity
  engine::Sprite empty_;
  engine::Handle<engine::Object> lock_;
  engine::Handle<engine::Object> bound_;
  engine::Handle<engine::Object> new_;
  engine::Handle<engine::Object> broken_;
  engine::Handle<engine::Object> chosen_;
};

}  // namespace game
