/*
 * Shows the offered doors at random places and asks the server for the one at which the hero
 * stops. RefreshDoor replaces the whole set, and doors_ holds what is shown. Each move of the hero
 * notes the door he is at in touchedDoor_ and sets the timer back; OnFixedStep lets it run and
 * sends the choice. A tap on the ground only makes the hero walk to a door, so it ends in the same
 * path.
 */
#include "world/adventures/adventure_doors.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "combat/ai/unit_ai.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/local_hero.h"
#include "engine/scene/clocks.h"
#include "engine/scene/object.h"
#include "engine/scene/runtime.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "ui/item_pool.h"
#include "world/maps/map_manager.h"
#include "world/maps/near.h"

namespace game {

void AdventureDoor::SetData(const proto::AdventureDoorData& door, const engine::Colour& colour,
                            const engine::Sprite& sign, const engine::Vec3& position) {
  door_ = door;
  spriteRenderer->colour = colour;
  light2D->colour = colour;
  icon->sprite = sign;
  object().SetWorldPosition(position);
  // The sign hangs 2 units up and as much as 2 to either side. The line to it is clear at the sign
  // and three quarters opaque at the door.
  const engine::Vec3 above = position + engine::Vec3{engine::Chance().Between(-2, 2), 2, 0};
  icon->object().SetWorldPosition(above);
  lineRenderer->points = {above, position};
  lineRenderer->start_colour = {colour.r, colour.g, colour.b, 0};
  lineRenderer->end_colour = {colour.r, colour.g, colour.b, 0.75f};
}

void AdventureDoorManager::InitSingleton() {
  LocalHeroManager::GetInstance().AddHeroMoveListener({this, &AdventureDoorManager::OnHeroMoved});
  MapManager::GetInstance().onGroundTapped.Add({this, &AdventureDoorManager::OnGroundTapped});
}

void AdventureDoorManager::RefreshDoor(const Doors& doors) {
  doors_.clear();
  // The number kept here belongs to the old set and must not be sent for the new one.
  touchedDoor_.reset();
  ReliableRequestManager::GetInstance().Forget(EAdventureStatus);  // a choice among those before
  UiItemPool::GetInstance().RecycleAll(adventureDoorTemplate);
  std::vector<proto::AdventureDoorData> sorted(doors.begin(), doors.end());
  // Higher types come first, and within a type the lower rarity. The order decides who goes
  // without when places run out: with 3 places for 4 doors, the last one is dropped. Widening
  // before the minus lets even the lowest int be negated.
  std::ranges::stable_sort(sorted, {}, [](const proto::AdventureDoorData& door) {
    return std::tuple(-std::int64_t{door.doortype()}, door.doorrarity());
  });
  const std::vector<engine::Vec3> places = DrawPlaces(sorted.size());
  // Counts over the places, which may be fewer than the doors but not more.
  for (std::size_t i = 0; i < places.size(); ++i) ShowDoor(sorted[i], places[i]);
}

// Never two at one place: doors for which none is left are not shown.
std::vector<engine::Vec3> AdventureDoorManager::DrawPlaces(std::size_t count) const {
  std::vector<engine::Vec3> free = randomPositions;
  std::vector<engine::Vec3> drawn;
  while (drawn.size() < count && !free.empty()) {
    // Relies on Whole leaving out its upper bound, as free.end() can be neither read nor erased.
    const auto place = free.begin() + engine::Chance().Whole(0, static_cast<int>(free.size()));
    drawn.push_back(*place);
    free.erase(place);
  }
  return drawn;
}

// A kind without a sign is skipped, and its drawn place stays empty. A place too near the hero
// moves 1.5 units towards the origin of the map: (3, 4) becomes (2.1, 2.8).
void AdventureDoorManager::ShowDoor(const proto::AdventureDoorData& door, engine::Vec3 place) {
  const engine::Sprite sign = GetDoorIcon(door.doortype());
  if (!sign) return;
  const engine::Vec2 offset = engine::Chance().InDisc();
  place += {offset.x, offset.y, 0};
  // Not where the hero stands already.
  if (DistanceSquared(place, heroPlace_) < kNearSq) place -= 1.5f * Normalized(place);
  auto& view = UiItemPool::GetInstance().Get<AdventureDoor>(adventureDoorTemplate, nullptr);
  view.SetData(door, GetDoorColor(door.doorrarity()), sign, place);
  doors_.push_back(view);
}

engine::Sprite AdventureDoorManager::GetDoorIcon(int type) const {
  return KeyValueLookup(adventureNodeTypeSprites, static_cast<AdventureNodeType>(type));
}

engine::Colour AdventureDoorManager::GetDoorColor(int rarity) const {
  return KeyValueLookup(rarityColors, static_cast<ItemRarity>(rarity));
}

void AdventureDoorManager::OnHeroMoved(const engine::Vec3& place) {
  heroPlace_ = place;
  touchTimer_ = 0;
  // Only a move sets touchedDoor_, so a door that appears where the hero already stands does
  // nothing until he moves again.
  touchedDoor_.reset();
  if (const AdventureDoor* door = FindDoor(place)) {
    touchedDoor_ = door->GetAdventureDoorData().doorindex();
  }
}

// A comrade may be nearer, but only the own hero opens it. What tells the doors apart is their
// signs, so these lead there, too, also one that hangs before another door. Of those that overlap
// the nearest is meant.
void AdventureDoorManager::OnGroundTapped(const engine::Vec3& place) {
  constexpr float kSignSq = 1;  // of its radius
  constexpr float kHalfWidth = 1;
  constexpr float kHalfHeight = 1.4f;
  const CombatModule* hero = LocalHeroManager::GetInstance().GetLocalHero();
  if (!hero) return;
  const auto beside_sign = [&place](const auto& view) {
    return DistanceSquared(view->icon->object().world_position(), place);
  };
  auto door = std::ranges::min_element(doors_, {}, beside_sign);
  // Signs go before doors. Only when the nearest sign is a unit or more away does the tap count
  // for a door, within a box 2 wide and 2.8 high around its position. With no doors at all,
  // min_element gives end(), which must not be read.
  if (door != doors_.end() && beside_sign(*door) >= kSignSq) {
    door = std::ranges::find_if(doors_, [&place](const auto& view) {
      const engine::Vec3 beside = place - view->object().world_position();
      return std::abs(beside.x) < kHalfWidth && std::abs(beside.y) < kHalfHeight;
    });
  }
  if (door == doors_.end()) return;
  const engine::Vec3 wayIn = (*door)->object().world_position();
  hero->GetAiModule()->ForceMove(wayIn.x, wayIn.y, 0);
}

const AdventureDoor* AdventureDoorManager::FindDoor(const engine::Vec3& place) const {
  const auto door = std::ranges::find_if(doors_, [&place](const auto& view) {
    return DistanceSquared(view->object().world_position(), place) < kNearSq;
  });
  return door != doors_.end() ? door->get() : nullptr;
}

void AdventureDoorManager::OnFixedStep() {
  constexpr float kStopped = 0.1f;       // seconds
  constexpr std::int64_t kPause = 1000;  // milliseconds from one request to the next
  if (!touchedDoor_) return;
  touchTimer_ += engine::Clocks::kFixedStep;
  // Begin is asked only after the stop has lasted long enough, so a hero passing by doesn't use up
  // the pause. If it refuses, touchedDoor_ stays set and the next step tries again.
  if (touchTimer_ <= kStopped || !enterPause_.Begin(kPause)) return;
  ReliableRequestManager::GetInstance().SendReliable(Number(*touchedDoor_), EAdventureChooseDoor,
                                                     EAdventureStatus, 10);
  // One stop sends one request; the hero has to move before another can follow.
  touchedDoor_.reset();
}

}  // namespace game
