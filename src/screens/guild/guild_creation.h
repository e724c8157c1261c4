/*
 * Declares the dialog that founds a guild: a name, a fee and the purse it is paid from.
 */
#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "ui/base_dialog.h"
#include "ui/price.h"

namespace game {

// Founds a guild, for players without one.
class GuildCreateDialog : public BaseDialog<GuildCreateDialog> {
 public:
  engine::Handle<engine::TextInput> inputGuildName;
  engine::Handle<engine::Button> btCreate;
  engine::Handle<Price> txFee;
  engine::Handle<engine::Label> txStones;  // in the purse

  void Show() override;

  FIELDS(btClose, inputGuildName, btCreate, txFee, txStones)

 protected:
  void SetupDialog() override;

 private:
  // Runs on each opening and on inventory news; also enables or disables btCreate.
  void RefreshPurse();
  void OnCreateClick();
};

}  // namespace game
