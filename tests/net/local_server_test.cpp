/*
 * Runs the client against the local server and restarts the server in between. The client logs in,
 * waits for its heartbeat and creates a role; ExpectAnswers then lays prepared envelopes ready as
 * the answer to the next heartbeat and waits until the kProbe handler has heard them. File and
 * ports stay the same over the restart, which lets the client find the server again and the server
 * its kept state.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdint>
#include <cstdio>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "net/api_client.h"
#include "net/dispatcher.h"
#include "proto/message_ids.h"
#include "server/net/game_server.h"
#include "server/topics.h"
#include "stores/account.h"
#include "stores/roles.h"
#include "support/kept_port.h"
#include "support/test_client.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

// An id that the game does not know.
constexpr std::int32_t kProbe = 99001;

// The client and the local server, with nothing but sockets between them.
class LocalServerTest : public testing::Test {
 protected:
  LocalServerTest() {
    CommonDataDispatcher::GetInstance().SetHandler(
        kProbe, [this](const proto::CommonData& envelope) { heard.push_back(envelope.data()); });
  }
  ~LocalServerTest() override {
    // The server goes before its file, so that it can't write it again after the removal.
    server.reset();
    std::remove(file.c_str());
    std::remove((file + ".lock").c_str());
  }

  // With what the run before has kept.
  void StartServer() {
    GameServer::Options options;
    options.httpPort = httpPort;
    options.tcpPort = tcpPort;
    options.file = file;
    server = std::make_unique<GameServer>(server::AllTopics(), std::move(options));
    GameManager::config().http_port = httpPort;
    GameManager::config().tcp_port = tcpPort;
  }

  // Plays on until it is so.
  void Await(const std::function<bool()>& condition) {
    client.WaitFor([&] {
      // Steps the client itself, so that heartbeats and notices go on while it waits.
      client.Step();
      return condition();
    });
  }

  // The next heartbeat is answered by these.
  void ExpectAnswers(const std::vector<std::string>& answers) {
    std::vector<proto::CommonData> envelopes;
    for (const std::string& answer : answers) {
      proto::CommonData& envelope = envelopes.emplace_back();
      envelope.set_data_type(kProbe);
      envelope.set_data(answer);
    }
    // Emptied before the answers are laid ready, else early ones would be lost.
    heard.clear();
    server->AnswerNext(EHeartBeat, std::move(envelopes));
    Await([&] { return heard.size() >= answers.size(); });
    EXPECT_TRUE(heard == answers);
  }

  static std::string Notice() {
    RequestTextDialog& notice = RequestTextDialog::GetInstance();
    return notice.object().shown() ? notice.txMsg->text() : "";
  }

  const std::string file = testing::TempDir() + "local_server_test_" + std::to_string(getpid());
  const KeptPort httpPort;
  const KeptPort tcpPort;
  std::unique_ptr<GameServer> server;
  std::vector<std::string> heard;
  // Declared last, because StartServer, which it is given, uses the file, the ports and server
  // above.
  TestClient client{[this] { StartServer(); }};
};

TEST_F(LocalServerTest, KnowsTheClientAgainAfterARestart) {
  HttpApiClient& api = HttpApiClient::GetInstance();
  api.HttpLoginTapTap({"token", "key"});
  Await([&] { return client.game().heartBeat && Notice().empty(); });  // with its empty role list
  proto::RoleStateData wanted;
  wanted.set_name("Alba");
  wanted.set_jobid(1);
  api.PostHttp2Udp(
      &wanted, ERoleCreate, [](int, const auto&) { AccountManager::GetInstance().LoadRoleList(); },
      0);
  const auto& roles = RoleStateManager::GetInstance().roleProfiles();
  Await([&] { return !roles.empty(); });
  EXPECT_EQ(roles.at(0)->name, "Alba");

  ExpectAnswers({"one", "two"});

  server.reset();
  // Waits until the client has noticed the loss, so that what follows tests coming back and not
  // the old line.
  Await([&] { return Notice() == "无法连接服务器,请检查网络设置"; });
  StartServer();
  // The middle answer of 3 MiB has to arrive whole and in its place.
  ExpectAnswers({"joined", std::string(3 << 20, 'x'), "last"});
  EXPECT_EQ(Notice(), "");
  EXPECT_EQ(roles.size(), 1u);
}

}  // namespace
}  // namespace game
