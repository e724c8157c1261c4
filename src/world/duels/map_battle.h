#pragma once

#include <optional>

#include "base/singletons.h"
#include "base/values.h"
#include "combat/fwd.h"
#include "engine/text/ordered_map.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "world/duels/fighter_loading.h"
#include "world/fights/borrowed_map.h"

namespace game {

// A battle of two parties on the map where one of them was found, for its challenge points. Each
// client moves its own side and tells the server how everybody is; the server hands that on and
// decides.
class MapBattleManager : public LazySingleton<MapBattleManager> {
 public:
  // None without a battle; set already while its fighters are gathered.
  const proto::MapBattleStatus* GetStatus() const { return status_ ? &*status_ : nullptr; }
  IntValue GetChallengeValue() const { return challengeValue_; }

  void EndBattle(bool travelBack);

  // --- Messages.
  // The first begins a battle, each later one moves it on or ends it.
  void OnMapBattleStatus(const proto::MapBattleStatus& status);
  void OnTeamMemberValue(const proto::TeamMemberValue& fighter) { loading_.Add(fighter); }
  void OnBattleOver();
  void OnInt32Data(const proto::Int32Data& points);

 protected:
  void Init() override;

 private:
  using Told = google::protobuf::RepeatedPtrField<proto::MapBattleTeamMemberValue>;

  // Also while its result shows.
  bool IsOn() const { return status_ || map_.IsOpen(); }
  bool IsChallenger() const;
  void OnLoadingGivenUp();
  void StartBattleScene();
  void SpawnTeams();
  void ApplyStatus();
  void ApplyTold(const Told& side, bool isOwn);
  // What goes on between both clients; the fighters stay in sight.
  void Stop();
  void ReportTick();
  void WriteSide(Told& side, bool isOwn) const;

  BorrowedMap map_{BattleMode::kMapBattle, "MapBattle"};
  FighterLoading loading_{EMapBattleLoadRoleData,
                          {this, &MapBattleManager::StartBattleScene},
                          {this, &MapBattleManager::OnLoadingGivenUp}};
  std::optional<proto::MapBattleStatus> status_;
  engine::OrderedMap<std::int64_t, UnitRef> fighters_;  // by role
  float reportTimer_ = 0;                               // seconds since the last report
  IntValue challengeValue_;
};

}  // namespace game
