/*
 * Offers the actions on one team member and hides those that don't apply. Show must store the
 * snapshot before anything else, because RoleId and the button rules read it. Transfer, kick and
 * leave go through AskFirst, which puts the question and closes this dialog, so their messages are
 * sent from the OK action alone.
 */
#include "screens/team/team_member_actions.h"

#include <utility>

#include "core/text/language.h"
#include "engine/text/markup.h"
#include "net/api_client.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/team/other_player.h"
#include "stores/roles.h"
#include "ui/confirm_dialog.h"
#include "world/party/team.h"

namespace game {

void TeamActionDialog::InitDialog() {
  btLook->on_click.Add({this, &TeamActionDialog::OnLookClick});
  btTransfer->on_click.Add([this] {
    // The number is taken when the button is tapped, not when OK is pressed, so showing another
    // member in between can't redirect the action.
    AskFirst("确定要转移队长吗?", 1000,
             [role = RoleId()] { SendForPlayer(LongNumber(role), ETransferTeamLeader); });
  });
  btKick->on_click.Add([this] {
    AskFirst("确定要把他踢出队伍吗?", 2000,
             [role = RoleId()] { SendForPlayer(LongNumber(role), ETeamKickMember); });
  });
  btLeave->on_click.Add(
      [this] { AskFirst("确定要离开队伍吗?", 3000, [] { SendForPlayer(ELeaveTeam); }); });
}

void TeamActionDialog::AskFirst(std::string_view question, int delay, engine::Action<> ok) {
  Ask(Word(question), std::move(ok), delay);
  Hide();
}

void TeamActionDialog::Show(const EncryptionTeamData& team, MemberSnapshot member) {
  currentMember_ = std::move(member);
  txName->SetText(engine::Inert(currentMember_->encryptionRoleStateData.name));
  const RoleStateManager& roles = RoleStateManager::GetInstance();
  const bool isLeader = roles.IsPlayed(team.leaderId.Value());
  const bool isOwn = roles.IsPlayed(RoleId());
  // Nobody plays a comrade, who can't lead.
  const bool isComrade = TeamManager::GetInstance().GetMemberStatus(RoleId()) ==
                         static_cast<std::int64_t>(MemberStatus::kComrade);
  // A leader gets transfer and kick on a mate, kick alone on a comrade, and none of the three on
  // himself. Another member gets leave on himself and nothing but the look on others.
  btTransfer->object().SetShown(isLeader && !isOwn && !isComrade);
  btKick->object().SetShown(isLeader && !isOwn);
  btLeave->object().SetShown(!isLeader && isOwn);
  Show();
}

void TeamActionDialog::OnLookClick() {
  // The player's own card is shown from the message kept with the snapshot, if there is one;
  // otherwise the server is asked.
  if (RoleStateManager::GetInstance().IsPlayed(RoleId()) && currentMember_->origin) {
    OtherPlayerInfoDialog::GetInstance().ShowMember(*currentMember_->origin);
  } else {
    SendForPlayer(LongNumber(RoleId()), ECheckOtherPlayerInfo);
  }
  Hide();
}

}  // namespace game
