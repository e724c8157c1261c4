/*
 * Declares the dialog for invitations and the team's own recruitment, whose parts show and hide
 * with the recruiting state, the leader and the number of members present.
 */
#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/button.h"
#include "engine/ui/text_input.h"
#include "ui/base_dialog.h"

namespace game {

// Invites somebody by number, and leads to the board on which teams look for members.
class TeamInviteDialog : public BaseDialog<TeamInviteDialog> {
 public:
  void Show() override;
  // Also ends the listening to the recruiting state that Show begins.
  void Hide() override;

  engine::Handle<engine::TextInput> inputRoleId;
  engine::Handle<engine::Button> btOk;
  engine::Handle<engine::Button> btCancel;
  engine::Handle<engine::Button> btStartTeamRecruit;
  engine::Handle<engine::Button> btCancelTeamRecruit;
  engine::Handle<engine::Button> btTeamRecruitList;
  engine::Handle<engine::Object> heading;  // over what follows
  // Doubles as the last known recruiting state, which FollowTeam reads back, so it must be
  // switched by OnRecruitingChanged alone.
  engine::Handle<engine::Object> recruiting;
  // For members who don't lead, while no recruitment is running.
  engine::Handle<engine::Object> recruitedByLeader;

  FIELDS(inputRoleId, btOk, btCancel, btStartTeamRecruit, btCancelTeamRecruit, btTeamRecruitList,
         heading, recruiting, recruitedByLeader)

 protected:
  void InitDialog() override;

 private:
  void OnInviteClick();
  void OnCancelRecruitClick();
  void FollowTeam();
  void OnRecruitingChanged(bool isRecruiting);
};

}  // namespace game
