#pragma once

#include "combat/fwd.h"
#include "core/data/role_snapshots.h"
#include "world/party/party_members.h"

namespace game {

// The player's side in a fight whose heroes are not the team's own: in duels and with found
// company.
//   OwnSide side;
//   for (...) side.Bring(member, -4, 0);
//   side.Show();
class OwnSide {
 public:
  // Somewhere around x and between 0 and y_spread. None for a job that the data doesn't have.
  CombatModule* Bring(const MemberSnapshot& member, float x, float y_spread);
  // They are the party for every screen from now on.
  void Show();

 private:
  PartyCombatMembers::Members members_;
  int places_ = 0;  // with those who could not come
};

// Those whom it fights, in the same way. Neither rows nor figures of the fight show them.
class OtherSide {
 public:
  CombatModule* Bring(const MemberSnapshot& member, float x, float y_spread);

 private:
  int places_ = 0;
};

// The fight is over: nobody strikes any more, and what still burns hurts nobody. So whoever stands
// stays in sight until the curtain has closed, and goes with the map.
void EndFighting();

}  // namespace game
