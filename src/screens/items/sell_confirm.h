#pragma once

#include "core/data/fwd.h"
#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "ui/base_dialog.h"

namespace game {

// Tells what the role gets for an item, all of its stack, and sells it.
class SellConfirmDialog : public BaseDialog<SellConfirmDialog> {
 public:
  engine::Handle<engine::Box> rewardsContent;
  engine::Template uiBossRewardsItemTemplate;
  engine::Handle<engine::Button> btConfirm;

  using BaseDialog::Show;
  void Show(const ItemSnapshot& item);

  FIELDS(btClose, rewardsContent, uiBossRewardsItemTemplate, btConfirm)

 protected:
  void InitDialog() override;

 private:
  void ShowRewards(const ItemTemplate& item, int count);
  void ConfirmSell();
  void FollowEntry();

  ItemSnapshot itemData_;
};

}  // namespace game
