#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "server/base/world.h"

namespace game::server {

// Accounts and roles, as they stand from one run to the next.

// All that is kept of a world, as it stood at one moment: soon copied, and turned into a file while
// the game goes on.
struct SavedWorld {
  explicit SavedWorld(const World& world);

  std::int64_t lastAccountId;
  std::int64_t lastRoleId;
  std::int64_t lastNumber;
  Notes notes;
  std::vector<Account> accounts;
  std::vector<SavedRole> roles;
  bool isFaulty;  // something that the file held is missing here, since it could not be read
};

// What the file is to hold. It opens the accounts, so only its owner may read it.
std::string WriteWorld(const SavedWorld& world);

// Without the file the world stays as it is. Throws when accounts or roles cannot be read.
void LoadWorld(World& world, const std::string& file);

// Puts a copy of the file beside it that no later one takes the place of.
void KeepFile(const std::string& file);

}  // namespace game::server
