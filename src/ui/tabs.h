#pragma once

#include <cstddef>
#include <vector>

#include "engine/scene/action.h"
#include "engine/scene/handle.h"
#include "engine/ui/toggle.h"

namespace game {

// Tells the place of each tab that is picked, also when code picks it; the one that it takes over
// from says nothing.
inline void OnTabPicked(const std::vector<engine::Handle<engine::Toggle>>& tabs,
                        const engine::Action<int>& onPicked) {
  for (std::size_t i = 0; i < tabs.size(); ++i) {
    tabs[i]->on_change.Add([onPicked, place = static_cast<int>(i)](bool on) {
      if (on) onPicked(place);
    });
  }
}

}  // namespace game
