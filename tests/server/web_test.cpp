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

TEST_F(WebTest, SignsPlayersInWhileOthersTakeTheirTime) {
  asio::io_context context;
  std::vector<asio::ip::tcp::socket> slow;
  for (int i = 0; i < 100; ++i) {
    slow.emplace_back(context).connect({asio::ip::address_v4::loopback(), server->http_port()});
    asio::write(slow.back(), asio::buffer("P", 1));
    std::this_thread::sleep_for(std::chrono::milliseconds(1));  // the server takes it
  }
  EXPECT_NE(Device(*server, "ann").login.accountId, 0);
}

}  // namespace
}  // namespace game
