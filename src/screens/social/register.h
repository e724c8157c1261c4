#pragma once

namespace engine {
class Views;
}

namespace game {

// Makes chat lines, friends, blocked players and mails known to view files.
void RegisterSocial(engine::Views& views);

}  // namespace game
