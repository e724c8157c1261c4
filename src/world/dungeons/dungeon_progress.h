#pragma once

#include <cstdint>
#include <optional>

#include "engine/data/fields.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

// Stays under the party in a dungeon: which wave it is, how much time is left, and the way out.
// Time that has run out ends the run.
class DungeonProgressDialog : public BaseDialog<DungeonProgressDialog> {
 public:
  // And shows itself.
  void Refresh(const proto::DungeonState& state);
  void Show() override;
  void Hide() override;
  // The time that is left no longer matters.
  void StopClock();

  engine::Handle<engine::Label> txProgress;
  engine::Handle<engine::Button> btExit;

  FIELDS(txProgress, btExit)

 protected:
  void InitDialog() override;

 private:
  void ConfirmExit();
  void CountdownTick();
  std::int64_t SecondsLeft() const;
  void Write();

  std::optional<proto::DungeonState> state_;  // none while hidden
  float timer_ = 0;                           // seconds since the time was last looked at
};

}  // namespace game
