#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"

namespace game {

// Opens all boxes of one kind, one after the other, until none is left or the player has enough.
class AutoOpenBoxDialog : public BaseDialog<AutoOpenBoxDialog> {
 public:
  engine::Handle<ItemCell> image;
  engine::Handle<engine::Label> txNumber;  // how many are left
  engine::Handle<engine::Button> btStop;

  void AutoUse(int itemIndex);
  // Also ends the opening.
  void Hide() override;

  FIELDS(image, txNumber, btStop)

 protected:
  void InitDialog() override;

 private:
  void UseNextBox();

  float useTimer_ = 0;
  int boxItemIndex_ = 0;
};

}  // namespace game
