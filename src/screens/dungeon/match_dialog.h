#pragma once

#include <vector>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"
#include "ui/count_badge.h"

namespace game {

// Looks for company for a dungeon. The search itself is the MatchManager's; this box shows whom it
// has found. It closes with the page of the dungeon; while a search goes on it only folds into a
// button, which lies over nothing that the player needs, and which leaves a run in the dungeon its
// room.
class MatchDialog : public BaseDialog<MatchDialog> {
 public:
  static constexpr bool kIsSmall = true;

  using BaseDialog::Show;
  void Show(const DungeonTemplate& dungeon);
  // None: the search is over.
  void Refresh(const proto::MatchData* match);
  void CheckClose();

  engine::Handle<engine::Button> btStartMatch;
  engine::Handle<engine::Label> txStartMatch;
  engine::Handle<engine::Button> btCancel;
  engine::Handle<engine::Label> txStatus;
  engine::Handle<engine::Button> btExpand;
  std::vector<engine::Handle<engine::Object>> expandObjects;
  engine::Handle<engine::Button> btUnfold;  // all that is left of the folded box
  engine::Handle<CountBadge> found;
  engine::Handle<engine::Object> teamContent;
  // By place.
  std::vector<engine::Handle<engine::Object>> teamMembers;
  std::vector<engine::Handle<engine::Image>> teamMemberIcons;
  std::vector<engine::Handle<engine::Label>> teamMemberLevels;

  FIELDS(btStartMatch, txStartMatch, btCancel, txStatus, btExpand, expandObjects, btUnfold, found,
         teamContent, teamMembers, teamMemberIcons, teamMemberLevels)

 protected:
  void InitDialog() override;

 private:
  void RefreshView();
  void ShowMembers(const proto::MatchData& match);
  // Without the dungeon's page.
  static bool MayStay();
  void OnStartMatchClick();
  void OnExpandClick();

  const DungeonTemplate* dungeonTemplate_ = nullptr;
  bool collapsed_ = false;
};

}  // namespace game
