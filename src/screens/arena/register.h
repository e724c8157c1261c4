/*
 * Declares the one call that registers the arena's component types.
 */
#pragma once

namespace engine {
class Views;
}

namespace game {

void RegisterArena(engine::Views& views);

}  // namespace game
