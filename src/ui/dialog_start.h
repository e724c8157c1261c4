#pragma once

#include "engine/scene/component.h"

namespace game {

// Stands on the common parent of all dialogs and switches each of them on once, in order, so that
// every dialog is set up and can be found before the first frame is drawn.
class DialogIniter : public engine::Component {
 public:
  void OnCreate() override;
};

}  // namespace game
