/*
 * Checks that reports are sent again over a new connection, with their old versions and in their
 * old order, until answers from the server have settled them.
 */
#include "net/reports.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <utility>
#include <vector>

#include "net/connection.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::Pair;

TEST(Reports, AreToldAgainUntilTheServerHasProvedToHaveHeardThem) {
  TestClient client;
  const auto told = [&] {
    std::vector<std::pair<int, std::int64_t>> reports;  // with their versions
    for (const proto::CommonData& report : client.server.Received(EPkResult)) {
      reports.emplace_back(Parse<proto::Int32Data>(report.data())->value(), report.version());
    }
    return reports;
  };
  for (const int value : {7, 8, 9}) ReportManager::GetInstance().Tell(Number(value), EPkResult);
  ASSERT_EQ(client.Sent(EPkResult).size(), 3u);
  // One answer settles the oldest report, so of versions 1, 2 and 3 only 2 and 3 are repeated:
  // three and two make five.
  client.Receive(ECheckGems, LongNumber(0));
  TcpSocketClient& connection = TcpSocketClient::GetInstance();
  connection.SocketQuit();
  connection.ConnectServer();
  client.WaitFor([&] { return told().size() == 5; });
  EXPECT_THAT(told(), ElementsAre(Pair(7, 1), Pair(8, 2), Pair(9, 3), Pair(8, 2), Pair(9, 3)));

  // Two more answers settle 8 and 9, so the third connection brings no repeat and the count stays
  // at five.
  for (int i = 0; i < 2; ++i) client.Receive(ECheckGems, LongNumber(0));
  connection.SocketQuit();
  connection.ConnectServer();
  client.WaitFor([&] { return client.server.connections() == 3; });
  EXPECT_EQ(client.Sent(EPkResult).size(), 5u);
}

}  // namespace
}  // namespace game
