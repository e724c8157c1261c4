#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the panel around the map known to view files, with its rows and the list of buffs.
void RegisterHud(engine::Views& views);

}  // namespace game
