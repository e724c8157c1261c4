#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes the way into the game known to view files: title, sign-in, and the account's roles.
void RegisterLogin(engine::Views& views);

}  // namespace game
