/*
 * Declares the one call that registers the team screens' views.
 */
#pragma once

namespace engine {
class Views;
}

namespace game {

void RegisterTeam(engine::Views& views);

}  // namespace game
