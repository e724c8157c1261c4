#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the screens about what a role owns known to view files.
void RegisterItems(engine::Views& views);

}  // namespace game
