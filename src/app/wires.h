#pragma once

namespace game {

// Connects the events of the lower floors with those who act on them further up.
void ConnectWires();

}  // namespace game
