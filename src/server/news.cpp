/*
 * Tells a role its news at once if the world hears it, and otherwise keeps the news in role.news.
 * While anything is kept, later news queues behind it in SendNews, so the order holds.
 * TellMissedNews plays the queue back and drops gifts or mailed rewards that are gone by then.
 */
#include "server/news.h"

#include <algorithm>
#include <string>
#include <utility>

#include "server/mail.h"
#include "server/markets.h"

namespace game::server {

namespace {

constexpr std::size_t kMostNews = 20;

// What waited for the player may have gone before he came back.
bool IsTrue(World& world, Role& role, Notice notice) {
  if (notice == Notice::kKeptForYou) return HasGift(world, role);
  if (notice == Notice::kMailed) return HasKeptRewards(world, role);
  return true;
}

}  // namespace

void SendNews(const World& world, Role& role, Notice notice, std::string_view about) {
  if (role.IsComrade()) return;
  if (role.news.empty() && world.IsHeard(role)) {
    return world.ClientOf(role)->Announce(notice, about);
  }
  const std::pair news(notice, std::string(about));
  if (std::ranges::count(role.news, news) > 0) return;
  role.news.push_back(news);
  // The oldest goes first: a 21st entry pushes out the first.
  if (role.news.size() > kMostNews) role.news.erase(role.news.begin());
}

void Inform(const World& world, Role& role, Notice notice) {
  world.IsHeard(role) ? world.Tell(role, notice) : SendNews(world, role, notice);
}

void TellMissedNews(World& world, Role& role) {
  // Emptied beforehand, since SendNews speaks at once only while nothing is kept.
  for (const auto& [notice, about] : std::exchange(role.news, {})) {
    if (IsTrue(world, role, notice)) SendNews(world, role, notice, about);
  }
}

}  // namespace game::server
