#pragma once

#include <array>
#include <cstddef>
#include <functional>

#include "base/singletons.h"

namespace game {

// The fights that exclude one another, in the order in which they are asked.
enum class BattleMode {
  kWorldBoss,
  kSummonedBoss,
  kDungeon,
  kFriendDuel,
  kMapBattle,
  kAdventure,
  kGuildHunterBoss,
  kGuildShareBoss,
};

// Which special fights run. Each mode registers itself when it is set up; fights, maps and party
// ask and end them through here and so need not know them. A mode that nobody registered never
// runs.
class BattleModes : public LazySingleton<BattleModes> {
 public:
  struct Mode {
    std::function<bool()> is_running;
    std::function<void(bool travel_back)> end;
    // For a duel or boss whose curtain has started but whose arena never opened.
    std::function<void()> drop_unopened;
  };

  void Register(BattleMode mode, Mode operations);
  bool IsRunning(BattleMode mode) const;
  bool IsAnyRunning() const;
  void End(BattleMode mode, bool travel_back);
  void DropUnopened();

 private:
  std::array<Mode, 8> modes_;
};

}  // namespace game
