/*
 * Keeps the list of summoned bosses and leads the fight against one of them. bosses_ is the list
 * as last told, current_ the player's own copy of the boss being fought, and messages have to
 * update both. EnterChallenge opens the arena and asks for a fresh list, StartChallenge brings the
 * boss and its dialogs, and LeaveBattle clears everything. The fight ends when the player leaves,
 * the boss is reported gone, or the server's message of its end arrives.
 */
#include "world/bosses/summoned_boss.h"

#include <algorithm>
#include <utility>

#include "combat/battle_modes.h"
#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "net/api_client.h"
#include "net/reports.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "ui/notice_dialog.h"
#include "world/bosses/boss_notices.h"
#include "world/bosses/time_left_dialog.h"
#include "world/bosses/world_boss_state.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

// Only the figures that change during a fight are copied; id, index and version stay as they were,
// and the damage reports are built from these.
void Refresh(proto::SummonWorldBossValue& known, const proto::SummonWorldBossValue& now) {
  known.set_maxhp(now.maxhp());
  known.set_currenthp(now.currenthp());
  known.set_lifetime(now.lifetime());
}

void AskForSummonedBosses() {
  HttpApiClient::GetInstance().SendServerCommand(ESummonWorldBossList);
}

}  // namespace

void SummonWorldBossManager::Init() {
  BattleModes::GetInstance().Register(
      BattleMode::kSummonedBoss,
      {.keepsBusy = [this] { return current_.has_value(); },
       .end = fight_.LeftBy({this, &SummonWorldBossManager::LeaveBattle}),
       .endsWithJourney = true,
       .isForParty = true});
  MapEntryManager::GetInstance().onSummonWorldBossBattle.Add(
      {this, &SummonWorldBossManager::EnterChallenge});
}

// --- The fight

void SummonWorldBossManager::EnterChallenge(const proto::SummonWorldBossValue& boss) {
  const auto* record = ScriptObjectManager::GetInstance().GetWorldBossTemplate(boss.index());
  if (!record) return;
  // current_ is read when the fight starts and not now, so the answer to the request below can
  // still correct it.
  fight_.Enter(record->mapModulePrefab, [this] { StartChallenge(*current_); });
  current_ = boss;
  hasJustSetOut_ = true;
  AskForSummonedBosses();  // others may have hit it since
}

void SummonWorldBossManager::StartChallenge(const proto::SummonWorldBossValue& boss) {
  const auto* record = ScriptObjectManager::GetInstance().GetWorldBossTemplate(boss.index());
  if (!record) return;
  current_ = boss;
  fight_.Start(*record);
  WorldBossStateDialog& state = WorldBossStateDialog::GetInstance();
  state.Show();
  state.RefreshState(boss);
  LeftTimeDialog& time = LeftTimeDialog::GetInstance();
  time.RefreshState(boss.lifetime());
  time.Show();
}

void SummonWorldBossManager::LeaveBattle(bool travelBack) {
  // A second call finds nothing and stops here, so the map is given back once for each fight.
  if (!current_) return;
  current_.reset();
  WorldBossStateDialog::GetInstance().Hide();
  LeftTimeDialog::GetInstance().Hide();
  fight_.End(travelBack);
}

void SummonWorldBossManager::ReportSummonBossDamage(std::int64_t damage) {
  // current_ is still set here, because LeftBy reports before LeaveBattle clears it.
  ReportManager::GetInstance().Tell(
      IdsAndNumbers({current_->id(), damage}, {current_->index(), current_->version()}),
      ESummonWorldBossDamage);
}

// --- Messages

void SummonWorldBossManager::OnSummonWorldBossData(const proto::SummonWorldBossData& bosses) {
  bosses_ = bosses;
  if (current_) {
    const auto& all = bosses.summonworldbossvalues();
    const auto now = std::ranges::find(all, current_->id(), &proto::SummonWorldBossValue::id);
    // Only the first list after setting out can show that the party came too late, so the flag is
    // cleared whether or not the boss is in it.
    const bool isFirst = std::exchange(hasJustSetOut_, false);
    if (now != all.end()) {
      // Missing from that first list with hit points left, the boss was gone before the fight.
      // With none left it has been killed, and its fall goes on undisturbed.
      Refresh(*current_, *now);
    } else if (isFirst && current_->currenthp() > 0) {
      RequestTextDialog::GetInstance().ShowFixedMsg(Notice::kGone);
      BattleModes::GetInstance().End(BattleMode::kSummonedBoss, true);
    }
  }
  changed_.Fire(WorldBossChangeType::RefreshList, nullptr);
}

void SummonWorldBossManager::OnInt32Data51007(const proto::Int32Data& spawned) {
  TellBossSpawned(spawned.value());
}

void SummonWorldBossManager::OnInt32Data51008(const proto::Int32Data& dead) {
  TellBossDead(dead.value());
  if (bosses_) AskForSummonedBosses();  // somebody may look at it
}

void SummonWorldBossManager::OnInt32Data52006(const proto::Int32Data& killed) {
  if (!bosses_) return;
  auto& bosses = *bosses_->mutable_summonworldbossvalues();
  // This message names the boss by its index, not by the id that the other messages use, and the
  // first entry with it is removed.
  const auto dead = std::ranges::find(bosses, killed.value(), &proto::SummonWorldBossValue::index);
  if (dead != bosses.end()) bosses.erase(dead);
  if (!current_ || current_->index() != killed.value()) return;
  // The same message comes for a kill and for a boss whose time has run out; the remaining
  // lifetime tells which.
  if (current_->lifetime() < 1) {  // it has not been killed
    const auto* record = ScriptObjectManager::GetInstance().GetWorldBossTemplate(killed.value());
    TellTimeOver(record->GetName(), current_->currenthp(), current_->maxhp());
    return LeaveBattle(true);
  }
  // The server's last figure may still be above 0, so the bar is emptied by hand. current_ then
  // stays until the fall has been seen.
  current_->set_currenthp(0);
  WorldBossStateDialog::GetInstance().RefreshState(*current_);
  fight_.Win([this] { LeaveBattle(true); });
}

void SummonWorldBossManager::OnSummonWorldBossValue(const proto::SummonWorldBossValue& boss) {
  if (!bosses_) return;
  auto& bosses = *bosses_->mutable_summonworldbossvalues();
  const auto known = std::ranges::find(bosses, boss.id(), &proto::SummonWorldBossValue::id);
  // A boss that is not in the list is not added; new ones come only with a whole list. Listeners
  // hear of it all the same.
  if (known != bosses.end()) Refresh(*known, boss);
  changed_.Fire(WorldBossChangeType::Update, &boss);
  if (!current_ || current_->id() != boss.id()) return;
  Refresh(*current_, boss);
  LeftTimeDialog::GetInstance().RefreshState(boss.lifetime());
}

}  // namespace game
