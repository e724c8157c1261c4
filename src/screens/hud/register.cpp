/*
 * Registers the panel, its row types and the two dialogs with the views. They are listed one by
 * one, so a new component that view files should know needs a line here too.
 */
#include "screens/hud/register.h"

#include "engine/data/views.h"
#include "screens/hud/buff_list.h"
#include "screens/hud/damage_row.h"
#include "screens/hud/in_game_panel.h"
#include "screens/hud/member_row.h"
#include "screens/hud/relation_menu.h"

namespace game {

void RegisterHud(engine::Views& views) {
  views.Register<InGamePanel>();
  views.Register<UiTeamMemberItem>();
  views.Register<UiTeamMemberDamage>();
  views.Register<UiBuffIcon>();
  views.Register<UiBuffDetailItem>();
  views.Register<BuffListDialog>();
  views.Register<ChooseRelationDialog>();
}

}  // namespace game
