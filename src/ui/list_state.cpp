#include "ui/list_state.h"

namespace game {

void ListState::SetAsking(bool asking) {
  awaited_ = asking;
  hasFailed_ = false;
  if (!asking) rows().SetShown(true);
}

void ListState::TurnPage() {
  rows().SetShown(false);
  list_->SetPosition(1);
}

void ListState::GiveUp() {
  awaited_ = false;
  hasFailed_ = true;
}

void ListState::OnFrame() {
  bool empty = true;
  for (std::size_t i = 0; empty && rows().shown() && i < rows().child_count(); ++i) {
    empty = !rows().child(i).shown();
  }
  asking_->SetShown(empty && awaited_);
  empty_->SetShown(empty && !awaited_ && !hasFailed_);
  failed_->SetShown(empty && hasFailed_);

  const float seen = list_->viewport().size().y / list_->content()->size().y;
  bar_->SetShown(!empty && seen < 1);
  if (!bar_->shown()) return;
  const float lower = list_->position() * (1 - seen);
  knob_->SetAnchors({0, lower}, {1, lower + seen});
}

}  // namespace game
