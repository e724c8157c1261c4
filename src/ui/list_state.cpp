/*
 * Works out each frame, from the rows under the list's content, whether to show the sign for
 * waiting, for empty or for failed, or the scroll bar. The other methods mostly set flags that
 * OnFrame reads. TurnPage hides the rows and SetAsking(false) brings them back; hidden rows count
 * as empty, so after GiveUp the failure sign can show.
 */
#include "ui/list_state.h"

#include <utility>

#include "engine/scene/clocks.h"
#include "engine/ui/screen.h"

namespace game {

void ListState::SetAsking(bool asking) {
  // Asking again while an answer is awaited keeps the first time, so the sign isn't put off.
  if (asking && !awaited_) askedAt_ = engine::Clocks::Get().RealTime();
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

void ListState::SayWhenEmpty(std::string_view text) {
  empty_->SetText(text);
}

void ListState::OnFrame() {
  bool empty = true;
  for (std::size_t i = 0; empty && rows().shown() && i < rows().child_count(); ++i) {
    empty = !rows().child(i).shown();
  }
  constexpr double kAtOnce = 0.25;  // seconds; a sign for less would only flash
  const double asked = engine::Clocks::Get().RealTime() - askedAt_;
  asking_->SetShown(empty && awaited_ && asked > kAtOnce);
  empty_->object().SetShown(empty && !awaited_ && !hasFailed_);
  failed_->SetShown(empty && hasFailed_);

  const float seen = list_->viewport().size().y / list_->content()->size().y;
  // The bar needs two long frames in a row: wasLong is the last frame's finding.
  const bool wasLong = std::exchange(isLong_, !empty && seen < 1);
  bar_->SetShown(wasLong && isLong_);
  const float height = bar_->Find<engine::Box>()->size().y;
  if (!bar_->shown() || height <= 0) return;  // a list that is not laid out yet has none
  const auto whole = [height](float part) {
    return engine::Screen::Get().ToWholePixels(part * height) / height;
  };
  // At the top (position 1) with a quarter seen, the knob spans 0.75 to 1.
  const float lower = whole(list_->position() * (1 - seen));
  knob_->SetAnchors({0, lower}, {1, lower + whole(seen)});
}

}  // namespace game
