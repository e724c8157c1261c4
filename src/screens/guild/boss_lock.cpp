/*
 * Tells whether a guild boss is open to the player's guild, and sends the order to fight one.
 */
#include "screens/guild/boss_lock.h"

#include <cstdint>

#include "core/data/boss_templates.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/orders.h"
#include "proto/numbers.h"
#include "stores/own_guild.h"
#include "ui/notice_dialog.h"
#include "world/travel/map_entry.h"

namespace game {

bool IsUnlocked(const GuildHunterBossTemplate& boss, engine::Object& cover, engine::Label& text) {
  const proto::RoleGuildInfo* guild = OwnGuild::GetInstance().GetRoleGuildInfo();
  // Without a guild the level counts as 0, which locks a boss that asks for level 1 or more. For
  // an unlockLevel of 3, a guild of level 2 is locked out and one of level 3 gets in.
  const std::int64_t level = guild ? guild->guildlevel() : 0;
  const bool isLocked = level < boss.unlockLevel.Value();
  cover.SetShown(isLocked);
  text.SetText(
      engine::Format("{0} Lv.{1} {2}", Word("要求"), boss.unlockLevel.Value(), Word("公会")));
  return !isLocked;
}

bool CallGuildBoss(const GuildHunterBossTemplate& boss, int message) {
  if (MapEntryManager::GetInstance().IsBusy()) {
    Notify(Word("无法操作!"), 2000);
    return false;
  }
  return OrderManager::GetInstance().Send(Number(boss.index.Value()), message);
}

}  // namespace game
