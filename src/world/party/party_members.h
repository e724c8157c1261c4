#pragma once

#include <utility>
#include <vector>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "core/data/role_snapshots.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"

namespace game {

// One member of the player's side in a fight.
struct PartyMemberCombat {
  MemberSnapshot encryptionTeamMemberValue;
  engine::Handle<CombatModule> combatModule;
};

// Who fights on the player's side where that is not the team itself: duels and matched fights hand
// their list in, and the party rows of the screen show it until the fight is over.
class PartyCombatMembers : public LazySingleton<PartyCombatMembers> {
 public:
  using Members = std::vector<PartyMemberCombat>;

  void SetPartyMembers(Members members) {
    members_ = std::move(members);
    membersChanged_.Fire();
  }
  // Nobody while the team fights for itself.
  const Members& members() const { return members_; }
  // Not called before the next change.
  void AddPartyChangedListener(engine::Action<> listener) {
    membersChanged_.Add(std::move(listener));
  }

 private:
  Members members_;
  engine::Event<> membersChanged_;
};

}  // namespace game
