/*
 * Shows the children by index, reading the count anew each time, so that ones appended meanwhile
 * get their turn.
 */
#include "ui/dialog_start.h"

#include "engine/scene/object.h"

namespace game {

void DialogIniter::OnCreate() {
  for (std::size_t i = 0; i < object().child_count(); ++i) object().child(i).SetShown(true);
}

}  // namespace game
