/*
 * Declares the one call that registers the world map's views.
 */
#pragma once

namespace engine {
class Views;
}

namespace game {

void RegisterWorldMap(engine::Views& views);

}  // namespace game
