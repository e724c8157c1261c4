#pragma once

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "ui/base_dialog.h"

namespace game {

// The entrance of a dungeon for players whom the server brings together. Nothing opens it, whatever
// the data holds: no message leads here.
class InstantDungeonDialog : public BaseDialog<InstantDungeonDialog> {
 public:
  using BaseDialog::Show;
  void Show(const DungeonTemplate& dungeon);

  engine::Handle<engine::Button> btStartMatching;

  FIELDS(btClose, btStartMatching)

 protected:
  void InitDialog() override;

 private:
  void OnStartMatchingClick();

  const DungeonTemplate* dungeonTemplate_ = nullptr;
};

}  // namespace game
