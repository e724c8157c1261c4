#pragma once

#include <string>

#include "server/world.h"

namespace game::server {

// Accounts and roles, as they stand from one run to the next.

// What the file is to hold. It opens the accounts, so only its owner may read it.
std::string WriteWorld(const World& world);

// Without the file the world stays as it is. Throws when the file cannot be read.
void LoadWorld(World& world, const std::string& file);

}  // namespace game::server
