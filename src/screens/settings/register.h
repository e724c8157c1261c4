#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the settings known to view files, with the dialogs that they open.
void RegisterSettings(engine::Views& views);

}  // namespace game
