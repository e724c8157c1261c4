#pragma once

#include "engine/scene/object.h"
#include "engine/ui/input.h"

namespace game {

// For a button that opens a part of its page, and closes it again: the second of a double tap does
// neither.
inline void ShowOrHide(engine::Object& part) {
  part.SetShown(!part.shown());
  engine::Input::Get().HoldBack(part);
  engine::Input::Get().HoldBackClicked();
}

}  // namespace game
