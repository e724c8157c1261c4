/*
 * Fights a duel that is settled on this client and tells the server its outcome. OnPkData closes
 * the curtain, SpawnPk stages both sides and only then stores data_, and duel_ calls back through
 * Report and GoHome. data_ marks a duel that counts: Report takes the id from it, so it has to
 * outlive the decision.
 */
#include "world/duels/ranked_duel.h"

#include "combat/battle_modes.h"
#include "net/reports.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/roles.h"
#include "world/duels/duel_exit.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

Duel::Side SnapshotsOf(const google::protobuf::RepeatedPtrField<proto::TeamMemberValue>& members) {
  Duel::Side side;
  for (const proto::TeamMemberValue& member : members) {
    side.push_back(RoleSnapshotBuilder::GetInstance().FromTeamMember(member));
  }
  return side;
}

}  // namespace

void PkManager::Init() {
  BattleModes::GetInstance().Register(BattleMode::kRankedDuel,
                                      {.keepsBusy = [this] { return data_ && duel_.ShowsResult(); },
                                       .isFought = [this] { return data_.has_value(); },
                                       .end = [this](bool travelBack) { GiveWay(travelBack); },
                                       .endsWithJourney = true});
  PkProgressDialog::GetInstance().onGiveUp.Add([this] {
    if (data_) duel_.Decide(false);
  });
}

void PkManager::OnPkData(const proto::PkData& data) {
  if (!RoleStateManager::GetInstance().CurrentRole() || data.pkid() == lastDuel_) return;
  MapEntryManager::GetInstance().StopTravelling();  // home from the last fight
  // The lambda keeps its own copy, since the message may be gone when the curtain has closed.
  duel_.Cover([this, data] { SpawnPk(data); });
}

void PkManager::SpawnPk(const proto::PkData& data) {
  constexpr float kDistance = 4;
  data_.reset();  // nothing is told of a duel that it replaces
  duel_.Stage(SnapshotsOf(data.ownteammembervalues()), SnapshotsOf(data.enemyteammembervalues()),
              kDistance);
  data_ = data;
  lastDuel_ = data.pkid();
}

void PkManager::Report(bool won) {
  // Duel 7 goes out as 7 and 1 when won, as 7 and 0 when lost.
  ReportManager::GetInstance().Tell(LongNumbers({data_->pkid(), won ? 1 : 0}), EPkResult);
}

void PkManager::GoHome() {
  PkProgressDialog::GetInstance().Hide();
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  MapEntryManager& maps = MapEntryManager::GetInstance();
  // What the player began before the end leads away from here.
  if (role->targetMapId > 0 || maps.IsBusy()) return;
  maps.RequestMapChange(role->mapId.Value());
}

void PkManager::GiveWay(bool travelBack) {
  if (!data_) return;
  // The order matters: Decide may lead to Report, which reads data_. Once data_ is gone, a second
  // call returns at once.
  duel_.Decide(false);
  data_.reset();
  duel_.End(travelBack);
}

}  // namespace game
