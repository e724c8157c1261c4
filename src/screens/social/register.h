#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes chat lines and the tabs of private chats known to view files.
void RegisterSocial(engine::Views& views);

}  // namespace game
