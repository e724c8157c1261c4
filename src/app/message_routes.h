#pragma once

namespace game {

// Tells the dispatcher who handles which message of the server.
void FillMessageRoutes();

}  // namespace game
