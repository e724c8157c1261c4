#pragma once

#include <cstdint>
#include <unordered_map>
#include <utility>

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "proto/game_data.pb.h"

namespace game {

// The role's friends, page by page. The server numbers the versions of the list; pages of an older
// one than we hold are passed over.
class FriendManager : public LazySingleton<FriendManager> {
 public:
  // With every page that is taken in.
  void AddListener(engine::Action<const proto::FriendListData&> listener) {
    onFriendListChanged_.Add(std::move(listener));
  }

  void AddFriend(std::int64_t roleId);
  void RemoveFriend(std::int64_t roleId);

  // Those of the newest version, by their number.
  const std::unordered_map<int, proto::FriendListData>& pages() const { return pages_; }

  void OnFriendListData(const proto::FriendListData& page);
  // The page that the player turns to.
  void SetPage(int page) { currentPage_ = page; }
  // The list has changed: asks once for the page that he looks at.
  void RequestFriendList();

 private:
  std::int64_t listVersion_ = 0;
  std::unordered_map<int, proto::FriendListData> pages_;
  engine::Event<const proto::FriendListData&> onFriendListChanged_;
  int currentPage_ = 0;
};

}  // namespace game
