/*
 * Measures the client's frames in a fight and in a crowded village, and what repeated travel
 * leaves behind. World sets up the whole client against a local port and feeds it messages through
 * Receive, while the benchmarks advance it step by step. For the memory count, the global new and
 * delete are replaced throughout the program: each block stores its size in front, and bytes holds
 * the sum of those in use.
 */
#include <benchmark/benchmark.h>

#include <asio.hpp>
#include <atomic>
#include <cstddef>
#include <cstdlib>
#include <initializer_list>
#include <new>
#include <string>
#include <vector>

#include "app/client.h"
#include "combat/ai/unit_ai.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "core/game_manager.h"
#include "engine/jobs/parallel.h"
#include "engine/scene/scene.h"
#include "goal.h"
#include "party.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"

// Memory in use. Each piece carries its size in front of it.
namespace {
// Atomic because any thread may allocate, and signed so that differences can be negative.
std::atomic<std::ptrdiff_t> bytes = 0;
// As wide as the strictest ordinary alignment, so memory behind the head is aligned as well as
// what malloc returns. With 16, a request for 100 bytes takes 116 and counts as 100.
constexpr std::size_t kHead = alignof(std::max_align_t);
}  // namespace

// The default array form ends up here too, while forms for stricter alignment do not and stay
// uncounted.
void* operator new(std::size_t size) {
  void* const head = std::malloc(kHead + size);
  if (!head) throw std::bad_alloc();
  *static_cast<std::size_t*>(head) = size;
  bytes += static_cast<std::ptrdiff_t>(size);
  return static_cast<std::byte*>(head) + kHead;
}
void operator delete(void* memory) noexcept {
  if (!memory) return;
  // Steps back to where malloc began, so only memory from the operator above may come here.
  void* const head = static_cast<std::byte*>(memory) - kHead;
  bytes -= static_cast<std::ptrdiff_t>(*static_cast<std::size_t*>(head));
  std::free(head);
}
// The size passed in is not needed, as the head has it.
void operator delete(void* memory, std::size_t) noexcept {
  operator delete(memory);
}

namespace game {
namespace {

constexpr int kVillage = 57;
constexpr int kForest = 58;

// A party of four in the world. The server takes everything that the client sends, and says only
// what is put into its mouth here.
class World {
 public:
  World() {
    // One job thread and a fixed seed make runs alike.
    engine::SetJobThreads(1);
    client_.runtime.random = engine::Random(1);
    GameManager::config().host = "127.0.0.1";
    // The system has chosen the port, so it must be read back and entered before the client is set
    // up.
    GameManager::config().tcp_port = server_.local_endpoint().port();
    SetUpClient();
    Steps(50);
    JoinAsParty(Map(kVillage));
  }

  // With so many monsters of each kind. They have just come when this returns.
  void EnterMap(int index, std::initializer_list<int> mobs = {}) {
    constexpr CombatTag kMobs[] = {CombatTag::Mob};
    const CombatTargetManager& units = CombatTargetManager::GetInstance();
    Receive(EMapLoad, Map(index, mobs));
    Steps(60);
    while (mobs.size() > 0 && units.CountUnitsOfTags(kMobs) == 0) Steps(1);
  }

  // Nobody dies any more.
  static void FightOn() {
    std::vector<UnitRef> units;
    CombatTargetManager::GetInstance().GetAllUnits(units);
    for (const UnitRef& unit : units) unit->hpLocked = true;
  }

  // Nobody strikes: a blow leaves numbers and effects that wait for the next one.
  static void KeepPeace() {
    std::vector<UnitRef> units;
    CombatTargetManager::GetInstance().GetAllUnits(units);
    for (const UnitRef& unit : units) unit->combatModule->GetAiModule()->StopBattle();
  }

  void MeetPlayers(int count) {
    constexpr int kPet = 6;
    proto::OtherPlayerData players;
    for (int i = 0; i < count; ++i) {
      proto::OtherPlayerValue& player = *players.add_otherplayervalues();
      // Starts at 5 because the party has the ids 1 to 4. A later call uses the same ids again,
      // with new places.
      player.set_roleid(i + 5);
      player.set_rolename("Player " + std::to_string(i));
      player.set_rolejobid(i % 3 + 1);
      player.set_rolepetindex(kPet);
      player.set_positionx(engine::Chance().Between(-8, 8));
      player.set_positiony(engine::Chance().Between(-4, 5));
    }
    Receive(EMapOtherRole, players);
  }

  void Steps(int count) {
    for (int i = 0; i < count; ++i) client_.runtime.Step();
  }

  int CountObjects() const {
    int count = 0;
    for (const auto& top : client_.runtime.scene.tops()) count += Count(*top);
    return count;
  }

 private:
  static int Count(const engine::Object& object) {
    int count = 1;
    for (std::size_t i = 0; i < object.child_count(); ++i) count += Count(object.child(i));
    return count;
  }

  asio::io_context context_;
  // Port 0 asks the system for a free one. Nothing here accepts: the system itself completes
  // connections and holds them in its queue.
  asio::ip::tcp::acceptor server_{context_, {asio::ip::address_v4::loopback(), 0}};
  // Declared last, so the client is gone before the port closes.
  ClientServices client_{GAME_ROOT, {}};
};

void MapFrame(benchmark::State& state) {
  World world;
  world.EnterMap(kGrassland, {20, 20});
  // With the hit points locked, all 40 monsters stay, and later frames have as much to do as early
  // ones.
  world.FightOn();
  for (auto _ : state) world.Steps(1);
}
BENCHMARK(MapFrame)->Name("map_frame")->Unit(benchmark::kMillisecond);
const Goal kMapFrame = Goal::Milliseconds("map_frame", "map_frame", 2);

void VillageFrame(benchmark::State& state) {
  World world;
  world.EnterMap(kVillage);
  int frames = 0;
  for (auto _ : state) {
    if (frames++ % 250 == 0) world.MeetPlayers(30);  // who have gone on, as every 5 seconds
    world.Steps(1);
  }
}
BENCHMARK(VillageFrame)->Name("village_frame")->Unit(benchmark::kMillisecond);
const Goal kVillageFrame = Goal::Milliseconds("village_frame", "village_frame", 2);

void MapChanges(benchmark::State& state) {
  World world;
  const auto travel = [&] {
    world.EnterMap(kGrassland, {2, 1});
    world.KeepPeace();
    world.EnterMap(kVillage);
    world.MeetPlayers(5);
    world.EnterMap(kForest, {0, 0, 2, 1});
    world.KeepPeace();
  };
  for (auto _ : state) {
    // The first trip comes before the counts are taken, so what is loaded once and kept does not
    // pass for growth.
    travel();
    const int objects = world.CountObjects();
    const std::ptrdiff_t memory = bytes;
    // Runs from 3 to 99, which makes 33 more trips of three maps each.
    for (int changes = 3; changes < 102; changes += 3) travel();
    state.counters["objects"] = world.CountObjects() - objects;
    // In whole ones: a list may have grown by an entry.
    state.counters["kilobytes"] = static_cast<double>((bytes - memory) / 1024);
  }
}
BENCHMARK(MapChanges)->Name("map_changes")->Iterations(1)->Unit(benchmark::kMillisecond);
const Goal kObjects = Goal::Counter("map_changes_objects", "map_changes", "objects", 0);
// The division drops fractions, so growth below 1024 bytes still counts as 0.
const Goal kMemory = Goal::Counter("map_changes_memory", "map_changes", "kilobytes", 0);

}  // namespace
}  // namespace game
