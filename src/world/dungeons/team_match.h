#pragma once

#include <optional>

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "proto/game_data.pb.h"

namespace game {

// The company that the server finds for a dungeon: whom it has found so far. Who enters the dungeon
// with it fights beside them and not beside the own team.
class MatchManager : public LazySingleton<MatchManager> {
 public:
  // None while nobody is being looked for.
  const proto::MatchData* GetMatchData() const { return match_ ? &*match_ : nullptr; }

  // The server tells of a match that isn't known here.
  void ShowMatch();
  void RequestMatch(int type, int index);
  void CancelMatch();

  // Brings the company onto the open map, in place of the party.
  void SpawnMatchedTeam();

  // --- Messages.
  void OnMatchData(const proto::MatchData& match);
  void OnMatchOver();

  engine::Event<const proto::MatchData*> onMatchShown;  // none when it is over

 private:
  std::optional<proto::MatchData> match_;
};

}  // namespace game
