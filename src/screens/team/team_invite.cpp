/*
 * Invites a player by number, and starts, cancels or follows the team's recruitment. What is
 * visible is decided in one place, OnRecruitingChanged, which runs at once with the last known
 * state and again when the listener reports one. The visibility of the `recruiting` object is
 * itself the memory of that state. The recruiting listener lives from Show to Hide, while the one
 * for member status is added in InitDialog.
 */
#include "screens/team/team_invite.h"

#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/numbers.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "screens/team/recruit_list.h"
#include "screens/team/recruit_settings.h"
#include "stores/roles.h"
#include "ui/notice_dialog.h"
#include "world/party/team.h"

namespace game {

void TeamInviteDialog::InitDialog() {
  btOk->on_click.Add({this, &TeamInviteDialog::OnInviteClick});
  btCancel->on_click.Add({this, &TeamInviteDialog::Hide});
  btStartTeamRecruit->on_click.Add([] { TeamRecruitSettingsDialog::GetInstance().Show(); });
  btCancelTeamRecruit->on_click.Add({this, &TeamInviteDialog::OnCancelRecruitClick});
  btTeamRecruitList->on_click.Add([this] {
    TeamRecruitDialog::GetInstance().Show();
    Hide();
  });
  TeamManager::GetInstance().AddMemberStatusListener(
      {this, [this](const TeamManager::MemberStatusTable&) {
         // Changes while hidden can be skipped, since Show calls FollowTeam itself.
         if (object().shown()) FollowTeam();
       }});
}

void TeamInviteDialog::Show() {
  BaseDialog::Show();
  TeamManager::GetInstance().RemoveRecruitStateListener(
      {this, &TeamInviteDialog::OnRecruitingChanged});
  TeamManager::GetInstance().AddRecruitStateListener(
      {this, &TeamInviteDialog::OnRecruitingChanged});
  FollowTeam();
}

void TeamInviteDialog::Hide() {
  BaseDialog::Hide();
  TeamManager::GetInstance().RemoveRecruitStateListener(
      {this, &TeamInviteDialog::OnRecruitingChanged});
}

void TeamInviteDialog::FollowTeam() {
  OnRecruitingChanged(recruiting->shown());  // as last known, until the server has answered
  HttpApiClient::GetInstance().SendServerCommand(ECheckRecruiting);
}

void TeamInviteDialog::OnInviteClick() {
  const auto role = engine::ParseLong(inputRoleId->text());
  // The dialog stays open with the text in place, so the number can be corrected.
  if (!role) return Notify(Word("请输入玩家编号"), 2000);
  TeamManager::GetInstance().InviteToTeam(*role);
  Hide();
}

void TeamInviteDialog::OnCancelRecruitClick() {
  TeamManager::GetInstance().CancelRecruit();
  // The widgets aren't touched here; they change when the state is reported to
  // OnRecruitingChanged.
  HttpApiClient::GetInstance().SendServerCommand(ECheckRecruiting);
}

void TeamInviteDialog::OnRecruitingChanged(bool isRecruiting) {
  const EncryptionTeamData& team = TeamManager::GetInstance().Team();
  const bool isLeader = RoleStateManager::GetInstance().IsPlayed(team.leaderId.Value());
  const bool isWhole = CountPresent() >= kTeamSize;
  // True exactly when the start button, `recruiting` or `recruitedByLeader` is shown, so these
  // conditions must change together. A leader with a whole team and no recruitment sees none of
  // them and no heading; a leader alone sees the heading, the start button and the list button.
  heading->SetShown(isRecruiting || !isLeader || !isWhole);
  btTeamRecruitList->object().SetShown(CountPresent() == 1);
  btStartTeamRecruit->object().SetShown(!isRecruiting && isLeader && !isWhole);
  btCancelTeamRecruit->object().SetShown(isRecruiting);
  recruiting->SetShown(isRecruiting);
  recruitedByLeader->SetShown(!isRecruiting && !isLeader);
}

}  // namespace game
