/*
 * Asks the server for the role's mails and lists them. Showing the panel only sends the request;
 * the reply arrives later through the listener set in SetupPanel and replaces the adapter's rows.
 * Each row keeps its mail and passes it to the mail dialog on a tap.
 */
#include "screens/social/mail_panel.h"

#include "base/time_helper.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/list_request.h"
#include "net/listener_registry.h"
#include "proto/message_ids.h"
#include "screens/social/mail_dialog.h"

namespace game {

void UiMailListItem::OnStart() {
  SetSwitchedOn(false);
  btClick->on_click.Add([this] { MailDialog::GetInstance().Show(roleMailValue_); });
}

void UiMailListItem::SetData(const proto::RoleMailValue& mail) {
  roleMailValue_ = mail;
  txTitle->SetText(MailTitle(mail));
  // The date is scaled by 1000 for the conversion: 1700000000 goes in as 1700000000000.
  txExpire->SetText(
      engine::Format("{0}:{1:g}", Word("过期时间"),
                     TimeHelper::GetInstance().UnixToLocalDate(mail.expiredate() * 1000)));
}

void MailPanel::SetupPanel() {
  MessageListenerRegistry::GetInstance().AddTypeListener<proto::RoleMail>(
      {this, &MailPanel::RefreshMails});
}

void MailPanel::Show() {
  BasePanel::Show();
  AskForList(*loading, ERoleMail);
}

void MailPanel::RefreshMails(const proto::RoleMail& mailbox) {
  uiMailAdapter->datas.assign(mailbox.rolemailvalues().begin(), mailbox.rolemailvalues().end());
  uiMailAdapter->NotifyDataChanged();
}

}  // namespace game
