#pragma once

#include "screens/hud/in_game_panel.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"

namespace game {

// Under the name of the account.
inline void EnterWorld(Guest& guest) {
  guest.EnterWorld(guest.tap_tap.player.token->access_token);
}

// To the next question.
inline void SayYes(Guest& guest) {
  const ConfirmDialog& question = ConfirmDialog::GetInstance();
  guest.Await([&] { return question.object().shown() && guest.CanTap(*question.btOk); });
  guest.Tap(*question.btOk);
  guest.Steps(2);
}

}  // namespace game
