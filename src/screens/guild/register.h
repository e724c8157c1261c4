/*
 * Offers RegisterGuild without drawing in the headers of engine or screens.
 */
#pragma once

namespace engine {
class Views;
}

namespace game {

void RegisterGuild(engine::Views& views);

}  // namespace game
