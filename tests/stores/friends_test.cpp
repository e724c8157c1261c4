/*
 * Checks how the friend store keeps the pages it receives and which page it asks for again after a
 * friend is removed. Messages go in through the test client, and the results are read from the
 * store's pages, its listener and the requests sent.
 */
#include "stores/friends.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <vector>

#include "proto/default_data.pb.h"
#include "proto/message_ids.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::Key;
using testing::UnorderedElementsAre;

TEST(Friends, KeepThePagesOfTheNewestVersion) {
  TestClient client;
  FriendManager& friends = FriendManager::GetInstance();
  std::vector<int> shown;
  friends.AddListener(
      [&](const proto::FriendListData& page) { shown.push_back(page.pageindex()); });
  const auto receive = [&](int version, int page) {
    proto::FriendListData list;
    list.set_version(version);
    list.set_pageindex(page);
    client.Receive(EGetFriendList, list);
  };
  // Version -1 is dropped and 0 is taken. Version 4 throws out page 2 of version 0, its second
  // page joins the first, and the late page of version 3 changes nothing.
  receive(-1, 1);
  receive(0, 2);
  receive(4, 3);
  receive(4, 4);
  receive(3, 5);
  EXPECT_THAT(shown, ElementsAre(2, 3, 4));
  EXPECT_THAT(friends.pages(), UnorderedElementsAre(Key(3), Key(4)));
}

TEST(Friends, AreAskedForAgainWhenTheListHasChanged) {
  TestClient client;
  FriendManager& friends = FriendManager::GetInstance();
  client.Receive(ERemoveFriend);
  proto::FriendListData page;
  page.set_pageindex(3);
  client.Receive(EGetFriendList, page);
  friends.RemoveFriend(10002);
  client.Receive(ERemoveFriend);
  friends.SetPage(4);  // which is still on its way
  client.Receive(ERemoveFriend);

  // The requests name 0 before a page is known, 3 once page 3 has come, and 4 after SetPage(4),
  // although page 4 never arrived.
  std::vector<int> pages;
  for (const auto& request : client.Sent<proto::Int32Data>(EGetFriendList)) {
    pages.push_back(request.value());
  }
  EXPECT_THAT(pages, ElementsAre(0, 3, 4));
  const auto removed = client.Sent<proto::Int64Data>(ERemoveFriend);
  ASSERT_EQ(removed.size(), 1u);
  EXPECT_EQ(removed[0].value(), 10002);
}

}  // namespace
}  // namespace game
