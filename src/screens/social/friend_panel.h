/*
 * Declares the row for a friend, the dialog for one friend and the panel that pages through them.
 * The row and the dialog each keep a copy of the friend's record, so a tap can still use it after
 * the received message is gone. The panel itself remembers only its page number and fills its rows
 * from each page that arrives.
 */
#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"
#include "ui/base_panel.h"
#include "ui/list_state.h"

namespace game {

// A friend in the list. A tap asks what to do.
class UiFriendItem : public engine::Component {
 public:
  void SetData(const proto::FriendValue& value);

  void OnStart() override;

  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Label> txRoleName;
  engine::Handle<engine::Image> jobIcon;
  engine::Handle<engine::Image> onlineIcon;
  engine::Handle<engine::Button> btClick;

  FIELDS(txLevel, txRoleName, jobIcon, onlineIcon, btClick)

 private:
  proto::FriendValue friendValue_;
};

// What can be done with one friend.
class FriendActionDialog : public BaseDialog<FriendActionDialog> {
 public:
  using BaseDialog::Show;
  // Fills the dialog, then calls the plain Show(), which stays visible beside this overload only
  // through the using line above.
  void Show(const proto::FriendValue& value);

  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Button> btCheckInfo;
  engine::Handle<engine::Button> btTeamInvite;
  engine::Handle<engine::Button> btRemove;
  engine::Handle<engine::Button> btPrivate;

  FIELDS(btClose, txName, btCheckInfo, btTeamInvite, btRemove, btPrivate)

 protected:
  void SetupDialog() override;

 private:
  proto::FriendValue friendValue_;
};

// The friends of the role, a page at a time, as the server counts the pages.
class FriendPanel : public BasePanel {
 public:
  void Show() override;

  engine::Handle<engine::Button> btOpenBlackList;
  engine::Handle<engine::Label> txPageText;
  engine::Handle<engine::Button> btLeft;
  engine::Handle<engine::Button> btRight;
  engine::Handle<engine::Object> listParent;
  engine::Template uiFriendItemTemplate_;
  engine::Handle<ListState> loading;

  FIELDS(btClose, btOpenBlackList, txPageText, btLeft, btRight, listParent, uiFriendItemTemplate_,
         loading)

 protected:
  void SetupPanel() override;

 private:
  void AskFor(int page);
  void RefreshFriendList(const proto::FriendListData& page);

  // The page last asked for or received, whichever came later. It starts at 0, so the first Show
  // asks for page 0 and the answer brings the number to count from; later showings ask for the
  // same page again.
  int currentPage_ = 0;
};

}  // namespace game
