/*
 * Announces news to a player who is heard and queues it in role.news for one who is not. What was
 * announced is also kept as told, since the line may have broken unnoticed. His next word settles
 * it: SettleNews drops the told news or puts it back, and TellMissedNews, called after it, sends
 * what is still true.
 */
#include "server/base/news.h"

#include <algorithm>
#include <string>
#include <utility>

#include "server/base/notes.h"
#include "server/base/topic.h"

namespace game::server {

namespace {

using News = decltype(Role::news);

// What has reached the player since his last word, unless his line was gone by then.
struct LastNews {
  News news;
  std::int64_t toldAt = 0;
};

void Add(News& news, Notice notice, std::string_view about) {
  constexpr std::size_t kMostNews = 20;
  const std::pair added(notice, std::string(about));
  // A notice that is already there keeps its earlier place; past twenty, the oldest one falls out.
  if (std::ranges::count(news, added) > 0) return;
  news.push_back(added);
  if (news.size() > kMostNews) news.erase(news.begin());
}

void AddTold(const World& world, Role& role, Notice notice, std::string_view about) {
  LastNews& last = NoteOf<LastNews>(role);
  Add(last.news, notice, about);
  last.toldAt = world.Now();
}

// What waited for the player may have gone before he came back.
bool IsTrue(World& world, Role& role, Notice notice) {
  return std::ranges::all_of(world.topics, [&](const Topic& topic) {
    const auto check = std::ranges::find(topic.news, notice, &NewsCheck::notice);
    return check == topic.news.end() || check->isTrue(world, role);
  });
}

}  // namespace

void SendNews(const World& world, Role& role, Notice notice, std::string_view about) {
  if (role.IsComrade()) return;
  // While older news waits, a new one queues behind it, so that the order holds.
  const bool isNext = role.news.empty() && world.IsHeard(role);
  if (!isNext) return Add(role.news, notice, about);
  world.ClientOf(role)->Announce(notice, about);
  AddTold(world, role, notice, about);
}

void Inform(const World& world, Role& role, Notice notice) {
  if (world.IsHeard(role)) world.Tell(role, notice);
  KeepNews(world, role, notice);
}

void KeepNews(const World& world, Role& role, Notice notice, std::string_view about) {
  if (role.IsComrade()) return;
  if (!world.IsHeard(role)) return Add(role.news, notice, about);
  AddTold(world, role, notice, about);
}

void SettleNews(const World& world, Role& role, bool isNewLine) {
  constexpr std::int64_t kOnTheWay = kSecond;  // what comes sooner, he may have said before
  auto& [told, toldAt] = NoteOf<LastNews>(role);
  if (isNewLine) {
    // The told news takes over the list and the waiting news follows: told A, B and waiting B, C
    // become A, B, C.
    for (const auto& [notice, about] : std::exchange(role.news, std::move(told))) {
      Add(role.news, notice, about);
    }
    told.clear();
  } else if (world.Now() >= toldAt + kOnTheWay) {
    // After news told at 10 s, a word at 10.5 s proves nothing yet, but one at 11 s does.
    told.clear();
  }
}

void TellMissedNews(World& world, Role& role) {
  // The list is taken out first: SendNews would only queue behind it, and would change it during
  // the loop.
  for (const auto& [notice, about] : std::exchange(role.news, {})) {
    if (IsTrue(world, role, notice)) SendNews(world, role, notice, about);
  }
}

}  // namespace game::server
