/*
 * Runs an adventure from the server's status messages. ApplyAdventureStatus keeps the latest in
 * status_, then shows its doors or covers the map until StartRunScene or EnterNextRoom has set up
 * the room. From then on RunTick works by the fixed clock: it spawns the pending wave and sends
 * status_ back. Monsters are spawned with pointers to the counters inside status_, so the message
 * holds both what to spawn and what is left. A null status_ means that no adventure runs.
 */
#include "world/adventures/adventure_run.h"

#include <cstddef>
#include <limits>

#include "combat/battle_modes.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/monster_template.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "engine/scene/runtime.h"
#include "engine/text/numbers.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "stores/roles.h"
#include "world/adventures/adventure_doors.h"
#include "world/adventures/adventure_progress.h"
#include "world/bosses/boss_health_dialog.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_counter.h"
#include "world/party/team.h"

namespace game {

namespace {

constexpr float kSpawnDelay = 2;  // seconds

const AdventureTemplate* FindRecord(const proto::AdventureStatus& status) {
  return ScriptObjectManager::GetInstance().GetAdventureTemplate(status.index());
}

// What waits behind a rare door is tougher.
void Toughen(CombatUnit& mob, const proto::AdventureDoorData& door) {
  const int usual = mob.GetState(StateType::MaxHp);
  // Rarity 0 gives a factor of 1.15 and rarity 2 one of 1.45, so 1000 hit points become about
  // 1450.
  const float factor = static_cast<float>(door.doorrarity()) * 0.15f + 1.15f;
  const int hp = engine::ToInt(factor * static_cast<float>(usual));
  IntValue& base = mob.setup.states[StateType::MaxHp];
  // Only the difference goes onto the base, 450 in that example, as the maximum read above may
  // hold more than the base. The vitals are reset last, when the new maximum has been calculated.
  base = base.Value() + hp - usual;
  mob.RecalculateAttributes();
  mob.ResetVitals();
}

}  // namespace

void AdventureRunManager::Init() {
  BattleModes::GetInstance().Register(
      BattleMode::kAdventure, {.keepsBusy = [this] { return status_ != nullptr; },
                               .end = [this](bool travelBack) { EndAdventureRun(travelBack); },
                               .endsWithJourney = true});
}

void AdventureRunManager::ApplyAdventureStatus(const proto::AdventureStatus& status) {
  if (!FindRecord(status) || !RoleStateManager::GetInstance().CurrentRole()) return;
  const bool isRunning = status_ != nullptr;
  if (!isRunning) map_.Take();
  // A new message instead of an assignment into the old one, because monsters of the last wave
  // were given pointers to counters inside that.
  status_ = std::make_shared<proto::AdventureStatus>(status);
  if (isRunning && !map_.IsOpen()) return;  // the first curtain shows it
  if (isRunning && status.adventuredoordata().empty()) {
    return map_.Cover({this, &AdventureRunManager::EnterNextRoom});
  }
  AdventureProgressDialog::GetInstance().Refresh(status);
  if (isRunning) {
    report_.Restart();
    return AdventureDoorManager::GetInstance().RefreshDoor(status.adventuredoordata());
  }
  UiSpawnMobNumController& counter = UiSpawnMobNumController::GetInstance();
  counter.SetMaxValue(CountRoom());
  counter.Show();
  AdventureProgressDialog::GetInstance().Show();
  AdventureDoorManager::GetInstance().RefreshDoor({});
  map_.Cover({this, &AdventureRunManager::StartRunScene});
}

// A newer status may have come while the curtain closed.
void AdventureRunManager::StartRunScene() {
  GameManager::GetInstance().AddFixedUpdateEvent({this, &AdventureRunManager::RunTick});
  TeamManager::GetInstance().SpawnPartyInFormation(0, 0, 0);
  // The record exists, since ApplyAdventureStatus turns away a status without one. If the opened
  // map has no module, the spawn points stay empty and SpawnWave brings nobody.
  const engine::Template& place = FindRecord(*status_)->startBaseMapModule;
  MapManager::GetInstance().OpenMap(place);
  const BaseMapModule* map = BaseMapModule::Find(place);
  spawnPoints_ = map ? map->spawnPoints : std::vector<engine::Vec3>();
  ShowRoom();
}

void AdventureRunManager::EnterNextRoom() {
  TeamManager::GetInstance().ScatterParty();
  ShowRoom();
  UiSpawnMobNumController::GetInstance().SetMaxValue(CountRoom());
}

void AdventureRunManager::ShowRoom() {
  AdventureProgressDialog::GetInstance().Refresh(*status_);
  AdventureDoorManager::GetInstance().RefreshDoor(status_->adventuredoordata());
  spawnTimer_ = 0;
  spawnPending_ = true;
}

void AdventureRunManager::RunTick() {
  if (spawnPending_) {
    spawnTimer_ += engine::Clocks::kFixedStep;
    if (spawnTimer_ >= kSpawnDelay) {
      spawnPending_ = false;
      SpawnWave();
    }
  }
  // While doors wait to be chosen, Tick is not even called, so no report goes out between two
  // rooms.
  if (!status_->adventuredoordata().empty() || !report_.Tick()) return;
  HttpApiClient::GetInstance().SendServerMessage(*status_, EAdventureMobKilled);
  if (CountRoom() < 1) OrderManager::GetInstance().AskIfAlive();  // the doors are the answer
}

void AdventureRunManager::SpawnWave() {
  mobs_.Clear();
  if (spawnPoints_.empty()) return;
  const int chosen = engine::Chance().Whole(0, static_cast<int>(spawnPoints_.size()));
  const engine::Vec3 point = spawnPoints_[static_cast<std::size_t>(chosen)];
  // The limit covers the whole wave, filled in the order of the groups below. With a limit of 10,
  // 7 normal and 5 special monsters give a wave of 7 and 3; the other 2 come when OnKill asks for
  // the next.
  int room = spawnLimit_ > 0 ? spawnLimit_.Value() : std::numeric_limits<int>::max();
  for (auto* group : {status_->mutable_normalmobdamages(), status_->mutable_specialmobdamages(),
                      status_->mutable_bossmobdamages(), status_->mutable_globalmobdamages()}) {
    for (proto::MobDamage& kind : *group) {
      for (int left = kind.mobleftnum(); left > 0 && room > 0; --left, --room) {
        const engine::Vec2 offset = 2 * engine::Chance().InDisc();
        // A kind that fails to spawn is given up for this wave and takes no place from the kinds
        // after it.
        if (!SpawnAdventureMob(kind, point + engine::Vec3{offset.x, offset.y, 0})) break;
      }
    }
  }
}

bool AdventureRunManager::SpawnAdventureMob(proto::MobDamage& kind, const engine::Vec3& position) {
  CombatModule* mob = mobs_.Spawn({status_, &kind}, position);
  if (!mob) return false;
  if (status_->has_currentadventuredoordata()) {
    // This comes before the health bar hears of the monster, so that the bar's first look already
    // finds the raised maximum.
    Toughen(*mob->GetCombat(), status_->currentadventuredoordata());
  }
  const MonsterTemplate& monster =
      *ScriptObjectManager::GetInstance().GetMonsterTemplate(kind.mobindex());
  if (monster.isBossHpBar) CommonBossStateDialog::GetInstance().AddBossCombat(monster, *mob);
  return true;
}

void AdventureRunManager::OnKill() {
  report_.Hurry();
  if (mobs_.AreDead() && CountRoom() > 0) {
    // The timer starts at 1.5 of 2 seconds, so the next wave follows half a second after the last
    // death instead of the full delay of a new room.
    spawnTimer_ = kSpawnDelay - 0.5f;
    spawnPending_ = true;
  }
  AdventureProgressDialog::GetInstance().Refresh(*status_);
}

void AdventureRunManager::OnMobCleared(const proto::Int32Data& monster) {
  if (!status_) return;
  mobs_.EndKind(monster.value());
  if (mobs_.AreDead()) report_.Hurry();
}

void AdventureRunManager::OnAdventureOver() {
  // Won only if the party is in an open room, no doors wait and nobody that must be killed is
  // left; anything else ends without the victory.
  const bool isWon = map_.IsOpen() && status_->adventuredoordata().empty() && CountRoom() < 1;
  if (!isWon) return EndAdventureRun(true);
  // No further wave or report may come during the victory. status_ stays set until its end, so the
  // mode still counts as busy.
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &AdventureRunManager::RunTick});
  CommonBossStateDialog::GetInstance().Hide();
  status_->clear_globalmobdamages();  // those go, too
  status_->set_progress(100);
  AdventureProgressDialog::GetInstance().Refresh(*status_);
  map_.EndWon([this] { EndAdventureRun(true); });
}

// Without those that are the same for everybody: nobody must kill these.
int AdventureRunManager::CountRoom() const {
  // With 3 normal, 1 boss and 5 global monsters left this gives 4.
  int left = 0;
  for (const auto* group :
       {&status_->normalmobdamages(), &status_->specialmobdamages(), &status_->bossmobdamages()}) {
    for (const proto::MobDamage& kind : *group) left += kind.mobleftnum();
  }
  return left;
}

void AdventureRunManager::EndAdventureRun(bool travelBack) {
  ReliableRequestManager::GetInstance().EndRequest(EAdventureStatus);  // nothing more comes of it
  if (!status_) return;
  AdventureDoorManager::GetInstance().RefreshDoor({});
  // The tick and the monsters go before status_, because RunTick and OnKill read it without asking
  // whether it is there.
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &AdventureRunManager::RunTick});
  mobs_.Clear();
  status_.reset();
  AdventureProgressDialog::GetInstance().Hide();
  CommonBossStateDialog::GetInstance().Hide();
  map_.GiveBack(travelBack);
}

}  // namespace game
