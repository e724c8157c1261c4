#pragma once

#include <cstdint>
#include <optional>
#include <utility>

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "world/bosses/boss_fight.h"
#include "world/bosses/world_boss.h"

namespace game {

// The bosses that players have called up, and the fight against one of them, for which there is
// only so much time. The server keeps their hit points, as with those that come by themselves.
class SummonWorldBossManager : public LazySingleton<SummonWorldBossManager> {
 public:
  using Change = engine::Action<WorldBossChangeType, const proto::SummonWorldBossValue*>;

  // None before the server has told of any.
  const proto::SummonWorldBossData* GetSummonBossData() const {
    return bosses_ ? &*bosses_ : nullptr;
  }
  // The one being fought, also while the party is still on its way; none without a fight.
  const proto::SummonWorldBossValue* GetCurrentBossValue() const {
    return current_ ? &*current_ : nullptr;
  }

  void AddSummonBossListener(Change listener) { changed_.Add(std::move(listener)); }
  void RemoveSummonBossListener(const Change& listener) { changed_.Remove(listener); }

  // Takes the party to the boss's own map. A boss that the data doesn't have can't be fought.
  void EnterChallenge(const proto::SummonWorldBossValue& boss);
  void StartChallenge(const proto::SummonWorldBossValue& boss);
  void LeaveBattle(bool travelBack);

  // --- Messages. Those about one boss mean nothing before the first list.
  void OnSummonWorldBossData(const proto::SummonWorldBossData& bosses);
  void OnInt32Data51007(const proto::Int32Data& spawned);
  void OnInt32Data51008(const proto::Int32Data& dead);
  void OnInt32Data52006(const proto::Int32Data& killed);
  void OnSummonWorldBossValue(const proto::SummonWorldBossValue& boss);

 protected:
  void Init() override;

 private:
  void ReportSummonBossDamage(std::int64_t damage);

  std::optional<proto::SummonWorldBossData> bosses_;
  std::optional<proto::SummonWorldBossValue> current_;
  bool hasJustSetOut_ = false;  // the next list says whether the boss is still there for him
  BossFight fight_{BattleMode::kSummonedBoss,
                   "StartChallengeWorldBoss",
                   {this, &SummonWorldBossManager::ReportSummonBossDamage}};
  engine::Event<WorldBossChangeType, const proto::SummonWorldBossValue*> changed_;
};

}  // namespace game
