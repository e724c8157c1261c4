#pragma once

#include <cstdint>

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/list_adapter.h"

namespace game {

// One line of a chat list, in the colour of its channel. What players typed is shown as it stands;
// lines of the system may carry markup.
class UiChatItem : public engine::Component {
 public:
  engine::Handle<engine::Label> txMsg;

  engine::Handle<engine::Button> button;

  void OnCreate() override;
  // The row is as high as its text when this returns.
  void SetData(const proto::RoleChatData& message);

  FIELDS(txMsg, button)

 private:
  void OnClick();

  proto::RoleChatData chatData_;
};

// Chat lines for a long list.
class UiChatAdapter : public BaseListAdapter<proto::RoleChatData, UiChatItem> {
 public:
  engine::Template GetItemTemplate(int) override { return cellTemplate_; }

  FIELDS(cellTemplate_)

 protected:
  void InitItemView(const proto::RoleChatData& message, int, UiChatItem& cell) override {
    cell.SetData(message);
  }

 private:
  engine::Template cellTemplate_;
};

}  // namespace game
