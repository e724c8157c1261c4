/*
 * Sends the requests that move a role and carries out the map reports that answer them. EnterGame
 * and RequestMapChange ask through the reliable requests; OnRoleMapData then opens the map, hands
 * its monsters on and tells the listeners. If a journey gets no answer, OnTravelGivenUp cleans up
 * and, where needed, asks for the role's own map.
 */
#include "world/travel/map_entry.h"

#include <numeric>
#include <utility>

#include "combat/battle_modes.h"
#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "net/api_client.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "ui/notice_dialog.h"
#include "world/guide/newbie_guide.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_counter.h"
#include "world/mobs/mob_spawner.h"
#include "world/travel/route_line.h"
#include "world/travel/travel_dialog.h"

namespace game {

namespace {

// Adds up what is left of each kind: entries with 3 and 5 left give 8.
int CountMobs(const proto::RoleMapData& data) {
  const auto& mobs = data.mobdamages();
  return std::accumulate(mobs.begin(), mobs.end(), 0, [](int sum, const proto::MobDamage& mob) {
    return sum + mob.mobleftnum();
  });
}

}  // namespace

void MapEntryManager::Init() {
  ReliableRequestManager::GetInstance().AddEndListener(EMapLoad,
                                                       {this, &MapEntryManager::OnTravelGivenUp});
}

// The role and its id are set before the first command goes out. The map itself comes later by
// OnRoleMapData, which finds entering_ set and clears it.
void MapEntryManager::EnterGame(const RoleProfile& role) {
  RoleStateManager::GetInstance().SetCurrentRole(role);
  HttpApiClient& server = HttpApiClient::GetInstance();
  server.SetCurrentRoleId(role->id.Value());
  server.SendServerCommand(EInventoryInfo);
  server.SendServerCommand(ERoleSkillList);
  ReliableRequestManager::GetInstance().SendReliable(Number(role->mapId.Value()), ERoleJoinGame,
                                                     ERoleJoinGame, 15);
  GameManager::GetInstance().syncStatus = true;
  entering_ = true;
}

void MapEntryManager::RequestMapChange(int target) {
  // Zero or less shows no route and keeps the old target, but the request is still sent.
  if (target > 0) {
    RoleStateManager::GetInstance().CurrentRole()->targetMapId = target;
    UiMoveLine& line = UiMoveLine::GetInstance();
    line.ShowMoveLine(ScriptObjectManager::GetInstance().GetMapNodeTemplate(target));
    // The route includes both ends, so four nodes take three changes. No route gives -1 and shows
    // no dialog; the cast before the subtraction keeps that from wrapping round.
    const int changes = static_cast<int>(line.moveLines().size()) - 1;
    if (changes > 0) MapChangingDialog::GetInstance().ShowChangesLeft(changes);
  }
  // Waits under EMapLoad, the id that StopTravelling forgets and that Init listens to.
  ReliableRequestManager::GetInstance().SendReliable(Number(target), EChangeMap, EMapLoad, 10);
}

void MapEntryManager::StopTravelling() {
  ReliableRequestManager::GetInstance().Forget(EMapLoad);
  MapChangingDialog::GetInstance().Hide();
  RoleStateManager::GetInstance().CurrentRole()->targetMapId = 0;
}

// The dialog has no way to close it, so it must not wait for an answer that never comes.
void MapEntryManager::OnTravelGivenUp() {
  StopTravelling();
  RequestTextDialog::GetInstance().ShowWithAutoHide(Word("网络不好,请重新尝试"), 3000);
  // A fight is over, and its map still stands: nothing but the own one brings the party back.
  const bool isStranded = !ownMap_ && !IsBusy();
  if (isStranded) RequestMapChange(RoleStateManager::GetInstance().CurrentRole()->mapId.Value());
}

void MapEntryManager::OpenMap(int index) {
  const MapNodeTemplate* node = ScriptObjectManager::GetInstance().GetMapNodeTemplate(index);
  // An unknown index passes an empty template on.
  MapManager::GetInstance().OpenMap(node ? node->mapModulePrefab : engine::Template());
}

void MapEntryManager::OnRoleMapData(const proto::RoleMapData& data) {
  BattleModes::GetInstance().End(BattleMode::kRankedDuel, false);
  const auto& changes = data.changemapindexes();
  // The last change on the list is the journey's end; an empty list means the role has arrived.
  RoleStateManager::GetInstance().CurrentRole()->targetMapId =
      changes.empty() ? 0 : changes[changes.size() - 1];

  MobSpawnManager::GetInstance().ClearSpawnedMobs();
  OpenMap(data.mapindex());
  // Remembered only here, not in OpenMap, so a map that is merely shown doesn't count as the
  // role's own.
  ownMap_ = MapManager::GetInstance().GetCurrentMap();
  const MapNodeTemplate* node =
      ScriptObjectManager::GetInstance().GetMapNodeTemplate(data.mapindex());
  MobSpawnManager::GetInstance().SetMapData(data, node);

  UiSpawnMobNumController& counter = UiSpawnMobNumController::GetInstance();
  if (data.mobdamages().empty()) {
    counter.Hide();
  } else {
    counter.SetLocalPlayerList(node && node->mapPvpType != MapPvpType::Normal);
    counter.SetMaxValue(CountMobs(data));
    counter.Show();
  }
  // Fired after map, monsters and counter are set, so listeners find the new state.
  mapIndexChanged_.Fire(data.mapindex());
  // A guide points at what can be seen.
  if (std::exchange(entering_, false)) NewbieGuideManager::GetInstance().Check();
}

// Leaves map, target and listeners alone; just the monsters' data and the counter's maximum
// change.
void MapEntryManager::RefreshMapMobs(const proto::RoleMapData& data) {
  MobSpawnManager::GetInstance().SetMapData(
      data, ScriptObjectManager::GetInstance().GetMapNodeTemplate(data.mapindex()));
  UiSpawnMobNumController::GetInstance().SetMaxValue(CountMobs(data));
}

bool MapEntryManager::IsBusy() const {
  return BattleModes::GetInstance().IsBusy();
}

void MapEntryManager::AddMapIndexListener(engine::Action<int> listener) {
  mapIndexChanged_.Add(std::move(listener));
}

void MapEntryManager::RemoveMapIndexListener(const engine::Action<int>& listener) {
  mapIndexChanged_.Remove(listener);
}

}  // namespace game
