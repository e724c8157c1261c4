#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the components of the fight known to view files.
void RegisterCombat(engine::Views& views);

}  // namespace game
