/*
 * Registers the component types of maps, travel, bosses, duels, dungeons, adventures and the
 * beginners' guide with the view registry, one line per type. It runs through once and keeps no
 * state. The registration has to come before a view that names one of these types is parsed.
 */
#include "world/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "world/adventures/adventure_doors.h"
#include "world/adventures/adventure_progress.h"
#include "world/bosses/boss_health_dialog.h"
#include "world/bosses/guild_boss_state.h"
#include "world/bosses/time_left_dialog.h"
#include "world/bosses/world_boss_state.h"
#include "world/duels/duel_exit.h"
#include "world/duels/duel_loading.h"
#include "world/duels/duel_result.h"
#include "world/dungeons/dungeon_progress.h"
#include "world/fragments/fragment_puzzle.h"
#include "world/fragments/map_fragments.h"
#include "world/guide/newbie_guide.h"
#include "world/maps/combat_lights.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/maps/other_players.h"
#include "world/mobs/mob_counter.h"
#include "world/travel/route_line.h"
#include "world/travel/travel_dialog.h"

namespace game {

// A new component that view files name needs a line here. Managers built on LazySingleton, such as
// MapEntryManager, are no components and so don't appear.
void RegisterWorld(engine::Views& views) {
  views.Register<BaseMapModule>();
  views.Register<BaseDungeon>();
  views.Register<MapManager>();
  views.Register<CombatLightModule>();
  views.Register<CombatLightManager>();
  views.Register<OtherHeroModule>();
  views.Register<OtherPlayerManager>();
  // UiMoveLine and MapChangingDialog use their lineRenderer and txProgress without a check, so
  // whatever creates them has to fill these fields.
  views.Register<UiMoveLine>();
  views.Register<MapChangingDialog>();
  views.Register<UiSpawnMobNumController>();
  views.Register<WorldBossStateDialog>();
  views.Register<LeftTimeDialog>();
  views.Register<GuildBossStateDialog>();
  views.Register<CommonBossStateDialog>();
  views.Register<DungeonProgressDialog>();
  views.Register<AdventureProgressDialog>();
  views.Register<AdventureDoor>();
  views.Register<AdventureDoorManager>();
  views.Register<MapFragment>();
  views.Register<AdventureMapFragmentManager>();
  views.Register<CombineMapDialog>();
  views.Register<FriendPkDialog>();
  views.Register<PkProgressDialog>();
  views.Register<DuelResultDialog>();
  views.Register<NewbieGuideModule>();
  views.Register<NewbieGuideManager>();
}

}  // namespace game
