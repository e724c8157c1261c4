#pragma once

#include <cstdint>
#include <optional>

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "world/bosses/boss_fight.h"

namespace game {

enum class WorldBossChangeType : std::int32_t {
  RefreshList,  // comes without a boss
  Update,
};

// The bosses that wander the world map, and the fight against one of them. The server keeps their
// hit points, for everybody who fights them; it is told what our party deals.
class WorldBossManager : public LazySingleton<WorldBossManager> {
 public:
  using Change = engine::Action<WorldBossChangeType, const proto::WorldBossValue*>;

  // None before the server has told of any.
  const proto::WorldBossData* GetWorldBossData() const { return bosses_ ? &*bosses_ : nullptr; }
  // The one being fought, also while the party is still on its way; none without a fight.
  const proto::WorldBossValue* GetCurrentBoss() const { return current_ ? &*current_ : nullptr; }

  void AddChangeListener(Change listener) { changed_.Add(std::move(listener)); }
  void RemoveChangeListener(const Change& listener) { changed_.Remove(listener); }

  // Takes the party to the boss's own map. A boss that the data doesn't have can't be fought.
  void EnterFight(const proto::WorldBossValue& boss);
  void StartFight(const proto::WorldBossValue& boss);
  void EndFight(bool travelBack);

  // --- Messages. Those about one boss mean nothing before the first list.
  void OnWorldBossData(const proto::WorldBossData& bosses);
  void OnBossSpawnNotice(const proto::Int32Data& index);
  void OnBossDeadNotice(const proto::Int32Data& index);
  void OnBossKilled(const proto::Int32Data& index);
  void OnWorldBossValue(const proto::WorldBossValue& boss);

 protected:
  void Init() override;

 private:
  void SendDamageReport(std::int64_t damage);
  void Forget(int index);
  void TellList() const;

  std::optional<proto::WorldBossData> bosses_;
  std::optional<proto::WorldBossValue> current_;
  BossFight fight_{BattleMode::kWorldBoss,
                   "StartChallengeWorldBoss",
                   {this, &WorldBossManager::SendDamageReport}};
  engine::Event<WorldBossChangeType, const proto::WorldBossValue*> changed_;
};

}  // namespace game
