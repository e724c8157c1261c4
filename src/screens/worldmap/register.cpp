/*
 * Registers ten view types of the world map with the registry that it is given: input, marks, hero
 * row, boss flag, panel and dialogs. Each call passes a type alone and no object, and nothing is
 * kept here.
 */
#include "screens/worldmap/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/worldmap/boss_flag.h"
#include "screens/worldmap/map_input.h"
#include "screens/worldmap/map_marks.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/summoned_boss_dialog.h"
#include "screens/worldmap/world_boss_dialog.h"
#include "screens/worldmap/world_map.h"

namespace game {

void RegisterWorldMap(engine::Views& views) {
  views.Register<InputModule>();
  views.Register<UiMapMobMark>();
  views.Register<UiMapDungeonMark>();
  views.Register<UiRoleHero>();
  views.Register<UiWorldBossMapFlag>();
  views.Register<WorldMapPanel>();
  views.Register<UiTransItem>();
  views.Register<MapNodeInfoDialog>();
  views.Register<WorldBossDialog>();
  views.Register<SummonWorldBossDialog>();
}

}  // namespace game
