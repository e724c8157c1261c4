#pragma once

#include "engine/data/fields.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// How much is known by now of the players who are about to meet in a fight.
class FriendPkDialog : public BaseDialog<FriendPkDialog> {
 public:
  // At 0%.
  void Show() override;
  // A fraction.
  void SetProgress(float progress);

  engine::Handle<engine::Label> txProgress;

  FIELDS(txProgress)
};

}  // namespace game
