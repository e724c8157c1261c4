/*
 * Declares the dialog of blocked roles and the row that it repeats for each of them. The dialog
 * holds the template and the parent for the rows, while a row knows only its own record.
 */
#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"
#include "ui/list_state.h"

namespace game {

// Somebody whom the player has blocked. A tap asks whether to lift it.
class UiBlackItem : public engine::Component {
 public:
  void SetData(const proto::RoleFriendValue& value);

  void OnStart() override;

  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Button> btClick;

  FIELDS(txName, btClick)

 private:
  void ConfirmUnblock();

  // A copy, so that a later tap does not depend on the received list still existing.
  proto::RoleFriendValue roleFriendValue_;
};

class BlackListDialog : public BaseDialog<BlackListDialog> {
 public:
  void Show() override;
  void RefreshData(const proto::RoleFriendList& list);

  engine::Handle<ListState> loadingCover;
  engine::Template uiBlackItemTemplate;
  engine::Handle<engine::Object> listParent;

  FIELDS(btClose, loadingCover, uiBlackItemTemplate, listParent)
};

}  // namespace game
