/*
 * Turns boss events into notices. Appearance and death go through Tell, which dispatches a notice
 * made here to the message listeners, while the end of the time is shown directly with Notify.
 */
#include "world/bosses/boss_notices.h"

#include <algorithm>
#include <string>

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/listener_registry.h"
#include "proto/game_data.pb.h"
#include "ui/notice_dialog.h"

namespace game {

namespace {

void Tell(int index, std::string (WorldBossTemplate::*line)() const) {
  const WorldBossTemplate* boss = ScriptObjectManager::GetInstance().GetWorldBossTemplate(index);
  if (!boss) return;
  proto::NoticeData notice;
  notice.set_noticecontent((boss->*line)());
  MessageListenerRegistry::GetInstance().DispatchByType(notice);
}

}  // namespace

void TellBossSpawned(int index) {
  Tell(index, &WorldBossTemplate::GetSpawnDialogue);
}

void TellBossDead(int index) {
  Tell(index, &WorldBossTemplate::GetDeadDialogue);
}

void TellTimeOver(std::string_view boss, std::int64_t hp, std::int64_t highest) {
  if (highest < 1) return;
  // Multiplied first, because whole numbers would otherwise give 0 for any wounded boss. 456 of
  // 1000 gives 45, and 7 of 1000 is raised from 0 to 1.
  const std::int64_t left = std::max<std::int64_t>(hp * 100 / highest, 1);
  Notify(engine::Format(Word("时间到了，{0}还剩{1}%"), boss, left), 5000);
}

}  // namespace game
