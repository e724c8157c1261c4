#pragma once

#include <cstdint>
#include <optional>

#include "base/singletons.h"
#include "combat/battle_modes.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "world/bosses/boss_fight.h"

namespace game {

// The fight of a guild against a boss on a map of its own. The server begins it by telling how the
// boss stands, goes on telling, and ends it.
template <class T>
class GuildBossBattle : public LazySingleton<T> {
 public:
  // None without a fight.
  const proto::GuildBossValue* GetGuildBossValue() const { return boss_ ? &*boss_ : nullptr; }

  void EndBattle(bool travelBack);

  // --- Messages.
  void OnGuildBossValue(const proto::GuildBossValue& boss);
  // The boss has fallen, or the time is over.
  void OnBattleOver();

 protected:
  void Init() override;

 private:
  void StartBattle();
  void ReportBossDamage(std::int64_t damage);

  std::optional<proto::GuildBossValue> boss_;
  // Of which something may still be on its way, until the next map has come.
  std::optional<std::int64_t> lastFight_;
  BossFight fight_{T::kMode, "SpawnGuildHunterBoss", {this, &GuildBossBattle::ReportBossDamage}};
};

// The boss that one member has called.
class GuildHunterBossBattleManager : public GuildBossBattle<GuildHunterBossBattleManager> {
 public:
  static constexpr BattleMode kMode = BattleMode::kGuildHunterBoss;
  static constexpr std::int32_t kReport = EGuildBossDamage;
};

// The one that the whole guild wears down together.
class GuildShareBossBattleManager : public GuildBossBattle<GuildShareBossBattleManager> {
 public:
  static constexpr BattleMode kMode = BattleMode::kGuildShareBoss;
  static constexpr std::int32_t kReport = EGuildHunterBossDamage;
};

extern template class GuildBossBattle<GuildHunterBossBattleManager>;
extern template class GuildBossBattle<GuildShareBossBattleManager>;

}  // namespace game
