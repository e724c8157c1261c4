/*
 * Opens a dialog with a team member's card; a tap on its button hides it.
 */
#include "screens/team/member_card.h"

namespace game {

void TeamMemberInfoDialog::InitDialog() {
  btClick->on_click.Add({this, &TeamMemberInfoDialog::Hide});
}

void TeamMemberInfoDialog::Show(const proto::TeamMemberValue& member) {
  Show();
  ShowCard(member);
}

}  // namespace game
