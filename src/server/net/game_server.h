#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/data/files.h"
#include "server/base/world.h"
#include "server/net/lines.h"
#include "server/net/web_api.h"

namespace httplib {
class Server;
}

namespace game {

// The game's server for one machine: enough of it that every screen has something true to show. It
// trusts its players; nobody else can reach it.
//
//   GameServer server(server::AllTopics());
//   server.With([](server::World& world) { world.roles.at(10001).state().set_level(9); });
//   server.Push(10001, EServerNoticeMsg, notice);
class GameServer {
 public:
  struct Options {
    std::uint16_t httpPort = 0;  // 0: any free one
    std::uint16_t tcpPort = 0;
    std::string file;  // keeps accounts and roles; without a name nothing is kept
    std::chrono::milliseconds betweenSaves{10'000};
    server::World::Clock clock;          // Unix milliseconds; the device's when unset
    std::uint64_t seed = 0;              // of everything that chance decides
    std::unique_ptr<DataTemplate> data;  // what LoadData gives when unset
    bool areReceiptsGood = false;        // gives whatever a receipt says was paid for
  };

  // The data files must be known by then (engine::Files). Answers once it is made. Throws when its
  // file or a port is taken.
  explicit GameServer(const std::vector<server::Topic>& topics, Options options);
  explicit GameServer(const std::vector<server::Topic>& topics) : GameServer(topics, Options()) {}
  ~GameServer();

  std::uint16_t http_port() const { return httpPort_; }
  std::uint16_t tcp_port() const { return lines_.port(); }

  // Calls look(world) while nothing else happens, and returns a copy of what it returns.
  template <class F>
  auto With(F&& look) {
    const std::lock_guard lock(mutex_);
    return look(world_);
  }

  // To the role's client, if it is there.
  void Push(std::int64_t roleId, std::int32_t id, const google::protobuf::MessageLite& message);

  // The next request with this id is carried out, but its client gets these answers in place of
  // the usual ones; without any it hears nothing.
  void AnswerNext(std::int32_t id, std::vector<proto::CommonData> answers = {});
  // The next request to this path is not carried out.
  void AnswerNext(const std::string& path, server::WebAnswer answer);

  void Disconnect();

  // Seconds for which nobody has been connected.
  int GetIdleSeconds();

 private:
  void Serve();
  void Take(server::Line& line, std::string_view payload);
  void StartWeb(std::uint16_t port);
  void Save();
  void TellWhetherSaved();

  std::mutex mutex_;  // for everything below but the threads
  const std::string file_;
  const std::unique_ptr<engine::FileLock> fileLock_;  // another server would write over our heroes
  const std::chrono::milliseconds betweenSaves_;
  server::Lines lines_;
  server::World world_;
  std::map<std::int32_t, std::vector<proto::CommonData>> nextAnswers_;
  std::map<std::string, server::WebAnswer> nextWebAnswers_;
  std::chrono::steady_clock::time_point lastClientAt_ = std::chrono::steady_clock::now();

  std::unique_ptr<httplib::Server> web_;
  std::uint16_t httpPort_ = 0;
  std::thread webThread_;
  std::atomic<bool> isEnding_ = false;
  std::thread thread_;
  std::atomic<bool> isSaved_ = true;  // as far as the last try tells
  bool isKept_ = false;       // what could not be read: in a copy of the file, made once in a run
  std::future<void> saving_;  // goes first, once the file is whole
};

}  // namespace game
