#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the screens for buying with real money known to view files.
void RegisterStore(engine::Views& views);

}  // namespace game
