/*
 * Ties a server message to a list on screen. The panel receives the mails, the adapter holds them
 * as its data, and a row shows one of them and opens it on a tap.
 */
#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_panel.h"
#include "ui/list_adapter.h"
#include "ui/list_state.h"

namespace game {

// A mail in the list. A tap opens it.
class UiMailListItem : public engine::Component {
 public:
  void SetData(const proto::RoleMailValue& mail);

  void OnStart() override;

  engine::Handle<engine::Label> txExpire;
  engine::Handle<engine::Label> txTitle;
  engine::Handle<engine::Button> btClick;

  FIELDS(txExpire, txTitle, btClick)

 private:
  // The row's own copy, replaced by each SetData, so that a tap opens the mail that was set last.
  proto::RoleMailValue roleMailValue_;
};

class UiMailAdapter : public BaseListAdapter<proto::RoleMailValue, UiMailListItem> {
 public:
  // The index is ignored, as all rows share one template.
  engine::Template GetItemTemplate(int) override { return uiMailListItemTemplate; }

  engine::Template uiMailListItemTemplate;

  FIELDS(uiMailListItemTemplate)
};

// The mails of the role, as the server sends them.
class MailPanel : public BasePanel {
 public:
  void Show() override;

  engine::Handle<UiMailAdapter> uiMailAdapter;
  engine::Handle<ListState> loading;

  FIELDS(btClose, uiMailAdapter, loading)

 protected:
  void SetupPanel() override;

 private:
  // Replaces the whole list, so mails missing from the message disappear.
  void RefreshMails(const proto::RoleMail& mailbox);
};

}  // namespace game
