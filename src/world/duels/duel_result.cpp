/*
 * Shows the result of a duel as a banner that counts its own time and then goes. ConcludeDuel
 * brings it up, stops the fighting and calls over after kUntilOver seconds, or at once if the map
 * isn't open.
 */
#include "world/duels/duel_result.h"

#include <utility>

#include "combat/battle_modes.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/scene/clocks.h"
#include "engine/text/format.h"
#include "ui/base_panel.h"
#include "ui/scene_curtain.h"
#include "world/fights/borrowed_map.h"
#include "world/fights/own_side.h"

namespace game {

namespace {

// In seconds.
constexpr float kUntilOver = 2;
constexpr float kShownFor = 1.9f;  // gone before the duel's end moves what stands above

}  // namespace

void DuelResultDialog::InitDialog() {
  BattleModes::GetInstance().onFightComes.Add({this, &DuelResultDialog::Hide});
}

void DuelResultDialog::Show(bool won) {
  txResult->SetText(won ? engine::Format("<color=#f7b84b>{0}</color>", Word("战斗胜利"))
                        : engine::Format("<color=#c5ced3>{0}</color>", Word("战斗失败")));
  left_ = kShownFor;
  GameManager::GetInstance().AddFixedUpdateEvent({this, &DuelResultDialog::Tick});
  Show();
}

void DuelResultDialog::Hide() {
  // Tick comes here too when the time is up, so each way of hiding also stops the counting.
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &DuelResultDialog::Tick});
  BaseDialog::Hide();
}

void DuelResultDialog::Tick() {
  const bool isCovered =
      UiSwitchScene::GetInstance().IsShown() || OpenPanelRegistry::GetInstance().IsHudCovered();
  // A cover sets the time back to full: with 0.5 seconds left, the banner still gets 1.9 once it
  // lifts.
  left_ = isCovered ? kShownFor : left_ - engine::Clocks::kFixedStep;
  if (left_ <= 0) Hide();
}

void ConcludeDuel(BorrowedMap& map, bool won, engine::Action<> over) {
  DuelResultDialog::GetInstance().Show(won);
  if (!map.IsOpen()) return over();  // nothing has been seen of it
  EndFighting();
  map.Later(kUntilOver, std::move(over));
}

}  // namespace game
