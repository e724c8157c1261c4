#include "world/bosses/boss_notices.h"

#include <string>

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "net/listener_registry.h"
#include "proto/game_data.pb.h"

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

}  // namespace game
