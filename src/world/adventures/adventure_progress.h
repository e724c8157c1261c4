#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

// Stays under the party in an adventure: how far it has come, how many monsters are left, what the
// door of this room has brought, and the way out.
class AdventureProgressDialog : public BaseDialog<AdventureProgressDialog> {
 public:
  void Refresh(const proto::AdventureStatus& status);

  engine::Handle<engine::Label> txProgress;
  engine::Handle<engine::Button> btExit;
  engine::Handle<engine::Object> doorPanel;
  engine::Handle<engine::Image> doorTypeIcon;
  engine::Handle<engine::Label> txAddition;

  FIELDS(txProgress, btExit, doorPanel, doorTypeIcon, txAddition)

 protected:
  void InitDialog() override;

 private:
  void ShowDoor(const proto::AdventureDoorData& door);
  void ConfirmExit();
};

}  // namespace game
