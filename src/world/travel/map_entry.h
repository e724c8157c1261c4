#pragma once

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "proto/game_data.pb.h"
#include "stores/roles.h"

namespace game {

class BaseMapModule;

// Takes a role into the world and from one place of the world to another: it asks the server, which
// moves the role along the roads, and opens each map that the server reports.
class MapEntryManager : public LazySingleton<MapEntryManager> {
 public:
  // With a role of the list; it is the current one from then on.
  void EnterGame(const RoleProfile& role);
  // By the number of the map node. Fights and runs end by asking for the role's own map.
  void RequestMapChange(int target);
  // For a fight: no late request moves the role out of it.
  void StopTravelling();

  // With the party to the map of a boss of the open world. The fights themselves listen for it.
  void EnterWorldBossBattle(const proto::WorldBossValue& boss) { onWorldBossBattle.Fire(boss); }
  engine::Event<const proto::WorldBossValue&> onWorldBossBattle;
  void EnterSummonWorldBossBattle(const proto::SummonWorldBossValue& boss) {
    onSummonWorldBossBattle.Fire(boss);
  }
  engine::Event<const proto::SummonWorldBossValue&> onSummonWorldBossBattle;

  // Only shows it.
  void OpenMap(int index);
  // The role stands on this map now.
  void OnRoleMapData(const proto::RoleMapData& data);
  // The next wave of monsters on the same map.
  void RefreshMapMobs(const proto::RoleMapData& data);

  // Whether any special fight or run is under way, during which much else is refused.
  bool IsBusy() const;

  // Listeners get the number of each map that opens.
  void AddMapIndexListener(engine::Action<int> listener);
  void RemoveMapIndexListener(const engine::Action<int>& listener);

 protected:
  void Init() override;

 private:
  void OnTravelGivenUp();

  engine::Handle<BaseMapModule> ownMap_;  // none while a fight has its own in its place
  bool entering_ = false;                 // a role has joined, and its first map hasn't come yet
  engine::Event<int> mapIndexChanged_;
};

}  // namespace game
