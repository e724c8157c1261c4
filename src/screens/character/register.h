#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the screens about a role's skills and looks known to view files.
void RegisterCharacter(engine::Views& views);

}  // namespace game
