/*
 * Makes the guild's dialogs and their rows known to the engine's views, in one call.
 */
#include "screens/guild/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/guild/damage_ranking.h"
#include "screens/guild/donation.h"
#include "screens/guild/guild_creation.h"
#include "screens/guild/guild_dialog.h"
#include "screens/guild/guild_member_actions.h"
#include "screens/guild/hunter_boss.h"
#include "screens/guild/shared_boss.h"

namespace game {

// Rows are registered beside the dialogs that fill them. Register takes the types themselves, so
// the header of each screen is included here, and callers can do with register.h.
void RegisterGuild(engine::Views& views) {
  views.Register<GuildInfoDialog>();
  views.Register<UiGuildMemberItem>();
  views.Register<GuildCreateDialog>();
  views.Register<GuildMemberActionDialog>();
  views.Register<GuildDonateDialog>();
  views.Register<GuildHunterBossDialog>();
  views.Register<GuildHunterBossSelectDialog>();
  views.Register<UiGuildHunterBossSelectItem>();
  views.Register<GuildShareBossDialog>();
  views.Register<UiShareBossItem>();
  views.Register<GuildBossDamageRankDialog>();
  views.Register<UiDamageRankItem>();
}

}  // namespace game
