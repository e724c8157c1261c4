#pragma once

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/text_input.h"
#include "ui/base_dialog.h"

namespace game {

// Takes a gift code. The server says what comes of it.
class UseCdKeyDialog : public BaseDialog<UseCdKeyDialog> {
 public:
  engine::Handle<engine::TextInput> inputCdKey;
  engine::Handle<engine::Button> btDone;

  FIELDS(btClose, inputCdKey, btDone)

 protected:
  void InitDialog() override;

 private:
  void OnDoneClick();
};

}  // namespace game
