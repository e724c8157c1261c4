#pragma once

#include <functional>
#include <string_view>

#include "server/base/world.h"

namespace game::server {

// A role is in one place at a time: on its own map, or in a fight that has led it away. Each place
// is a constant of its topic.
//
// Clients report every few seconds from where they are. One that still does so from elsewhere,
// though the curtain must be open by now, or comes back over a new connection before any word from
// its fight, has missed what leads there, and is told again. So whoever leads a role somewhere
// needs no thought for lost lines.
struct Place {
  std::string_view name;  // as it is saved; the own map has none
  // Tells the client how things stand there now, which is what leads it there. False: nothing is
  // left to be shown. Unset: clients go there by themselves, and a report from there is enough.
  bool (*show)(World&, Role&) = nullptr;
  // The role goes elsewhere, or begins anew there.
  void (*leave)(World&, Role&) = nullptr;
  // Whoever starts the game anew finds himself there again.
  bool isKept = false;
  // A client that has gone to another fight by itself stays there.
  bool isForTheIdle = false;
};

// Where a role is unless it is led elsewhere. The topic of maps says what it shows there.
bool IsOnOwnMap(Role& role);
bool IsAt(Role& role, const Place& place);

// The client draws a curtain over each place that it is shown, and another one in that time would
// take the curtain over. So the role gets there once the last one has opened, at once if it has,
// and only while its player is there and unless it is led elsewhere before. What has to be done and
// paid for it is done then, by `begin`: nobody pays for what never comes, or twice because he has
// asked twice. Without it the role goes on with what it was doing there.
void Lead(World& world, Role& role, const Place& place, std::function<void()> begin = {});
// Something has come from this place. Returns whether the role is there.
bool Hear(World& world, Role& role, const Place& place);
// The client has shown by other means that it has missed what leads to where the role is.
void LeadAgain(World& world, Role& role);

// How things stand now where the role is, such as the next wave; no curtain goes with it.
void SendState(World& world, Role& role, std::int32_t id,
               const google::protobuf::MessageLite& state);
// Of a client that still reports how they stood before: whether it must have missed the last state.
bool HasMissedState(const World& world, Role& role);

// Whether the client may still draw one, and show what was before.
bool IsCurtainDrawn(const World& world, Role& role);
bool IsCurtainClosing(const World& world, Role& role);
// When the last one began to close. It has covered whatever lay on the ground.
std::int64_t LastCurtainAt(Role& role);
// Whether the role was led away so lately that its player may not know of it yet, or over a line
// that he has lost: what he asks for was meant for the time before.
bool IsSurprised(const World& world, Role& role);

// The role enters the world anew.
void EnterPlace(World& world, Role& role);
// Its player is back over a new connection.
void ReturnToPlace(World& world, Role& role);
void PassTimeInPlaces(World& world, Role& role);

}  // namespace game::server
