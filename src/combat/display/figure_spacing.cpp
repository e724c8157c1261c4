#include "combat/display/figure_spacing.h"

#include <algorithm>
#include <cmath>

#include "combat/ai/unit_ai.h"
#include "combat/effects/ground_order.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/jobs/measures.h"

namespace game {
namespace {

using engine::Vec2;

constexpr std::size_t kMost = 60;  // a greater crowd has no room to stand apart

// In each fixed step.
constexpr float kPush = 0.4f;     // of what two figures overlap
constexpr float kReturn = 0.01f;  // of the way back to its place
constexpr float kHurry = 0.2f;    // the same for a hero that is sent somewhere
constexpr float kFastest = 0.05f;
constexpr float kLeast = 0.002f;  // less is not worth a new picture

constexpr float kSight = 8.8f;  // from the middle of the picture to its side, in units

Vec2 AtMost(Vec2 way, float most) {
  const float length = Length(way);
  return length > most ? way * (most / length) : way;
}

}  // namespace

void FigureSpacing::OnFixedStep() {
  Collect();
  if (figures_.size() <= kMost) PushApart();
  KeepToAreas();
  StepBack();
  for (const Figure& figure : figures_) {
    const Vec2 before = figure.order->beside();
    const Vec2 way = figure.beside - before;
    // Also who stays where it is: it may have turned round.
    Vec2 beside = Length(way) > kLeast ? before + AtMost(way, kFastest) : before;
    // The field ends where the picture does, and nobody should stand in it by half, nor leap out.
    const float most = kSight - figure.order->room.x;
    beside.x = std::clamp(figure.place.x + beside.x, -most, most) - figure.place.x;
    figure.order->SetBeside(beside);
  }
}

void FigureSpacing::Collect() {
  figures_.clear();
  CombatTargetManager::GetInstance().GetAllUnits(units_);
  for (const UnitRef& unit : units_) {
    const CombatModule* actor = unit->combatModule.get();
    GroundOrder* order = actor ? actor->GetGroundOrder() : nullptr;
    if (!order || !order->figure || !actor->object().active()) continue;
    const engine::Vec3 place = actor->object().world_position();
    const bool sent = actor->GetAiModule()->IsForceMoving();
    const bool hero = unit->GetCombatTag() == CombatTag::PlayerHero;
    const float weight = (hero ? 4.0f : 1.0f) * order->room.x * order->room.x * order->room.x;
    const float back = sent ? kHurry : kReturn;
    figures_.push_back(
        {order, {place.x, place.y}, order->beside() * (1 - back), sent ? 0 : 1 / weight});
  }
  units_.clear();
}

void FigureSpacing::PushApart() {
  for (std::size_t i = 0; i < figures_.size(); ++i) {
    Figure& one = figures_[i];
    for (std::size_t j = i + 1; j < figures_.size(); ++j) {
      Figure& other = figures_[j];
      const float yields = one.yields + other.yields;
      const Vec2 room = one.order->room + other.order->room;
      Vec2 way = one.place + one.beside - other.place - other.beside;
      way.y += one.order->middle - other.order->middle;
      if (yields == 0 || std::abs(way.x) >= room.x || std::abs(way.y) >= room.y) continue;
      // Measured in rooms, so that a push leads out by the shorter way; but nobody goes behind a
      // large one.
      Vec2 apart = {way.x / room.x, way.y / room.y};
      if (way.y * (other.order->middle - one.order->middle) > 0) apart.y = 0;
      float distance = Length(apart);
      if (distance >= 1) continue;
      if (distance < 0.01f) {  // one on the other: the first goes left
        apart = {-1, 0};
        distance = 0;
      } else {
        apart = apart / distance;
      }
      const float depth = (1 - distance) * kPush / yields;
      const Vec2 push = {apart.x * room.x * depth, apart.y * room.y * depth};
      one.beside += push * one.yields;
      other.beside -= push * other.yields;
    }
  }
}

// The large hide nobody who fights them.
void FigureSpacing::StepBack() {
  for (const Figure& large : figures_) {
    if (large.order->back == 0) continue;
    float back = 0;
    for (const Figure& other : figures_) {
      if (&other == &large) continue;
      const Vec2 way = other.place + other.beside - large.place - large.beside;
      const float wide = large.order->room.x + other.order->room.x;
      if (std::abs(way.x) >= wide || way.y > large.order->back) continue;
      back = std::max(back, way.y + 0.1f);
    }
    large.order->StepBack(back);
  }
}

// Both the place of a fighter and its figure are in an area, or neither is.
void FigureSpacing::KeepToAreas() {
  EffectManager::GetInstance().FindAreas(areas_);
  for (const auto& [middle, radius] : areas_) {
    const auto inside = [&](Vec2 point) {
      return AreaDistanceSq({point.x, point.y, 0}, middle) < radius * radius;
    };
    for (Figure& figure : figures_) {
      if (inside(figure.place) == inside(figure.place + figure.beside)) continue;
      // Half the way at a time: it needn't stand right at the rim.
      figure.beside = figure.beside * 0.5f;
      if (inside(figure.place) != inside(figure.place + figure.beside)) figure.beside = {};
    }
  }
}

}  // namespace game
