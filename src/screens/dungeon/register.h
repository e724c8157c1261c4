/*
 * Declares the one call that makes the dungeon views known to the engine.
 */
#pragma once

namespace engine {
class Views;
}

namespace game {

void RegisterDungeon(engine::Views& views);

}  // namespace game
