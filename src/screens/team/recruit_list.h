#pragma once

#include <cstddef>
#include <vector>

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

// The player and those of his team who are there. Neither comrades nor mates who have gone keep
// anybody from another one.
std::size_t CountPresent();

// A team that looks for members. A tap asks to join it.
class UiTeamRecruitItem : public engine::Component {
 public:
  void SetData(const proto::TeamRecruitValue& team);

  void OnStart() override;

  engine::Handle<engine::Button> button;
  engine::Handle<engine::Label> tx;
  // By place.
  std::vector<engine::Handle<engine::Object>> teamMembers;
  std::vector<engine::Handle<engine::Image>> teamMemberIcons;
  std::vector<engine::Handle<engine::Label>> teamMemberLevels;

  FIELDS(button, tx, teamMembers, teamMemberIcons, teamMemberLevels)

 private:
  void OnJoinClick();

  proto::TeamRecruitValue teamRecruitValue_;
};

// The board of teams that look for members. It closes for who has got one meanwhile.
class TeamRecruitDialog : public BaseDialog<TeamRecruitDialog> {
 public:
  void InitDialog() override;
  void Show() override;
  void Hide() override;

  engine::Handle<engine::Object> transform;
  engine::Template uiTeamRecruitItemModel;
  engine::Handle<ListState> loading;

  FIELDS(btClose, transform, uiTeamRecruitItemModel, loading)

 private:
  void OnRecruitTeamList(const proto::TeamRecruitData& board);
};

}  // namespace game
