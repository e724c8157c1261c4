/*
 * Keeps the server's dungeon state, brings its monsters to life and sends back what is left of
 * them. The first state takes the map and closes the curtain, after which EnterDungeonMap adds the
 * tick and brings the party; later states go straight to ApplyState. That only marks a spawn as
 * pending: the tick brings the monsters 2 seconds later, and sends state_ whenever report_ is due.
 * LeaveDungeon undoes all this, whether the server, the dialog, the battle mode or the end of a
 * won run calls it.
 */
#include "world/dungeons/dungeon_run.h"

#include <cstddef>
#include <vector>

#include "combat/battle_modes.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/monster_template.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "engine/scene/runtime.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "stores/roles.h"
#include "world/bosses/boss_health_dialog.h"
#include "world/dungeons/dungeon_progress.h"
#include "world/dungeons/team_match.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/party/team.h"

namespace game {

namespace {

const DungeonTemplate* FindRecord(const proto::DungeonState& state) {
  return ScriptObjectManager::GetInstance().GetDungeonTemplate(state.dungeonindex());
}

}  // namespace

void DungeonRunManager::Init() {
  BattleModes::GetInstance().Register(BattleMode::kDungeon,
                                      {.keepsBusy = [this] { return state_ != nullptr; },
                                       .end = [this](bool travelBack) { LeaveDungeon(travelBack); },
                                       .endsWithJourney = true,
                                       .isForParty = true});
}

void DungeonRunManager::OnDungeonState(const proto::DungeonState& state) {
  if (state.dungeonindex() == 0) return LeaveDungeon(true);
  // EnterDungeonMap and SpawnMonsters dereference the template unchecked, which holds because no
  // state without one is stored.
  if (!FindRecord(state) || !RoleStateManager::GetInstance().CurrentRole()) return;
  const bool isRunning = state_ != nullptr;
  if (!isRunning) map_.Take();
  // A new object, not an assignment: monsters still standing were spawned with a pointer into the
  // old one, handed over together with state_.
  state_ = std::make_shared<proto::DungeonState>(state);
  if (isRunning) return ApplyState();
  map_.Cover({this, &DungeonRunManager::EnterDungeonMap});
}

// A newer state may have come while the curtain closed.
void DungeonRunManager::EnterDungeonMap() {
  GameManager::GetInstance().AddFixedUpdateEvent({this, &DungeonRunManager::DungeonTick});
  const DungeonTemplate& dungeon = *FindRecord(*state_);
  MapManager::GetInstance().OpenMap(dungeon.mapModulePrefab);
  BringParty(dungeon);
  ApplyState();
}

void DungeonRunManager::BringParty(const DungeonTemplate& dungeon) const {
  MatchManager& match = MatchManager::GetInstance();
  // A matched team takes the place of the role's own party.
  if (match.GetMatchData()) return match.SpawnMatchedTeam();
  const BaseMapModule* map = BaseMapModule::Find(dungeon.mapModulePrefab);
  // Without a map module the party stands at the default position.
  const engine::Vec3 place = map ? map->heroSpawnPoint : engine::Vec3();
  TeamManager& party = TeamManager::GetInstance();
  party.SpawnPartyInFormation(place.x, place.y, place.z);
  party.ShowPartyWithPets();
}

// The monsters of the state before stay until those of this one come.
void DungeonRunManager::ApplyState() {
  // Every state starts the wait again, so two states within 2 seconds bring one set of monsters.
  respawnTimer_ = 0;
  respawnPending_ = true;
  DungeonProgressDialog::GetInstance().Refresh(*state_);
}

void DungeonRunManager::DungeonTick() {
  constexpr float kRespawnDelay = 2;  // seconds
  if (respawnPending_) {
    respawnTimer_ += engine::Clocks::kFixedStep;
    if (respawnTimer_ >= kRespawnDelay) {
      respawnPending_ = false;
      SpawnMonsters();
    }
  }
  if (!report_.Tick()) return;
  HttpApiClient::GetInstance().SendServerMessage(*state_, EDungeonMobKill);
  if (mobs_.AreDead()) OrderManager::GetInstance().AskIfAlive();  // the next wave is the answer
}

void DungeonRunManager::SpawnMonsters() {
  mobs_.Clear();
  const BaseMapModule* map = BaseMapModule::Find(FindRecord(*state_)->mapModulePrefab);
  if (!map || map->spawnPoints.empty()) return;
  const std::vector<engine::Vec3>& points = map->spawnPoints;
  // By reference into state_, since each monster is given the very entry in which its death is
  // counted and which DungeonTick sends.
  for (proto::MobDamage& kind : *state_->mutable_mobdamages()) {
    for (int left = kind.mobleftnum(); left > 0; --left) {
      const int chosen = engine::Chance().Whole(0, static_cast<int>(points.size()));
      const engine::Vec2 offset = 2 * engine::Chance().InDisc();
      const engine::Vec3 place =
          points[static_cast<std::size_t>(chosen)] + engine::Vec3{offset.x, offset.y, 0};
      // One failure gives up the rest of this kind only; the next kind is still tried.
      if (!SpawnDungeonMob(kind, place)) break;
    }
  }
}

bool DungeonRunManager::SpawnDungeonMob(proto::MobDamage& kind, const engine::Vec3& position) {
  CombatModule* mob = mobs_.Spawn({state_, &kind}, position);
  if (!mob) return false;
  const MonsterTemplate& monster =
      *ScriptObjectManager::GetInstance().GetMonsterTemplate(kind.mobindex());
  if (monster.isBossHpBar) CommonBossStateDialog::GetInstance().AddBossCombat(monster, *mob);
  return true;
}

void DungeonRunManager::OnLeaveDungeon(const proto::Int32Data&) {
  // While a spawn is pending, mobs_ still holds the monsters of the state before, whose fall does
  // not win this one.
  const bool isWon = !respawnPending_ && mobs_.HaveFallen();
  if (!isWon) return LeaveDungeon(true);
  // state_ stays set, so that the LeaveDungeon called after the won ending does not return early.
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &DungeonRunManager::DungeonTick});
  DungeonProgressDialog::GetInstance().StopClock();
  CommonBossStateDialog::GetInstance().Hide();
  map_.EndWon([this] { LeaveDungeon(true); });
}

void DungeonRunManager::LeaveDungeon(bool travelBack) {
  // Several ways lead here; only the first call for a run does anything.
  if (!state_) return;
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &DungeonRunManager::DungeonTick});
  mobs_.Clear();
  state_.reset();
  DungeonProgressDialog::GetInstance().Hide();
  CommonBossStateDialog::GetInstance().Hide();
  map_.GiveBack(travelBack);
  MatchManager& match = MatchManager::GetInstance();
  if (match.GetMatchData()) match.ShowMatch();  // they may go again
}

}  // namespace game
