#pragma once

#include "engine/ui/button.h"
#include "engine/ui/image.h"

namespace game {

// Whether the player of a row is there: its lamp says so, and the whole row is dim while he is not.
void ShowPresence(bool isOnline, engine::Image& lamp, engine::Image& picture, engine::Button& row);

}  // namespace game
