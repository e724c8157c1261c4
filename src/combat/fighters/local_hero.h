#pragma once

#include <cstdint>
#include <string>

#include "base/singletons.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/text/vectors.h"

namespace game {

// The hero of the role being played. Screens listen here once, whichever actor plays it.
class LocalHeroManager : public LazySingleton<LocalHeroManager> {
 public:
  using BuffsListener = UnitBuffComponent::BuffsListener;

  // None before the first one, and once the actor of a dead one serves somebody else.
  CombatModule* GetLocalHero() const;
  // His numbers. While he is down they are those that he had.
  const UnitRef& GetHeroUnit() const { return heroUnit_; }
  void SetLocalHero(CombatModule* actor);

  // Tells of another hero and of every change of its numbers; calls a new listener at once.
  void AddHeroChangedListener(engine::Action<CombatModule*> listener);
  void AddHeroBuffsListener(BuffsListener listener) { heroBuffsChanged_.Add(std::move(listener)); }
  // Gets every place to which the hero wishes to go.
  void AddHeroMoveListener(engine::Action<const engine::Vec3&> listener);
  void RemoveHeroMoveListener(const engine::Action<const engine::Vec3&>& listener);

  // The experience that a role of this level needs for the next.
  static std::int64_t GetLevelUpExp(int level);
  std::string FormatSoulPower(int power) const;

 private:
  void NotifyHeroChanged();
  void ForwardHeroBuffs(BuffChangeKind kind, const UnitBuffComponent::BuffList& buffs);
  void ForwardHeroMove(const engine::Vec3& position);

  engine::Handle<CombatModule> hero_;
  UnitRef heroUnit_;  // which it played when it became the hero
  engine::Event<CombatModule*> heroChanged_;
  engine::Event<BuffChangeKind, const UnitBuffComponent::BuffList&> heroBuffsChanged_;
  engine::Event<const engine::Vec3&> heroMoved_;
};

}  // namespace game
