/*
 * Declares the dialog for donating to the guild, with a button and a price for each of two
 * currencies. InitDialog wires it once, and RefreshPurses then follows the inventory.
 */
#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// Gives the guild soul stones or gems.
class GuildDonateDialog : public BaseDialog<GuildDonateDialog> {
 public:
  engine::Handle<engine::Button> btDonateSoulStone;
  engine::Handle<engine::Button> btDonateGem;
  engine::Handle<engine::Label> txStoneCost;
  engine::Handle<engine::Label> txGemCost;
  engine::Handle<engine::Label> txStones;  // in the purses
  engine::Handle<engine::Label> txGems;

  FIELDS(btClose, btDonateSoulStone, btDonateGem, txStoneCost, txGemCost, txStones, txGems)

 protected:
  void InitDialog() override;

 private:
  // Serves as the inventory listener, and writes both the purses and the prices.
  void RefreshPurses();
};

}  // namespace game
