/*
 * Puts the heroes of a party on the map and keeps them in step with joins, departures, deaths and
 * changes of map. Spawned heroes are kept by role id in memberModules_, where the other methods
 * look them up; a death moves the id to reviveQueue_, and ReviveTick later spawns the hero again
 * from the snapshot that SpawnMember stored. A map report waits in nextMap_ until the curtain's
 * animation calls Arrive, which hands it to OnRoleJoinGameData; that enters the map before it
 * spawns anyone. Both ways of spawning the whole party begin with ClearPartyUnits and fire
 * onTeamChanged_ at the end.
 */
#include <algorithm>
#include <cstddef>
#include <memory>
#include <utility>

#include "base/time_helper.h"
#include "combat/ai/unit_ai.h"
#include "combat/battle_modes.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "combat/fighters/pets.h"
#include "combat/skills/area_effects.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/map_node_template.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "engine/scene/runtime.h"
#include "stores/roles.h"
#include "ui/scene_curtain.h"
#include "world/maps/map_module.h"
#include "world/maps/other_players.h"
#include "world/mobs/mob_spawner.h"
#include "world/party/combat_stats.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"
#include "world/travel/travel_dialog.h"

namespace game {

namespace {

using Lists = LongKeyValueListExtensions;

// Needs a current role, since the pointer isn't checked; OnRoleJoinGameData makes sure of one
// before it calls anything that comes here.
const RoleProfileData& CurrentRole() {
  return *RoleStateManager::GetInstance().CurrentRole();
}

engine::Vec3 PlaceNearCentre() {
  const engine::Vec2 place = 2 * engine::Chance().InDisc();
  return {place.x, place.y, 0};
}

// Falls back to the origin when there is no node, no map module or no spawn point. The random
// offset keeps heroes that draw the same point from standing exactly on each other.
engine::Vec3 PlaceInVillage() {
  const MapNodeTemplate* node = CurrentNode();
  const BaseMapModule* map = node ? BaseMapModule::Find(node->mapModulePrefab) : nullptr;
  if (!map || map->villageHeroSpawnPoints.empty()) return {};
  const std::vector<engine::Vec3>& places = map->villageHeroSpawnPoints;
  // The index relies on Whole leaving out its upper bound, which is the size itself.
  const int chosen = engine::Chance().Whole(0, static_cast<int>(places.size()));
  const engine::Vec2 offset = engine::Chance().InDisc();
  return places[static_cast<std::size_t>(chosen)] + engine::Vec3{offset.x, offset.y, 0};
}

void HideWithPets(CombatModule& hero) {
  hero.object().SetShown(false);
  PetModuleManager::GetInstance().RemovePets(hero.GetCombatRoleId());
}

// On a slow line the way home from a fight is asked for twice. By the time of the second answer the
// role may fight a boss of the open world, which the server doesn't know before the first blow.
bool IsSecondAnswer(const proto::RoleMapData& map) {
  // A report that names another map or still lists changes is a real journey and gets through even
  // during a boss fight.
  const BattleModes& fights = BattleModes::GetInstance();
  return (fights.IsBusyWith(BattleMode::kWorldBoss) ||
          fights.IsBusyWith(BattleMode::kSummonedBoss)) &&
         map.mapindex() == CurrentRole().mapId.Value() && map.changemapindexes().empty();
}

template <class... Args>
void Call(const std::unordered_map<std::int64_t, engine::Action<Args...>>& actions,
          std::int64_t roleId, Args... args) {
  // A role without an action is passed over, as members needn't have anyone listening.
  const auto found = actions.find(roleId);
  if (found != actions.end()) found->second(args...);
}

}  // namespace

// --- Members

template <class F>
void TeamManager::ForEachMember(F&& visit) const {
  // Empty places are skipped but still counted, so the number stays the index in Fighters(): with
  // the ids 5, 0, 9 the visitor gets places 0 and 2.
  int place = 0;
  for (const MemberSnapshot& member : Fighters()) {
    if (RoleId(*member) != 0) visit(place, member);
    ++place;
  }
}

// Null stands for a member without a hero on the map, for instance one that waits in reviveQueue_,
// so callers check for it.
CombatModule* TeamManager::FindHero(std::int64_t roleId) const {
  return Lists::GetValue(memberModules_, roleId).get();
}

void TeamManager::FollowChange(const Members& before) {
  // A company set by SpawnPartyInFormation stays as it was spawned: changes of the team don't
  // touch its heroes until ClearPartyUnits empties it.
  if (!company_.empty()) return;
  const bool isHere = IsOnMap();  // else who joins now comes with the others
  for (const MemberSnapshot& member : before) {
    const std::int64_t roleId = RoleId(*member);
    if (PlaceIn(team_.teamMemberValues, roleId) < 0) RemoveMember(roleId);
  }
  ForEachMember([&](int, const MemberSnapshot& member) {
    if (isHere && PlaceIn(before, RoleId(*member)) < 0) SpawnMember(member, PlaceNearCentre());
  });
  // One departure shifts the places behind it: when A leaves A, B, C, then B goes from 1 to 0 and
  // C from 2 to 1. So all heroes are numbered anew, not just those who joined.
  ForEachMember([&](int place, const MemberSnapshot& member) {
    CombatModule* hero = FindHero(RoleId(*member));
    if (!hero) return;
    hero->SetTeamIndex(place);
    PlaceMember(*member, *hero);
  });
}

void TeamManager::RemoveMember(std::int64_t roleId) {
  // Done even without a hero, or ReviveTick would bring back a fallen member who has already left.
  Lists::Remove(reviveQueue_, roleId);
  if (CombatModule* hero = FindHero(roleId)) {
    CombatTargetManager::GetInstance().DestroyAndUnregister(hero->GetCombat());
    Lists::Remove(memberModules_, roleId);
    CombatStatsManager::GetInstance().RemoveCombatantStats(*hero);
  }
  // Outside the check above because a fallen member has no hero any more but can still have a
  // countdown action.
  memberRefreshActions_.erase(roleId);
  memberCountdownActions_.erase(roleId);
  PetModuleManager::GetInstance().RemovePets(roleId);
}

// The snapshot is stored before the spawn, and Revive reads it from there. When the spawner gives
// no hero, the result is null and nothing is entered in memberModules_ or the statistics.
CombatModule* TeamManager::SpawnMember(const MemberSnapshot& member, const engine::Vec3& position) {
  const std::int64_t roleId = RoleId(*member);
  Lists::SetValue(memberSnapshots_, roleId, member);
  CombatModule* hero = CombatSpawner::GetInstance().SpawnHero(
      member->encryptionRoleStateData, member->encryptionRoleSkillData,
      member->encryptionRoleEquipmentData, member->encryptionRoleArtifactData, position);
  if (!hero) return nullptr;
  hero->SetCombatName(member->encryptionRoleStateData.name);
  hero->AddCombatActionStateListener({this, &TeamManager::OnMemberActionState});
  // Looks the action up by role id at the time of the change, so SetMemberRefreshAction can set or
  // replace it after the hero has been spawned.
  hero->GetCombat()->AddStateChangedListener(
      {this, [this, roleId] { Call(memberRefreshActions_, roleId); }});
  Lists::SetValue(memberModules_, roleId, hero);
  CombatStatsManager::GetInstance().AddCombatant(*hero);
  return hero;
}

// In a party fight everyone is shown. Otherwise the role's own hero is left as it is, and another
// member is shown only on a map of monsters where both stand: with the role on map 12, a member on
// map 12 appears and one on map 13 is hidden along with the pets.
void TeamManager::PlaceMember(const EncryptionTeamMemberValue& member, CombatModule& hero) const {
  if (BattleModes::GetInstance().IsPartyFightRunning()) return hero.object().SetShown(true);
  const RoleProfileData& role = CurrentRole();
  if (RoleId(member) == role.id.Value()) return;
  if (MobSpawnManager::GetInstance().IsMapOfMonsters() &&
      member.encryptionRoleStateData.mapIndex.Value() == role.mapId.Value()) {
    hero.object().SetShown(true);
  } else {
    HideWithPets(hero);
  }
}

void TeamManager::SetMemberRefreshAction(const EncryptionTeamMemberValue& member,
                                         engine::Action<> action) {
  // One action per role, the last one set. The hero's death erases it, so it has to be set again
  // after the revival, which onTeamChanged_ announces.
  memberRefreshActions_[RoleId(member)] = std::move(action);
}

void TeamManager::RemoveMemberRefreshAction(const EncryptionTeamMemberValue& member) {
  memberRefreshActions_.erase(RoleId(member));
}

void TeamManager::SetReviveCountdownAction(const EncryptionTeamMemberValue& member,
                                           engine::Action<std::int64_t> action) {
  // Gets the milliseconds left until the revival, about once a second. Unlike the refresh action
  // it outlasts the death, which is when it is needed.
  memberCountdownActions_[RoleId(member)] = std::move(action);
}

// --- The whole party

void TeamManager::SpawnPartyInFormation(float x, float y, float z, const Members& company) {
  // Comes first because it also empties company_, which is filled again below; for the same reason
  // the argument must not be company_ itself.
  ClearPartyUnits();
  for (const MemberSnapshot& member : company) {
    const int place = PlaceIn(team_.teamMemberValues, RoleId(*member));
    // A member of the team is taken with the team's own snapshot, not the one passed in; only
    // outsiders keep theirs.
    company_.push_back(place < 0 ? member
                                 : team_.teamMemberValues[static_cast<std::size_t>(place)]);
  }
  // The division rounds towards zero: five places start at -2 and run to 2, four start at -2 and
  // run to 1.
  const int first = -static_cast<int>(Fighters().size()) / 2;
  ForEachMember([&](int place, const MemberSnapshot& member) {
    const float aside = static_cast<float>(first + place);
    // Odd places stand half a unit higher, which makes a zigzag: five heroes around the origin get
    // (-2, 0), (-1, 0.5), (0, 0), (1, 0.5) and (2, 0).
    const float up = place % 2 == 1 ? 0.5f : 0.0f;
    CombatModule* hero = SpawnMember(member, {x + aside, y + up, z});
    if (!hero) return;
    hero->SetTeamIndex(place);
    PlaceMember(*member, *hero);
  });
  onTeamChanged_.Fire();
}

void TeamManager::SpawnPartyInVillage() {
  ClearPartyUnits();
  // Has to follow ClearPartyUnits, which switches it off.
  GameManager::GetInstance().syncPosition = true;
  ForEachMember([&](int place, const MemberSnapshot& member) {
    CombatModule* hero = SpawnMember(member, PlaceInVillage());
    if (!hero) return;
    hero->GetAiModule()->StopBattle();
    hero->SetTeamIndex(place);
    // The others are spawned all the same and only hidden, so FindHero still finds them when
    // ShowPartyWithPets wants to show them.
    if (RoleId(*member) != CurrentRole().id.Value()) HideWithPets(*hero);
  });
  onTeamChanged_.Fire();
}

void TeamManager::ClearPartyUnits() {
  GameManager::GetInstance().syncPosition = false;
  OtherPlayerManager::GetInstance().RecycleAll();
  PetModuleManager::GetInstance().ReleaseAllPets();
  CombatStatsManager::GetInstance().ClearCombatants();
  AOEManager::GetInstance().Clear();
  // An entry left over would later spawn a second hero for a member that the next spawn has
  // already brought back.
  reviveQueue_.clear();
  for (const CombatTag side : {CombatTag::PlayerHero, CombatTag::EnemyHero}) {
    CombatTargetManager::GetInstance().ClearCombatTag(side);
  }
  // The snapshots and the actions of the members outlast the clearing; the next spawn overwrites
  // the snapshots role by role.
  memberModules_.clear();
  company_.clear();
}

// Works on the heroes that already stand and spawns none, so a fallen member is passed over. Pets
// and statistics are emptied first, as the loop adds them again for each hero and would otherwise
// double them.
void TeamManager::ShowPartyWithPets() {
  PetModuleManager& pets = PetModuleManager::GetInstance();
  CombatStatsManager& stats = CombatStatsManager::GetInstance();
  pets.ReleaseAllPets();
  OtherPlayerManager::GetInstance().RecycleAll();
  stats.ClearCombatants();
  ForEachMember([&](int place, const MemberSnapshot& member) {
    CombatModule* hero = FindHero(RoleId(*member));
    if (!hero) return;
    hero->object().SetShown(true);
    onTeamChanged_.Fire();
    hero->SetTeamIndex(place);
    const int pet = member->encryptionRoleStateData.petIndex.Value();
    // No template for the pet index means no pets; one template can bring several figures.
    if (const auto* equipment = ScriptObjectManager::GetInstance().GetEquipmentTemplate(pet)) {
      for (const engine::Template& figure : equipment->petModules) {
        pets.SpawnPet(RoleId(*member), figure)->SetOwner(hero);
      }
    }
    stats.AddCombatant(*hero);
  });
}

// Rebuilds places, statistics and visibility from the heroes that are still there, without
// spawning or moving them.
void TeamManager::RestoreParty() {
  if (!hasTeam_) return;
  CombatStatsManager& stats = CombatStatsManager::GetInstance();
  stats.ClearCombatants();
  ForEachMember([&](int place, const MemberSnapshot& member) {
    CombatModule* hero = FindHero(RoleId(*member));
    if (!hero) return;
    hero->SetTeamIndex(place);
    stats.AddCombatant(*hero);
    PlaceMember(*member, *hero);
  });
}

void TeamManager::ScatterParty() {
  for (const auto& [roleId, hero] : memberModules_) {
    const engine::Vec3 place = PlaceNearCentre();
    // The forced move and the position get the same point, so the hero has no way left to walk
    // after the jump.
    hero->GetAiModule()->ForceMove(place.x, place.y, 0);
    hero->GetMovementModule()->SetPosition(place.x, place.y, 0);
  }
}

// --- Death and return

void TeamManager::OnMemberActionState(CombatModule* hero, ActionState state) {
  if (state != ActionState::Dead) return;
  const std::int64_t roleId = hero->GetCombatRoleId();
  const std::int64_t level = hero->GetCombat()->setup.level.Value();
  const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis();
  // Whole-number division comes first, so the wait grows by a second every four levels: level 43
  // gives 43 / 4 = 10, thus 11000 ms, and levels 1 to 3 give 1000 ms.
  Lists::SetValue(reviveQueue_, roleId, now + level / 4 * 1000 + 1000);
  // From here on FindHero returns null for this role, until Revive enters the new hero.
  Lists::Remove(memberModules_, roleId);
  memberRefreshActions_.erase(roleId);
}

// Adds up fixed steps and acts once they exceed a second. One pass revives at most one member, the
// first due in the queue; others that are due wait for the next pass.
void TeamManager::ReviveTick() {
  reviveTimer_ += engine::Clocks::kFixedStep;
  if (reviveTimer_ <= 1) return;
  reviveTimer_ = 0;
  const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis();
  const auto due =
      std::ranges::find_if(reviveQueue_, [now](const auto& fallen) { return fallen.value < now; });
  if (due != reviveQueue_.end()) {
    const std::int64_t roleId = due->key.Value();
    // The id is copied before this, because erasing ends the life of the entry that due points to.
    reviveQueue_.erase(due);
    Revive(roleId);
  }
  for (const auto& [roleId, time] : reviveQueue_) {
    // Can be zero or negative for a member whose time is up but whose turn hasn't come.
    Call(memberCountdownActions_, roleId.Value(), time - now);
  }
}

void TeamManager::Revive(std::int64_t roleId) {
  // A copy, since SpawnMember writes the same entry of memberSnapshots_ while it still uses the
  // member.
  const MemberSnapshot member = Lists::GetValue(memberSnapshots_, roleId);
  if (CombatModule* hero = member ? SpawnMember(member, PlaceNearCentre()) : nullptr) {
    // Looked up now and not remembered from the death, as the places may have changed in the
    // meantime.
    hero->SetTeamIndex(PlaceIn(Fighters(), roleId));
    PlaceMember(*member, *hero);
  }
  onTeamChanged_.Fire();
}

// --- The map

void TeamManager::OnMapLoad(const proto::RoleMapData& map) {
  if (IsSecondAnswer(map)) return;
  // A newer report replaces one that still waits, so only the last one is carried out.
  nextMap_ = map;
  UiSwitchScene::GetInstance().StartAnimation({this, &TeamManager::Arrive});
}

void TeamManager::Arrive() {
  // Taking the report out empties nextMap_; a further call finds nothing and doesn't enter the map
  // twice.
  if (const auto map = std::exchange(nextMap_, {})) OnRoleJoinGameData(*map);
}

void TeamManager::OnRoleJoinGameData(const proto::RoleMapData& map) {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  if (!role) return;
  // Set before everything else because MoveOwnMember copies it and PlaceMember compares the other
  // members with it.
  role->mapId = map.mapindex();
  MoveOwnMember();
  // Must come before the spawning: PlaceMember asks the mob manager, which gets the new map's data
  // in here, whether this is a map of monsters.
  MapEntryManager::GetInstance().OnRoleMapData(map);
  // A map without any entry for monsters is treated as a village.
  if (map.mobdamages().empty()) {
    SpawnPartyInVillage();
  } else {
    SpawnPartyInFormation(0, 0, 0);
  }

  MapChangingDialog& journey = MapChangingDialog::GetInstance();
  if (map.changemapindexes().empty()) {
    journey.Hide();
  } else {
    journey.ShowChangesLeft(map.changemapindexes_size());
  }
  BattleModes::GetInstance().EndForJourney(false);
  BattleModes::GetInstance().TellCurtainTaken();
  // Asked only after EndForJourney, so that a fight ended there no longer holds the monsters back.
  if (!MapEntryManager::GetInstance().IsBusy()) {
    MobSpawnManager::GetInstance().SetSpawningActive(true);
  }
  OtherPlayerManager::GetInstance().Refresh();
}

// Only the others are told as team members where this role has gone.
void TeamManager::MoveOwnMember() {
  const RoleProfileData& role = CurrentRole();
  const int place = PlaceIn(team_.teamMemberValues, role.id.Value());
  if (place < 0) return;
  MemberSnapshot& own = team_.teamMemberValues[static_cast<std::size_t>(place)];
  // The snapshot is replaced, not changed in place, because company_ and memberSnapshots_ can
  // share the old one.
  EncryptionTeamMemberValue moved = *own;
  moved.encryptionRoleStateData.mapIndex = role.mapId;
  own = std::make_shared<EncryptionTeamMemberValue>(std::move(moved));
}

void TeamManager::OnRoleMapData50003(const proto::RoleMapData& map) {
  // Without map data no map has been entered yet, so there is no wave to follow.
  if (!MobSpawnManager::GetInstance().GetMapData()) return;
  MapEntryManager::GetInstance().RefreshMapMobs(map);
  CombatStatsManager::GetInstance().ResetStats();
}

// Goes the same way as a report of the server, so the map is opened and the party spawned anew. It
// gives way to a curtain that is already closing and to any special fight.
void TeamManager::ReapplyAfterSceneSwitch() {
  UiSwitchScene& curtain = UiSwitchScene::GetInstance();
  if (!IsOnMap() || curtain.IsClosing() || MapEntryManager::GetInstance().IsBusy()) return;
  curtain.StartAnimation({this, &TeamManager::ReapplyRoleMapData});
}

// The latest wave, and without the monsters that have been killed since the server told of it.
void TeamManager::ReapplyRoleMapData() {
  const proto::RoleMapData* map = MobSpawnManager::GetInstance().GetMapData();
  // Passes a copy, because entering the map sets the mob manager's data again, the very data that
  // the pointer leads to.
  if (map) OnRoleJoinGameData(proto::RoleMapData(*map));
}

}  // namespace game
