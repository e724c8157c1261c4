#pragma once

#include "server/base/topic.h"

namespace game::server {

// On some maps pieces of a treasure map turn up. Whoever puts them together is led through three
// rooms full of monsters, and chooses the door to the next one.
Topic AdventureTopic();

}  // namespace game::server
