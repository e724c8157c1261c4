#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "base/key_values.h"
#include "base/singletons.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/role_snapshots.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/text/vectors.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"

namespace game {

// The team of the role being played, which may be that role alone: what the server last told of it,
// and the heroes of its members. This client fights for all of them.
class TeamManager : public LazySingleton<TeamManager> {
 public:
  template <class V>
  using ByRole = LongKeyValueListExtensions::List<V>;
  using MemberStatusTable = std::unordered_map<std::int64_t, std::int64_t>;
  using Members = std::vector<MemberSnapshot>;

  // --- The team.
  // Without members before the server has told of one.
  const EncryptionTeamData& Team() const { return team_; }
  bool IsMember(std::int64_t roleId) const { return PlaceIn(team_.teamMemberValues, roleId) >= 0; }
  // Those whose heroes are on the map, or on their way back to it: the team or its company.
  const Members& Fighters() const { return company_.empty() ? team_.teamMemberValues : company_; }
  // 0 for somebody of whom the server has told nothing.
  std::int64_t GetMemberStatus(std::int64_t roleId) const;

  void InviteToTeam(std::int64_t roleId);
  void PostRecruit(const proto::TeamRecruitValue& post);
  void CancelRecruit();
  void ApplyToRecruit(const proto::TeamRecruitValue& post);
  // Asks for the team if it is newer than ours.
  void PollVersion();

  // Also when a member's hero comes or returns. Adding one calls all of them.
  void AddTeamChangedListener(engine::Action<> listener);
  void RemoveTeamChangedListener(const engine::Action<>& listener);
  void AddRecruitDataListener(engine::Action<const proto::TeamRecruitData&> listener);
  void RemoveRecruitDataListener(const engine::Action<const proto::TeamRecruitData&>& listener);
  // Whether our own team is looking for members.
  void AddRecruitStateListener(engine::Action<bool> listener);
  void RemoveRecruitStateListener(const engine::Action<bool>& listener);
  void AddMemberStatusListener(engine::Action<const MemberStatusTable&> listener);

  // --- Its heroes on the map.
  const ByRole<engine::Handle<CombatModule>>& MemberModules() const { return memberModules_; }
  // Who has fallen, and when each may come back, in elapsed milliseconds.
  const ByRole<std::int64_t>& ReviveQueue() const { return reviveQueue_; }

  // The whole party anew, in a row around the point. Company takes its place until heroes come to
  // another map; who belongs to the team, too, comes as he is there.
  void SpawnPartyInFormation(float x, float y, float z, const Members& company = {});
  // The same where nobody fights; only the player's own hero can be seen.
  void SpawnPartyInVillage();
  // Shows everybody, for a fight in which all take part.
  void ShowPartyWithPets();
  // After a fight: counts and shows the party as its map has it.
  void RestoreParty();
  // Takes all heroes off the map, also those of a duel's other side, for a fight that brings its
  // own.
  void ClearPartyUnits();
  void ScatterParty();
  // Enters the map again behind the curtain, for heroes that look different now. From a fight or a
  // journey they come back so anyway.
  void ReapplyAfterSceneSwitch();

  // For the member's row: called when the numbers of its hero change, and every second with the
  // milliseconds until it comes back, less than 0 when others are first.
  void SetMemberRefreshAction(const EncryptionTeamMemberValue& member, engine::Action<> action);
  void RemoveMemberRefreshAction(const EncryptionTeamMemberValue& member);
  void SetReviveCountdownAction(const EncryptionTeamMemberValue& member,
                                engine::Action<std::int64_t> action);

  // --- Messages. Without a role in the world there is neither team nor map.
  void OnTeamData(const proto::TeamData& data);
  void OnTeamMemberValue(const proto::TeamMemberValue& value);
  void OnTeamInviteData(const proto::TeamInviteData& invitation);
  void OnTeamRecruitData(const proto::TeamRecruitData& data);
  void OnInt64Data(const proto::Int64Data& recruiting);
  void OnInt64Array2Data(const proto::Int64Array2Data& statuses);
  // The role has come to another map, which the curtain hides until it is there.
  void OnMapLoad(const proto::RoleMapData& map);
  // At once, if such a map still waits.
  void Arrive();
  // The role has come to a map.
  void OnRoleJoinGameData(const proto::RoleMapData& map);
  // The next wave on the same map.
  void OnRoleMapData50003(const proto::RoleMapData& map);

 protected:
  void Init() override;

 private:
  static std::int64_t RoleId(const EncryptionTeamMemberValue& member);
  // -1 for nobody of them.
  static int PlaceIn(const Members& members, std::int64_t roleId);
  void PruneSnapshots();

  // Takes the heroes of those who left off the map and brings those who came.
  void FollowChange(const Members& before);
  void RemoveMember(std::int64_t roleId);

  // Calls with the place and the snapshot of each fighter, but not of those without data.
  template <class F>
  void ForEachMember(F&& visit) const;
  CombatModule* FindHero(std::int64_t roleId) const;
  // Whether the party is there, be it fallen: a duel takes all of it off the map.
  bool IsOnMap() const { return !memberModules_.empty() || !reviveQueue_.empty(); }

  // None for a job that the data doesn't have.
  CombatModule* SpawnMember(const MemberSnapshot& member, const engine::Vec3& position);
  void Revive(std::int64_t roleId);
  void MoveOwnMember();
  // Shows the hero or hides it, by where its player stands.
  void PlaceMember(const EncryptionTeamMemberValue& member, CombatModule& hero) const;
  void OnMemberActionState(CombatModule* hero, ActionState state);
  void ReviveTick();
  void ReapplyRoleMapData();

  EncryptionTeamData team_;
  bool hasTeam_ = false;  // whether the server has told of one
  Members company_;       // fights in the team's place; mostly nobody
  // What the heroes on the map were made from, or last changed to.
  ByRole<MemberSnapshot> memberSnapshots_;
  MemberStatusTable memberStatuses_;
  engine::Event<> onTeamChanged_;
  engine::Event<const proto::TeamRecruitData&> onRecruitData_;
  engine::Event<bool> onRecruitState_;
  engine::Event<const MemberStatusTable&> onMemberStatuses_;

  std::optional<proto::RoleMapData> nextMap_;  // waits for the curtain to close
  ByRole<engine::Handle<CombatModule>> memberModules_;
  ByRole<std::int64_t> reviveQueue_;
  float reviveTimer_ = 0;  // seconds since the last look at the queue
  std::unordered_map<std::int64_t, engine::Action<>> memberRefreshActions_;
  std::unordered_map<std::int64_t, engine::Action<std::int64_t>> memberCountdownActions_;
};

}  // namespace game
