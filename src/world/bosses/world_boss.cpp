/*
 * Keeps the server's list of wandering bosses and runs the fight against one of them. EnterFight
 * remembers the boss and sends the party off, StartFight begins on arrival, and EndFight clears up
 * after a win or a departure. The boss being fought is a copy in current_, apart from its entry in
 * bosses_, so messages with new hit points must refresh both. Other code learns of changes through
 * changed_, as the state dialog does.
 */
#include "world/bosses/world_boss.h"

#include <algorithm>

#include "base/debug_log.h"
#include "combat/battle_modes.h"
#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "net/reports.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "world/bosses/boss_notices.h"
#include "world/bosses/world_boss_state.h"
#include "world/guide/newbie_guide.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

const WorldBossTemplate* FindRecord(int index) {
  return ScriptObjectManager::GetInstance().GetWorldBossTemplate(index);
}

// How often it has been reborn stays as the list had it: reports of damage name that.
void Refresh(proto::WorldBossValue& known, const proto::WorldBossValue& now) {
  known.set_maxhp(now.maxhp());
  known.set_currenthp(now.currenthp());
  known.set_positionx(now.positionx());
  known.set_positiony(now.positiony());
}

void AskForBosses() {
  HttpApiClient::GetInstance().SendServerCommand(EWorldBossList);
}

}  // namespace

void WorldBossManager::Init() {
  // The player counts as busy from EnterFight on, since current_ is set before the party has
  // arrived.
  BattleModes::GetInstance().Register(BattleMode::kWorldBoss,
                                      {.keepsBusy = [this] { return current_.has_value(); },
                                       .end = fight_.LeftBy({this, &WorldBossManager::EndFight}),
                                       .endsWithJourney = true,
                                       .isForParty = true});
  MapEntryManager::GetInstance().onWorldBossBattle.Add({this, &WorldBossManager::EnterFight});
}

// --- The fight

void WorldBossManager::EnterFight(const proto::WorldBossValue& boss) {
  const WorldBossTemplate* record = FindRecord(boss.index());
  if (!record) return;
  // The step reads current_ when it runs, so StartFight gets the hit points from a list that has
  // come during the journey, not those of this call.
  fight_.Enter(record->mapModulePrefab, [this] { StartFight(*current_); });
  current_ = boss;
  AskForBosses();  // others may have hit it since
}

void WorldBossManager::StartFight(const proto::WorldBossValue& boss) {
  const WorldBossTemplate* record = FindRecord(boss.index());
  if (!record) return;
  current_ = boss;
  fight_.Start(*record);
  WorldBossStateDialog& state = WorldBossStateDialog::GetInstance();
  state.Show();
  state.RefreshState(boss);
}

void WorldBossManager::EndFight(bool travelBack) {
  if (!current_) return;
  // Cleared before End runs, so keepsBusy says false by then, and a second EndFight returns above.
  current_.reset();
  WorldBossStateDialog::GetInstance().Hide();
  fight_.End(travelBack);
}

// Needs a fight: it names the boss by what is in current_.
void WorldBossManager::SendDamageReport(std::int64_t damage) {
  ReportManager::GetInstance().Tell(
      IdsAndNumbers({damage}, {current_->index(), current_->version()}), EMapWorldBossDamage);
}

// --- Messages

void WorldBossManager::OnWorldBossData(const proto::WorldBossData& bosses) {
  bosses_ = bosses;
  for (const proto::WorldBossValue& boss : bosses.worldbossvalues()) {
    if (current_ && current_->index() == boss.index()) Refresh(*current_, boss);
  }
  TellList();
}

void WorldBossManager::OnBossSpawnNotice(const proto::Int32Data& index) {
  TellBossSpawned(index.value());
}

void WorldBossManager::OnBossDeadNotice(const proto::Int32Data& index) {
  TellBossDead(index.value());
  Forget(index.value());
}

void WorldBossManager::OnBossKilled(const proto::Int32Data& index) {
  if (!bosses_) return;
  if (const WorldBossTemplate* record = FindRecord(index.value())) {
    DebugLog::Log(engine::Format("世界boss({0}) 已被击杀!", record->GetName()));
  }
  Forget(index.value());
  if (!current_ || current_->index() != index.value()) return;
  // The message carries just an index, so the hit points are set to 0 here for the dialog.
  // current_ stays until the step given to Win calls EndFight.
  current_->set_currenthp(0);
  WorldBossStateDialog::GetInstance().RefreshState(*current_);
  fight_.Win([this] { EndFight(true); });
}

void WorldBossManager::Forget(int index) {
  if (!bosses_) return;
  auto& bosses = *bosses_->mutable_worldbossvalues();
  const auto dead = std::ranges::find(bosses, index, &proto::WorldBossValue::index);
  // When a boss is both reported dead and killed, the second call returns here without another
  // RefreshList.
  if (dead == bosses.end()) return;
  bosses.erase(dead);
  TellList();
}

void WorldBossManager::TellList() const {
  if (bosses_->worldbossvalues().empty()) {
    NewbieGuideManager::GetInstance().PutOff(GuideStep::FightBoss);
  }
  changed_.Fire(WorldBossChangeType::RefreshList, nullptr);
}

void WorldBossManager::OnWorldBossValue(const proto::WorldBossValue& boss) {
  if (!bosses_) return;
  auto& bosses = *bosses_->mutable_worldbossvalues();
  const auto known = std::ranges::find(bosses, boss.index(), &proto::WorldBossValue::index);
  // An index that the list lacks isn't added, but listeners hear of it all the same.
  if (known != bosses.end()) Refresh(*known, boss);
  // Comes before Fire, because a listener such as the state dialog asks GetCurrentBoss. Listeners
  // get a pointer to the message itself, to be used during the call.
  if (current_ && current_->index() == boss.index()) Refresh(*current_, boss);
  changed_.Fire(WorldBossChangeType::Update, &boss);
}

}  // namespace game
