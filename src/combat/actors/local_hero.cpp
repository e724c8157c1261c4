/*
 * Remembers which actor is the player's own hero and passes its state, buff and move events on to
 * listeners, who thus need not change over when the hero does. SetLocalHero moves the manager's
 * own listeners from the old hero to the new. The forwarders ask GetLocalHero first, so buffs and
 * moves are dropped once the actor no longer carries the unit it was chosen with. The level table
 * stands apart from all this.
 */
#include "combat/actors/local_hero.h"

#include <algorithm>
#include <array>
#include <limits>

#include "combat/actors/combat_module.h"
#include "combat/actors/movement.h"
#include "combat/unit/combat_unit.h"
#include "core/text/language.h"
#include "engine/text/format.h"

namespace game {
namespace {

// By level, from the first on.
constexpr std::array<std::int64_t, 70> kLevelUpExp = {
    24,        43,        73,         119,        187,        284,        421,       613,
    877,       1238,      1727,       2385,       3263,       4430,       5970,      7996,
    10649,     14110,     18610,      24440,      31974,      41681,      54157,     70156,
    90626,     116765,    150077,     192456,     246278,     314524,     400929,    510169,
    648094,    822013,    1041053,    1316599,    1662849,    2097487,    2642527,   3325358,
    4180030,   5248848,   6584341,    8251697,    10331765,   12924764,   16154858,  20175798,
    25177879,  31396512,  39122784,   48716466,   60622023,   75388321,   93692869,  116371639,
    144455723, 179216400, 222220510,  275398476,  341127852,  422335890,  522625450, 646429503,
    799200687, 987643797, 1220000881, 1506400757, 1859287400, 2293944892,
};

}  // namespace

CombatModule* LocalHeroManager::GetLocalHero() const {
  CombatModule* hero = hero_.get();
  return hero && hero->GetCombat() == heroUnit_.lock() ? hero : nullptr;
}

void LocalHeroManager::SetLocalHero(CombatModule* actor) {
  // State and buff listeners hang on the unit, the move listener on the actor's movement. Either
  // may be gone without the other, so they are unhooked separately.
  if (const UnitRef unit = heroUnit_.lock()) {
    unit->RemoveStateChangedListener({this, &LocalHeroManager::NotifyHeroChanged});
    unit->buffComponent->RemoveBuffsListener({this, &LocalHeroManager::ForwardHeroBuffs});
  }
  if (CombatModule* hero = hero_.get()) {
    hero->GetMovementModule()->RemoveMoveListener({this, &LocalHeroManager::ForwardHeroMove});
  }
  if (actor) {
    // This calls the listener at once: everybody hears of the old hero once more.
    actor->GetCombat()->AddStateChangedListener({this, &LocalHeroManager::NotifyHeroChanged});
    actor->GetCombat()->buffComponent->AddBuffsListener(
        {this, &LocalHeroManager::ForwardHeroBuffs});
    actor->GetMovementModule()->AddMoveListener({this, &LocalHeroManager::ForwardHeroMove});
    // Passes the actor itself, since GetLocalHero does not know it until the fields below are set.
    // A null actor clears the fields without this call.
    heroChanged_.Fire(actor);
  }
  hero_ = actor;
  heroUnit_.reset();
  if (actor) heroUnit_ = actor->GetCombat();
}

void LocalHeroManager::AddHeroChangedListener(engine::Action<CombatModule*> listener) {
  heroChanged_.Add(listener);
  // The new listener is told at once, with null while there is no hero.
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
  if (GetLocalHero()) heroBuffsChanged_.Fire(kind, buffs);
}

void LocalHeroManager::ForwardHeroMove(const engine::Vec3& position) {
  if (GetLocalHero()) heroMoved_.Fire(position);
}

std::int64_t LocalHeroManager::GetLevelUpExp(int level) {
  // Levels below 1 count as 1. Level 3 takes place 2, which holds 73; from level 71 on the result
  // is the largest 64-bit number.
  const auto place = static_cast<std::size_t>(std::max(level, 1) - 1);
  return place < kLevelUpExp.size() ? kLevelUpExp[place] : std::numeric_limits<std::int64_t>::max();
}

std::string LocalHeroManager::FormatSoulPower(int power) const {
  return engine::Format("{0}:{1}", LanguageManager::GetInstance().GetWord("魂力"), power);
}

}  // namespace game
