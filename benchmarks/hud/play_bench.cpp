#include <SDL.h>
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "app/client.h"
#include "combat/fighters/actor_spawner.h"
#include "core/data/data_store.h"
#include "core/data/monster_template.h"
#include "core/game_manager.h"
#include "engine/data/files.h"
#include "engine/draw/canvas.h"
#include "engine/scene/scene.h"
#include "engine/ui/input.h"
#include "goal.h"
#include "net/api_client.h"
#include "recorder.h"
#include "screens/hud/in_game_panel.h"
#include "screens/login/role_list.h"
#include "server/hero/roles.h"
#include "server/net/game_server.h"
#include "server/topics.h"

namespace game {
namespace {

constexpr int kFramesPerSecond = 60;

// With a role for the player below.
std::unique_ptr<GameServer> StartServer(server::World::Clock clock) {
  auto server = std::make_unique<GameServer>(server::AllTopics(),
                                             GameServer::Options{.clock = std::move(clock)});
  server->With([](server::World& world) {
    world.accounts[1] = {.id = 1, .token = "player", .pass = 1};
    server::AddRole(world, 10001, *world.data->jobTemplates.at(1), "Alba").accountId = 1;
  });
  return server;
}

// Where it answers, for a game in another process.
constexpr char kTcpPort[] = "GAME_TCP_PORT";
constexpr char kHttpPort[] = "GAME_HTTP_PORT";

// A player whose role has just entered the world, on a server of another process or on his own.
class Player {
 public:
  Player() {
    GameManager::config().host = "127.0.0.1";
    if (const char* port = std::getenv(kTcpPort)) {
      GameManager::config().tcp_port = std::atoi(port);
      GameManager::config().http_port = std::atoi(std::getenv(kHttpPort));
    } else {
      server_ = StartServer([this] { return now_.load(); });
      GameManager::config().tcp_port = server_->tcp_port();
      GameManager::config().http_port = server_->http_port();
    }
    SetUpClient();
    HttpApiClient::GetInstance().HttpLoginTapTap({"player", ""});
    const RoleListPanel* roles = nullptr;  // until it is shown
    while (!roles || !roles->btJoinGame->usable()) {
      Frame();
      roles = client_.runtime.scene.FindFirst<RoleListPanel>();
    }
    engine::Click(*roles->btJoinGame);
    // The first picture of the world takes some 0.1 s, while the player waits for it anyway.
    while (!client_.runtime.scene.FindFirst<InGamePanel>()) Frame();
    // The opening picture fades away in front of it.
    for (int i = 0; i < kFramesPerSecond; ++i) Frame();
  }

  // From now on nothing is drawn, and an hour passes in seconds.
  void Hurry() { canvas_.reset(); }

  // From now on the game stands in a window that nobody sees.
  void Minimise() {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    canvas_.reset();
    canvas_ = engine::Canvas::Window("hidden", 540, 960);
    constexpr int kFirst = 1;
    SDL_HideWindow(SDL_GetWindowFromID(kFirst));
  }

  const engine::Scene& scene() const { return client_.runtime.scene; }

  // How long it took, in milliseconds.
  double Frame() {
    const double begin = Milliseconds();
    now_ += 1000 / kFramesPerSecond;
    client_.runtime.Frame(1.0 / kFramesPerSecond, now_);
    return Milliseconds() - begin;
  }

  // How long the drawing calls of one more frame take alone.
  double DrawBarely() {
    const Recorder::Calls calls = Recorder::Record([this] { Frame(); });
    const double begin = Milliseconds();
    for (const auto& call : calls) call();
    return Milliseconds() - begin;
  }

 private:
  std::unique_ptr<engine::Canvas> canvas_ = engine::Canvas::InMemory(1080, 1920);
  ClientServices client_{GAME_ROOT, {}};
  std::atomic<std::int64_t> now_ = 1'700'000'000'000;
  std::unique_ptr<GameServer> server_;
};

// What a frame takes on average over what drawing its picture takes: on a slow machine both take
// longer.
class Average {
 public:
  void Add(double frame) {
    all_ += frame;
    ++frames_;
  }
  // One picture of each second stands for all of them.
  void Compare(Player& player) {
    if (frames_ % kFramesPerSecond != 0) return;
    bare_ += player.DrawBarely();
    ++pictures_;
  }
  double Ratio() const { return all_ / frames_ / (bare_ / pictures_); }

 private:
  double all_ = 0;
  double bare_ = 0;
  int frames_ = 0;
  int pictures_ = 0;
};

// A minute in which waves come and go and the level rises. The label tells when it was slowest.
void Play(benchmark::State& state) {
  constexpr int kFrames = 60 * kFramesPerSecond;
  double slowest = 0;
  Average average;
  for (auto _ : state) {
    Player player;
    for (int frame = 0; frame < kFrames; ++frame) {
      const double time = player.Frame();
      average.Add(time);
      average.Compare(player);
      if (time <= slowest) continue;
      slowest = time;
      state.SetLabel("frame " + std::to_string(frame));
    }
  }
  state.counters["slowest"] = slowest;
  state.counters["average"] = average.Ratio();
}
BENCHMARK(Play)->Name("play")->Iterations(1)->Unit(benchmark::kMillisecond);
// The settings offer 144 pictures a second.
const Goal kSlowestFrame = Goal::Counter("slowest_frame", "play", "slowest", 6.9);
const Goal kFrame = Goal::Counter("frame", "play", "average", 1.5);

// Far more monsters than any map has.
void Crowd(benchmark::State& state) {
  constexpr int kMonsters = 1000;
  constexpr int kFrames = 5 * kFramesPerSecond;
  Average average;
  for (auto _ : state) {
    Player player;
    for (int i = 0; i < kMonsters; ++i) {
      const engine::Vec3 place = {engine::Chance().Between(-8, 8), engine::Chance().Between(-4, 5),
                                  0};
      CombatSpawner::GetInstance().SpawnMonster(
          *ScriptObjectManager::GetInstance().GetMonsterTemplate(i % 4 + 1), place);
    }
    for (int frame = 0; frame < kFramesPerSecond; ++frame) player.Frame();
    for (int frame = 0; frame < kFrames; ++frame) {
      average.Add(player.Frame());
      average.Compare(player);
    }
  }
  state.counters["average"] = average.Ratio();
}
BENCHMARK(Crowd)->Name("crowd")->Iterations(1)->Unit(benchmark::kMillisecond);
const Goal kCrowd = Goal::Counter("crowd", "crowd", "average", 2.5);

// A second of the minimised game.
void Hidden(benchmark::State& state) {
  constexpr int kSeconds = 10;
  double all = 0;
  for (auto _ : state) {
    Player player;
    player.Minimise();
    for (int frame = 0; frame < kSeconds * kFramesPerSecond; ++frame) all += player.Frame();
  }
  state.counters["second"] = all / kSeconds;
}
BENCHMARK(Hidden)->Name("hidden")->Iterations(1)->Unit(benchmark::kMillisecond);
const Goal kHidden = Goal::Counter("hidden", "hidden", "second", 30);

// The map of the world is dragged from end to end and back.
void WorldMap(benchmark::State& state) {
  constexpr engine::Vec2 kEnds[] = {{100, 1700}, {980, 900}};
  constexpr int kDrags = 6;
  constexpr int kFrames = 60;
  Player player;
  GameManager::GetInstance().OpenMap();
  for (int frame = 0; frame < kFramesPerSecond; ++frame) player.Frame();
  engine::Input& finger = engine::Input::Get();
  double slowest = 0;
  for (auto _ : state) {
    for (int drag = 0; drag < 2 * kDrags; ++drag) {
      const engine::Vec2 from = kEnds[drag / kDrags];
      const engine::Vec2 way = kEnds[1 - drag / kDrags] - from;
      finger.PressAt(from);
      for (int frame = 1; frame <= kFrames; ++frame) {
        finger.MoveTo(from + way * (static_cast<float>(frame) / kFrames));
        slowest = std::max(slowest, player.Frame());
      }
      finger.Release();
      slowest = std::max(slowest, player.Frame());
    }
  }
  state.counters["slowest"] = slowest;
}
BENCHMARK(WorldMap)->Name("world_map")->Iterations(1)->Unit(benchmark::kMillisecond);
const Goal kWorldMap = Goal::Counter("world_map", "world_map", "slowest", 6.9);

// Without what flies up or fights for a moment: of these, as many are kept as were once needed
// together.
int CountObjects(const engine::Object& object) {
  constexpr std::string_view kFleeting[] = {"DamageNumber", "ObtainDialogItem", "mob"};
  const std::string& name = object.name();
  if (std::ranges::count(kFleeting, name) > 0 || name.starts_with("effect_")) return 0;
  int count = 1;
  for (std::size_t i = 0; i < object.child_count(); ++i) count += CountObjects(object.child(i));
  return count;
}

int CountObjects(const engine::Scene& scene) {
  int count = 0;
  for (const auto& top : scene.tops()) count += CountObjects(*top);
  return count;
}

// Whatever is open: presses the first way out that is shown.
bool Close(const engine::Object& object) {
  if (!object.shown()) return false;
  auto* button = object.name() == "close" ? object.Find<engine::Button>() : nullptr;
  if (button) engine::Click(*button);
  for (std::size_t i = 0; !button && i < object.child_count(); ++i) {
    if (Close(object.child(i))) return true;
  }
  return button != nullptr;
}

// Three hours of fights, with a look at every screen of the menu each minute.
void Evening(benchmark::State& state) {
  using Way = engine::Handle<engine::Button> InGamePanel::*;
  constexpr Way kWays[] = {
      &InGamePanel::btOpenRoleState, &InGamePanel::btOpenRoleSkill, &InGamePanel::btOpenInventory,
      &InGamePanel::btOpenMap,       &InGamePanel::btOpenArtifact,  &InGamePanel::btOpenExchange,
      &InGamePanel::btOpenMail,      &InGamePanel::btGemStore,      &InGamePanel::btSettings,
      &InGamePanel::btOpenCraft,     &InGamePanel::btGemShop,       &InGamePanel::btRelation};
  for (auto _ : state) {
    Player player;
    player.Hurry();
    const InGamePanel& hud = *player.scene().FindFirst<InGamePanel>();
    int before = 0;
    for (int minute = 0; minute < 180; ++minute) {
      if (minute == 120) before = CountObjects(player.scene());
      for (const Way way : kWays) {
        engine::Click(*(hud.*way));
        for (int frame = 0; frame < 5 * kFramesPerSecond; ++frame) player.Frame();
        for (const auto& top : player.scene().tops()) Close(*top);
      }
    }
    state.counters["objects"] = std::max(CountObjects(player.scene()) - before, 0);
  }
}
BENCHMARK(Evening)->Name("evening")->Iterations(1)->Unit(benchmark::kSecond);
const Goal kEvening = Goal::Counter("evening_memory", "evening", "objects", 0);

// What a process with the game in it holds after ten seconds in the world, in megabytes, as its
// exit code.
void HoldWorld() {
  Player player;
  for (int frame = 0; frame < 10 * kFramesPerSecond; ++frame) player.Frame();
  std::ifstream sizes("/proc/self/statm");
  long pages = 0;
  sizes >> pages >> pages;  // the second number is what lies in memory
  std::_Exit(static_cast<int>(pages * sysconf(_SC_PAGESIZE) >> 20));
}
const bool kChild = (child = &HoldWorld, true);

void Memory(benchmark::State& state) {
  const engine::Files files(GAME_ROOT);
  const std::unique_ptr<GameServer> server = StartServer({});
  setenv(kTcpPort, std::to_string(server->tcp_port()).c_str(), 1);
  setenv(kHttpPort, std::to_string(server->http_port()).c_str(), 1);
  for (auto _ : state) state.counters["megabytes"] = RunChild();
  unsetenv(kTcpPort);
}
BENCHMARK(Memory)->Name("memory")->Iterations(1);
const Goal kMemory = Goal::Counter("memory", "memory", "megabytes", 80);

}  // namespace
}  // namespace game
