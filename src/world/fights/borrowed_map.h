#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "combat/battle_modes.h"
#include "engine/scene/action.h"

namespace game {

// The map while a fight or run has it in place of the role and its monsters. Each mode has one:
//
//   Run begins:   map_.Take();                            then the mode counts as running
//                 map_.Cover({this, &Run::Open});         opens its own map, brings party and foes
//   Run::Open:    map_.Later(1, {this, &Run::Start});
//   Run ends:     its own fighters go; then map_.GiveBack(true);
//
// What was still to come when the map is given back never comes, so no step needs to ask whether
// its run is still on.
class BorrowedMap {
 public:
  // Of all later steps with the same tag, those of other modes too, only the newest comes.
  BorrowedMap(std::optional<BattleMode> mode, std::string tag)
      : mode_(mode), tag_(std::move(tag)) {}

  // Clears it for a fight: no other one, no journey, no monsters, no effects of old ones. A map to
  // which the role was just coming is the one to which it returns.
  void Take();

  // When the curtain hides everything. Duels begin with this and take the map behind it.
  void Cover(engine::Action<> step);
  void Later(float seconds, engine::Action<> step);
  // Lets the player see that he has won: `end` comes a moment later. Nobody is hurt till then.
  void EndWon(engine::Action<> end);
  // Whether the curtain has closed for this mode. A newer change of maps may have taken it over.
  bool IsOpen() const { return isOpen_; }

  // Brings the party back as the role's map has it; monsters and controls come with that map. The
  // mode no longer counts as running by then. With travel the role asks to return there; without,
  // it is already under way.
  void GiveBack(bool travelBack);

 private:
  struct Turn {};

  engine::Action<> InThisTurn(engine::Action<> step) const;

  std::optional<BattleMode> mode_;
  std::string tag_;
  std::shared_ptr<Turn> turn_ = std::make_shared<Turn>();  // steps know theirs, and end with it
  bool isOpen_ = false;
};

}  // namespace game
