#include "world/duels/ranked_duel.h"

#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "world/duels/duel_exit.h"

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
  PkProgressDialog::GetInstance().onGiveUp.Add([this] {
    if (data_) duel_.Decide(false);
  });
}

void PkManager::OnPkData(const proto::PkData& data) {
  duel_.Cover([this, data] { SpawnPk(data); });
}

void PkManager::SpawnPk(const proto::PkData& data) {
  constexpr float kDistance = 4;
  data_ = data;
  duel_.Stage(SnapshotsOf(data.ownteammembervalues()), SnapshotsOf(data.enemyteammembervalues()),
              kDistance);
}

void PkManager::Report(bool won) {
  HttpApiClient::GetInstance().SendServerMessage(LongNumbers({data_->pkid(), won ? 1 : 0}),
                                                 EPkResult);
}

void PkManager::EndPk() {
  data_.reset();
  duel_.End(true);
}

}  // namespace game
