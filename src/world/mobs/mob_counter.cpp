/*
 * Lets the player choose how many monsters may come at once and hands that number on. A press or
 * SetValue stores the count, and RefreshCountView then redraws it and passes it to MobSpawnManager
 * and the listeners of onCountChosen. A new maximum can only pull the choice down. The labels for
 * speed and challenge points go another way: their setters store the number, write the text, and
 * let SetAfkMode decide whether it shows.
 */
#include "world/mobs/mob_counter.h"

#include "combat/battle_modes.h"
#include "core/text/language.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "ui/folding.h"
#include "ui/notice_dialog.h"
#include "world/mobs/mob_spawner.h"

namespace game {

void UiSpawnMobNumController::SetupDialog() {
  btHelp->on_click.Add({this, &UiSpawnMobNumController::ToggleHelp});
  BattleModes::GetInstance().onFightComes.Add({this, [this] { helpPanel->SetShown(false); }});
  btPicked->on_click.Add({this, &UiSpawnMobNumController::TogglePickedPanel});
  btUp->on_click.Add({this, &UiSpawnMobNumController::IncreaseCount});
  btDown->on_click.Add({this, &UiSpawnMobNumController::DecreaseCount});
  btShowLocalPlayer->on_click.Add([this] { onShowLocalPlayers.Fire(); });
  // The translated word is part of the finished text, so both labels are written anew from the
  // stored numbers when the language changes.
  LanguageManager::GetInstance().AddChangeLanguageTypeListener({this, [this](LanguageType) {
                                                                  WriteSpawnSpeed();
                                                                  WriteChallengeLife();
                                                                }});
  RefreshCountView();
}

void UiSpawnMobNumController::ToggleHelp() {
  ShowOrHide(*helpPanel);
}

void UiSpawnMobNumController::TogglePickedPanel() {
  // During a battle this button neither opens nor closes the panel; Hide and a piece count of 0
  // still close it.
  if (BattleModes::GetInstance().IsBusy()) return Notify(Word("无法操作!"), 2000);
  ShowOrHide(*combinePanel);
}

void UiSpawnMobNumController::RefreshPickNumber(std::size_t count) {
  txPickedNumber->SetText(engine::Format("{0}", count));
  btPicked->object().SetShown(count > 0);
  // The button has just gone too, so an open panel would have nothing left to close it.
  if (count == 0) combinePanel->SetShown(false);
}

void UiSpawnMobNumController::Hide() {
  BaseDialog::Hide();
  combinePanel->SetShown(false);
}

void UiSpawnMobNumController::IncreaseCount() {
  if (chosenCount_ < maxCount_) SetValue(chosenCount_ + 1);
}

void UiSpawnMobNumController::DecreaseCount() {
  if (chosenCount_ > 0) SetValue(chosenCount_ - 1);
}

void UiSpawnMobNumController::SetValue(int count) {
  chosenCount_ = count;
  RefreshCountView();
}

void UiSpawnMobNumController::SetMaxValue(int count) {
  if (count == maxCount_) return;
  maxCount_ = count;
  // With 5 chosen, a new maximum of 3 lowers the choice to 3 and passes it on; going back to 8
  // leaves it at 3.
  if (count < chosenCount_) {
    chosenCount_ = count;
    txCurrentNum->SetText(engine::Format("x{0}", count));
    PassOnCount();
  }
  // Needed even when the choice stays: 3 of 3 is red, 3 of 8 is grey.
  RefreshCountColour();
}

void UiSpawnMobNumController::RefreshCountView() {
  txCurrentNum->SetText(chosenCount_ < 1 ? "--" : engine::Format("x{0}", chosenCount_));
  RefreshCountColour();
  PassOnCount();
}

void UiSpawnMobNumController::PassOnCount() const {
  // The spawner comes first, so listeners of onCountChosen already find it with the new limit.
  MobSpawnManager::GetInstance().SetMaxSpawnCount(chosenCount_);
  onCountChosen.Fire(chosenCount_);
}

void UiSpawnMobNumController::RefreshCountColour() {
  txCurrentNum->SetColour(chosenCount_ >= maxCount_ ? engine::Colour::FromHsv(0, 0.8f, 1)
                                                    : engine::Colour::FromHsv(0, 0, 0.35f));
}

void UiSpawnMobNumController::SetSpawnSpeed(int seconds) {
  spawnSeconds_ = seconds;
  WriteSpawnSpeed();
  // Same mode, new number: the label may have to appear or vanish, as when the delay goes from 2
  // to 3 seconds.
  SetAfkMode(isAfk_);
}

void UiSpawnMobNumController::SetChallengeLife(int points) {
  challengePoints_ = points;
  WriteChallengeLife();
  SetAfkMode(isAfk_);
}

void UiSpawnMobNumController::WriteSpawnSpeed() {
  txSpawnSpeed->SetText(engine::Format("{0}:{1}s", Word("刷怪速度"), spawnSeconds_));
}

void UiSpawnMobNumController::WriteChallengeLife() {
  txChallengeValue->SetText(engine::Format("{0}:{1}", Word("挑战点"), challengePoints_));
}

void UiSpawnMobNumController::SetAfkMode(bool on) {
  isAfk_ = on;
  txChallengeValue->object().SetShown(on && challengePoints_ > 0);
  txSpawnSpeed->object().SetShown(on && spawnSeconds_ > 2);
}

void UiSpawnMobNumController::SetLocalPlayerList(bool shown) {
  btShowLocalPlayer->object().SetShown(shown);
}

}  // namespace game
