/*
 * Measures how long the server keeps a caller waiting while it saves 1000 heroes with full
 * pockets, and whether heroes who do nothing make one player's message dearer. AskDuringSaves runs
 * a whole GameServer with a file and a socket. HearOne works on a bare World, without a network
 * and with a clock it moves itself. Both make their heroes with AddHero, which lets each one join
 * by message.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>
#include <asio.hpp>
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <limits>
#include <string>
#include <thread>

#include "core/data/item_template.h"
#include "engine/data/files.h"
#include "goal.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "server/hero/inventory.h"
#include "server/hero/roles.h"
#include "server/net/game_server.h"
#include "server/net/requests.h"
#include "server/topics.h"

namespace game {
namespace {

using std::chrono::steady_clock;

constexpr int kHeroes = 1000;
constexpr int kStart = 56;

// Drops what it is sent. The using line keeps any other overloads of Send visible, which the
// override would hide.
class Silence : public server::Client {
 public:
  using Client::Send;
  void Send(const proto::CommonData&) override {}
};

// Account, pass and role must agree with what AddHero enters: hero 3 speaks with pass 1 for role
// 10003.
proto::CommonData Say(std::int64_t hero, std::int32_t id,
                      const google::protobuf::MessageLite& body) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  envelope.set_accountid(hero);
  envelope.set_pass(1);
  envelope.set_roleid(10'000 + hero);
  body.SerializeToString(envelope.mutable_data());
  return envelope;
}

// From then on the server remembers all kinds of things of him.
server::Role& AddHero(server::World& world, std::int64_t id) {
  world.accounts[id] = {.id = id, .token = std::to_string(id), .pass = 1};
  server::Role& role =
      server::AddRole(world, 10'000 + id, *world.data->jobTemplates.at(1), std::to_string(id));
  role.accountId = id;
  Silence client;
  server::Receive(world, client, Say(id, ERoleJoinGame, Number(kStart)));
  return role;
}

// More than a long evening brings.
void FillPockets(server::World& world, server::Role& role) {
  for (const auto& item : world.data->itemTemplates) {
    // The list of templates may have gaps, which are null.
    if (item) server::GiveItem(world, role, *item, 1, false);
  }
  for (const auto& piece : world.data->equipmentTemplates) {
    if (piece) server::GiveItem(world, role, *piece, 1, false);
  }
}

// How long somebody who asks all the time waits at most until the server has saved again.
double WaitForSave(GameServer& server, const std::filesystem::path& file) {
  steady_clock::duration longest{};
  // With the old file gone, its return marks a save. The loop ends only then, so the server must
  // be one that saves.
  std::filesystem::remove(file);
  while (!std::filesystem::exists(file)) {
    const steady_clock::time_point asked = steady_clock::now();
    // The empty function leaves nothing to measure but the wait for the world.
    server.With([](server::World&) {});
    longest = std::max(longest, steady_clock::now() - asked);
    std::this_thread::sleep_for(std::chrono::microseconds(100));
  }
  return std::chrono::duration<double, std::milli>(longest).count();
}

void AskDuringSaves(benchmark::State& state) {
  const engine::Files files(GAME_ROOT);
  const std::filesystem::path file =
      std::filesystem::temp_directory_path() / ("save_bench_" + std::to_string(getpid()));
  double best = std::numeric_limits<double>::max();  // whatever else runs only adds time
  {
    GameServer server(server::AllTopics(),
                      {.file = file, .betweenSaves = std::chrono::milliseconds(0)});
    server.With([](server::World& world) {
      for (int i = 1; i <= kHeroes; ++i) FillPockets(world, AddHero(world, i));
    });
    asio::io_context context;
    asio::ip::tcp::socket player(context);  // without one, nothing is saved
    player.connect({asio::ip::address_v4::loopback(), server.tcp_port()});
    for (auto _ : state) {
      const double first = WaitForSave(server, file);  // which may have begun before
      // Only the second wait is sure to span a save from its start. Waits of 4 and 9 milliseconds
      // count as 9, and a later round of 11 leaves the best at 9.
      best = std::min(best, std::max(first, WaitForSave(server, file)));
    }
  }
  // Comes after the block has ended the server, which could otherwise write the file again.
  std::filesystem::remove(file);
  std::filesystem::remove(file.string() + ".lock");
  state.counters["longest_ms"] = best;
}
BENCHMARK(AskDuringSaves)->Name("server/save")->Iterations(5)->Unit(benchmark::kMillisecond);

// What one player says while so many heroes sleep.
void HearOne(benchmark::State& state) {
  const engine::Files files(GAME_ROOT);
  std::int64_t now = 1'700'000'000'000;
  server::World world(
      server::AllTopics(), LoadData(), [&now] { return now; }, 1);
  for (int i = 1; i <= state.range(0); ++i) AddHero(world, i);
  // A day in milliseconds, so the others joined long ago when the player comes.
  now += 86'400'000;
  // Account 65536 lies above the 10,000 sleepers, so it replaces none of them.
  const server::Role& player = AddHero(world, 0x10000);
  Silence client;
  world.clients = {&client};
  for (auto _ : state) {
    now += 10;
    server::PassTime(world);
    server::Receive(world, client, Say(player.accountId, EMapMobKill, player.data.mapdata()));
  }
}
BENCHMARK(HearOne)->Name("server/few_sleep")->Arg(10);
BENCHMARK(HearOne)->Name("server/many_sleep")->Arg(10'000);

// The work for each message is the same with a thousand times the sleepers, so any cost that grows
// with their number shows up in the ratio.
const Goal kSleepers = Goal::Ratio("sleepers", "server/many_sleep", "server/few_sleep", 1.5);
const Goal kSave = Goal::Counter("save", "server/save", "longest_ms", 20);

}  // namespace
}  // namespace game
