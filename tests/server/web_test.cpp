/*
 * Checks what the game server answers on its web port when something other than the game's client
 * speaks there. Two tests write to plain sockets by hand, so they decide on each header and on how
 * much of a request arrives. The receipt test instead sends its orders through a player who has
 * joined a server of its own.
 */
#include <asio.hpp>
#include <chrono>
#include <string>
#include <thread>
#include <vector>

#include "server_test.h"

namespace game {
namespace {

// The web port, on which others than the game may speak, too.
class WebTest : public ServerTest {};

TEST_F(WebTest, LetsNoPageOfABrowserSignIn) {
  const struct {
    std::string request;
    int status;
  } cases[] = {
      {"POST /Login HTTP/1.1\r\n", 200},
      {"POST /Login HTTP/1.1\r\norigin: http://page.test\r\n", 403},
      {"GET /Login HTTP/1.1\r\n", 404},  // a browser may leave the origin out
  };
  for (const auto& [request, status] : cases) {
    asio::ip::tcp::iostream line("127.0.0.1", std::to_string(server->http_port()));
    // Each request above stops after a whole header line, so this adds the last header and the
    // blank line that closes the head.
    line << request << "Content-Length: 0\r\n\r\n" << std::flush;
    std::string protocol;
    int answered = 0;
    line >> protocol >> answered;
    EXPECT_EQ(answered, status) << request;
  }
}

TEST_F(WebTest, SignsPlayersInWhileOthersTakeTheirTime) {
  asio::io_context context;
  std::vector<asio::ip::tcp::socket> slow;
  // The sockets stay in slow with one byte of a request each, so a hundred unfinished requests are
  // held while Ann signs in.
  for (int i = 0; i < 100; ++i) {
    slow.emplace_back(context).connect({asio::ip::address_v4::loopback(), server->http_port()});
    asio::write(slow.back(), asio::buffer("P", 1));
    std::this_thread::sleep_for(std::chrono::milliseconds(1));  // the server takes it
  }
  EXPECT_NE(Device(*server, "ann").login.accountId, 0);
}

TEST_F(WebTest, GivesNothingForAReceiptThatNobodyHasChecked) {
  server.reset();
  server = std::make_unique<GameServer>(server::AllTopics());  // as players start it
  const auto ann = Join("Ann");
  const std::int64_t account = ann->login.accountId;
  const ApplePayData apple{account, ann->roleId, "gems_2000000000 1"};
  const GooglePayment google{"gems_2000000000", "token", "1", account, ann->roleId};
  EXPECT_EQ(ann->PostRecord<ResponseData>("/ApiGemCheckOder", apple).first, 403);
  EXPECT_EQ(ann->PostRecord<ResponseData>("/ApiGemCheckOderGoogle", google).first, 403);
  ann->Ask(ECheckGems);
  EXPECT_EQ(ann->Last<proto::Int64Data>(ECheckGems).value(), 100);
}

}  // namespace
}  // namespace game
