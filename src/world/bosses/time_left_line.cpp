/*
 * Counts a label down in steps of one second. Start sets the time and hooks Tick into the fixed
 * update, Tick writes the label anew after each full second, and Stop takes the hook away.
 */
#include "world/bosses/time_left_line.h"

#include <algorithm>

#include "base/time_helper.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/scene/clocks.h"
#include "engine/text/format.h"

namespace game {

void TimeLeftLine::Start(engine::Label& label, std::int64_t seconds) {
  label_ = label;
  seconds_ = std::max<std::int64_t>(seconds, 0);
  sinceSecond_ = 0;
  Write();
  GameManager::GetInstance().AddFixedUpdateEvent({this, &TimeLeftLine::Tick});
}

void TimeLeftLine::Stop() {
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &TimeLeftLine::Tick});
}

void TimeLeftLine::Tick() {
  sinceSecond_ += engine::Clocks::kFixedStep;
  if (sinceSecond_ < 1) return;
  // Keeps what goes beyond the second, so that it counts towards the next.
  sinceSecond_ -= 1;
  --seconds_;
  Write();
}

void TimeLeftLine::Write() {
  // Ticks go on past zero until Stop, and the label stays at 0s.
  const std::string left = seconds_ < 1 ? "0s" : TimeHelper::GetInstance().FormatClock(seconds_);
  label_->SetText(engine::Format("{0}:{1}", Word("剩余时间"), left));
}

}  // namespace game
