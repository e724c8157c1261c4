#include <benchmark/benchmark.h>

#include <memory>
#include <string>

#include "app/client.h"
#include "engine/draw/canvas.h"
#include "engine/scene/scene.h"
#include "engine/text/format.h"
#include "goal.h"
#include "net/dispatcher.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "proto/proto_data.pb.h"
#include "recorder.h"
#include "screens/hud/in_game_panel.h"
#include "stores/roles.h"

namespace game {
namespace {

void Receive(std::int32_t id, const google::protobuf::MessageLite& message) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  message.SerializeToString(envelope.mutable_data());
  CommonDataDispatcher::GetInstance().EnqueueCommonData(std::move(envelope));
  CommonDataDispatcher::GetInstance().DrainQueue();
}

// Four heroes among monsters, and the panel around them with everything in it.
class Fight {
 public:
  Fight() {
    SetUpClient();
    for (const auto& top : client_.runtime.scene.tops()) {
      if (engine::Object* title = top->FindChild("title")) title->SetShown(false);
    }
    client_.runtime.Step();
    EnterWorld();
    for (const auto& top : client_.runtime.scene.tops()) {
      if (engine::Object* hud = top->FindChild("hud")) hud->SetShown(true);
    }
    Chat();
    hud_ = client_.runtime.scene.FindFirst<InGamePanel>();
    for (int i = 0; i < 250; ++i) client_.runtime.Step();
  }

  // The panel writes its clock anew for every picture.
  void Paint() {
    hud_->txBattleTimes->SetText(engine::Format("{0:N}s", static_cast<float>(++pictures_) / 60));
    client_.painter.Paint(*canvas_);
  }

 private:
  static void EnterWorld() {
    constexpr int kGrassland = 56;
    proto::RoleList list;
    proto::RoleJoinGameData world;
    world.mutable_teamdata()->set_version(1);
    for (int i = 1; i <= 4; ++i) {
      proto::RoleStateData& role =
          *world.mutable_teamdata()->add_teammembervalues()->mutable_statedata();
      role.set_id(i);
      role.set_name("Role " + std::to_string(i));
      role.set_jobid(1);
      role.set_level(1);
      role.set_mapindex(kGrassland);
      *list.add_roles()->mutable_statedata() = role;
    }
    world.mutable_mapdata()->set_mapindex(kGrassland);
    world.mutable_mapdata()->set_spawndelay(2);
    proto::MobDamage& mobs = *world.mutable_mapdata()->add_mobdamages();
    mobs.set_mobindex(1);
    mobs.set_mobleftnum(12);
    RoleStateManager& roles = RoleStateManager::GetInstance();
    roles.SetRoleList(list);
    roles.SetCurrentRole(roles.roleProfiles()[0]);
    Receive(ERoleJoinGame, world);
  }

  static void Chat() {
    proto::RoleChatData line;
    line.set_chatname("Role 2");
    line.set_chatmsg("Who comes to the forest with me? There are wolves, and they are many.");
    for (int i = 0; i < 27; ++i) Receive(ERoleChat, line);
  }

  std::unique_ptr<engine::Canvas> canvas_ = engine::Canvas::InMemory(1080, 1920);
  ClientServices client_{GAME_ROOT, {}};
  InGamePanel* hud_ = nullptr;
  int pictures_ = 0;
};

void Ours(benchmark::State& state) {
  Fight fight;
  for (auto _ : state) fight.Paint();
}

void Bare(benchmark::State& state) {
  Fight fight;
  fight.Paint();  // makes the textures
  const Recorder::Calls calls = Recorder::Record([&] { fight.Paint(); });
  for (auto _ : state) {
    for (const auto& call : calls) call();
  }
  state.counters["calls"] = static_cast<double>(calls.size());
}

BENCHMARK(Ours)->Name("hud_draw/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(Bare)->Name("hud_draw/bare")->Unit(benchmark::kMillisecond);
const Goal kHudDraw = Goal::Ratio("hud_draw", "hud_draw/ours", "hud_draw/bare", 1.5);

}  // namespace
}  // namespace game
