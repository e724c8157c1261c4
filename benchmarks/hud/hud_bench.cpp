/*
 * Compares painting the full fight panel with replaying only the drawing calls that one such
 * picture makes. Both sides build the same Fight; Ours paints it anew in every pass, while Bare
 * records one picture through Recorder and repeats its calls. What lies between the two times is
 * the work of deciding what to draw.
 */
#include <benchmark/benchmark.h>

#include <memory>

#include "app/client.h"
#include "engine/draw/canvas.h"
#include "engine/scene/scene.h"
#include "engine/text/format.h"
#include "goal.h"
#include "party.h"
#include "recorder.h"
#include "screens/hud/in_game_panel.h"

namespace game {
namespace {

// Four heroes among monsters, and the panel around them with everything in it. A graphics card
// fills the pixels itself; what it leaves to the processor shows on a small picture.
class Fight {
 public:
  explicit Fight(bool like_a_card)
      : canvas_(like_a_card ? engine::Canvas::InMemory(108, 192, true)
                            : engine::Canvas::InMemory(1080, 1920)) {
    SetUpClient();
    // Swaps the title for the panel by hand. Not every top object has such a child, hence the
    // checks for null.
    for (const auto& top : client_.runtime.scene.tops()) {
      if (engine::Object* title = top->FindChild("title")) title->SetShown(false);
    }
    client_.runtime.Step();
    JoinAsParty(Map(kGrassland, {12}));
    for (const auto& top : client_.runtime.scene.tops()) {
      if (engine::Object* hud = top->FindChild("hud")) hud->SetShown(true);
    }
    Chat();
    hud_ = client_.runtime.scene.FindFirst<InGamePanel>();
    // Runs the fight on before anything is measured. Paint itself takes no step, so the fighters
    // then stand still and only the clock text changes.
    for (int i = 0; i < 250; ++i) client_.runtime.Step();
  }

  // The panel writes its clock anew for every picture.
  void Paint() {
    // Counting first makes the text differ from the picture before: picture 90 stands for 1.5
    // seconds.
    hud_->txBattleTimes->SetText(engine::Format("{0:N}s", static_cast<float>(++pictures_) / 60));
    client_.painter.Paint(*canvas_);
  }

 private:
  static void Chat() {
    proto::RoleChatData line;
    line.set_chatname("Role 2");
    line.set_chatmsg("Who comes to the forest with me? There are wolves, and they are many.");
    for (int i = 0; i < 27; ++i) Receive(ERoleChat, line);
  }

  // Declared before the client, so the canvas is made first and destroyed last.
  std::unique_ptr<engine::Canvas> canvas_;
  ClientServices client_{GAME_ROOT, {}};
  InGamePanel* hud_ = nullptr;
  int pictures_ = 0;
};

void Ours(benchmark::State& state, bool like_a_card) {
  Fight fight(like_a_card);
  for (auto _ : state) fight.Paint();
}

void Bare(benchmark::State& state, bool like_a_card) {
  Fight fight(like_a_card);
  fight.Paint();  // makes the textures
  // Recorded from the second picture, so that making textures is not among the calls. The replay
  // repeats this one picture with its clock text unchanged.
  const Recorder::Calls calls = Recorder::Record([&] { fight.Paint(); });
  for (auto _ : state) {
    for (const auto& call : calls) call();
  }
  // The number of calls in one picture, not the sum over the passes.
  state.counters["calls"] = static_cast<double>(calls.size());
}

BENCHMARK_CAPTURE(Ours, plain, false)->Name("hud_draw/ours")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Bare, plain, false)->Name("hud_draw/bare")->Unit(benchmark::kMillisecond);
const Goal kHudDraw = Goal::Ratio("hud_draw", "hud_draw/ours", "hud_draw/bare", 1.5);

BENCHMARK_CAPTURE(Ours, card, true)->Name("hud_draw_card/ours")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Bare, card, true)->Name("hud_draw_card/bare")->Unit(benchmark::kMillisecond);
// The limit is wider than the 1.5 of the large picture: with a hundredth of the pixels, the fixed
// work of the panel weighs more.
const Goal kHudCardDraw =
    Goal::Ratio("hud_draw_card", "hud_draw_card/ours", "hud_draw_card/bare", 1.8);

}  // namespace
}  // namespace game
