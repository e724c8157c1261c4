#include "stores/friends.h"

#include "net/api_client.h"
#include "net/reliable_requests.h"
#include "proto/default_data.pb.h"
#include "proto/message_ids.h"

namespace game {

namespace {

constexpr int kResendTimes = 10;

proto::Int32Data PageRequest(int page) {
  proto::Int32Data request;
  request.set_value(page);
  return request;
}

void SendRole(std::int64_t roleId, std::int32_t messageId) {
  proto::Int64Data role;
  role.set_value(roleId);
  HttpApiClient::GetInstance().SendServerMessage(role, messageId);
}

}  // namespace

void FriendManager::RequestPage(int page) {
  currentPage_ = page;
  ReliableRequestManager::GetInstance().SendReliable(PageRequest(page), EGetFriendList,
                                                     EGetFriendList, kResendTimes);
}

void FriendManager::AddFriend(std::int64_t roleId) {
  SendRole(roleId, EAddFriend);
}

void FriendManager::RemoveFriend(std::int64_t roleId) {
  SendRole(roleId, ERemoveFriend);
}

void FriendManager::OnFriendListData(const proto::FriendListData& page) {
  if (page.version() < listVersion_) return;
  if (page.version() > listVersion_) {
    listVersion_ = page.version();
    pages_.clear();
  }
  pages_[page.pageindex()] = page;
  onFriendListChanged_.Fire(page);
}

void FriendManager::RequestFriendList() {
  HttpApiClient::GetInstance().SendServerMessage(PageRequest(currentPage_), EGetFriendList);
}

}  // namespace game
