#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the markets and shops known to view files.
void RegisterTrade(engine::Views& views);

}  // namespace game
