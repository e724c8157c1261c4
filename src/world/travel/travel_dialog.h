#pragma once

#include <string>

#include "engine/data/fields.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// Tells how many changes of map a journey still takes. It has no way to close it: whoever moves the
// role shows and hides it.
class MapChangingDialog : public BaseDialog<MapChangingDialog> {
 public:
  using BaseDialog::Show;
  void Show(const std::string& text);
  // The usual text.
  void ShowChangesLeft(int changes);

  engine::Handle<engine::Label> txProgress;

  FIELDS(txProgress)

 protected:
  void SetupDialog() override;

 private:
  void WriteChangesLeft();

  int changesLeft_ = 0;  // none while it shows another text
};

}  // namespace game
