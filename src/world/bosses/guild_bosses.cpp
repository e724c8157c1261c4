/*
 * Leads both kinds of guild fight, with T giving the battle mode and the report's message. The
 * first value from the server opens the arena, later ones refresh boss_ and the dialog, and
 * OnBattleOver decides by the last of them between victory and time over. boss_ is set from the
 * way in until EndBattle.
 */
#include "world/bosses/guild_bosses.h"

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "net/reports.h"
#include "proto/numbers.h"
#include "stores/roles.h"
#include "world/bosses/boss_notices.h"
#include "world/bosses/guild_boss_state.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

const GuildHunterBossTemplate* FindRecord(const proto::GuildBossValue& boss) {
  return ScriptObjectManager::GetInstance().GetGuildHunterBossTemplate(boss.index());
}

}  // namespace

template <class T>
void GuildBossBattle<T>::Init() {
  BattleModes::GetInstance().Register(T::kMode,
                                      {.keepsBusy = [this] { return boss_.has_value(); },
                                       .end = fight_.LeftBy({this, &GuildBossBattle::EndBattle}),
                                       .endsWithJourney = true,
                                       .isForParty = true});
  // By the next map, late values of the old fight no longer matter.
  MapEntryManager::GetInstance().AddMapIndexListener([this](int) { lastFight_.reset(); });
}

template <class T>
void GuildBossBattle<T>::OnGuildBossValue(const proto::GuildBossValue& boss) {
  const GuildHunterBossTemplate* record = FindRecord(boss);
  if (!record) return;
  if (boss_) {
    boss_ = boss;
    // A late value with the version of the fight just left must not bring the party back in. An
    // empty lastFight_ differs from every version.
    GuildBossStateDialog::GetInstance().RefreshState(boss);
  } else if (!boss.isdead() && boss.version() != lastFight_ &&
             RoleStateManager::GetInstance().CurrentRole()) {
    fight_.Enter(record->mapModulePrefab, {this, &GuildBossBattle::StartBattle});
    boss_ = boss;
  }
}

template <class T>
void GuildBossBattle<T>::StartBattle() {
  // The newest value counts here, as more may have come since Enter. Its record exists, because
  // OnGuildBossValue stores no value without one.
  fight_.Start(*FindRecord(*boss_));
  GuildBossStateDialog& state = GuildBossStateDialog::GetInstance();
  state.RefreshState(*boss_);
  state.Show();
}

template <class T>
void GuildBossBattle<T>::EndBattle(bool travelBack) {
  if (!boss_) return;
  // Kept before boss_ is cleared, for OnGuildBossValue to compare with.
  lastFight_ = boss_->version();
  boss_.reset();
  GuildBossStateDialog::GetInstance().Hide();
  fight_.End(travelBack);
}

template <class T>
void GuildBossBattle<T>::OnBattleOver() {
  if (!boss_) return;
  if (boss_->isdead()) return fight_.Win([this] { EndBattle(true); });
  TellTimeOver(FindRecord(*boss_)->GetName(), boss_->currenthp(), boss_->maxhp());
  EndBattle(true);
}

template <class T>
void GuildBossBattle<T>::ReportBossDamage(std::int64_t damage) {
  ReportManager::GetInstance().Tell(LongNumbers({boss_->version(), damage}), T::kReport);
}

// The member templates are defined only here, so both managers must be instantiated here for the
// header's extern declarations.
template class GuildBossBattle<GuildHunterBossBattleManager>;
template class GuildBossBattle<GuildShareBossBattleManager>;

}  // namespace game
