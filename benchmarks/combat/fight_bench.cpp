#include <benchmark/benchmark.h>

#include <cstddef>
#include <string>

#include "../../tests/combat/fighters.h"
#include "allocations.h"
#include "combat/fighters/combat_unit.h"
#include "combat/register.h"
#include "core/text/language.h"
#include "engine/data/files.h"
#include "engine/data/settings.h"
#include "engine/data/views.h"
#include "engine/device/device.h"
#include "engine/draw/register.h"
#include "engine/jobs/parallel.h"
#include "engine/scene/runtime.h"
#include "engine/ui/register.h"
#include "goal.h"

// What a step of a large fight costs on one core: the frame around it too, but no drawing.

namespace game {
namespace {

bool appeared = false;

// Notices when something is shown: a number, an effect, what somebody says.
class Watch : public engine::Component {
 public:
  void OnActive(bool active) override { appeared |= active; }
};

void WatchOver(engine::Object& object) {
  object.Add<Watch>();
  for (std::size_t i = 0; i < object.child_count(); ++i) WatchOver(object.child(i));
}

// One hero for every ten monsters. Nobody dies, so that it goes on for as long as it is measured.
class Fight {
 public:
  explicit Fight(int units) {
    engine::SetJobThreads(1);
    engine::RegisterDrawing(views_);
    engine::RegisterInterface(views_);
    views_.Register<FollowsLanguage>();
    RegisterCombat(views_);
    for (const std::string& view : files_.Stems("views", ".json")) {
      if (view.starts_with("map_")) views_.Parse(view, "{}");
    }
    views_.Parse("UiWorldBossMapFlag", "{}");
    runtime_.random = engine::Random(1);
    for (int i = 0; i < units; ++i) Add(i);
    for (int i = 0; i < 50 * 20; ++i) runtime_.Step();  // until all pools are full
  }
  ~Fight() {
    runtime_.scene.Clear();
    ReleaseSingletons();
  }

  void Step() { runtime_.Step(); }

 private:
  void Add(int number) {
    constexpr int kMage = 2, kWand = 3;
    const engine::Vec3 place = {runtime_.random.Between(-8, 8), runtime_.random.Between(-4, 5), 0};
    CombatModule& actor =
        number % 11 == 0 ? AddHero(kMage, 5, 1, {kWand}, place) : AddMonster(number % 4 + 1, place);
    actor.GetCombat()->hpLocked = true;
    actor.AddCombatActionStateListener(
        [](CombatModule*, ActionState state) { appeared |= state == ActionState::UsingSkill; });
  }

  engine::Files files_{GAME_ROOT};
  engine::Settings settings_;
  engine::Device device_;
  engine::Runtime runtime_;
  engine::Views views_;
};

void Steps(benchmark::State& state) {
  Fight fight(static_cast<int>(state.range(0)));
  for (auto _ : state) fight.Step();
}
// Large fights lean on the caches, which other programs share: the best of several short runs
// counts.
BENCHMARK(Steps)->Name("fight_200")->Arg(200)->MinTime(0.1)->Repetitions(10);
BENCHMARK(Steps)->Name("fight_400")->Arg(400)->MinTime(0.1)->Repetitions(10);
const Goal kStep = Goal::Milliseconds("fight_step", "fight_200", 1);
const Goal kGrowth = Goal::Ratio("fight_growth", "fight_400", "fight_200", 2.5);

// On the steps in which nothing new appears.
void Allocations(benchmark::State& state) {
  Fight fight(11);
  for (const auto& top : engine::Scene::Get().tops()) WatchOver(*top);
  std::size_t quiet = 0;
  std::size_t made = 0;
  for (auto _ : state) {
    appeared = false;
    const std::size_t before = allocations;
    fight.Step();
    if (appeared) continue;
    ++quiet;
    made += allocations - before;
  }
  state.counters["allocations"] = static_cast<double>(made);
  state.counters["quiet_steps"] = static_cast<double>(quiet);
}
BENCHMARK(Allocations)->Name("fight_allocations")->Iterations(50 * 60);
const Goal kAllocations = Goal::Counter("fight_allocations", "fight_allocations", "allocations", 0);

}  // namespace
}  // namespace game
