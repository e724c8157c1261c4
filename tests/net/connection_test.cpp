/*
 * Tests the client's TCP connection against a test server: how it cuts the stream into frames,
 * when it comes back, what it tells the player and when it gives up a silent line. ConnectionTest
 * starts with a connection already taken, hears the kProbe envelopes through the dispatcher and
 * counts in connected the connections made after that. Hence server.connections() is 1 at the
 * start while connected is 0, and one replacement makes them 2 and 1.
 */
#include "net/connection.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <pthread.h>

#include <string>
#include <string_view>
#include <vector>

#include "engine/text/log.h"
#include "net/api_client.h"
#include "net/dispatcher.h"
#include "net/reliable_requests.h"
#include "proto/frames.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "support/test_client.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// An id that the game does not know.
constexpr std::int32_t kProbe = 99001;

std::string Frame(const std::string& data) {
  proto::CommonData envelope;
  envelope.set_data_type(kProbe);
  envelope.set_data(data);
  return BuildFrame(envelope.SerializeAsString());
}

class ConnectionTest : public testing::Test {
 protected:
  ConnectionTest() {
    CommonDataDispatcher::GetInstance().SetHandler(
        kProbe, [this](const proto::CommonData& envelope) { heard.push_back(envelope.data()); });
    connection.onConnected = [this] { ++connected; };
  }

  // Until a connection has been taken that was not there before.
  void SendUntilConnected() {
    const int before = client.server.connections();
    client.WaitFor([&] {
      // Sent again at each turn, because a frame sent on a line that has just broken may get lost
      // without opening a new one.
      HttpApiClient::GetInstance().SendServerCommand(kProbe);
      return client.server.connections() > before;
    });
  }

  static std::string Notice() {
    RequestTextDialog& notice = RequestTextDialog::GetInstance();
    return notice.object().shown() ? std::string(notice.txMsg->text()) : "";
  }

  TestClient client;
  TcpSocketClient& connection = TcpSocketClient::GetInstance();
  std::vector<std::string> heard;
  int connected = 0;
};

TEST_F(ConnectionTest, HearsEveryFrameHoweverTheNetworkCutsTheStream) {
  const std::string large(3 << 20, 'x');
  const std::string stream = Frame("one") + Frame("two") + Frame(large) + Frame("three");
  // The first 100 bytes hold two whole frames and the start of the large one; cut by 7 they make
  // 14 full pieces and one of 2.
  const std::string_view start = std::string_view(stream).substr(0, 100);
  for (const std::size_t piece : {std::size_t{1}, std::size_t{7}, start.size()}) {
    heard.clear();
    for (std::size_t at = 0; at < start.size(); at += piece) {
      client.server.Send(start.substr(at, piece));
    }
    client.server.Send(std::string_view(stream).substr(start.size()));
    client.WaitFor([&] { return heard.size() >= 4; });
    // Compared as a bool, since EXPECT_EQ would print 3 MiB of x on failure.
    EXPECT_TRUE(heard == std::vector<std::string>({"one", "two", large, "three"})) << piece;
  }
}

TEST_F(ConnectionTest, PassesOverAFrameThatHoldsNoEnvelope) {
  // The middle bytes don't parse as an envelope, but their length is right, so the next frame is
  // still found and the line stays.
  client.server.Send(Frame("before") + BuildFrame("\xff\xff\xff") + Frame("after"));
  client.WaitFor([&] { return heard.size() >= 2; });
  EXPECT_THAT(heard, ElementsAre("before", "after"));
  EXPECT_EQ(client.server.connections(), 1);
}

TEST_F(ConnectionTest, EndsWithALengthThatNoFrameHas) {
  // Those with zero bytes are built by count or from a list, since a plain literal would end at
  // its first zero.
  const std::string lengths[] = {
      std::string(4, '\0'), "\xff\xff\xff\xff", {'\1', '\0', '\x40', '\0'}};
  for (const std::string& length : lengths) {
    heard.clear();
    client.server.Send(Frame("before") + length + Frame("lost"));
    // A new connection proves that the old one was given up: the good frame after the bad length
    // must never be heard.
    SendUntilConnected();
    EXPECT_THAT(heard, ElementsAre("before"));
  }
}

TEST_F(ConnectionTest, ComesBackWithTheNextFrame) {
  client.server.Disconnect();
  // Nothing is sent here, so the client stays cut off; sending is what brings it back.
  client.Steps(500);
  EXPECT_EQ(client.server.connections(), 1);
  SendUntilConnected();
  client.WaitFor([&] { return connected == 1; });
  EXPECT_EQ(Notice(), "");
  HttpApiClient::GetInstance().SendServerCommand(kProbe + 1);
  EXPECT_EQ(client.Sent(kProbe + 1).size(), 1u);
}

TEST_F(ConnectionTest, TellsThePlayerForAWhileThatTheServerIsAway) {
  client.server.Stop();
  client.WaitFor([&] {
    if (Notice() == "无法连接服务器,请检查网络设置") return true;
    HttpApiClient::GetInstance().SendServerCommand(kProbe);
    return false;
  });
  client.Steps(102);
  EXPECT_EQ(Notice(), "");

  client.server.Start();
  SendUntilConnected();
}

TEST_F(ConnectionTest, ReportsAMissingNetworkOnlyAfterTheCall) {
  int missing = 0;
  connection.onNoNetwork = [&] { ++missing; };
  connection.SocketQuit();
  client.device.reachability = engine::Device::Reachability::kNone;
  connection.ConnectServer();
  // ConnectServer doesn't call back from inside; the report comes with the next step.
  EXPECT_EQ(missing, 0);
  client.Step();
  EXPECT_EQ(missing, 1);

  // What the game sends meanwhile asks the player nothing more.
  HttpApiClient::GetInstance().SendServerCommand(kProbe);
  client.Step();
  EXPECT_EQ(missing, 1);
  connection.ConnectServer();
  client.Step();
  EXPECT_EQ(missing, 2);

  client.device.reachability = engine::Device::Reachability::kMobileData;
  HttpApiClient::GetInstance().SendServerCommand(kProbe);
  client.WaitFor([&] { return connected == 1; });
}

// No thread gets a stack that large.
TEST_F(ConnectionTest, WaitsForASystemThatHasNoThreadLeft) {
  pthread_attr_t usual;
  pthread_getattr_default_np(&usual);
  pthread_attr_t huge = usual;
  // A stack of 1 PiB makes starting a thread fail, so both sends below must get along without one.
  pthread_attr_setstacksize(&huge, std::size_t{1} << 50);
  pthread_setattr_default_np(&huge);
  engine::SetLogSink([](std::string_view) {});  // it is told
  connection.SocketQuit();
  HttpApiClient::GetInstance().SendServerCommand(kProbe);
  HttpApiClient::GetInstance().SendServerCommand(kProbe);
  client.Steps(2);
  // Set back first, since the next connection needs a thread, and so may later tests in this
  // process.
  pthread_setattr_default_np(&usual);
  EXPECT_EQ(client.server.connections(), 1);
  SendUntilConnected();
}

// Whoever has waited in vain asks for another one; a second wish in a row is too early.
TEST_F(ConnectionTest, IsReplacedWhenItIsSilent) {
  // Gives the first connection some age, else Renew would be too early, as the second one is.
  client.Steps(600);
  connection.Renew();
  client.WaitFor([&] { return connected == 1; });
  connection.Renew();
  EXPECT_THAT(client.Sent(kProbe), IsEmpty());
  EXPECT_EQ(client.server.connections(), 2);
}

// Only heartbeats go out, and nobody answers these.
TEST_F(ConnectionTest, IsAskedForASignOfLifeAndReplacedWhenNoneComes) {
  client.game().heartBeat = true;
  for (const std::size_t asked : {1, 2}) {
    client.Steps(31 * 50);
    EXPECT_EQ(client.Sent(ECheckGems).size(), asked);
    proto::CommonData answer;
    answer.set_data_type(ECheckGems);
    // Frames are heard in order, so once "alive" is there the answer before it has been dealt
    // with.
    client.server.Send(BuildFrame(answer.SerializeAsString()) + Frame("alive"));
    client.WaitFor([&] { return heard.size() == asked; });
  }
  EXPECT_EQ(client.server.connections(), 1);
  client.Steps(41 * 50);
  client.WaitFor([this] { return connected == 1; });
}

// Long before the request would be given up.
TEST_F(ConnectionTest, IsReplacedWhenAnAnswerIsLateAndNoSignOfLifeComes) {
  client.game().heartBeat = true;
  ReliableRequestManager::GetInstance().SendReliableEmpty(ERoleMail, ERoleMail, 5);
  client.Steps(17 * 50);
  client.WaitFor([this] { return connected == 1; });
}

// A fight that began after the way home was asked for must not be left by it.
TEST_F(ConnectionTest, IsToldInTheirOrderWhatRequestsAreStillOpen) {
  // 3 is asked for twice and the later time counts: the order is 1, 2, 3, not 3, 1, 2.
  for (const int request : {3, 1, 2, 3}) {
    ReliableRequestManager::GetInstance().SendReliable(Number(request), kProbe, request, 5);
  }
  connection.SocketQuit();
  connection.ConnectServer();
  client.WaitFor([this] { return connected == 1; });
  std::vector<int> told;
  for (const auto& request : client.Sent<proto::Int32Data>(kProbe)) told.push_back(request.value());
  ASSERT_GE(told.size(), 3u);
  // The first sends may be in the list too, so only the last three count.
  EXPECT_THAT(std::vector(told.end() - 3, told.end()), ElementsAre(1, 2, 3));
}

TEST_F(ConnectionTest, IgnoresWhatAnEarlierAttemptReports) {
  for (int i = 0; i < 20; ++i) {
    connection.SocketQuit();
    connection.ConnectServer();
  }
  client.WaitFor([&] { return connected > 0; });
  EXPECT_THAT(client.Sent(kProbe), IsEmpty());
  EXPECT_EQ(connected, 1);
  // One from the start and one from the last try; the 19 given up before must neither report nor
  // count.
  EXPECT_EQ(client.server.connections(), 2);
}

}  // namespace
}  // namespace game
