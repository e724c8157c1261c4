/*
 * Offers actions on the sender of one chat line: invite, report, write privately, block or look
 * up. Show keeps a copy of the line, on which the buttons then act, and asks the server whether
 * the role is blocked. RefreshBlackStatus takes the answer whenever it comes, even while a
 * question is already open.
 */
#include "screens/social/chat_sender.h"

#include <string>

#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "engine/ui/box.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/social/private_chats.h"
#include "ui/confirm_dialog.h"
#include "world/party/team.h"

namespace game {

namespace {

constexpr int kThinkTwice = 3000;  // milliseconds before OK can be pressed

}  // namespace

void UnKnowRoleDialog::InitDialog() {
  btTeamInvite->on_click.Add({this, &UnKnowRoleDialog::OnTeamInviteClick});
  btReport->on_click.Add({this, &UnKnowRoleDialog::OnReportClick});
  btPrivate->on_click.Add({this, &UnKnowRoleDialog::OnPrivateChatClick});
  btAddBlackList->on_click.Add({this, &UnKnowRoleDialog::OnBlockClick});
  btCheckInfo->on_click.Add({this, &UnKnowRoleDialog::OnCheckInfoClick});
}

void UnKnowRoleDialog::Show(const proto::RoleChatData& line) {
  chatData_ = line;
  // The flag and its label are reset together, so that the state of the role shown before does not
  // carry over.
  isBlocked_ = false;
  const std::string name = engine::Inert(line.chatname());
  btTeamInvite->object().SetShown(!TeamManager::GetInstance().IsMember(line.roleid()));
  txBlack->SetText(Word("屏蔽"));
  txInfo->SetText(engine::Format("{0}: {1}", Word("目标"), name));
  txChat->SetText(
      engine::Format("<color=#A8CEFF>[{0}]</color>:{1}", name, engine::Inert(line.chatmsg())));
  Show();
  engine::Box::Of(*txChat).Rebuild();
  // Sent last, after the reset above, so that the answer cannot be overwritten by it.
  Send(LongNumber(line.roleid()), ECheckBlack);
}

void UnKnowRoleDialog::RefreshBlackStatus(const proto::Int64Data& role) {
  // Drops an answer about a role that was shown earlier. The test for 0 covers the time before the
  // first Show, when chatData_ is still empty.
  if (chatData_.roleid() == 0 || role.value() != chatData_.roleid()) return;
  isBlocked_ = true;
  txBlack->SetText(Word("已屏蔽"));
}

void UnKnowRoleDialog::OnReportClick() {
  // The line's number is copied now, since chatData_ may hold another line by the time OK is
  // pressed.
  Ask(
      Word("确定要举报吗?"),
      [line = chatData_.chatid()] { SendForPlayer(LongNumber(line), EChatComplaint); },
      kThinkTwice);
  Hide();
}

// One request blocks and unblocks. That he is blocked may be told only after the question.
void UnKnowRoleDialog::OnBlockClick() {
  if (OrderManager::GetInstance().MustWait(EAddBlack)) return;
  Ask(
      Word(isBlocked_ ? "确定要取消屏蔽吗?" : "确定要屏蔽吗?"),
      [this, role = chatData_.roleid(), wasBlocked = isBlocked_] {
        // The request switches the state, so it must match the question that was asked. If the
        // player agreed to block and the answer then showed that the role is blocked already,
        // sending would unblock him. Once the dialog shows another role, isBlocked_ says nothing
        // about this one, and the request goes out.
        if (role == chatData_.roleid() && isBlocked_ != wasBlocked) return;
        OrderManager::GetInstance().Send(LongNumber(role), EAddBlack);
      },
      isBlocked_ ? 0 : kThinkTwice);
  Hide();
}

void UnKnowRoleDialog::OnPrivateChatClick() {
  PrivateMessageManager::GetInstance().Open(chatData_.chatname(), chatData_.roleid());
  Hide();
}

void UnKnowRoleDialog::OnTeamInviteClick() {
  TeamManager::GetInstance().InviteToTeam(chatData_.roleid());
  Hide();
}

void UnKnowRoleDialog::OnCheckInfoClick() {
  SendForPlayer(LongNumber(chatData_.roleid()), ECheckOtherPlayerInfo);
  Hide();
}

}  // namespace game
