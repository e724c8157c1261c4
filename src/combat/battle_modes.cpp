#include "combat/battle_modes.h"

#include <algorithm>
#include <utility>

namespace game {

void BattleModes::Register(BattleMode mode, Mode operations) {
  modes_[static_cast<std::size_t>(mode)] = std::move(operations);
}

bool BattleModes::IsRunning(BattleMode mode) const {
  const Mode& asked = modes_[static_cast<std::size_t>(mode)];
  return asked.is_running && asked.is_running();
}

bool BattleModes::IsAnyRunning() const {
  return std::ranges::any_of(modes_,
                             [](const Mode& mode) { return mode.is_running && mode.is_running(); });
}

void BattleModes::End(BattleMode mode, bool travel_back) {
  const Mode& ended = modes_[static_cast<std::size_t>(mode)];
  if (ended.end) ended.end(travel_back);
}

void BattleModes::EndOthers(std::optional<BattleMode> mode) {
  for (std::size_t i = 0; i < modes_.size(); ++i) {
    const auto other = static_cast<BattleMode>(i);
    if (other != mode) End(other, false);
  }
}

void BattleModes::EndForJourney(bool travel_back) {
  for (const BattleMode mode :
       {BattleMode::kWorldBoss, BattleMode::kSummonedBoss, BattleMode::kGuildHunterBoss,
        BattleMode::kGuildShareBoss, BattleMode::kDungeon, BattleMode::kAdventure}) {
    End(mode, travel_back);
  }
}

void BattleModes::TellCurtainTaken() {
  for (const Mode& mode : modes_) {
    if (mode.curtain_taken) mode.curtain_taken();
  }
}

}  // namespace game
