/*
 * Draws two kinds of lines: a lasting one from a hero to its target, and short flashes for shots.
 * The marker's shown state tells whether a move line is in use, and OnFrame goes by it. Shot lines
 * come from the item pool, are stamped by SetData and go back to the pool from the manager's fixed
 * step.
 */
#include "combat/effects/lines.h"

#include "base/time_helper.h"
#include "engine/scene/object.h"
#include "engine/scene/runtime.h"
#include "ui/item_pool.h"

namespace game {
namespace {

constexpr std::int64_t kShotTime = 50;  // milliseconds

}  // namespace

void MoveLineModule::OnActive(bool active) {
  // The marker has no parent, so it does not vanish with the hero by itself.
  if (!active && spriteRenderer) Hide();
}

// The line begins under the hero's feet in every picture.
void MoveLineModule::OnFrame() {
  if (!spriteRenderer->object().shown()) return;
  // With a way of 0.2 and a step share of 0.25, the line starts 0.15 behind the position.
  const engine::Vec2 behind = object().way() * (1 - engine::Runtime::Get().step_share());
  lineRenderer->points[0] = object().world_position() - engine::Vec3{behind.x, behind.y, 0};
}

void MoveLineModule::OnDestroy() {
  if (spriteRenderer) spriteRenderer->object().Destroy();
}

void MoveLineModule::SetTarget(const engine::Vec3& target) {
  lineRenderer->points = {object().world_position(), target};
  spriteRenderer->object().SetWorldPosition(target);
  spriteRenderer->object().SetShown(true);
}

void MoveLineModule::Hide() {
  spriteRenderer->object().SetShown(false);
  lineRenderer->points = {{}, {}};
}

void MoveLineModule::SetMoveLineColor(const engine::Colour& colour) {
  spriteRenderer->colour = colour;
  lineRenderer->start_colour = colour;
  lineRenderer->end_colour = colour;
}

void ShootLineModule::OnCreate() {
  lineRenderer_ = object().Find<engine::LineView>();
}

void ShootLineModule::SetData(const engine::Vec3& from, const engine::Vec3& to, float width) {
  // Set even without a view, so that the manager can still time the line out.
  createTime_ = TimeHelper::GetInstance().ElapsedMillis();
  if (!lineRenderer_) return;
  lineRenderer_->points = {from, (from + to) * 0.5f, to};
  lineRenderer_->width_factor = width;
}

void ShootLineManager::ShowShootLine(const engine::Vec3& from, const engine::Vec3& to,
                                     float width) {
  auto& line = UiItemPool::GetInstance().Get<ShootLineModule>(shootLineTemplate, nullptr);
  line.SetData(from, to, width);
  shootLineModules_.emplace_back(line);
}

void ShootLineManager::OnFixedStep() {
  if (shootLineModules_.empty()) return;
  const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis();
  // Lines that are already gone are dropped without going to the pool.
  std::erase_if(shootLineModules_, [&](const auto& line) {
    if (line && now - line->GetCreateTime() <= kShotTime) return false;
    if (line) UiItemPool::GetInstance().Recycle(shootLineTemplate, *line);
    return true;
  });
}

}  // namespace game
