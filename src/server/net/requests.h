#pragma once

#include <functional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "proto/parse.h"
#include "proto/proto_data.pb.h"
#include "server/base/world.h"

// The server is put together from topics: mail, dungeons, the trading post. A topic has a header
// and a source of its own, and map_battles is a small example of one:
//
//   Topic MapBattleTopic() {
//     return {.routes = {{EMapBattleGetChallengeValue, &OnGetChallengeValue}}};
//   }
//
// - requests.cpp lists all topics, by name; a new one takes its header and a line there.
// - A route is the id of a request, its handler, and when it may come. What the handler takes says
//   who may ask (a Visitor, a Holder of an account, a Player with a role) and of which class the
//   body is.
// - What the topic remembers of a role, an account or the world stands in a record of its own,
//   which lasts from run to run if it has a name: see notes.h.
// - What comes by itself, such as the end of a fight, is done in `passTime`. Tests move the clock
//   (World::Now) and choose the seed of World::random, so neither may come from elsewhere.
// - What lets the client draw a curtain goes through ShowScene (scenes.h). Whoever leads a role
//   away from its map calls BreakOff first.
// - Money, items, experience and drops: inventory.h and rewards.h. Monsters that are counted down:
//   waves.h. Whatever changes the hero is told with SendMember (team.h).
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

struct Topic {
  std::vector<Route> routes;
  // Does what is due by now; called again and again.
  void (*passTime)(World&) = nullptr;
  // It is midnight, UTC. Tells a player in the world what counts anew, should he look at it.
  void (*beginDay)(Player) = nullptr;
  // The player's connection was lost. Repeats what was sent in between, if nobody asks for it
  // again.
  void (*welcomeBack)(Player) = nullptr;
  // The role enters the world anew. Unset, that breaks off what it was doing.
  void (*enter)(World&, Role&) = nullptr;
  // The role has entered, and its player sees the world: tells him what waits there.
  void (*greet)(Player) = nullptr;
  // The role travels or begins a fight: what it was doing is over for it.
  void (*breakOff)(World&, Role&) = nullptr;
};

// Takes an envelope that a client has sent: checks whom it names and calls the handler of its id.
void Receive(World& world, Client& client, const proto::CommonData& envelope);

void PassTime(World& world);

// Called when the role enters the world anew.
void Enter(World& world, Role& role);

// Called once it has.
void Greet(Player player);

// Called before the role begins anything that leads it away from where it is.
void BreakOff(World& world, Role& role);

}  // namespace game::server
