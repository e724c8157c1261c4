/*
 * Runs a duel against a friend's team. OnFriendPkData checks whether it can begin now, keeps the
 * message in data_ and starts the loading; StartDuel asks for the curtain, and SpawnDuel stages
 * the loaded teams behind it. data_ marks the whole stretch as busy, and EndDuel can be called at
 * each point of it.
 */
#include "world/duels/friend_duel.h"

#include <algorithm>
#include <cstdint>

#include "combat/battle_modes.h"
#include "stores/roles.h"
#include "world/duels/duel_exit.h"
#include "world/travel/map_entry.h"

namespace game {

void FriendPkManager::Init() {
  BattleModes::GetInstance().Register(BattleMode::kFriendDuel,
                                      {.keepsBusy = [this] { return data_.has_value(); },
                                       .end = [this](bool travelBack) { EndDuel(travelBack); },
                                       .curtainTaken =
                                           [this] {
                                             // Between the loading and the open map the duel waits
                                             // for the curtain. Once that is taken it ends, or
                                             // data_ would keep the player busy.
                                             if (!loading_.IsLoading() && !duel_.IsOpen())
                                               EndDuel(false);
                                           }});
  PkProgressDialog::GetInstance().onGiveUp.Add([this] {
    // Giving up counts as a defeat, so the result is shown before the end.
    if (data_) duel_.Decide(false);
  });
}

void FriendPkManager::OnFriendPkData(const proto::FriendPkData& data) {
  if (!RoleStateManager::GetInstance().CurrentRole()) return;
  // The player may have asked for it before the end of a ranked duel.
  const bool isBetween = !data_ && BattleModes::GetInstance().IsBusyWith(BattleMode::kRankedDuel);
  if (MapEntryManager::GetInstance().IsBusy() && !isBetween) return;
  const auto isRole = [](std::int64_t id) { return id > 0; };
  if (std::ranges::none_of(data.ownteam(), isRole) &&
      std::ranges::none_of(data.friendteam(), isRole)) {
    return;  // nobody would end it
  }
  MapEntryManager::GetInstance().StopTravelling();  // home from the last fight
  // Set before Start fires onFightComes, so the duel counts as busy by then.
  data_ = data;
  loading_.Start({{data.ownteam().begin(), data.ownteam().end()},
                  {data.friendteam().begin(), data.friendteam().end()}});
}

void FriendPkManager::StartDuel() {
  duel_.Cover({this, &FriendPkManager::SpawnDuel});
}

void FriendPkManager::SpawnDuel() {
  constexpr float kDistance = 6;
  // Side 0 is the own team and side 1 the friend's, in the order passed to Start.
  duel_.Stage(loading_.fighters(0), loading_.fighters(1), kDistance);
}

void FriendPkManager::EndDuel(bool travelBack) {
  if (!data_) return;
  data_.reset();
  loading_.Stop();
  duel_.End(travelBack);
}

}  // namespace game
