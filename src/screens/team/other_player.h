#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "screens/team/role_card.h"
#include "ui/base_dialog.h"
#include "ui/base_panel.h"

namespace game {

// The card of another player, with what can be done together.
class OtherPlayerInfoDialog : public BaseDialog<OtherPlayerInfoDialog>, public RoleCard {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Label> txHunter;
  engine::Handle<engine::Label> txGuildName;
  engine::Handle<engine::Label> txTitle;  // stands in the row that shows and hides with it
  engine::Handle<engine::Image> titleIcon;
  engine::Handle<engine::Object> buttonGroup;
  engine::Handle<engine::Button> btAddFriend;
  engine::Handle<engine::Button> btDeleteFriend;
  engine::Handle<engine::Button> btTeamInvite;
  engine::Handle<engine::Button> btGuildInvite;
  engine::Handle<engine::Button> btPk;
  engine::Handle<engine::Button> btTeamPk;
  engine::Handle<BasePanel> friendPanel;
  // Of the card, with the actions below the hero and on the player's own without them.
  float height = 0;
  float ownHeight = 0;

  using BaseDialog::Show;
  void Show(const proto::OtherPlayerInfo& info);
  // Of somebody whom the party knows, without asking the server.
  void ShowMember(const proto::TeamMemberValue& member);

  FIELDS(btClick, icon, txName, txLevel, txHunter, txGuildName, txRoleId, txTitle, titleIcon,
         animator, petAnimator, buttonGroup, btAddFriend, btDeleteFriend, btTeamInvite,
         btGuildInvite, btPk, btTeamPk, equipmentSlotViews, friendPanel, height, ownHeight)

 protected:
  void InitDialog() override;

 private:
  std::int64_t RoleId() const { return currentInfo_.teammembervalue().statedata().id(); }
  void ShowActions(const proto::OtherPlayerInfo& info);
  void ShowTitle(const proto::RoleStateData& role);
  void Challenge(int message);

  proto::OtherPlayerInfo currentInfo_;
};

}  // namespace game
