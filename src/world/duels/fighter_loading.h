#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "core/data/role_snapshots.h"
#include "engine/scene/action.h"
#include "proto/game_data.pb.h"

namespace game {

// Gathers what is known of each player before a fight in which they meet. It asks the server for
// one after the other, again for an answer that stays out, and the loading dialog shows how far it
// is. That dialog has no way out, so when nobody more comes for half a minute it gives up.
class FighterLoading {
 public:
  using Side = std::vector<std::int64_t>;  // role ids

  // `request` is the message that asks for one of them by role id; `loaded` begins the fight, and
  // `given_up` ends it, once the player has been told.
  FighterLoading(std::int32_t request, engine::Action<> loaded, engine::Action<> given_up);

  void Start(std::vector<Side> sides);
  // For a fight that ends before everybody is there.
  void Stop();
  bool IsLoading() const { return isLoading_; }

  // An answer. Outside the loading it changes nothing.
  void Add(const proto::TeamMemberValue& fighter);

  // Who has come, in the order of coming.
  const std::vector<MemberSnapshot>& fighters(std::size_t side) const { return loaded_[side]; }

 private:
  void RequestNext();
  void RetryTick();
  void GiveUp();
  bool Has(std::size_t side, std::int64_t role) const;

  std::int32_t request_;
  engine::Action<> onLoaded_;
  engine::Action<> onGivenUp_;
  std::vector<Side> sides_;
  std::vector<std::vector<MemberSnapshot>> loaded_;  // by side
  bool isLoading_ = false;
  float retryTimer_ = 0;  // seconds since the last repeated request
  int retries_ = 0;       // since somebody came
};

}  // namespace game
