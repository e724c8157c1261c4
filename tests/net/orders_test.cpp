#include "net/orders.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "net/connection.h"
#include "net/dispatcher.h"
#include "proto/frames.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "support/test_client.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

class OrdersTest : public testing::Test {
 protected:
  bool Order(std::int32_t id) {
    return OrderManager::GetInstance().Send(Number(1), id, [this] { ++done; });
  }
  void Answer() { client.Receive(ECheckGems, LongNumber(0)); }

  TestClient client;
  int done = 0;
};

TEST_F(OrdersTest, GoOutOnceUntilTheServerHasHandledThem) {
  Answer();  // that nobody has asked for
  Order(EShopBuyItem);
  Order(EShopBuyItem);
  Order(EPk);
  Answer();
  Order(EShopBuyItem);
  Order(EPk);
  EXPECT_EQ(done, 1);
  EXPECT_EQ(client.Sent(EShopBuyItem).size(), 2u);
  EXPECT_EQ(client.Sent(EPk).size(), 1u);
  EXPECT_EQ(client.Sent(ECheckGems).size(), 3u);
}

// What the server does with the old one's last words is known once it has told how the role is: of
// one that is in the world.
TEST_F(OrdersTest, AreAskedForAgainOverANewConnection) {
  client.game().syncStatus = true;
  Order(EShopBuyItem);
  Order(EPk);
  ASSERT_EQ(client.Sent(ECheckGems).size(), 2u);
  client.server.Disconnect();
  TcpSocketClient& connection = TcpSocketClient::GetInstance();
  connection.SocketQuit();
  connection.ConnectServer();
  client.WaitFor([&] { return client.server.Received(ECheckGems).size() == 4; });
  EXPECT_EQ(client.server.Received(EMapBattleGetChallengeValue).size(), 1u);
  Order(EShopBuyItem);
  EXPECT_EQ(client.Sent(EShopBuyItem).size(), 1u);
  Answer();
  EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "连接曾中断,请确认刚才的操作是否成功");
  Answer();
  EXPECT_EQ(done, 2);

  client.game().syncStatus = false;
  Order(EChangeSkin);
  ASSERT_EQ(client.Sent(ECheckGems).size(), 5u);
  connection.SocketQuit();
  connection.ConnectServer();
  client.WaitFor([&] { return client.server.Received(ECheckGems).size() == 6; });
  EXPECT_EQ(client.server.Received(EMapBattleGetChallengeValue).size(), 1u);
}

// What was won over the old connection is to be seen at once, not with the next order.
TEST_F(OrdersTest, LetTheServerTellHowTheRoleIsWhenNoneIsUnderWay) {
  client.game().syncStatus = true;
  TcpSocketClient::GetInstance().SocketQuit();
  TcpSocketClient::GetInstance().ConnectServer();
  client.WaitFor([&] { return !client.server.Received(EMapBattleGetChallengeValue).empty(); });
}

// They would be lost, and the player would believe that he has paid.
TEST_F(OrdersTest, DontGoOutWithoutAConnection) {
  TcpSocketClient::GetInstance().SocketQuit();
  EXPECT_FALSE(Order(EShopBuyItem));
  EXPECT_FALSE(OrderManager::GetInstance().IsDue(EShopBuyItem));
  client.WaitFor([] { return TcpSocketClient::GetInstance().IsConnected(); });
  EXPECT_TRUE(Order(EShopBuyItem));
  EXPECT_EQ(client.Sent(EShopBuyItem).size(), 1u);
}

// An order that stays without an answer for so long has met a dead connection, though what it costs
// may have arrived.
TEST_F(OrdersTest, TellADeadConnection) {
  client.game().heartBeat = true;
  Order(EShopBuyItem);
  client.Steps(5 * 50);
  bool isPaid = false;
  CommonDataDispatcher::GetInstance().SetHandler(EInventoryInfo,
                                                 [&](const auto&) { isPaid = true; });
  proto::CommonData price;
  price.set_data_type(EInventoryInfo);
  client.server.Send(BuildFrame(price.SerializeAsString()));
  client.WaitFor([&] { return isPaid; });
  client.Steps(9 * 50);
  EXPECT_EQ(client.server.connections(), 1);
  client.Steps(2 * 50);
  client.WaitFor([&] { return client.server.connections() == 2; });
}

}  // namespace
}  // namespace game
