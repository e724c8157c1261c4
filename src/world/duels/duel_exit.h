#pragma once

#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/ui/button.h"
#include "ui/base_dialog.h"

namespace game {

// The way out of a fight between players. The fight shows and hides it.
class PkProgressDialog : public BaseDialog<PkProgressDialog> {
 public:
  // The player gives up. Each kind of fight listens and ends its own, if one is on.
  engine::Event<> onGiveUp;

  engine::Handle<engine::Button> btExit;

  FIELDS(btExit)

 protected:
  void InitDialog() override;

 private:
  void ConfirmExit();
};

}  // namespace game
