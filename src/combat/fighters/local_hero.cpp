/*
 * Keeps track of the hero being played and passes its news on to listeners that stay registered
 * here while heroes change. SetLocalHero moves this manager's own listeners from the old unit and
 * actor to the new ones; the forwarding methods then fire the manager's events. Actor and unit are
 * remembered apart, because an actor may go on to serve another unit.
 */
#include "combat/fighters/local_hero.h"

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "core/data/level_table.h"
#include "core/text/language.h"
#include "engine/text/format.h"

namespace game {

CombatModule* LocalHeroManager::GetLocalHero() const {
  CombatModule* hero = hero_.get();
  // An actor that has been given another unit since no longer counts as the hero, even while its
  // handle is still good.
  return hero && hero->GetCombat() == heroUnit_ ? hero : nullptr;
}

void LocalHeroManager::SetLocalHero(CombatModule* actor) {
  if (heroUnit_) {
    heroUnit_->RemoveStateChangedListener({this, &LocalHeroManager::NotifyHeroChanged});
    heroUnit_->buffComponent->RemoveBuffsListener({this, &LocalHeroManager::ForwardHeroBuffs});
  }
  // The move listener sits on the actor, so it has to come off even when that actor plays another
  // unit by now; GetLocalHero would hide it then.
  if (CombatModule* hero = hero_.get()) {
    hero->GetMovementModule()->RemoveMoveListener({this, &LocalHeroManager::ForwardHeroMove});
  }
  if (actor) {
    // This calls the listener at once: everybody hears of the old hero once more.
    actor->GetCombat()->AddStateChangedListener({this, &LocalHeroManager::NotifyHeroChanged});
    actor->GetCombat()->buffComponent->AddBuffsListener(
        {this, &LocalHeroManager::ForwardHeroBuffs});
    actor->GetMovementModule()->AddMoveListener({this, &LocalHeroManager::ForwardHeroMove});
    // hero_ still names the old actor during this call, so listeners must use the argument and not
    // ask GetLocalHero.
    heroChanged_.Fire(actor);
  }
  hero_ = actor;
  heroUnit_ = actor ? actor->GetCombat() : nullptr;
}

void LocalHeroManager::AddHeroChangedListener(engine::Action<CombatModule*> listener) {
  heroChanged_.Add(listener);
  // The listener gets null here when there is no hero yet, so it must cope with that.
  listener(GetLocalHero());
}

void LocalHeroManager::AddHeroMoveListener(engine::Action<const engine::Vec3&> listener) {
  heroMoved_.Add(std::move(listener));
}

void LocalHeroManager::RemoveHeroMoveListener(const engine::Action<const engine::Vec3&>& listener) {
  heroMoved_.Remove(listener);
}

void LocalHeroManager::NotifyHeroChanged() {
  heroChanged_.Fire(GetLocalHero());
}

void LocalHeroManager::ForwardHeroBuffs(BuffChangeKind kind,
                                        const UnitBuffComponent::BuffList& buffs) {
  // Drops news from a unit whose actor has since passed to another.
  if (GetLocalHero()) heroBuffsChanged_.Fire(kind, buffs);
}

void LocalHeroManager::ForwardHeroMove(const engine::Vec3& position) {
  if (GetLocalHero()) heroMoved_.Fire(position);
}

std::int64_t LocalHeroManager::GetLevelUpExp(int level) {
  return game::GetLevelUpExp(level);
}

std::string LocalHeroManager::FormatSoulPower(int power) const {
  return engine::Format("{0}:{1}", Word("魂力"), power);
}

}  // namespace game
