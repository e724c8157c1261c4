/*
 * Carries a fight of two teams from the server's first status to the way back. That status starts
 * the gathering of both sides; then the curtain closes, the map opens and the units are spawned
 * and kept by role id. status_ goes both ways: the tick writes what is seen here into it and sends
 * it, and each newer status replaces it and is applied to the units. One that says the battle is
 * over shows the result and ends this exchange, while the map stays until EndBattle gives it back.
 */
#include "world/duels/map_battle.h"

#include <algorithm>

#include "combat/battle_modes.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "net/api_client.h"
#include "proto/meanings.h"
#include "stores/roles.h"
#include "world/duels/duel_exit.h"
#include "world/duels/duel_result.h"
#include "world/duels/told_fighters.h"
#include "world/fights/own_side.h"
#include "world/mobs/mob_counter.h"
#include "world/party/combat_stats.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

template <class Side>
FighterLoading::Side RolesOf(const Side& side) {
  FighterLoading::Side roles;
  for (const auto& member : side) roles.push_back(member.roleid());
  return roles;
}

// How far from the middle the hero stands.
float PlaceOf(const MemberSnapshot& fighter) {
  const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(
      fighter->encryptionRoleStateData.jobId.Value());
  return job ? static_cast<float>(job->pvpFont.Value()) : 0;
}

}  // namespace

void MapBattleManager::Init() {
  BattleModes::GetInstance().Register(BattleMode::kMapBattle,
                                      {.keepsBusy = [this] { return IsOn(); },
                                       .end = [this](bool travelBack) { EndBattle(travelBack); },
                                       .curtainTaken =
                                           [this] {
                                             // The other side waits.
                                             if (status_ && !loading_.IsLoading() && !map_.IsOpen())
                                               StartBattleScene();
                                           }});
  PkProgressDialog::GetInstance().onGiveUp.Add([this] {
    if (status_) SendForPlayer(EMapBattleGiveUp);
  });
}

// Reads status_ unchecked, so it may be called only while a battle is set.
bool MapBattleManager::IsChallenger() const {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  return status_->challengerroleid() == role->id.Value();
}

void MapBattleManager::OnMapBattleStatus(const proto::MapBattleStatus& status) {
  // A known battle takes the whole message as its new state, even while fighters are still being
  // gathered; fighters_ is empty then, so nobody is moved.
  if (status_) {
    status_ = status;
    return ApplyStatus();
  }
  if (status.status() == kBattleOver || !RoleStateManager::GetInstance().CurrentRole()) return;
  // Must come before status_ is set, since EndBattle clears it.
  EndBattle(false);  // the end of the last one may still show
  map_.Take();
  status_ = status;
  // Challengers are side 0 and their enemies side 1; SpawnTeams counts on this order.
  loading_.Start({RolesOf(status.challengerteammembers()), RolesOf(status.enemiesteammembers())});
}

// The other side must not wait for us.
void MapBattleManager::OnLoadingGivenUp() {
  HttpApiClient::GetInstance().SendServerCommand(EMapBattleGiveUp);
  EndBattle(true);
}

void MapBattleManager::StartBattleScene() {
  map_.Cover({this, &MapBattleManager::SpawnTeams});
  // Reports may start before the units stand; WriteSide passes over roles that it does not find in
  // fighters_.
  GameManager::GetInstance().AddFixedUpdateEvent({this, &MapBattleManager::ReportTick});
}

void MapBattleManager::SpawnTeams() {
  constexpr float kSpread = 1;
  map_.Take();
  // Another fight may have opened its own one.
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  MapEntryManager::GetInstance().OpenMap(role->mapId.Value());
  PkProgressDialog::GetInstance().Show();
  TeamManager::GetInstance().ClearPartyUnits();
  CombatStatsManager::GetInstance().ResetStats();
  OwnSide own;
  OtherSide others;
  for (const std::size_t side : {0, 1}) {
    // The challenger's client owns side 0; on the other client false == false makes side 1 its
    // own.
    const bool isOwn = (side == 0) == IsChallenger();
    const float direction = side == 0 ? -1.0f : 1.0f;
    for (const MemberSnapshot& fighter : loading_.fighters(side)) {
      // Both clients reckon alike: with a pvpFont of 3, side 0 is given x = -3 and side 1 x = 3.
      const float x = direction * PlaceOf(fighter);
      CombatModule* hero =
          isOwn ? own.Bring(fighter, x, kSpread) : others.Bring(fighter, x, kSpread);
      if (hero) fighters_[fighter->encryptionRoleStateData.id.Value()] = hero->GetCombat();
    }
  }
  own.Show();
}

// --- What goes to the server, and what comes from it

void MapBattleManager::ReportTick() {
  constexpr float kReportInterval = 1;  // seconds
  reportTimer_ += engine::Clocks::kFixedStep;
  if (reportTimer_ <= kReportInterval) return;
  // Takes off the interval instead of starting at 0, so time beyond it counts towards the next
  // report.
  reportTimer_ -= kReportInterval;
  WriteSide(*status_->mutable_challengerteammembers(), IsChallenger());
  WriteSide(*status_->mutable_enemiesteammembers(), !IsChallenger());
  HttpApiClient::GetInstance().SendServerMessage(*status_, EMapBattleStatusUpdate);
}

void MapBattleManager::WriteSide(Told& side, bool isOwn) const {
  for (proto::MapBattleTeamMemberValue& told : side) {
    const UnitRef* fighter = fighters_.Find(told.roleid());
    if (!fighter) continue;
    const CombatUnit& unit = **fighter;
    const bool isDead = unit.IsDeadOrInactive();
    // Kept at 0 or above, because ApplyTold takes -1 to mean that nothing is told.
    told.set_currenthp(isDead ? 0 : std::max(unit.vitals.hp.Value(), 0));
    // Only the client that moves a fighter writes its place; for the others the last told one
    // stays in the message.
    if (isDead || !isOwn) continue;
    const engine::Vec3 place = unit.GetPosition();
    // add_position appends, and PlaceAsTold accepts exactly two numbers, so the old pair has to go
    // first.
    told.clear_position();
    told.add_position(place.x);
    told.add_position(place.y);
  }
}

void MapBattleManager::ApplyStatus() {
  ApplyTold(status_->challengerteammembers(), IsChallenger());
  ApplyTold(status_->enemiesteammembers(), !IsChallenger());
  if (status_->status() != kBattleOver) return;
  // A result of 1 is a win for the challenger, 0 one for the other side. It must be read before
  // Stop clears status_.
  const bool won = status_->result() == IsChallenger();
  ConcludeDuel(map_, won, [this] { EndBattle(true); });
  Stop();
}

void MapBattleManager::ApplyTold(const Told& side, bool isOwn) {
  for (const proto::MapBattleTeamMemberValue& told : side) {
    const UnitRef* fighter = fighters_.Find(told.roleid());
    if (!fighter || told.currenthp() == -1) continue;
    RaiseHp(**fighter, told.currenthp());
    // Our own fighters move here, and a told place would put them back where they stood at an
    // earlier report.
    if (!isOwn) PlaceAsTold(**fighter, told.position());
  }
}

// After the result this only answers a report that crossed it.
void MapBattleManager::OnBattleOver() {
  if (status_) EndBattle(true);
}

// Leaves map_ alone, so IsOn stays true for an open map and EndBattle can still give it back after
// the result.
void MapBattleManager::Stop() {
  status_.reset();
  loading_.Stop();
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &MapBattleManager::ReportTick});
  fighters_.Clear();
}

void MapBattleManager::EndBattle(bool travelBack) {
  if (!IsOn()) return;
  Stop();
  PkProgressDialog::GetInstance().Hide();
  if (map_.IsOpen()) EndFighting();
  map_.GiveBack(travelBack);
}

void MapBattleManager::OnInt32Data(const proto::Int32Data& points) {
  challengeValue_ = points.value();
  UiSpawnMobNumController::GetInstance().SetChallengeLife(points.value());
}

}  // namespace game
