/*
 * Lays the map pieces that the server reports on the ground and collects those that heroes come
 * near. RefreshMapFragment rebuilds shown_ from a report, leaves out what is in picked_, and
 * starts PickTick while pieces are still wanted. PickTick looks for a hero close to a piece, and
 * Pick moves that piece to picked_ and tells the listeners. A tap on a piece only sends a hero
 * there; the picking is still left to PickTick.
 */
#include "world/fragments/map_fragments.h"

#include <algorithm>
#include <cstddef>
#include <limits>

#include "combat/ai/unit_ai.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/map_node_template.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "engine/scene/object.h"
#include "engine/scene/runtime.h"
#include "stores/roles.h"
#include "ui/item_pool.h"
#include "world/maps/map_manager.h"
#include "world/maps/near.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {

void MapFragment::SetData(const engine::Sprite& picture,
                          const proto::AdventureMapFragmentValue& fragment) {
  icon->sprite = picture;
  icon->object().SetTurn(static_cast<float>(engine::Chance().Whole(0, 360)));
  fragment_ = fragment;
}

void AdventureMapFragmentManager::InitSingleton() {
  MapManager::GetInstance().onGroundTapped.Add(
      {this, &AdventureMapFragmentManager::OnGroundTapped});
  MapEntryManager::GetInstance().AddMapIndexListener(
      {this, &AdventureMapFragmentManager::OnMapOpened});
}

void AdventureMapFragmentManager::RefreshMapFragment(const proto::AdventureMapFragmentData& data) {
  data_ = data;
  ClearGround();
  // A negative number becomes 0 here; cast directly, it would turn into a huge limit.
  const auto most = static_cast<std::size_t>(std::max(data.fragmentnumber(), 0));
  for (const proto::AdventureMapFragmentValue& fragment : data.adventuremapfragmentvalues()) {
    // Picked pieces count towards the limit: with a number of 4 and 3 already picked, one more is
    // laid and the loop ends.
    if (picked_.size() + shown_.size() >= most) break;
    if (IsPicked(fragment)) continue;
    auto& view = UiItemPool::GetInstance().Get<MapFragment>(mapFragmentTemplate, nullptr);
    view.object().SetWorldPosition(PlaceOf(fragment.index()));
    view.SetData(GetPicture(fragment.index()), fragment);
    shown_.push_back(view);
  }
  // Zero means that the picked pieces are gone too. The listeners hear of the empty list, and the
  // puzzle dialog hides on it.
  if (data.fragmentnumber() == 0) {
    picked_.clear();
    pickedChanged_.Fire(picked_);
  }
  if (picked_.size() < most) {
    GameManager::GetInstance().AddFixedUpdateEvent({this, &AdventureMapFragmentManager::PickTick});
  }
}

// What the server says of the pieces there may come later, or have come before.
void AdventureMapFragmentManager::OnMapOpened(int index) {
  // If the report for this map came first, the indexes match and its pieces stay.
  if (data_.mapindex() != index) ClearGround();
}

void AdventureMapFragmentManager::ClearGround() {
  // Only what is seen goes. picked_ and places_ stay, so a piece reported again lies where it lay
  // before.
  shown_.clear();
  UiItemPool::GetInstance().RecycleAll(mapFragmentTemplate);
}

bool AdventureMapFragmentManager::IsPicked(const proto::AdventureMapFragmentValue& fragment) const {
  return std::ranges::any_of(
      picked_, [&fragment](const auto& known) { return known.version() == fragment.version(); });
}

// Draws a random place the first time and remembers it, so that a repeated report doesn't make
// pieces jump.
engine::Vec3 AdventureMapFragmentManager::PlaceOf(int index) {
  const auto known = places_.find(index);
  if (known != places_.end()) return known->second;
  const auto x = static_cast<float>(engine::Chance().Whole(-4, 4));
  const auto y = static_cast<float>(engine::Chance().Whole(-3, 3));
  return places_[index] = {x, y, 0};
}

// The general sprites serve both when there is no current node and when its area has no pictures
// of its own.
const std::vector<engine::Sprite>& AdventureMapFragmentManager::PicturesHere() const {
  const MapNodeTemplate* node = CurrentNode();
  if (!node) return sprites;
  const auto area = std::ranges::find(areaMapSprites, node->mapAreaType,
                                      [](const auto& pictures) { return pictures.key; });
  return area != areaMapSprites.end() ? area->value : sprites;
}

engine::Sprite AdventureMapFragmentManager::GetPicture(int index) const {
  const std::vector<engine::Sprite>& pictures = PicturesHere();
  // A negative index becomes a huge number in this cast, so the one comparison below covers both
  // ends.
  const auto place = static_cast<std::size_t>(index);
  return place < pictures.size() ? pictures[place] : engine::Sprite();
}

// Also if a monster stands over the piece: the hero would only go and hit that.
void AdventureMapFragmentManager::OnGroundTapped(const engine::Vec3& place) {
  constexpr CombatTag kHeroes[] = {CombatTag::PlayerHero};
  const bool isPiece = std::ranges::any_of(shown_, [&place](const auto& view) {
    return DistanceSquared(view->object().world_position(), place) < kNearSq;
  });
  if (!isPiece) return;
  // The distance has no limit: the hero nearest to the tapped point goes, however far away. It
  // walks to that point and not to the piece, which lies within the same kNearSq that PickTick
  // asks for.
  const UnitRef hero = CombatTargetManager::GetInstance().FindNearest(
      kHeroes, place, std::numeric_limits<float>::max());
  if (hero) hero->combatModule->GetAiModule()->ForceMove(place.x, place.y, 0);
}

void AdventureMapFragmentManager::PickTick() {
  constexpr float kLookInterval = 0.25f;  // seconds
  pickTimer_ += engine::Clocks::kFixedStep;
  if (pickTimer_ <= kLookInterval) return;
  pickTimer_ = 0;
  // Nothing is left to look for, so the tick takes itself off; the next report that leaves pieces
  // to pick puts it back.
  if (shown_.empty()) {
    return GameManager::GetInstance().RemoveFixedUpdateEvent(
        {this, &AdventureMapFragmentManager::PickTick});
  }
  for (const auto& view : shown_) {
    const engine::Vec3 place = view->object().world_position();
    for (const auto& [role, hero] : TeamManager::GetInstance().MemberModules()) {
      // Must return at once: Pick erases from shown_, and going on with this loop would use an
      // invalid iterator.
      if (DistanceSquared(place, hero->GetCombat()->GetPosition()) < kNearSq) return Pick(*view);
    }
  }
}

// One at each look.
void AdventureMapFragmentManager::Pick(MapFragment& view) {
  // Refers to data inside the view, so it is copied into picked_ before the view goes back to the
  // pool.
  const proto::AdventureMapFragmentValue& fragment = view.GetAdventureMapFragmentValue();
  std::erase_if(shown_, [&view](const auto& shown) { return shown.get() == &view; });
  // The next piece with this index gets a new place.
  places_.erase(fragment.index());
  picked_.push_back(fragment);
  UiItemPool::GetInstance().Recycle(mapFragmentTemplate, view);
  // Fires last, because listeners such as the puzzle dialog read GetPickedList() again and must
  // find the new piece there.
  pickedChanged_.Fire(picked_);
}

}  // namespace game
