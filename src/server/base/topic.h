#pragma once

#include <functional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "proto/meanings.h"
#include "proto/parse.h"
#include "server/base/world.h"

// The server is put together from topics: mail, dungeons, the trading post. A topic has a header
// and a source of its own, and cards is a small example of one:
//
//   Topic CardTopic() {
//     return {.routes = {{EGetRoleVipLeftTimes, &OnDaysLeft}}};
//   }
//
// - topics.cpp lists all of them, by name; a new one takes its header and a line there.
// - A route is the id of a request, its handler, and when it may come. What the handler takes says
//   who may ask (a Visitor, a Holder of an account, a Player with a role) and of which class the
//   body is.
// - What the topic remembers of a role, an account or the world stands in a record of its own,
//   which lasts from run to run if it has a name: see notes.h.
// - What comes by itself, such as the end of a fight, is done as time passes. Tests move the clock
//   (World::Now) and choose the seed of World::random, so neither may come from elsewhere.
// - A fight that leads a role away from its map is a place (places.h).
// - Money, items, experience and drops: inventory.h and rewards.h. Monsters that are counted down:
//   waves.h. Whatever changes the hero is told with SendMember (members.h).
// - What others do to a role reaches its player through news.h, should he be away.

namespace game::server {

// What a handler knows of the client that asks. A request is passed over when its handler wants to
// know more than the envelope says.
struct Visitor {
  World& world;
  Client& client;
};
struct Holder : Visitor {
  Account& account;
};
struct Player : Holder {
  Role& role;
};

struct Call {
  World& world;
  Client& client;
  Account* account;
  Role* role;
  std::string_view body;
};

// When clients ask.
enum class When {
  kInWorld,  // whoever does has entered the world, if over a connection that was lost since
  kAnyTime,  // also on the way there, and before it
  kInPeace,  // to begin a fight; passed over if one has come of which the player may not know
};

struct Route {
  std::int32_t id;
  std::function<void(const Call&)> answer;
  When when;

  template <class Who>
  Route(std::int32_t id, void (*handler)(Who), When when = When::kInWorld)
      : id(id), answer([handler](const Call& call) { Answer(call, handler); }), when(when) {}

  template <class Who, class Body>
  Route(std::int32_t id, void (*handler)(Who, const Body&), When when = When::kInWorld)
      : id(id),
        answer([handler](const Call& call) {
          if (const auto body = Parse<Body>(call.body)) Answer(call, handler, *body);
        }),
        when(when) {}

 private:
  template <class Who, class... Body>
  static void Answer(const Call& call, void (*handler)(Who, Body...),
                     const std::decay_t<Body>&... body) {
    const Visitor visitor{call.world, call.client};
    if constexpr (std::is_same_v<Who, Visitor>) {
      handler(visitor, body...);
    } else if constexpr (std::is_same_v<Who, Holder>) {
      if (call.account) handler({visitor, *call.account}, body...);
    } else {
      if (call.role) handler({{visitor, *call.account}, *call.role}, body...);
    }
  }
};

struct Place;

// Whether what a notice tells is still true when its player comes back.
struct NewsCheck {
  Notice notice;
  bool (*isTrue)(World&, Role&);
};

struct Topic {
  std::vector<Route> routes;
  // Where it leads roles.
  std::vector<const Place*> places;
  std::vector<NewsCheck> news;
  // Does what is due by now; called again and again.
  void (*passTime)(World&) = nullptr;
  // The same for each role that is awake.
  void (*passTimeFor)(World&, Role&) = nullptr;
  // It is midnight, UTC. Tells a player in the world what counts anew, should he look at it.
  void (*beginDay)(Player) = nullptr;
  // The player's connection was lost. Repeats what was sent in between, if nobody asks for it
  // again. Where the role is, he is told anyway.
  void (*welcomeBack)(Player) = nullptr;
  // The role enters the world anew.
  void (*enter)(World&, Role&) = nullptr;
  // The role has entered, and its player sees the world: tells him what waits there.
  void (*greet)(Player) = nullptr;
};

}  // namespace game::server
