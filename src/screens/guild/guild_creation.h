#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/text_input.h"
#include "ui/base_dialog.h"

namespace game {

// Founds a guild, for players without one.
class GuildCreateDialog : public BaseDialog<GuildCreateDialog> {
 public:
  engine::Handle<engine::TextInput> inputGuildName;
  engine::Handle<engine::Button> btCreate;

  FIELDS(btClose, inputGuildName, btCreate)

 protected:
  void SetupDialog() override;

 private:
  void OnCreateClick();
};

}  // namespace game
