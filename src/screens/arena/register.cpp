/*
 * Registers the dialogs and list items of the arena screens with the view registry, one call for
 * each type.
 */
#include "screens/arena/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/arena/arena_dialog.h"
#include "screens/arena/map_battle_list.h"

namespace game {

void RegisterArena(engine::Views& views) {
  views.Register<PkDialog>();
  views.Register<UiPkRankItem>();
  views.Register<MapBattleDialog>();
  views.Register<UiMapBattleItem>();
  views.Register<MapBattleActionDialog>();
}

}  // namespace game
