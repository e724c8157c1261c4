#pragma once

#include <array>
#include <functional>
#include <optional>

#include "base/singletons.h"
#include "engine/data/members.h"
#include "engine/scene/event.h"

namespace game {

// The fights that exclude one another, in the order in which they are asked. A ranked duel may be
// left for anything: the role is busy with it only while its result shows.
ENUMERATION(BattleMode, kWorldBoss, kSummonedBoss, kDungeon, kFriendDuel, kMapBattle, kAdventure,
            kGuildHunterBoss, kGuildShareBoss, kRankedDuel)

// Which special fight keeps the role busy. Each mode registers itself when it is set up; fights,
// maps and party ask and end them through here and so need not know them. A mode that nobody
// registered never does.
class BattleModes : public LazySingleton<BattleModes> {
 public:
  struct Mode {
    std::function<bool()> keepsBusy;
    // Whether it is fought, for one that keeps the role from nothing meanwhile.
    std::function<bool()> isFought;
    std::function<void(bool travelBack)> end;
    // The role leaves it when it travels. Other duels last until they are decided.
    bool endsWithJourney = false;
    // The whole party takes part, wherever its players stand.
    bool isForParty = false;
    // A change of maps has taken the curtain over, perhaps that of this fight.
    std::function<void()> curtainTaken;

    bool KeepsBusy() const { return keepsBusy && keepsBusy(); }
  };

  void Register(BattleMode mode, Mode operations);
  bool IsBusyWith(BattleMode mode) const;
  bool IsBusy() const;
  // Also with one that may be left for anything.
  bool IsFighting() const;
  bool IsPartyFightRunning() const;
  void End(BattleMode mode, bool travelBack);
  // All fights but this one, for which they give way.
  void EndOthers(std::optional<BattleMode> mode);
  void EndForJourney(bool travelBack);
  void TellCurtainTaken();

  // A fight gathers its fighters, or has just taken the map behind the curtain: what could lead the
  // role away from it closes.
  engine::Event<> onFightComes;

 private:
  std::array<Mode, Members(BattleMode()).size()> modes_;
};

}  // namespace game
