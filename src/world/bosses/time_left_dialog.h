#pragma once

#include <cstdint>

#include "engine/data/fields.h"
#include "ui/base_dialog.h"
#include "world/bosses/time_left_line.h"

namespace game {

// How long the fight against a summoned boss still lasts. The fight shows, corrects and hides it.
class LeftTimeDialog : public BaseDialog<LeftTimeDialog> {
 public:
  // Counts down from there, also while hidden.
  void RefreshState(std::int64_t seconds) { line_.Start(*txLeftTime, seconds); }
  void Hide() override;

  engine::Handle<engine::Label> txLeftTime;

  FIELDS(txLeftTime)

 private:
  TimeLeftLine line_;
};

}  // namespace game
