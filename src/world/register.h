#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the components of the world known to view files.
void RegisterWorld(engine::Views& views);

}  // namespace game
