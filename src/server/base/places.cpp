#include "server/base/places.h"

#include <algorithm>
#include <utility>

#include "server/base/notes.h"
#include "server/base/topic.h"

namespace game::server {

namespace {

// How long it surely takes the client to close it, and to open it again.
constexpr std::int64_t kClosing = 1500;
constexpr std::int64_t kCurtain = 4000;
// A client that still reports what was before after so long never got the last message.
constexpr std::int64_t kLostAfter = 5 * kSecond;

struct Whereabouts {
  static constexpr char kName[] = "place";
  std::string place;       // its name
  bool hasArrived = true;  // a word has come from there
  FIELDS(place, hasArrived)

  const Place* next = nullptr;  // where the role is led once the curtain is open
  std::function<void()> begin;
  std::int64_t curtainAt = 0;  // when the last one began to close
  std::int64_t toldAt = 0;     // the last word to there
};

const Place* FindPlace(const World& world, const std::string& name) {
  for (const Topic& topic : world.topics) {
    const auto place = std::ranges::find(topic.places, name, &Place::name);
    if (place != topic.places.end()) return *place;
  }
  return nullptr;  // an earlier program knew it
}

// What the role was doing there is over for it.
void Leave(World& world, Role& role) {
  Whereabouts& where = NoteOf<Whereabouts>(role);
  const Place* place = FindPlace(world, where.place);
  where.place.clear();
  where.hasArrived = true;
  if (place && place->leave) place->leave(world, role);
}

void GoThere(World& world, Role& role) {
  Whereabouts& where = NoteOf<Whereabouts>(role);
  if (!where.next || IsCurtainDrawn(world, role) || !world.IsPresent(role)) return;
  const Place& place = *std::exchange(where.next, nullptr);
  where.place = place.name;
  where.hasArrived = false;
  where.curtainAt = where.toldAt = world.Now();
  if (const auto begin = std::exchange(where.begin, nullptr)) begin();
  const bool isShown = place.show && place.show(world, role);
  if (isShown) return;
  where.curtainAt = where.toldAt = 0;
  Leave(world, role);
}

}  // namespace

bool IsOnOwnMap(Role& role) {
  return NoteOf<Whereabouts>(role).place.empty();
}

bool IsAt(Role& role, const Place& place) {
  return NoteOf<Whereabouts>(role).place == place.name;
}

void Lead(World& world, Role& role, const Place& place, std::function<void()> begin) {
  Whereabouts& where = NoteOf<Whereabouts>(role);
  if (begin || !IsAt(role, place)) Leave(world, role);
  where.next = &place;
  where.begin = std::move(begin);
  GoThere(world, role);
}

bool Hear(World& world, Role& role, const Place& place) {
  Whereabouts& where = NoteOf<Whereabouts>(role);
  const Place* former = FindPlace(world, where.place);
  const bool isFree = IsOnOwnMap(role) || (former && former->isForTheIdle && !where.hasArrived);
  const bool comesByItself = !place.show && isFree && !where.next;
  if (comesByItself) where.place = place.name;
  if (!IsAt(role, place)) LeadAgain(world, role);
  where.hasArrived = where.hasArrived || IsAt(role, place);
  return IsAt(role, place);
}

void LeadAgain(World& world, Role& role) {
  Whereabouts& where = NoteOf<Whereabouts>(role);
  if (where.next || IsCurtainDrawn(world, role)) return;
  where.next = FindPlace(world, where.place);
  GoThere(world, role);
}

void SendState(World& world, Role& role, std::int32_t id,
               const google::protobuf::MessageLite& state) {
  NoteOf<Whereabouts>(role).toldAt = world.Now();
  world.Send(role, id, state);
}

bool HasMissedState(const World& world, Role& role) {
  return world.Now() - NoteOf<Whereabouts>(role).toldAt >= kLostAfter;
}

bool IsCurtainDrawn(const World& world, Role& role) {
  return world.Now() < NoteOf<Whereabouts>(role).curtainAt + kCurtain;
}

bool IsCurtainClosing(const World& world, Role& role) {
  return world.Now() < NoteOf<Whereabouts>(role).curtainAt + kClosing;
}

std::int64_t LastCurtainAt(Role& role) {
  return NoteOf<Whereabouts>(role).curtainAt;
}

bool IsSurprised(const World& world, Role& role) {
  const bool isToldAgain = NoteOf<Whereabouts>(role).next != nullptr;
  return !IsOnOwnMap(role) && (isToldAgain || IsCurtainDrawn(world, role));
}

void EnterPlace(World& world, Role& role) {
  Whereabouts& where = NoteOf<Whereabouts>(role);
  if (!where.next) where.next = FindPlace(world, where.place);
  where.curtainAt = 0;  // it was another client's
  if (where.next && where.next->isKept) return;
  where.next = nullptr;
  where.begin = nullptr;
  if (!IsOnOwnMap(role)) Leave(world, role);
}

void ReturnToPlace(World& world, Role& role) {
  Whereabouts& where = NoteOf<Whereabouts>(role);
  if (where.hasArrived || where.next || IsOnOwnMap(role)) return;
  where.next = FindPlace(world, where.place);  // unless he asks first for the way home
}

void PassTimeInPlaces(World& world, Role& role) {
  GoThere(world, role);
}

}  // namespace game::server
