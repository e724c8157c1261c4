/*
 * Makes the dialogs of the team screens known to the engine's views, together with the two row
 * components, UiTeamRecruitItem and JobToggle, that the recruiting dialogs fill from their
 * templates.
 */
#include "screens/team/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/team/member_card.h"
#include "screens/team/other_player.h"
#include "screens/team/recruit_list.h"
#include "screens/team/recruit_settings.h"
#include "screens/team/team_invite.h"
#include "screens/team/team_member_actions.h"

namespace game {

void RegisterTeam(engine::Views& views) {
  views.Register<TeamMemberInfoDialog>();
  views.Register<OtherPlayerInfoDialog>();
  views.Register<TeamActionDialog>();
  views.Register<TeamInviteDialog>();
  views.Register<TeamRecruitDialog>();
  views.Register<UiTeamRecruitItem>();
  views.Register<TeamRecruitSettingsDialog>();
  views.Register<JobToggle>();
}

}  // namespace game
