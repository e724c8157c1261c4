/*
 * Moves roles from map to map and runs the waves of monsters there. OnChangeMap and OnRide fill
 * the list of maps ahead, which lies in the role's map data and so goes to the player with it.
 * ShowMap takes one map off that list at a time, and TravelOn leads on until it is empty. EnterMap
 * and StartWave set up a wave; OnMobKill takes kills off it and starts the next when all are dead.
 * Map index and turn counter together tell which wave a report means.
 */
#include "server/fights/maps.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "core/data/map_node_template.h"
#include "core/data/monster_template.h"
#include "engine/data/files.h"
#include "server/base/members.h"
#include "server/base/notes.h"
#include "server/base/places.h"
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

struct FormerMap {
  proto::RoleMapData map;  // of which the last kills may still be told
};

// Maps to come on a journey, as the player was told.
auto& MapsAhead(Role& role) {
  return *role.data.mutable_mapdata()->mutable_changemapindexes();
}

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
  // The turn may be one past the end: with 3 waves, turn 3 finds none and falls back to 0.
  map.set_turnindex(turn);
  if (!WaveOf(world, map)) map.set_turnindex(0);
  // Counts up even when the same wave comes again, so that a report on its earlier run doesn't
  // match.
  map.set_turncounter(map.turncounter() + 1);
  map.set_startspawntime(world.Now());
  map.set_spawndelay(kSpawnDelay);
  map.clear_mobdamages();
  if (const TurnValue* wave = WaveOf(world, map)) {
    *map.mutable_mobdamages() = CountMobs(wave->mobInfoValues);
  }
}

// The maps between two, in travel order, the last one included; none without a road.
std::vector<int> FindRoad(const World& world, int from, int to) {
  // The maps form a tree. This lists the way from the start up to the root; the next loop climbs
  // from the target until it meets that list. For A and B, both under H, the list begins A, H, the
  // climb notes B and meets H, H is added, and turned round the road is H, B. The start itself is
  // left out, so a road to the same map is empty.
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
  // The asset whose field is the address of this map's module names the view file, which is read
  // anew for each fare. A way without a cost gives 0, a free ride, while no result means that
  // there is no such way.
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

// Declared ahead because the three need each other: kOwnMap names ShowMap, which calls TravelOn,
// which leads to kOwnMap.
bool ShowMap(World& world, Role& role);

void StopJourney(World&, Role& role) {
  MapsAhead(role).Clear();
}

constexpr Place kOwnMap = {.show = &ShowMap, .leave = &StopJourney};

// Whoever is on his way goes on.
void TravelOn(World& world, Role& role) {
  if (!MapsAhead(role).empty()) Lead(world, role, kOwnMap);
}

// One map after the other; without a journey the role comes back to its own. It always meets a
// whole wave.
bool ShowMap(World& world, Role& role) {
  auto& ahead = MapsAhead(role);
  if (ahead.empty()) {
    EnterMap(world, role, role.state().mapindex());
  } else {
    // Copied and taken off the list before the map is entered, so that the message below shows
    // only what is still ahead. With H and B ahead, the first call enters H and sends B, the
    // second enters B and ends the journey.
    const int next = ahead[0];
    ahead.erase(ahead.begin());
    EnterMap(world, role, next);
  }
  // What each one sees of the others depends on where they are.
  SendComrades(world, role);
  SendMemberToOthers(world, role);
  SendState(world, role, EMapLoad, role.data.mapdata());
  TravelOn(world, role);
  return true;
}

// Runs the enter steps of the topics only after EnterPlace; a map battle still running is lost in
// one of them.
void Enter(World& world, Role& role) {
  role.lastReport = 0;
  EnterPlace(world, role);
  for (const Topic& topic : world.topics) {
    if (topic.enter) topic.enter(world, role);
  }
}

void Greet(Player player) {
  for (const Topic& topic : player.world.topics) {
    if (topic.greet) topic.greet(player);
  }
}

void OnJoinGame(Player player) {
  Role& role = player.role;
  if (!player.client.hasInventory) OnInventoryInfo(player);
  if (!player.client.hasSkills) OnSkillList(player);
  // A client already in the world that asks again skips the set-up: it gets no new wave, greeting
  // or journey.
  const bool isEntering = !player.client.isInWorld;
  if (isEntering) {
    Enter(player.world, role);  // what that ends is news to him, who sees nothing yet
    player.client.isInWorld = true;
    RenewBuffs(player.world, role);
    ApplyArtifacts(player.world, role);
    EnterMap(player.world, role, role.state().mapindex());
    TellFriends(player.world, role);
  }
  proto::RoleJoinGameData world;
  *world.mutable_mapdata() = role.data.mapdata();
  *world.mutable_teamdata() = TeamValue(player.world, role);
  world.set_challengevalue(CountChallenges(player.world, role));
  SendState(player.world, role, ERoleJoinGame, world);
  if (!isEntering) return;
  Greet(player);
  TravelOn(player.world, role);
}

// The way home leads out of all fights but battles on the map.
bool IsHeldBack(World& world, Role& role, int target) {
  // A drawn curtain holds a role in battle back from any target, while a surprised role outside a
  // battle may still ask for its own map.
  return IsInMapBattle(world, role) ? IsCurtainDrawn(world, role)
                                    : IsSurprised(world, role) && target != role.state().mapindex();
}

void OnChangeMap(Player player, const proto::Int32Data& map) {
  World& world = player.world;
  Role& role = player.role;
  if (IsHeldBack(world, role, map.value())) return;
  // The road is found inside the callback, from the map where the role is by then. If it may not
  // enter the target, nothing is added, and ShowMap without maps ahead returns to the own map.
  Lead(world, role, kOwnMap, [&world, &role, target = map.value()] {
    if (!MayEnter(world, role, target)) return;
    const std::vector<int> road = FindRoad(world, role.state().mapindex(), target);
    MapsAhead(role).Add(road.begin(), road.end());
  });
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
  Lead(world, role, kOwnMap, [&world, &role, target = target.value(), fare = *fare] {
    // The stones are checked above so that the player can be told, but paid only here, and without
    // payment there is no journey. The ride goes straight to the target, without the maps between.
    if (PaySoulStones(world, role, fare)) MapsAhead(role).Add(target);
  });
}

void TakeKills(World& world, Role& role, proto::RoleMapData& map,
               const proto::RoleMapData& report) {
  const TurnValue* wave = WaveOf(world, map);
  // A wave already cleared takes no more reports, so its own drop below is rolled only once.
  if (!wave || AreAllDead(map.mobdamages())) return;
  Reward reward =
      CountKills(world, *map.mutable_mobdamages(), report.mobdamages(), wave->mobInfoValues);
  if (AreAllDead(map.mobdamages())) reward.Roll(wave->dropDetail, world.random);
  GiveReward(world, role, reward);
}

void OnMobKill(Player player, const proto::RoleMapData& report) {
  World& world = player.world;
  Role& role = player.role;
  const auto isOf = [&report](const proto::RoleMapData& map) {
    return report.mapindex() == map.mapindex() && report.turncounter() == map.turncounter();
  };
  proto::RoleMapData& map = *role.data.mutable_mapdata();
  proto::RoleMapData& former = NoteOf<FormerMap>(role).map;
  const bool isLate = !isOf(map);
  // Kills are taken before the reply is chosen, so a client that lags behind still gets those on
  // the map it has just left. An earlier wave on the same map needs no copy when OnMobKill
  // replaces it, as all its mobs are dead by then.
  if (isOf(isLate ? former : map)) TakeKills(world, role, isLate ? former : map, report);
  // Whoever still names a journey that was broken off has missed that, too.
  const bool isSameWay = std::ranges::equal(report.changemapindexes(), MapsAhead(role));
  if (isLate || !isSameWay) {
    if (!HasMissedState(world, role)) return;
    // If only the wave differs, sending the present one is enough; another map, place or journey
    // goes through LeadAgain.
    const bool isThere = IsOnOwnMap(role) && isSameWay && report.mapindex() == map.mapindex();
    if (!isThere) return LeadAgain(world, role);
    return SendState(world, role, EMapNextTurn, map);  // without a curtain
  }
  const bool isHere = !MapsAhead(role).empty() || Hear(world, role, kOwnMap);
  // A peaceful map has an empty mob list, which counts as all dead, so the wave has to be asked
  // for as well.
  if (!isHere || !WaveOf(world, map) || !AreAllDead(map.mobdamages())) return;
  StartWave(world, map, map.turnindex() + 1);
  SendState(world, role, EMapNextTurn, map);
}

void OnMapOtherRole(Player player, const proto::OtherPlayerStatus& status) {
  const engine::Vec2 position{status.positionx(), status.positiony()};
  const int map = player.role.state().mapindex();
  // Positions are taken only on maps without a wave. Values that aren't finite are refused before
  // they can be stored and sent to others.
  if (WaveOf(player.world, player.role.data.mapdata()) || !std::isfinite(position.x) ||
      !std::isfinite(position.y)) {
    return;
  }
  player.role.position = position;

  proto::OtherPlayerData others;
  others.set_version(player.world.NextNumber());
  for (Role* other : player.world.AwakeRoles()) {
    const bool isHere = other->position && IsOnOwnMap(*other) && other->state().mapindex() == map;
    if (!isHere || !player.world.IsPresent(*other)) continue;
    proto::OtherPlayerValue& value = *others.add_otherplayervalues();
    value.set_roleid(other->id());
    value.set_rolejobid(other->state().jobid());
    value.set_roleshapeindex(other->state().skinindex());
    value.set_rolepetindex(other->state().petindex());
    value.set_positionx(other->position->x);
    value.set_positiony(other->position->y);
    value.set_rolename(other->state().name());
    value.set_mapindex(map);
  }
  player.client.Send(EMapOtherRole, others);
}

}  // namespace

void EnterMap(World& world, Role& role, int mapIndex) {
  proto::RoleMapData& map = *role.data.mutable_mapdata();
  NoteOf<FormerMap>(role).map = map;
  // Compared before SetMap changes the role's map. A new map starts with wave 0; on the same map
  // the wave the role was at begins again with all its mobs.
  const bool isNew = map.mapindex() != mapIndex;
  role.SetMap(mapIndex);
  StartWave(world, map, isNew ? 0 : map.turnindex());
}

Topic MapTopic() {
  return {.routes = {{EChangeMap, &OnChangeMap},
                     {ETrans, &OnRide},
                     {ERoleJoinGame, &OnJoinGame, When::kAnyTime},
                     {EMapMobKill, &OnMobKill},
                     {EMapOtherRole, &OnMapOtherRole}},
          .places = {&kOwnMap},
          .welcomeBack = [](Player player) { TravelOn(player.world, player.role); }};
}

}  // namespace game::server
