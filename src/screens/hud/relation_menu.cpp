/*
 * Gives each button of the relation menu the screen it leads to. InitDialog passes the actions to
 * Lead, which closes the menu before it runs them.
 */
#include "screens/hud/relation_menu.h"

#include <utility>

#include "screens/guild/guild_dialog.h"
#include "screens/social/black_list.h"
#include "screens/team/team_invite.h"

namespace game {

void ChooseRelationDialog::InitDialog() {
  Lead(btFollow, [this] { friendPanel->Show(); });
  Lead(btGuild, [] { GuildInfoDialog::GetInstance().AskForGuild(); });
  Lead(btTeam, [] { TeamInviteDialog::GetInstance().Show(); });
  Lead(btBlackList, [] { BlackListDialog::GetInstance().Show(); });
}

void ChooseRelationDialog::Lead(const engine::Handle<engine::Button>& button,
                                engine::Action<> open) {
  // The action is moved into the listener, since it has to outlive this call.
  button->on_click.Add([this, open = std::move(open)] {
    Hide();
    open();
  });
}

}  // namespace game
