#include "ui/list_state.h"

namespace game {

void ListState::OnFrame() {
  const engine::Object& rows = list_->content()->object();
  bool empty = true;
  for (std::size_t i = 0; empty && i < rows.child_count(); ++i) empty = !rows.child(i).shown();
  asking_->SetShown(empty && awaited_);
  empty_->SetShown(empty && !awaited_);

  const float seen = list_->viewport().size().y / list_->content()->size().y;
  bar_->SetShown(!empty && seen < 1);
  if (!bar_->shown()) return;
  const float lower = list_->position() * (1 - seen);
  knob_->SetAnchors({0, lower}, {1, lower + seen});
}

}  // namespace game
