#pragma once

#include <optional>

#include "base/pause.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

// Somebody whom the server has found for an instant dungeon.
class UiMatchingMemberItem : public engine::Component {
 public:
  void SetData(const proto::MatchRoleInfo& member);

  engine::Handle<engine::Image> jobIcon;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txHunterValue;
  engine::Handle<engine::Label> txMatchingStatus;

  FIELDS(jobIcon, txName, txHunterValue, txMatchingStatus)
};

// The search for company for an instant dungeon, and who is ready for it. No message leads here
// either.
class InstantDungeonMatchingDialog : public BaseDialog<InstantDungeonMatchingDialog> {
 public:
  void RefreshStatus(const proto::InstantDungeonMatchingData& matching);
  // None while nobody is being looked for.
  const proto::InstantDungeonMatchingData* GetInstantDungeonMatchingData() const {
    return matchingData_ ? &*matchingData_ : nullptr;
  }

  engine::Handle<engine::Button> btOpenMatchingDetail;
  engine::Handle<engine::Object> detailContent;
  engine::Handle<engine::Object> matchingMemberContent;
  engine::Template uiMatchingMemberItemModel;
  engine::Handle<engine::Button> btReady;
  engine::Handle<engine::Button> btStart;
  engine::Handle<engine::Button> btGiveUp;

  FIELDS(btOpenMatchingDetail, detailContent, matchingMemberContent, uiMatchingMemberItemModel,
         btReady, btStart, btGiveUp)

 protected:
  void InitDialog() override;

 private:
  void ShowOwnButtons(int status);
  void OnGiveUpClick();

  std::optional<proto::InstantDungeonMatchingData> matchingData_;
  Pause clickPause_;
};

}  // namespace game
