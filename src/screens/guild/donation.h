#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "ui/base_dialog.h"

namespace game {

// Gives the guild soul stones or gems.
class GuildDonateDialog : public BaseDialog<GuildDonateDialog> {
 public:
  engine::Handle<engine::Button> btDonateSoulStone;
  engine::Handle<engine::Button> btDonateGem;

  FIELDS(btClose, btDonateSoulStone, btDonateGem)

 protected:
  void InitDialog() override;
};

}  // namespace game
