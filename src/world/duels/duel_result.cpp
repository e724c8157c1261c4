#include "world/duels/duel_result.h"

#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "engine/text/format.h"
#include "ui/scene_curtain.h"

namespace game {

namespace {

constexpr float kShownFor = 2;  // seconds

}  // namespace

void DuelResultDialog::Show(bool won, std::string_view text) {
  txResult->SetText(engine::Format("<color={0}>{1}</color>", won ? "#f7b84b" : "#c5ced3", text));
  left_ = kShownFor;
  GameManager::GetInstance().AddFixedUpdateEvent({this, &DuelResultDialog::Tick});
  Show();
}

void DuelResultDialog::Hide() {
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &DuelResultDialog::Tick});
  BaseDialog::Hide();
}

void DuelResultDialog::Tick() {
  left_ = UiSwitchScene::GetInstance().IsShown() ? kShownFor : left_ - engine::Clocks::kFixedStep;
  if (left_ <= 0) Hide();
}

}  // namespace game
