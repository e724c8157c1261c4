/*
 * Checks that a poll carries the first value of the status held, or 0 while there is none or it is
 * empty. Listeners hear of each status that arrives.
 */
#include "stores/forge_status.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <string>
#include <vector>

#include "proto/message_ids.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST(ForgeStatus, IsAskedForByWhatIsHeld) {
  TestClient client;
  ForgeStatusManager& forging = ForgeStatusManager::GetInstance();
  std::string calls;
  forging.AddListener([&](const proto::IntArrayData&) { calls += 'a'; });
  forging.Poll();
  proto::IntArrayData status;
  client.Receive(EServerEventList, status);
  forging.Poll();
  status.add_int64values(31);
  client.Receive(EServerEventList, status);
  forging.Poll();
  // A new listener is called at once, even before a status has come: a is called on joining and
  // for two messages, b only on joining.
  forging.AddListener([&](const proto::IntArrayData&) { calls += 'b'; });

  std::vector<std::int64_t> asked;
  for (const auto& poll : client.Sent<proto::Int64Data>(EServerEventList)) {
    asked.push_back(poll.value());
  }
  EXPECT_THAT(asked, ElementsAre(0, 0, 31));
  EXPECT_EQ(calls, "aaab");
}

}  // namespace
}  // namespace game
