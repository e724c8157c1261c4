#include "server/news.h"

#include <utility>

#include "server/mail.h"
#include "server/markets.h"

namespace game::server {

namespace {

// What waited for the player may have gone before he came back.
bool IsTrue(World& world, Role& role, Notice notice) {
  if (notice == Notice::kKeptForYou) return HasGift(world, role);
  if (notice == Notice::kMailed) return HasKeptRewards(world, role);
  return true;
}

}  // namespace

void TellNews(World& world, Role& role) {
  for (const auto& [notice, about] : std::exchange(role.news, {})) {
    if (IsTrue(world, role, notice)) world.Announce(role, notice, about);
  }
}

}  // namespace game::server
