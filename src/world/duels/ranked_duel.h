#pragma once

#include <cstdint>
#include <optional>

#include "base/singletons.h"
#include "proto/game_data.pb.h"
#include "world/duels/duel.h"

namespace game {

// A duel for points, with opponents whom the server has chosen. It hears the result.
class PkManager : public LazySingleton<PkManager> {
 public:
  // None before the arena is open.
  const proto::PkData* GetPkData() const { return data_ ? &*data_ : nullptr; }

  void OnPkData(const proto::PkData& data);

 protected:
  void Init() override;

 private:
  void SpawnPk(const proto::PkData& data);
  void Report(bool won);
  // The winner stays on the arena until the curtain has closed: the map that comes ends the duel.
  void GoHome();
  // To whatever else the role does now: that is a loss, unless it has been decided.
  void GiveWay(bool travelBack);

  std::optional<proto::PkData> data_;
  std::optional<std::int64_t> lastDuel_;  // told again when a lost connection is back
  Duel duel_{
      BattleMode::kRankedDuel, "PkManager", {this, &PkManager::Report}, {this, &PkManager::GoHome}};
};

}  // namespace game
