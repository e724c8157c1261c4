#pragma once

#include "net/connection.h"
#include "screens/hud/in_game_panel.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"

namespace game {

// Under the name of the account.
inline void EnterWorld(Guest& guest) {
  guest.EnterWorld(guest.tap_tap.player.token->access_token);
}

// For 20 seconds, until the player takes it up again.
inline void LoseLine(Guest& guest) {
  guest.device.reachability = engine::Device::Reachability::kNone;
  TcpSocketClient::GetInstance().SocketQuit();
  guest.Steps(1000);
}
inline void TakeUpLine(Guest& guest) {
  guest.device.reachability = engine::Device::Reachability::kLocalNetwork;
}

// To the next question.
inline void SayYes(Guest& guest) {
  const ConfirmDialog& question = ConfirmDialog::GetInstance();
  guest.Await([&] { return question.object().shown() && guest.CanTap(*question.btOk); });
  guest.Tap(*question.btOk);
  guest.Steps(2);
}

}  // namespace game
