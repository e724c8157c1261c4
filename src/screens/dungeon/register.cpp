/*
 * Hands the dungeon dialogs, and the components that fill their rows, to the engine's view
 * registry by type. A further view needs its header above and its own line below.
 */
#include "screens/dungeon/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/dungeon/instant_dungeon_dialog.h"
#include "screens/dungeon/instant_matching.h"
#include "screens/dungeon/match_dialog.h"

namespace game {

void RegisterDungeon(engine::Views& views) {
  views.Register<DungeonDialog>();
  views.Register<UiDungeonRankItem>();
  views.Register<MatchDialog>();
  views.Register<InstantDungeonDialog>();
  views.Register<InstantDungeonMatchingDialog>();
  views.Register<UiMatchingMemberItem>();
}

}  // namespace game
