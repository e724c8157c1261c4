#pragma once

#include "base/pause.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/animator.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "stores/roles.h"
#include "ui/base_panel.h"

namespace game {

// The account's roles, one at a time. From here the player creates and deletes roles, dresses them
// and enters the world with one.
class RoleListPanel : public BasePanel {
 public:
  engine::Handle<engine::Label> txGems;
  engine::Handle<engine::Label> txRoleSlots;
  engine::Handle<BasePanel> roleCreatePanel;
  engine::Handle<engine::Label> txRoleState;
  engine::Handle<engine::Label> txRoleName;
  engine::Handle<engine::Animator>
      animator;  // what belongs to a shown role stands under its parent
  engine::Handle<engine::Button> btLeft;
  engine::Handle<engine::Button> btRight;
  engine::Handle<engine::Button> btCreate;
  engine::Handle<engine::Button> btJoinGame;
  engine::Handle<engine::Button> btDeleteRole;
  engine::Handle<engine::Button> btChangeSkin;
  engine::Handle<engine::Image> skinIcon;
  engine::Handle<engine::Label> skinName;
  engine::Handle<engine::Object> inGamePanel;

  FIELDS(txGems, txRoleSlots, roleCreatePanel, txRoleState, txRoleName, animator, btLeft, btRight,
         btCreate, btJoinGame, btDeleteRole, btChangeSkin, skinIcon, skinName, inGamePanel)

 protected:
  void SetupPanel() override;

 private:
  // None while there is no role.
  RoleProfile SelectedRole() const;

  void RefreshRoleView();
  void ShowRole(const RoleProfileData& role, const JobTemplate* job);
  void ShowSkin(const RoleProfileData& role, const JobTemplate& job);
  void SelectPreviousRole();
  void SelectNextRole();

  void OpenRoleCreate();
  void OpenDeleteRole();
  void OpenChangeSkin();

  void EnterGameWithRole();
  void OnEnterGameGivenUp();
  void OnRoleJoinGame(const proto::RoleJoinGameData& world);
  void OnGemCount(const proto::Int64Data& gems);

  int selectedIndex_ = 0;
  std::int64_t gems_ = 0;  // of the account
  Pause joinPause_;
};

}  // namespace game
