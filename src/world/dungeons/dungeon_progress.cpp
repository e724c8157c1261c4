/*
 * Shows the wave and the time left from the last dungeon state, and ends the run when the time is
 * over. Refresh stores the state before it writes, because Write and SecondsLeft read state_
 * unchecked. Show starts the fixed-step tick; Hide stops it and drops the state.
 */
#include "world/dungeons/dungeon_progress.h"

#include "base/time_helper.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/scene/clocks.h"
#include "engine/text/format.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/dungeons/dungeon_run.h"

namespace game {

void DungeonProgressDialog::InitDialog() {
  btExit->on_click.Add({this, &DungeonProgressDialog::ConfirmExit});
}

void DungeonProgressDialog::Refresh(const proto::DungeonState& state) {
  state_ = state;
  Write();
  // Show adds the tick, so it is not called again for a dialog that is already open.
  if (!object().shown()) Show();
}

void DungeonProgressDialog::Show() {
  BaseDialog::Show();
  GameManager::GetInstance().AddFixedUpdateEvent({this, &DungeonProgressDialog::CountdownTick});
}

void DungeonProgressDialog::Hide() {
  BaseDialog::Hide();
  StopClock();
  state_.reset();
}

void DungeonProgressDialog::StopClock() {
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &DungeonProgressDialog::CountdownTick});
}

void DungeonProgressDialog::CountdownTick() {
  if (!state_) return;
  timer_ += engine::Clocks::kFixedStep;
  if (timer_ <= 1) return;
  // The end is compared with the clock anew each time, so starting at 0 takes nothing from the
  // countdown.
  timer_ = 0;
  if (SecondsLeft() > 0) return Write();
  // The server tells none who has left.
  RequestTextDialog::GetInstance().ShowFixedMsg(Notice::kTimeUp);
  // Leaving hides this dialog and so resets state_; nothing after it may read the state.
  DungeonRunManager::GetInstance().LeaveDungeon(true);
}

std::int64_t DungeonProgressDialog::SecondsLeft() const {
  return state_->dungeonendtime() - TimeHelper::GetInstance().UnixNowSeconds();
}

void DungeonProgressDialog::Write() {
  const DungeonTemplate* dungeon =
      ScriptObjectManager::GetInstance().GetDungeonTemplate(state_->dungeonindex());
  if (!dungeon) return;
  const std::int64_t left = SecondsLeft();
  // Waves count from 0: turnindex 1 of 5 with 125 seconds left reads 2/5 and 02:05.
  txProgress->SetText(engine::Format("{0}:{1}/{2}  {3:D2}:{4:D2}", Word("进度"),
                                     state_->turnindex() + 1,
                                     dungeon->spawnDetail.turnValues.size(), left / 60, left % 60));
}

void DungeonProgressDialog::ConfirmExit() {
  Ask(*this, Word("确定退出吗?"), [] { DungeonRunManager::GetInstance().LeaveDungeon(true); });
}

}  // namespace game
