/*
 * Keeps the pages of one list version and sends the requests about friends. Adding or removing
 * changes nothing here; pages_ moves only when the server sends a page.
 */
#include "stores/friends.h"

#include "net/api_client.h"
#include "proto/default_data.pb.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"

namespace game {

void FriendManager::AddFriend(std::int64_t roleId) {
  SendForPlayer(LongNumber(roleId), EAddFriend);
}

void FriendManager::RemoveFriend(std::int64_t roleId) {
  SendForPlayer(LongNumber(roleId), ERemoveFriend);
}

void FriendManager::OnFriendListData(const proto::FriendListData& page) {
  if (page.version() < listVersion_) return;
  if (page.version() > listVersion_) {
    listVersion_ = page.version();
    pages_.clear();
  }
  // The next RequestFriendList asks for this page, unless SetPage comes in between.
  currentPage_ = page.pageindex();
  pages_[currentPage_] = page;
  onFriendListChanged_.Fire(page);
}

void FriendManager::RequestFriendList() {
  HttpApiClient::GetInstance().SendServerMessage(Number(currentPage_), EGetFriendList);
}

}  // namespace game
