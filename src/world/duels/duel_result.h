#pragma once

#include "engine/data/fields.h"
#include "engine/scene/action.h"
#include "engine/scene/handle.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

class BorrowedMap;

// How a fight between players has ended: a banner under the party, which goes by itself, or when
// the next fight comes. Its time begins once neither a curtain nor a page covers it.
class DuelResultDialog : public BaseDialog<DuelResultDialog> {
 public:
  using BaseDialog::Show;
  void Show(bool won);
  void Hide() override;

  engine::Handle<engine::Label> txResult;

  FIELDS(txResult)

 protected:
  void InitDialog() override;

 private:
  void Tick();

  float left_ = 0;  // seconds
};

// The banner tells how it has ended, nobody fights on, and `over` comes when that has been seen.
void ConcludeDuel(BorrowedMap& map, bool won, engine::Action<> over);

}  // namespace game
