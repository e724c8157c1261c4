#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the components of this floor known to view files.
void RegisterSharedUi(engine::Views& views);

}  // namespace game
