/*
 * Declares the dialog that opens for a line in the chat. Its one instance is filled anew by each
 * Show with a line, which sets the copy of the line and the blocked flag together; the server's
 * answer may turn the flag later.
 */
#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

// What can be done with somebody who said something in the chat.
class UnKnowRoleDialog : public BaseDialog<UnKnowRoleDialog> {
 public:
  using BaseDialog::Show;
  // Ends up calling the plain Show(), which this overload would hide without the using line above.
  void Show(const proto::RoleChatData& line);
  // The player has blocked this role.
  void RefreshBlackStatus(const proto::Int64Data& role);

  engine::Handle<engine::Button> btTeamInvite;
  engine::Handle<engine::Button> btReport;
  engine::Handle<engine::Button> btPrivate;
  engine::Handle<engine::Button> btAddBlackList;
  engine::Handle<engine::Button> btCheckInfo;
  engine::Handle<engine::Label> txInfo;
  engine::Handle<engine::Label> txChat;
  engine::Handle<engine::Label> txBlack;

  FIELDS(btClose, btTeamInvite, btReport, btPrivate, btAddBlackList, btCheckInfo, txInfo, txChat,
         txBlack)

 protected:
  void InitDialog() override;

 private:
  void OnReportClick();
  void OnBlockClick();
  void OnPrivateChatClick();
  void OnTeamInviteClick();
  void OnCheckInfoClick();

  // Its role is 0 until the first Show, which RefreshBlackStatus takes as a sign that nobody is
  // shown.
  proto::RoleChatData chatData_;
  bool isBlocked_ = false;
};

}  // namespace game
