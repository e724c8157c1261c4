#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the screens for crafting and for artifacts known to view files.
void RegisterCraft(engine::Views& views);

}  // namespace game
