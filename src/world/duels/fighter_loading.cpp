/*
 * Loads the fighters of a duel one request at a time. Start takes the role ids by side;
 * RequestNext asks for the first one not here, and Add files the answer and calls it again, until
 * nobody is missing and onLoaded_ follows. RetryTick repeats a request that stays unanswered and
 * ends in GiveUp. Since the next request is worked out from sides_ and loaded_, answers may come
 * twice or out of order.
 */
#include "world/duels/fighter_loading.h"

#include <algorithm>
#include <utility>

#include "combat/battle_modes.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/scene/clocks.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "proto/numbers.h"
#include "ui/notice_dialog.h"
#include "world/duels/duel_loading.h"

namespace game {

FighterLoading::FighterLoading(std::int32_t request, engine::Action<> loaded,
                               engine::Action<> given_up)
    : request_(request), onLoaded_(std::move(loaded)), onGivenUp_(std::move(given_up)) {}

void FighterLoading::Start(std::vector<Side> sides) {
  sides_ = std::move(sides);
  // Ids below 1 go before anything is counted: of 5, 0 and 8, two are asked for.
  for (Side& side : sides_) std::erase_if(side, [](std::int64_t role) { return role < 1; });
  loaded_.assign(sides_.size(), {});
  retryTimer_ = 0;
  retries_ = 0;
  isLoading_ = true;
  BattleModes::GetInstance().onFightComes.Fire();
  FriendPkDialog::GetInstance().Show();
  GameManager::GetInstance().AddFixedUpdateEvent({this, &FighterLoading::RetryTick});
  RequestNext();
}

void FighterLoading::Stop() {
  // A second call does nothing, so an owner may stop a loading that is already done.
  if (!std::exchange(isLoading_, false)) return;
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &FighterLoading::RetryTick});
  FriendPkDialog::GetInstance().Hide();
}

bool FighterLoading::Has(std::size_t side, std::int64_t role) const {
  return std::ranges::any_of(loaded_[side], [role](const MemberSnapshot& fighter) {
    return fighter->encryptionRoleStateData.id.Value() == role;
  });
}

void FighterLoading::RequestNext() {
  std::size_t all = 0;
  for (const Side& side : sides_) all += side.size();
  std::size_t here = 0;
  for (std::size_t i = 0; i < sides_.size(); ++i) {
    for (const std::int64_t role : sides_[i]) {
      if (Has(i, role)) {
        ++here;
        continue;
      }
      // A role is missing here, so all is at least 1. With the first two of four loaded this gives
      // 0.5.
      FriendPkDialog::GetInstance().SetProgress(static_cast<float>(here) / static_cast<float>(all));
      HttpApiClient::GetInstance().SendServerMessage(LongNumber(role), request_);
      return;
    }
  }
  FriendPkDialog::GetInstance().SetProgress(1);
  // Comes first, so that IsLoading is false when onLoaded_ begins the fight.
  Stop();
  onLoaded_();
}

void FighterLoading::Add(const proto::TeamMemberValue& fighter) {
  if (!isLoading_) return;
  const MemberSnapshot snapshot = RoleSnapshotBuilder::GetInstance().FromTeamMember(fighter);
  const std::int64_t role = snapshot->encryptionRoleStateData.id.Value();
  // Nobody stands on both sides.
  const auto side = std::ranges::find_if(
      sides_, [role](const Side& roles) { return std::ranges::find(roles, role) != roles.end(); });
  const auto place = static_cast<std::size_t>(side - sides_.begin());
  if (side != sides_.end() && !Has(place, role)) {
    loaded_[place].push_back(snapshot);
    // A new fighter sets the count back, a repeated answer doesn't.
    retries_ = 0;
  }
  RequestNext();
}

void FighterLoading::RetryTick() {
  constexpr float kRetryInterval = 3;  // seconds
  constexpr int kMostRetries = 9;
  retryTimer_ += engine::Clocks::kFixedStep;
  if (retryTimer_ <= kRetryInterval) return;
  retryTimer_ = 0;
  // The tenth time gives up. The timer runs on when somebody comes, so that is some 27 to 30
  // seconds after the last arrival.
  if (++retries_ > kMostRetries) return GiveUp();
  OrderManager::GetInstance().AskIfAlive();
  RequestNext();
}

void FighterLoading::GiveUp() {
  Stop();
  Notify(Word("网络不好,请重新尝试"));
  onGivenUp_();
}

}  // namespace game
