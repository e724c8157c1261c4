#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"
#include "ui/list_state.h"

namespace game {

// A player on the same map. The colour of the name says whom he has robbed, and whether he can be.
class UiMapBattleItem : public engine::Component {
 public:
  void SetData(const proto::MapBattleRoleValue& value);

  void OnStart() override;

  engine::Handle<engine::Image> jobIcon;
  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Label> txChallengeValue;  // his guild
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Object> teamMember;
  engine::Handle<engine::Object> pkStatus;

  FIELDS(jobIcon, txLevel, txChallengeValue, btClick, teamMember, pkStatus)

 private:
  proto::MapBattleRoleValue roleValue_;
};

// Who is on the map and can be challenged for his challenge points, a page at a time.
class MapBattleDialog : public BaseDialog<MapBattleDialog> {
 public:
  // The page seen last.
  void Show() override;
  void Hide() override;

  void Refresh(const proto::MapBattleRoleInfo& info);

  engine::Template uiMapBattleItemPrefab;
  engine::Handle<engine::Object> content;
  engine::Handle<engine::Button> btHelp;
  engine::Handle<engine::Button> btHelpPanel;
  engine::Handle<engine::Button> btLeft;
  engine::Handle<engine::Button> btRight;
  engine::Handle<engine::Label> txPage;
  engine::Handle<ListState> loading;

  FIELDS(btClose, uiMapBattleItemPrefab, content, btHelp, btHelpPanel, btLeft, btRight, txPage,
         loading)

 protected:
  void InitDialog() override;

 private:
  void RequestPage(int page);
  void ShowPage(int page);
  void ShowPlayers();
  void EnablePageButtons(bool enabled);

  int currentPage_ = 0;
  proto::MapBattleRoleInfo page_;
};

// What can be done with one of them.
class MapBattleActionDialog : public BaseDialog<MapBattleActionDialog> {
 public:
  using BaseDialog::Show;
  void Show(const proto::MapBattleRoleValue& value);

  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Button> btChallenge;

  FIELDS(btClose, txName, btChallenge)

 protected:
  void SetupDialog() override;

 private:
  void OnChallengeClick();

  proto::MapBattleRoleValue mapBattleRoleValue_;
};

}  // namespace game
