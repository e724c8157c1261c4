/*
 * Keeps registered units in one list per tag and searches them by distance, attribute, vital or
 * threat. The search for threat reads flat copies, which LineUp makes again once OnUnitChanged has
 * cleared the shared flag; the others walk the lists through ForEachShown, and FindBest carries
 * those that compare a single value. So whatever changes a place, a threat or what is shown must
 * report it, or the search for threat works on old data. A search for one unit walks with plain
 * pointers and makes an owning reference just for its result.
 */
#include "combat/fighters/combat_targets.h"

#include <algorithm>
#include <cstddef>
#include <functional>
#include <limits>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"

namespace game {
namespace {

// Starting values for the searches. FindBest compares strictly, so a unit holding exactly the
// starting value is not picked.
constexpr float kFarthest = std::numeric_limits<float>::max();
constexpr int kLowest = std::numeric_limits<int>::min();
constexpr int kHighest = std::numeric_limits<int>::max();

// What a condition compares: a vital, its share of the maximum, an attribute, or one that must be
// above 0.
struct Condition {
  enum class Compare { kThreat, kVital, kShare, kAttribute, kAboveZero };

  Compare compare;
  // Gives the direction for vitals, shares and attributes; rows for threat and for above 0 are
  // handled without reading it.
  bool highest = true;
  // Null in rows that name no vital; FindByCondition must not read through it for those.
  IntValue UnitVitals::*vital = nullptr;
  StateType attribute{};  // for a share: the maximum
};

using enum Condition::Compare;

// The number of a PrecedenceType is the index of its row, so a new member needs its row at the
// same place.
constexpr Condition kConditions[] = {
    // By PrecedenceType.
    {kThreat},
    {kVital, false, &UnitVitals::hp},
    {kVital, false, &UnitVitals::mp},
    {kShare, false, &UnitVitals::hp, StateType::MaxHp},
    {kShare, false, &UnitVitals::mp, StateType::MaxMp},
    {kVital, true, &UnitVitals::hp},
    {kVital, true, &UnitVitals::mp},
    {kShare, true, &UnitVitals::hp, StateType::MaxHp},
    {kShare, true, &UnitVitals::mp, StateType::MaxMp},
    {kAttribute, true, nullptr, StateType::MaxAttack},
    {kAttribute, false, nullptr, StateType::MaxAttack},
    {kAttribute, true, nullptr, StateType::MeleeMaxAttack},
    {kAttribute, false, nullptr, StateType::MeleeMaxAttack},
    {kAttribute, true, nullptr, StateType::RangeMaxAttack},
    {kAttribute, false, nullptr, StateType::RangeMaxAttack},
    {kAttribute, true, nullptr, StateType::MagicMaxAttack},
    {kAttribute, false, nullptr, StateType::MagicMaxAttack},
    {kAttribute, true, nullptr, StateType::Defence},
    {kAttribute, false, nullptr, StateType::Defence},
    {kAttribute, true, nullptr, StateType::Critical},
    {kAttribute, false, nullptr, StateType::Critical},
    {kAttribute, true, nullptr, StateType::CriticalDamage},
    {kAttribute, false, nullptr, StateType::CriticalDamage},
    {kVital, false, &UnitVitals::cp},
    {kShare, false, &UnitVitals::cp, StateType::MaxCp},
    {kVital, true, &UnitVitals::cp},
    {kShare, true, &UnitVitals::cp, StateType::MaxCp},
    {kAboveZero, true, nullptr, StateType::MaxCp},
};
// Catches a row too few or too many, but not two rows that have changed places.
static_assert(std::size(kConditions) == Members(PrecedenceType()).size());

UnitRef Share(CombatUnit* unit) {
  return unit ? unit->shared_from_this() : nullptr;
}

bool Contains(std::span<const UnitRef> units, const CombatUnit& unit) {
  return std::ranges::find(units, &unit, &UnitRef::get) != units.end();
}

}  // namespace

// --- The registry

std::size_t CombatTargetManager::PlaceOf(CombatTag tag) {
  // A negative tag becomes a huge number here, so it falls to place 0 just like one that is too
  // large.
  const auto place = static_cast<std::size_t>(tag);
  return place < kTags ? place : 0;
}

const CombatTargetManager::Units& CombatTargetManager::UnitsOf(CombatTag tag) const {
  return unitsByTag_[PlaceOf(tag)];
}

void CombatTargetManager::RegisterUnit(CombatUnit& unit) {
  if (unit.GetCombatTag() == CombatTag::None) return;
  // Unlike the searches, which go through PlaceOf, this throws for a tag that has no list.
  Units& units = unitsByTag_.at(static_cast<std::size_t>(unit.GetCombatTag()));
  // Must come before the test for duplicates: a new unit may lie at the address of a dead one,
  // whose old entry would then pass for it and keep it out.
  std::erase_if(units, [](const Entry& entry) { return entry.life.expired(); });
  if (std::ranges::find(units, &unit, &Entry::unit) != units.end()) return;
  // The unit must already be owned by a shared pointer. Otherwise the weak one is empty and the
  // entry counts as dead from the start.
  units.push_back({&unit, unit.weak_from_this()});
  OnUnitChanged();
}

void CombatTargetManager::UnregisterUnit(const CombatUnit& unit) {
  // Looks in the list of the tag the unit has now, so the tag must be the one it was registered
  // under. A unit that is not there does no harm.
  Units& units = unitsByTag_.at(static_cast<std::size_t>(unit.GetCombatTag()));
  std::erase_if(units, [&](const Entry& entry) { return entry.unit == &unit; });
  OnUnitChanged();
}

void CombatTargetManager::DestroyAndUnregister(const UnitRef& unit) {
  // The reference is read again after the release, so the caller's pointer must outlast it and
  // must not be null.
  unit->ReleaseAndDestroy();
  UnregisterUnit(*unit);
}

void CombatTargetManager::ClearCombatTag(CombatTag tag) {
  // Each one leaves the registry while it is released.
  for (const UnitRef& unit : GetUnitsOfTags({&tag, 1})) DestroyAndUnregister(unit);
}

void CombatTargetManager::GetAllUnits(std::vector<UnitRef>& units) const {
  units.clear();
  for (const Units& list : unitsByTag_) Append(list, units);
}

std::vector<UnitRef> CombatTargetManager::GetUnitsOfTags(std::span<const CombatTag> tags) const {
  std::vector<UnitRef> units;
  for (const CombatTag tag : tags) Append(UnitsOf(tag), units);
  return units;
}

void CombatTargetManager::Append(const Units& list, std::vector<UnitRef>& units) {
  for (const Entry& entry : list) {
    // Locking tests for life and takes ownership in one step, so the unit cannot go between the
    // two.
    if (UnitRef unit = entry.life.lock()) units.push_back(std::move(unit));
  }
}

int CombatTargetManager::CountUnitsOfTags(std::span<const CombatTag> tags) const {
  std::ptrdiff_t count = 0;
  for (const CombatTag tag : tags) {
    // Counts entries without taking ownership. A tag given twice is counted twice.
    count += std::ranges::count_if(UnitsOf(tag),
                                   [](const Entry& entry) { return !entry.life.expired(); });
  }
  return static_cast<int>(count);
}

// --- Searches

// Calls back with the unit and its actor's object, which is where the unit stands.
template <class F>
void CombatTargetManager::ForEachShown(std::span<const CombatTag> tags, F&& visit) const {
  for (const CombatTag tag : tags) {
    for (const Entry& entry : UnitsOf(tag)) {
      // Has to stand before any use of the plain pointer, which dangles once the unit is gone. The
      // visitor must not register or remove units, as that would change the list under this loop.
      if (entry.life.expired()) continue;
      const CombatModule* actor = entry.unit->combatModule.get();
      if (actor && actor->object().shown()) visit(*entry.unit, actor->object());
    }
  }
}

UnitRef CombatTargetManager::FindNearest(std::span<const CombatTag> tags, const engine::Vec3& point,
                                         float rangeSq, std::span<const UnitRef> excluded) const {
  CombatUnit* best = nullptr;
  float bestDistance = kFarthest;
  ForEachShown(tags, [&](CombatUnit& unit, const engine::Object& place) {
    const float distance = ScaledDistanceSq(point, place.world_position());
    // A unit exactly at the range is out. With rangeSq 25 and the point at the origin, a unit at
    // (3, 0) measures 9 and one at (0, 3) about 18, so the first wins; one at (0, 4) measures
    // about 32 and is too far. The list of excluded units is read last because it is searched from
    // end to end.
    if (!(distance < bestDistance && distance < rangeSq) || Contains(excluded, unit)) return;
    best = &unit;
    bestDistance = distance;
  });
  return Share(best);
}

std::vector<UnitRef> CombatTargetManager::FindInRange(std::span<const CombatTag> tags,
                                                      const engine::Vec3& center, float rangeSq,
                                                      int maxCount,
                                                      std::span<const UnitRef> excluded) const {
  std::vector<UnitRef> found;
  ForEachShown(tags, [&](CombatUnit& unit, const engine::Object& place) {
    // Compares across signs: a maxCount of -1 is below a size of 0 and yields an empty list, where
    // a plain comparison would turn it into a huge limit. The walk goes on after the limit, but
    // does nothing more.
    if (std::cmp_greater_equal(found.size(), maxCount)) return;
    if (!(ScaledDistanceSq(center, place.world_position()) < rangeSq)) return;
    if (!Contains(excluded, unit)) found.push_back(unit.shared_from_this());
  });
  return found;
}

// The distance comes last: it is asked only of units that would be better.
template <class Value, class Better, class Read>
UnitRef CombatTargetManager::FindBest(const CombatUnit& searcher, std::span<const CombatTag> tags,
                                      float rangeSq, Value best, Better better, Read read) const {
  const engine::Vec3 from = searcher.GetPosition();
  CombatUnit* pick = nullptr;
  ForEachShown(tags, [&](CombatUnit& unit, const engine::Object& place) {
    const Value value = read(unit);
    // A unit exactly at the range still counts. One that is better but too far leaves best as it
    // was, so it cannot keep out a weaker unit within range.
    if (!better(value, best) || ScaledDistanceSq(from, place.world_position()) > rangeSq) return;
    pick = &unit;
    best = value;
  });
  return Share(pick);
}

void CombatTargetManager::LineUp() const {
  if (linedUp_) return;
  // The lines copy places and threats and hold plain pointers, so they are good just until the
  // next OnUnitChanged. Clearing keeps their memory, and a later filling of the same size
  // allocates nothing.
  linedUp_ = true;
  for (std::size_t i = 0; i < lineUp_.size(); ++i) {
    lineUp_[i].clear();
    const auto tag = static_cast<CombatTag>(i);
    ForEachShown({&tag, 1}, [&](CombatUnit& unit, const engine::Object& place) {
      lineUp_[i].push_back({place.world_position(), unit.GetThreat(), &unit});
    });
  }
}

UnitRef CombatTargetManager::FindMostThreatening(const CombatUnit& searcher,
                                                 std::span<const CombatTag> tags,
                                                 float rangeSq) const {
  LineUp();
  const engine::Vec3 from = searcher.GetPosition();
  CombatUnit* pick = nullptr;
  // For example, range 25: A has threat 100 at 4 and is picked; B has 150 at 30, is better but too
  // far, and most stays 100; C has 100 at 1, ties with A and is nearer, so C is the result.
  int most = kLowest;
  float nearest = kFarthest;
  for (const CombatTag tag : tags) {
    for (const auto& [place, threat, unit] : lineUp_[PlaceOf(tag)]) {
      // One test that hardly ever holds, in place of two that no processor foresees.
      const float distance = ScaledDistanceSq(from, place);
      const bool better = (threat > most) | ((threat == most) & (distance < nearest));
      if (!better || distance > rangeSq || unit == &searcher) continue;
      pick = unit;
      most = threat;
      nearest = distance;
    }
  }
  return Share(pick);
}

UnitRef CombatTargetManager::FindHighestAttribute(const CombatUnit& searcher,
                                                  std::span<const CombatTag> tags, float rangeSq,
                                                  StateType attribute) const {
  // Starts from the lowest number, so attributes of 0 and below can win here, unlike in the
  // kAboveZero case of FindByCondition.
  return FindBest(searcher, tags, rangeSq, kLowest, std::greater<>(),
                  [attribute](const CombatUnit& unit) { return unit.GetState(attribute); });
}

UnitRef CombatTargetManager::FindLowestAttribute(const CombatUnit& searcher,
                                                 std::span<const CombatTag> tags, float rangeSq,
                                                 StateType attribute) const {
  return FindBest(searcher, tags, rangeSq, kHighest, std::less<>(),
                  [attribute](const CombatUnit& unit) { return unit.GetState(attribute); });
}

UnitRef CombatTargetManager::FindByCondition(PrecedenceType type, const CombatUnit& searcher,
                                             std::span<const CombatTag> tags, float rangeSq) const {
  // A number outside the table finds nobody; it does not fall back to threat.
  if (static_cast<std::size_t>(type) >= std::size(kConditions)) return nullptr;
  const Condition& condition = kConditions[static_cast<std::size_t>(type)];
  const auto vital = [&](const CombatUnit& unit) { return (unit.vitals.*condition.vital).Value(); };
  const auto share = [&](const CombatUnit& unit) {
    // Divided as floats, since whole numbers would give 0 for any share below one. 30 of 120 is
    // 0.25 and 20 of 40 is 0.5, so the lowest share picks the first unit though the second has
    // fewer points. 0 of 0 is not a number, loses every comparison and is passed over.
    return static_cast<float>(vital(unit)) / static_cast<float>(unit.GetState(condition.attribute));
  };
  switch (condition.compare) {
    case kVital:
      // The highest starts from 0, so a unit whose vital is 0 is not picked even when there is no
      // other.
      return condition.highest ? FindBest(searcher, tags, rangeSq, 0, std::greater<>(), vital)
                               : FindBest(searcher, tags, rangeSq, kHighest, std::less<>(), vital);
    case kShare:
      return condition.highest ? FindBest(searcher, tags, rangeSq, 0.0f, std::greater<>(), share)
                               : FindBest(searcher, tags, rangeSq, kFarthest, std::less<>(), share);
    case kAttribute:
      return condition.highest ? FindHighestAttribute(searcher, tags, rangeSq, condition.attribute)
                               : FindLowestAttribute(searcher, tags, rangeSq, condition.attribute);
    case kAboveZero:
      // Starting from 0 is what makes the condition: the greatest value wins, and units at 0 or
      // below drop out.
      return FindBest(searcher, tags, rangeSq, 0.0f, std::greater<>(), [&](const CombatUnit& unit) {
        return static_cast<float>(unit.GetState(condition.attribute));
      });
    case kThreat:
      break;
  }
  return FindMostThreatening(searcher, tags, rangeSq);
}

}  // namespace game
