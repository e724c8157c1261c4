#include "server/fights/maps.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "core/data/map_node_template.h"
#include "core/data/monster_template.h"
#include "engine/data/files.h"
#include "server/base/scenes.h"
#include "server/fights/map_battles.h"
#include "server/fights/waves.h"
#include "server/hero/artifacts.h"
#include "server/hero/buffs.h"
#include "server/hero/inventory.h"
#include "server/hero/roles.h"
#include "server/people/friends.h"
#include "server/people/team.h"

namespace game::server {

namespace {

constexpr int kSpawnDelay = 3;  // seconds

// None on a peaceful map.
const TurnValue* WaveOf(const World& world, const proto::RoleMapData& map) {
  const MapNodeTemplate* node = FindTemplate(world.data->mapNodeTemplates, map.mapindex());
  if (!node) return nullptr;
  const auto turn = static_cast<std::size_t>(map.turnindex());
  const auto& waves = node->spawnDetail.turnValues;
  return turn < waves.size() ? &waves[turn] : nullptr;
}

// After the last wave comes the first.
void StartWave(World& world, proto::RoleMapData& map, int turn) {
  map.set_turnindex(turn);
  if (!WaveOf(world, map)) map.set_turnindex(0);
  map.set_turncounter(map.turncounter() + 1);
  map.set_startspawntime(world.Now());
  map.set_spawndelay(kSpawnDelay);
  map.clear_mobdamages();
  if (const TurnValue* wave = WaveOf(world, map)) {
    *map.mutable_mobdamages() = CountMobs(wave->mobInfoValues);
  }
}

void SendMap(World& world, Role& role, std::int32_t id) {
  role.lastMapMessage = id;
  role.lastMapAt = world.Now();
  if (id == EMapLoad) role.isAway = false;
  world.Send(role, id, role.data.mapdata());
}

// The maps between two, in travel order, the last one included; none without a road.
std::vector<int> FindRoad(const World& world, int from, int to) {
  std::vector<const MapNodeTemplate*> up;
  const MapNodeTemplate* node = FindTemplate(world.data->mapNodeTemplates, from);
  for (; node; node = node->rodeNode.parent) up.push_back(node);

  std::vector<int> road;
  auto meeting = up.end();
  node = FindTemplate(world.data->mapNodeTemplates, to);
  for (; node; node = node->rodeNode.parent) {
    meeting = std::ranges::find(up, node);
    if (meeting != up.end()) break;
    road.push_back(node->index.Value());
  }
  if (!node) return {};
  while (meeting != up.begin()) {
    road.push_back((*meeting)->index.Value());
    --meeting;
  }
  std::ranges::reverse(road);
  return road;
}

bool MayEnter(const World& world, Role& role, int mapIndex) {
  const MapNodeTemplate* node = FindTemplate(world.data->mapNodeTemplates, mapIndex);
  return node && node->unlockLevel.Value() <= role.state().unlock_level() &&
         node->attackPower.Value() <= role.state().attackpower() &&
         node->challengeValue.Value() <= CountChallenges(world, role);
}

// What the carter on the role's map takes for a way; none when he does not go there. His prices
// stand in the view of the map.
std::optional<int> FindFare(const World& world, const Role& role, int target) {
  const MapNodeTemplate* node = FindTemplate(world.data->mapNodeTemplates, role.state().mapindex());
  const auto asset = std::ranges::find_if(world.data->assets, [node](const AssetField& asset) {
    const auto* view = std::get_if<engine::Template*>(&asset.field);
    return node && view && *view == &node->mapModulePrefab;
  });
  if (asset == world.data->assets.end()) return std::nullopt;
  const std::string path = engine::Files::Get().Find("views", asset->name, ".json");
  if (path.empty()) return std::nullopt;
  const auto view = nlohmann::json::parse(engine::Files::ReadWhole(path));
  const auto none = nlohmann::json::array();
  for (const auto& person : view.at("BaseMapModule").value("npcInfos", none)) {
    for (const auto& way : person.value("transInfos", none)) {
      if (way.at("target") == target) return way.value("cost", 0);
    }
  }
  return std::nullopt;
}

}  // namespace

void EnterMap(World& world, Role& role, int mapIndex) {
  proto::RoleMapData& map = *role.data.mutable_mapdata();
  role.formerMap = map;
  role.state().set_mapindex(mapIndex);
  map.set_mapindex(mapIndex);
  map.clear_changemapindexes();
  role.position.reset();
  StartWave(world, map, 0);
}

namespace {

// What each one sees of the others depends on where they are.
void MoveTeam(World& world, Role& role) {
  SendComrades(world, role);
  SendMemberToOthers(world, role);
}

// One map after the other; without a journey the role comes back to its own. It always meets a
// whole wave.
void MoveOn(World& world, Role& role) {
  if (!role.journey.empty()) {
    EnterMap(world, role, role.journey.front());
    role.journey.erase(role.journey.begin());
    role.data.mutable_mapdata()->mutable_changemapindexes()->Add(role.journey.begin(),
                                                                 role.journey.end());
  } else {
    proto::RoleMapData& map = *role.data.mutable_mapdata();
    role.formerMap = map;
    StartWave(world, map, map.turnindex());
  }
  MoveTeam(world, role);
  SendMap(world, role, EMapLoad);
  if (!role.journey.empty()) ShowScene(world, role, [&world, &role] { MoveOn(world, role); });
}

void OnJoinGame(Player player) {
  Role& role = player.role;
  if (!player.client.hasInventory) OnInventoryInfo(player);
  if (!player.client.hasSkills) OnSkillList(player);
  const bool isEntering = !player.client.isInWorld;
  if (isEntering) {
    Enter(player.world, role);  // what that ends is news to him, who sees nothing yet
    player.client.isInWorld = true;
    role.position.reset();
    role.isAway = false;
    RenewBuffs(player.world, role);
    ApplyArtifacts(player.world, role);
    proto::RoleMapData& map = *role.data.mutable_mapdata();
    StartWave(player.world, map, map.turnindex());
    TellFriends(player.world, role);
    role.lastMapAt = player.world.Now();
  }
  proto::RoleJoinGameData world;
  *world.mutable_mapdata() = role.data.mapdata();
  *world.mutable_teamdata() = TeamValue(player.world, role);
  world.set_challengevalue(CountChallenges(player.world, role));
  player.client.Send(ERoleJoinGame, world);
  if (isEntering) Greet(player);
}

void StopJourney(World&, Role& role) {
  role.journey.clear();
  role.nextScene = nullptr;
  role.data.mutable_mapdata()->clear_changemapindexes();
}

// The way home leads out of all fights but battles on the map.
bool IsHeldBack(World& world, const Role& role, int target) {
  const bool isWayOut = target == role.state().mapindex() && !IsInMapBattle(world, role);
  return IsSurprised(world, role) && !isWayOut;
}

void OnChangeMap(Player player, const proto::Int32Data& map) {
  Role& role = player.role;
  if (IsHeldBack(player.world, role, map.value())) return;
  const bool isOnTheWay = !role.journey.empty() && role.journey.back() == map.value();
  if (isOnTheWay) return;  // the next map answers this copy too
  BreakOff(player.world, role);
  if (MayEnter(player.world, role, map.value())) {
    role.journey = FindRoad(player.world, role.state().mapindex(), map.value());
  }
  ShowScene(player.world, role, [&world = player.world, &role] { MoveOn(world, role); });
}

void OnRide(Player player, const proto::Int32Data& target) {
  World& world = player.world;
  Role& role = player.role;
  if (IsHeldBack(world, role, target.value())) return;
  if (role.state().mapindex() == target.value()) return;  // there by now
  const std::optional<int> fare = FindFare(world, role, target.value());
  if (!fare) return player.client.Tell(Notice::kGone);
  if (!MayEnter(world, role, target.value())) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  if (role.data.roleinventorydata().spritestones() < *fare) {
    return player.client.Tell(Notice::kSoulStonesShort);
  }
  BreakOff(world, role);
  ShowScene(world, role, [&world, &role, target = target.value(), fare = *fare] {
    if (PaySoulStones(world, role, fare)) role.journey = {target};
    MoveOn(world, role);
  });
}

// A server that was started anew knows of a journey only what the player was told.
void ResumeJourney(World& world, Role& role) {
  const auto& left = role.data.mapdata().changemapindexes();
  if (left.empty() || !role.journey.empty()) return;
  role.journey.assign(left.begin(), left.end());
  ShowScene(world, role, [&world, &role] { MoveOn(world, role); });
}

// Whoever was on his way goes on.
void EnterWorld(World& world, Role& role) {
  const bool isTravelling =
      !role.journey.empty() || !role.data.mapdata().changemapindexes().empty();
  if (!isTravelling) return StopJourney(world, role);
  DrawCurtain(world, role);
  ResumeJourney(world, role);
}

void SendMapAgain(World& world, Role& role) {
  if (role.lastMapMessage != EMapLoad) return SendMap(world, role, role.lastMapMessage);
  if (!role.nextScene) ShowScene(world, role, [&world, &role] { MoveOn(world, role); });
}

// Whether that was the last of the map's monsters.
bool TakeKills(World& world, Role& role, proto::RoleMapData& map,
               const proto::RoleMapData& report) {
  const TurnValue* wave = WaveOf(world, map);
  if (!wave || AreAllDead(map.mobdamages())) return false;
  Reward reward =
      CountKills(world, *map.mutable_mobdamages(), report.mobdamages(), wave->mobInfoValues);
  const bool isCleared = AreAllDead(map.mobdamages());
  if (isCleared) reward.Roll(wave->dropDetail, world.random);
  GiveReward(world, role, reward);
  return isCleared;
}

void OnMobKill(Player player, const proto::RoleMapData& report) {
  World& world = player.world;
  Role& role = player.role;
  const auto isOf = [&report](const proto::RoleMapData& map) {
    return report.mapindex() == map.mapindex() && report.turncounter() == map.turncounter();
  };
  proto::RoleMapData& map = *role.data.mutable_mapdata();
  if (!isOf(map)) {
    if (isOf(role.formerMap)) TakeKills(world, role, role.formerMap, report);
    if (world.Now() - role.lastMapAt >= kLostAfter) SendMapAgain(world, role);
    return;
  }
  // A fight that came and went while his line was gone has not led him away.
  if (world.Now() >= role.curtainUntil) role.isAway = false;
  if (!TakeKills(world, role, map, report)) return;
  StartWave(world, map, map.turnindex() + 1);
  SendMap(world, role, EMapNextTurn);
}

void OnMapOtherRole(Player player, const proto::OtherPlayerStatus& status) {
  const engine::Vec2 position{status.positionx(), status.positiony()};
  const int map = player.role.state().mapindex();
  if (WaveOf(player.world, player.role.data.mapdata()) || !std::isfinite(position.x) ||
      !std::isfinite(position.y)) {
    return;
  }
  player.role.position = position;

  proto::OtherPlayerData others;
  others.set_version(player.world.NextNumber());
  for (const auto& [id, role] : player.world.roles) {
    const bool isHere = role.position && !role.isAway && role.state().mapindex() == map;
    if (!isHere || !player.world.IsPresent(role)) continue;
    proto::OtherPlayerValue& other = *others.add_otherplayervalues();
    other.set_roleid(id);
    other.set_rolejobid(role.state().jobid());
    other.set_roleshapeindex(role.state().skinindex());
    other.set_rolepetindex(role.state().petindex());
    other.set_positionx(role.position->x);
    other.set_positiony(role.position->y);
    other.set_rolename(role.state().name());
    other.set_mapindex(map);
  }
  player.client.Send(EMapOtherRole, others);
}

}  // namespace

Topic MapTopic() {
  return {.routes = {{EChangeMap, &OnChangeMap},
                     {ETrans, &OnRide},
                     {ERoleJoinGame, &OnJoinGame, When::kAnyTime},
                     {EMapMobKill, &OnMobKill},
                     {EMapOtherRole, &OnMapOtherRole}},
          .welcomeBack = [](Player player) { ResumeJourney(player.world, player.role); },
          .enter = &EnterWorld,
          .breakOff = &StopJourney};
}

}  // namespace game::server
