/*
 * Drives the client's fixed step and applies the saved settings at its start. Each step runs the
 * registered actions and then moves the report timers on, firing an event for each one that is
 * due. The configuration lives in a holder of its own, so it can be read and changed before the
 * manager exists. Delayed calls are small routines that wait and then act.
 */
#include "core/game_manager.h"

#include <algorithm>
#include <utility>

#include "base/delay_scheduler.h"
#include "core/data_file.h"
#include "core/sound/music.h"
#include "core/sound/sound_effects.h"
#include "core/text/language.h"
#include "engine/data/settings.h"
#include "engine/scene/contain.h"
#include "engine/scene/runtime.h"
#include "engine/text/format.h"

namespace game {

namespace {

struct HeldConfig : LazySingleton<HeldConfig> {
  ClientConfig config;

  // Without a data file the defaults of ClientConfig stand.
  void Init() override { config = ReadDataFile<ClientConfig>("client"); }
};

// Moves a timer on by one fixed step. Says whether more than its period has gone by; what is above
// it counts towards the next one.
bool IsDue(float& timer, float period) {
  // With a period of 5, a timer that reaches 5.02 is due and starts again at 0.02, so reports do
  // not drift.
  timer += engine::Clocks::kFixedStep;
  if (timer <= period) return false;
  timer -= period;
  return true;
}

// Both parameters are taken by value: the routine outlives the call that made it, and references
// would dangle.
engine::Routine CallAfter(engine::Wait wait, engine::Action<> action) {
  co_yield std::move(wait);
  action();
}

}  // namespace

ClientConfig& GameManager::config() {
  return HeldConfig::GetInstance().config;
}

void GameManager::InitSingleton() {
  engine::Runtime::Get().on_quit.Add({this, &GameManager::OnQuit});

  const engine::Settings& settings = engine::Settings::Get();
  SetFrameRate(settings.GetInt("frameRate", 1));
  BGMManager::GetInstance().SetAudioValue(settings.GetFloat("MusicAudioValue"));
  AudioManager::GetInstance().SetAudioValue(settings.GetFloat("EffectAudioValue"));
}

void GameManager::OnStart() {
  LanguageManager::GetInstance().RefreshAllText();
}

void GameManager::OnQuit() {
  // Set before the event, so that whoever handles it already finds the flag.
  DelayScheduler::GetInstance().GameOver = true;
  onQuit.Fire();
}

std::string GameManager::GetHttpHost() const {
  return engine::Format("{0}:{1}", config().host, config().http_port);
}

void GameManager::SetFrameRate(int choice) {
  const bool valid = choice >= 0 && choice < static_cast<int>(frameRates.size());
  // An unknown choice such as 7 falls back to place 1, which is 60.
  frameRate_ = frameRates[valid ? static_cast<std::size_t>(choice) : 1];
}

void GameManager::AddFixedUpdateEvent(engine::Action<> action) {
  const auto found = std::ranges::find(fixedUpdateEvents_, action, &FixedAction::action);
  if (found != fixedUpdateEvents_.end()) return;
  // Numbers only grow and new entries go to the back, which keeps the list sorted for the search
  // in RunFixedUpdateEvents.
  fixedUpdateEvents_.push_back({nextNumber_++, std::move(action)});
}

void GameManager::RemoveFixedUpdateEvent(const engine::Action<>& action) {
  const auto found = std::ranges::find(fixedUpdateEvents_, action, &FixedAction::action);
  if (found != fixedUpdateEvents_.end()) fixedUpdateEvents_.erase(found);
}

void GameManager::OnFixedStep() {
  RunFixedUpdateEvents();
  // The switch is tested first, so IsDue does not move the timer while it is off.
  if (heartBeat && IsDue(heartBeatTimer_, 5)) onHeartBeat.Fire();
  if (syncPosition && IsDue(positionTimer_, 5)) onPositionReport.Fire();
  if (syncStatus && IsDue(slowStatusTimer_, 10)) onSlowPoll.Fire();
  if (syncStatus && IsDue(fastStatusTimer_, 5)) onFastPoll.Fire();
}

void GameManager::RunFixedUpdateEvents() {
  // The list may change during every call, so the next one is looked up by number.
  std::uint64_t passed = nextNumber_;
  for (;;) {
    // Finds the highest number below passed. With 3, 5 and 8 the order is 8, 5, 3; if 8 removes 5,
    // then 3 follows.
    const auto next =
        std::ranges::lower_bound(fixedUpdateEvents_, passed, {}, &FixedAction::number);
    if (next == fixedUpdateEvents_.begin()) return;
    // A copy, because the action may change the list while it runs.
    const FixedAction current = *std::prev(next);
    passed = current.number;
    engine::Contain("fixed-step action", current.action);
  }
}

void GameManager::OpenMap() {
  // With nobody to show a map, the menu stays.
  if (onOpenMap.empty()) return;
  if (menuPanel) menuPanel->SetShown(false);
  onOpenMap.Fire();
}

void GameManager::RunDelayTime(engine::Action<> action, float seconds) {
  Run(CallAfter(engine::Wait::GameSeconds(seconds), std::move(action)));
}

void GameManager::RunNextFrame(engine::Action<> action) {
  Run(CallAfter(engine::Wait::FrameEnd(), std::move(action)));
}

}  // namespace game
