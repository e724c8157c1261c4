/*
 * Keeps one table of callbacks, indexed by the value of the fight, and answers or acts by walking
 * it in that order. Register fills a slot and replaces what was there. An empty slot counts as
 * idle, and ending it does nothing.
 */
#include "combat/battle_modes.h"

#include <algorithm>
#include <utility>

namespace game {

void BattleModes::Register(BattleMode mode, Mode operations) {
  modes_[static_cast<std::size_t>(mode)] = std::move(operations);
}

bool BattleModes::IsBusyWith(BattleMode mode) const {
  return modes_[static_cast<std::size_t>(mode)].KeepsBusy();
}

bool BattleModes::IsBusy() const {
  return std::ranges::any_of(modes_, &Mode::KeepsBusy);
}

bool BattleModes::IsFighting() const {
  return IsBusy() || std::ranges::any_of(
                         modes_, [](const Mode& mode) { return mode.isFought && mode.isFought(); });
}

bool BattleModes::IsPartyFightRunning() const {
  return std::ranges::any_of(modes_,
                             [](const Mode& mode) { return mode.isForParty && mode.KeepsBusy(); });
}

void BattleModes::End(BattleMode mode, bool travelBack) {
  const Mode& ended = modes_[static_cast<std::size_t>(mode)];
  if (ended.end) ended.end(travelBack);
}

// An empty optional differs from each mode, so passing none ends them all.
void BattleModes::EndOthers(std::optional<BattleMode> mode) {
  for (std::size_t i = 0; i < modes_.size(); ++i) {
    const auto other = static_cast<BattleMode>(i);
    if (other != mode) End(other, false);
  }
}

void BattleModes::EndForJourney(bool travelBack) {
  for (const Mode& mode : modes_) {
    // Called without a check: a mode that sets endsWithJourney must bring its end, since an empty
    // std::function throws.
    if (mode.endsWithJourney) mode.end(travelBack);
  }
}

void BattleModes::TellCurtainTaken() {
  for (const Mode& mode : modes_) {
    if (mode.curtainTaken) mode.curtainTaken();
  }
}

}  // namespace game
