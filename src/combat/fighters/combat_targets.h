#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/enums.h"
#include "engine/text/vectors.h"

namespace game {

// The units of the current map by side, and every search among them. Units register when they are
// set up and leave when they die or are removed.
//
// A search looks only at units whose actor is shown, tag by tag in the order given and within a tag
// in the order of registration; among equals the first one met wins. Ranges are squared distances
// of ScaledDistanceSq. Tag None has no units. Every unit of a fight searches several times a
// second, so searches allocate nothing but a list they return.
class CombatTargetManager : public LazySingleton<CombatTargetManager> {
 public:
  void RegisterUnit(CombatUnit& unit);
  void UnregisterUnit(const CombatUnit& unit);
  // Releases the unit too, which removes its actor.
  void DestroyAndUnregister(const UnitRef& unit);
  void ClearCombatTag(CombatTag tag);

  // A unit stands elsewhere, was shown or hidden, or its threat is another.
  static void OnUnitChanged() { linedUp_ = false; }

  // Shown or not. The first replaces what the list holds: who asks often keeps one.
  void GetAllUnits(std::vector<UnitRef>& units) const;
  std::vector<UnitRef> GetUnitsOfTags(std::span<const CombatTag> tags) const;
  int CountUnitsOfTags(std::span<const CombatTag> tags) const;

  // The map is seen from above at a slant: a way up or down counts more than one to the side.
  static constexpr float ScaledDistanceSq(const engine::Vec3& a, const engine::Vec3& b) {
    const float dx = a.x - b.x;
    const float dy = (a.y - b.y) / 0.7071f;
    return dx * dx + dy * dy;
  }

  // The nearest unit nearer than the range; none when there is none.
  UnitRef FindNearest(std::span<const CombatTag> tags, const engine::Vec3& point, float rangeSq,
                      std::span<const UnitRef> excluded = {}) const;
  // The first units met that are nearer than the range, not the nearest ones.
  std::vector<UnitRef> FindInRange(std::span<const CombatTag> tags, const engine::Vec3& center,
                                   float rangeSq, int maxCount,
                                   std::span<const UnitRef> excluded = {}) const;

  // The best unit by a condition, no farther from the searcher than the range. Free picks the
  // greatest threat, then the nearest, and never the searcher; all others may pick it.
  UnitRef FindByCondition(PrecedenceType condition, const CombatUnit& searcher,
                          std::span<const CombatTag> tags, float rangeSq) const;
  UnitRef FindHighestAttribute(const CombatUnit& searcher, std::span<const CombatTag> tags,
                               float rangeSq, StateType attribute) const;
  UnitRef FindLowestAttribute(const CombatUnit& searcher, std::span<const CombatTag> tags,
                              float rangeSq, StateType attribute) const;

 private:
  // Searches follow the plain pointer, as long as the weak one says that there is a unit.
  struct Entry {
    CombatUnit* unit;
    std::weak_ptr<CombatUnit> life;
  };
  using Units = std::vector<Entry>;

  // What a search for the greatest threat reads of a unit. Every unit of a fight does that several
  // times a second, many of them in the same step: so all shown ones stand in flat lines for as
  // long as nothing changes.
  struct Standing {
    engine::Vec3 place;
    int threat;
    CombatUnit* unit;
  };

  static constexpr std::size_t kTags = 6;

  static std::size_t PlaceOf(CombatTag tag);
  const Units& UnitsOf(CombatTag tag) const;
  void LineUp() const;
  static void Append(const Units& list, std::vector<UnitRef>& units);
  template <class F>
  void ForEachShown(std::span<const CombatTag> tags, F&& visit) const;
  template <class Value, class Better, class Read>
  UnitRef FindBest(const CombatUnit& searcher, std::span<const CombatTag> tags, float rangeSq,
                   Value best, Better better, Read read) const;
  UnitRef FindMostThreatening(const CombatUnit& searcher, std::span<const CombatTag> tags,
                              float rangeSq) const;

  std::array<Units, kTags> unitsByTag_;  // that of None stays empty
  mutable std::array<std::vector<Standing>, kTags> lineUp_;
  static inline bool linedUp_ = false;
};

}  // namespace game
