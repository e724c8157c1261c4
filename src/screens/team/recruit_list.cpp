/*
 * Shows the board of recruiting teams and lets the player apply to one. The dialog listens for
 * board data between its Show and its Hide, and lays each arrival out as rows. A row keeps its own
 * team value, so a tap applies to the team it was last filled with and then closes the board. A
 * second listener, added in InitDialog and not removed by Hide, closes the board once a mate is
 * there.
 */
#include "screens/team/recruit_list.h"

#include <algorithm>

#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/list_request.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "stores/roles.h"
#include "ui/item_pool.h"
#include "ui/notice_dialog.h"
#include "world/party/team.h"

namespace game {

// Leaves the player out while counting and adds 1 at the end, so the result is at least 1 even for
// an empty team. With two mates online and one offline it is 3.
std::size_t CountPresent() {
  const TeamManager& team = TeamManager::GetInstance();
  const auto mates =
      std::ranges::count_if(team.Team().teamMemberValues, [&team](const MemberSnapshot& member) {
        const std::int64_t role = member->encryptionRoleStateData.id.Value();
        const auto status = static_cast<MemberStatus>(team.GetMemberStatus(role));
        const bool isThere = status == MemberStatus::kOnline || status == MemberStatus::kFights;
        return isThere && !RoleStateManager::GetInstance().IsPlayed(role);
      });
  return static_cast<std::size_t>(mates) + 1;
}

void UiTeamRecruitItem::OnStart() {
  SetSwitchedOn(false);
  button->on_click.Add({this, &UiTeamRecruitItem::OnJoinClick});
}

void UiTeamRecruitItem::SetData(const proto::TeamRecruitValue& team) {
  teamRecruitValue_ = team;
  tx->SetText(
      engine::Format("{0}:{1}~{2}", Word("魂力"), team.minsoulpower(), team.maxsoulpower()));
  // Goes over the widgets, not the jobs: with five places and three jobs, the last two are hidden.
  // Icons and levels are read with at(), so their lists must be as long as teamMembers. A job
  // without a level shows L0.
  for (std::size_t i = 0; i < teamMembers.size(); ++i) {
    const int place = static_cast<int>(i);
    teamMembers[i]->SetShown(place < team.memberjobs_size());
    if (place >= team.memberjobs_size()) continue;
    teamMemberIcons.at(i)->SetSprite(
        ScriptObjectManager::GetInstance().GetRolePicture(team.memberjobs(place), 0));
    const int level = place < team.memberlevels_size() ? team.memberlevels(place) : 0;
    teamMemberLevels.at(i)->SetText(engine::Format("L{0}", level));
  }
}

void UiTeamRecruitItem::OnJoinClick() {
  if (RoleStateManager::GetInstance().IsPlayed(teamRecruitValue_.roleid())) {
    return Notify(Word("自己的队伍"), 2000);
  }
  TeamManager::GetInstance().ApplyToRecruit(teamRecruitValue_);
  TeamRecruitDialog::GetInstance().Hide();
}

void TeamRecruitDialog::InitDialog() {
  TeamManager::GetInstance().AddMemberStatusListener(
      {this, [this](const TeamManager::MemberStatusTable&) {
         if (CountPresent() > 1 && object().shown()) Hide();
       }});
}

void TeamRecruitDialog::Show() {
  BaseDialog::Show();
  TeamManager& team = TeamManager::GetInstance();
  // Removed first, so that a second Show without a Hide between them leaves one registration.
  team.RemoveRecruitDataListener({this, &TeamRecruitDialog::OnRecruitTeamList});
  team.AddRecruitDataListener({this, &TeamRecruitDialog::OnRecruitTeamList});
  AskForList(*loading, EGetRecruitTeamList);
}

void TeamRecruitDialog::Hide() {
  BaseDialog::Hide();
  TeamManager::GetInstance().RemoveRecruitDataListener(
      {this, &TeamRecruitDialog::OnRecruitTeamList});
}

void TeamRecruitDialog::OnRecruitTeamList(const proto::TeamRecruitData& board) {
  ShowRows<UiTeamRecruitItem>(uiTeamRecruitItemModel, *transform, board.teamrecruitvalues());
}

}  // namespace game
