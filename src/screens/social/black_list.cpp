/*
 * Lists the blocked roles and lets a tap lift a block. Show asks the server for the list, and
 * RefreshData builds the rows from it. A confirmed unblock calls Show again to fetch the list
 * anew.
 */
#include "screens/social/black_list.h"

#include <cstdint>

#include "core/text/language.h"
#include "engine/text/markup.h"
#include "net/list_request.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "ui/confirm_dialog.h"
#include "ui/item_pool.h"

namespace game {

void UiBlackItem::OnStart() {
  SetSwitchedOn(false);
  btClick->on_click.Add({this, &UiBlackItem::ConfirmUnblock});
}

void UiBlackItem::SetData(const proto::RoleFriendValue& value) {
  roleFriendValue_ = value;
  txName->SetText(engine::Inert(value.rolename()));
}

// The same request blocks him again, while his row waits for the new list.
void UiBlackItem::ConfirmUnblock() {
  if (OrderManager::GetInstance().MustWait(EAddBlack)) return;
  // The role's number is copied into the callback, because SetData may give this row to another
  // role while the question is still open.
  Ask(Word("确定要取消屏蔽吗?"), [role = roleFriendValue_.roleid()] {
    OrderManager::GetInstance().Send(LongNumber(role), EAddBlack);
    BlackListDialog::GetInstance().Show();
  });
}

void BlackListDialog::Show() {
  BaseDialog::Show();
  AskForList(*loadingCover, EGetBlackList);
}

void BlackListDialog::RefreshData(const proto::RoleFriendList& list) {
  ShowRows<UiBlackItem>(uiBlackItemTemplate, *listParent, list.rolefriendvalues());
}

}  // namespace game
