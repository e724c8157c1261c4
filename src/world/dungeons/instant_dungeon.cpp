/*
 * Plays a matched dungeon in which the server's messages steer the other heroes and the monsters.
 * The first message gathers the members, EnterInstantBattle closes the curtain, and
 * StartInstantBattle spawns the fighters into heroes_ and mobs_. SyncFromData then carries each
 * message over to these units by id. data_ marks the run from the first message until
 * LeaveInstantBattle.
 */
#include "world/dungeons/instant_dungeon.h"

#include "combat/battle_modes.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/data_store.h"
#include "core/data/monster_template.h"
#include "net/api_client.h"
#include "proto/numbers.h"
#include "stores/roles.h"
#include "world/duels/duel_exit.h"
#include "world/duels/told_fighters.h"
#include "world/fights/own_side.h"
#include "world/party/team.h"

namespace game {

// --- Before it

void InstantDungeonManager::RequestInstantDungeonState() {
  HttpApiClient::GetInstance().SendServerCommand(EInstantDungeonStatus);
}

void InstantDungeonManager::StartInstantMatching(int dungeon) {
  // With no screen to answer, isMatching is empty and the search may start.
  if (isMatching && isMatching()) return;
  SendForPlayer(Number(dungeon), EInstantDungeonMatchStart);
}

void InstantDungeonManager::CancelInstantMatching() {
  SendForPlayer(EInstantDungeonMatchCancel);
}

// --- The fight

void InstantDungeonManager::ApplyInstantDungeonData(const proto::InstantDungeonData& data) {
  const bool isRunning = data_.has_value();
  data_ = data;
  if (isRunning) return SyncFromData();

  BattleModes::GetInstance().EndForJourney(true);
  FighterLoading::Side members;
  for (const auto& member : data.instantdungeonmemberinfos()) members.push_back(member.roleid());
  // There is one side only, which StartInstantBattle reads as side 0.
  loading_.Start({members});
}

void InstantDungeonManager::EnterInstantBattle(std::int64_t version) {
  // With version 5 stored, a call for version 4 or 6 does nothing.
  if (!data_ || data_->version() != version) return;
  map_.Cover({this, &InstantDungeonManager::StartInstantBattle});
}

void InstantDungeonManager::StartInstantBattle() {
  map_.Take();
  PkProgressDialog::GetInstance().Show();
  TeamManager::GetInstance().ClearPartyUnits();
  OwnSide side;
  for (const MemberSnapshot& member : loading_.fighters(0)) {
    CombatModule* hero = side.Bring(member, -4, 0);
    if (hero) heroes_[hero->GetCombatRoleId()] = hero->GetCombat();
  }
  side.Show();
  for (const proto::InstantDungeonMobInfo& mob : data_->instantdungeonmobinfos()) {
    const MonsterTemplate* monster =
        ScriptObjectManager::GetInstance().GetMonsterTemplate(mob.mobindex());
    if (!monster) continue;
    // The monsters appear at the default position; SyncFromData below puts them where the server
    // told.
    mobs_[mob.id()] = CombatSpawner::GetInstance().SpawnMonster(*monster, {}).GetCombat();
  }
  SyncFromData();
}

void InstantDungeonManager::SyncFromData() {
  const std::int64_t own = RoleStateManager::GetInstance().CurrentRole()->id.Value();
  for (const proto::InstantDungeonMemberInfo& told : data_->instantdungeonmemberinfos()) {
    const UnitRef* hero = heroes_.Find(told.roleid());
    // The own hero is played here and takes nothing from the message. For the others a currenthp
    // of -1 skips the told place as well.
    if (!hero || told.roleid() == own || told.currenthp() == -1) continue;
    RaiseHp(**hero, told.currenthp());
    PlaceAsTold(**hero, told.position());
  }
  for (const proto::InstantDungeonMobInfo& told : data_->instantdungeonmobinfos()) {
    const UnitRef* mob = mobs_.Find(told.id());
    if (!mob || told.currenthp() == -1) continue;
    LowerHp(**mob, told.currenthp());
    PlaceAsTold(**mob, told.position());
  }
}

void InstantDungeonManager::LeaveInstantBattle() {
  if (!data_) return;
  data_.reset();
  loading_.Stop();
  PkProgressDialog::GetInstance().Hide();
  heroes_.Clear();
  // The monsters were spawned here and are destroyed here, before mobs_ forgets which they were.
  for (const auto& [id, mob] : mobs_) mob->ReleaseAndDestroy();
  mobs_.Clear();
  map_.GiveBack(true);
}

}  // namespace game
