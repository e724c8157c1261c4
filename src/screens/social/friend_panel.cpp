/*
 * Shows the friends page by page and opens a dialog of actions for the one that is tapped.
 * FriendPanel requests a page through AskFor, and FriendManager's listener hands the received page
 * to RefreshFriendList, which sets the page text, the arrows and the rows. A tapped row passes its
 * record to FriendActionDialog, which works on its own copy.
 */
#include "screens/social/friend_panel.h"

#include <algorithm>
#include <cstdint>

#include "core/data/data_store.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/api_client.h"
#include "net/list_request.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/social/black_list.h"
#include "screens/social/presence.h"
#include "screens/social/private_chats.h"
#include "stores/friends.h"
#include "ui/item_pool.h"
#include "world/party/team.h"

namespace game {

// --- A friend.

void UiFriendItem::OnStart() {
  SetSwitchedOn(false);
  // The record is read at the tap, not here, so a row that SetData has filled again acts for its
  // new friend.
  btClick->on_click.Add([this] { FriendActionDialog::GetInstance().Show(friendValue_); });
}

void UiFriendItem::SetData(const proto::FriendValue& value) {
  friendValue_ = value;
  jobIcon->SetSprite(ScriptObjectManager::GetInstance().GetRolePicture(value.rolejobindex(),
                                                                       value.roleskinindex()));
  txLevel->SetText(engine::Format("Lv.{0}", value.rolelevel()));
  txRoleName->SetText(engine::Inert(value.rolename()));
  ShowPresence(value.isonline(), *onlineIcon, *jobIcon, *btClick);
}

void FriendActionDialog::SetupDialog() {
  // The buttons are connected once, but friendValue_ is read at each click and so belongs to the
  // friend shown last. Since act is a plain function pointer, the lambdas below cannot capture
  // anything and get the friend as their argument.
  const auto wire = [this](engine::Button& button, void (*act)(const proto::FriendValue&)) {
    button.on_click.Add([this, act] {
      act(friendValue_);
      Hide();
    });
  };
  wire(*btCheckInfo, [](const proto::FriendValue& value) {
    SendForPlayer(LongNumber(value.roleid()), ECheckOtherPlayerInfo);
  });
  wire(*btTeamInvite, [](const proto::FriendValue& value) {
    TeamManager::GetInstance().InviteToTeam(value.roleid());
  });
  wire(*btRemove, [](const proto::FriendValue& value) {
    FriendManager::GetInstance().RemoveFriend(value.roleid());
  });
  wire(*btPrivate, [](const proto::FriendValue& value) {
    PrivateMessageManager::GetInstance().Open(value.rolename(), value.roleid());
  });
}

void FriendActionDialog::Show(const proto::FriendValue& value) {
  friendValue_ = value;
  txName->SetText(engine::Inert(value.rolename()));
  Show();
}

// --- The panel.

void FriendPanel::SetupPanel() {
  FriendManager::GetInstance().AddListener({this, &FriendPanel::RefreshFriendList});
  btOpenBlackList->on_click.Add([] { BlackListDialog::GetInstance().Show(); });
  // Going left stops at the first page: from page 1, max(0, 1) gives 1 again. Going right has no
  // limit here; RefreshFriendList disables that button on the last page.
  btLeft->on_click.Add([this] { AskFor(std::max(currentPage_ - 1, 1)); });
  btRight->on_click.Add([this] { AskFor(currentPage_ + 1); });
}

void FriendPanel::AskFor(int page) {
  // Must come before the assignment below, or a turn of the page would never be noticed.
  if (page != currentPage_) loading->TurnPage();
  currentPage_ = page;
  FriendManager::GetInstance().SetPage(page);
  AskForList(*loading, EGetFriendList, Number(page));
}

void FriendPanel::Show() {
  BasePanel::Show();
  AskFor(currentPage_);
}

void FriendPanel::RefreshFriendList(const proto::FriendListData& page) {
  // The number in the answer replaces the one asked for, so the arrows count from the page that is
  // really shown.
  currentPage_ = page.pageindex();
  txPageText->SetText(engine::Format("{0}/{1}", page.pageindex(), page.pagemax()));
  // On page 1 of 1 both arrows are disabled; on page 2 of 3 both work.
  btLeft->SetInteractable(page.pageindex() > 1);
  btRight->SetInteractable(page.pageindex() < page.pagemax());
  ShowRows<UiFriendItem>(uiFriendItemTemplate_, *listParent, page.friendvalues());
}

}  // namespace game
