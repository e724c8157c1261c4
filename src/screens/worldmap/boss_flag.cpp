/*
 * Walks a boss's flag back and forth through the spawn places of its template. The first SetData
 * looks the template up and StandAt puts the flag at a starting place; once there is a template,
 * later calls only replace the stored value. OnFixedStep then alternates between waiting and
 * walking: SetOut picks the next place and the heading, and arrival starts the wait again.
 */
#include "screens/worldmap/boss_flag.h"

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "engine/scene/clocks.h"
#include "engine/scene/object.h"
#include "engine/scene/runtime.h"

namespace game {

namespace {

// Somewhere around a place of the map.
engine::Vec3 Around(engine::Vec2 place, float radius) {
  const engine::Vec2 offset = engine::Chance().InDisc();
  return {place.x + offset.x * radius, place.y + offset.y * radius, 0};
}

}  // namespace

int UiWorldBossMapFlag::PlaceCount() const {
  return bossTemplate_ ? static_cast<int>(bossTemplate_->spawnPositions.size()) : 0;
}

void UiWorldBossMapFlag::SetData(const proto::WorldBossValue& boss) {
  worldBossValue_ = boss;
  if (bossTemplate_) return;
  bossTemplate_ = ScriptObjectManager::GetInstance().GetWorldBossTemplate(boss.index());
  StandAt(engine::Chance().Whole(0, PlaceCount()));
}

void UiWorldBossMapFlag::SetData(const proto::SummonWorldBossValue& boss) {
  summonWorldBossValue_ = boss;
  if (bossTemplate_) return;
  bossTemplate_ = ScriptObjectManager::GetInstance().GetWorldBossTemplate(boss.index());
  // The id chooses the place, so a summoned boss starts from the same one each time: id 10 with 4
  // places gives index 2.
  StandAt(boss.id());
}

void UiWorldBossMapFlag::StandAt(std::int64_t start) {
  const int count = PlaceCount();
  if (count == 0) return object().SetShown(false);
  spriteView->sprite = bossTemplate_->sprite;
  // The second modulus is for negative starts: -1 with 4 places gives -1, then 3, and so index 3.
  pointIndex_ = static_cast<int>((start % count + count) % count);
  object().SetPosition(Around(bossTemplate_->spawnPositions[pointIndex_], 1));
  TurnAtEnds();
  movingSpeed = bossTemplate_->mapMoveSpeed.Value();
  animator->SetInt("MoveType", static_cast<int>(bossTemplate_->mobMoveType));
  animator->SetFloat("MoveSpeed", movingSpeed * 0.65f);
  animator->SetInt("AnimaState", 0);
  isMoving_ = false;
}

// SetOut calls this before it steps, which keeps pointIndex_ inside the list: three places are
// visited as 0, 1, 2, 1, 0.
void UiWorldBossMapFlag::TurnAtEnds() {
  if (pointIndex_ == PlaceCount() - 1) direction_ = -1;
  if (pointIndex_ == 0) direction_ = 1;
}

void UiWorldBossMapFlag::SetOut() {
  isMoving_ = true;
  stayTimer_ = 0;
  animator->SetInt("AnimaState", 1);
  TurnAtEnds();
  pointIndex_ += direction_;
  targetPosition_ = Around(bossTemplate_->spawnPositions[pointIndex_], 1.5f);
  moveDirection_ = engine::Normalized(targetPosition_ - object().position());
  spriteView->flip = moveDirection_.x < 0;
}

void UiWorldBossMapFlag::OnFixedStep() {
  constexpr float kArrived = 0.15f;  // squared
  if (PlaceCount() < 2) return;
  if (!isMoving_) {
    stayTimer_ += engine::Clocks::kFixedStep;
    // Faster bosses wait less: 3 seconds at speed 2 become 1.5. At speed 0 the quotient is
    // infinite and the boss stays put.
    if (stayTimer_ >= stayTime / movingSpeed) SetOut();
    return;
  }
  const engine::Vec3 place =
      object().position() + moveDirection_ * (movingSpeed * engine::Clocks::kFixedStep);
  object().MoveTo(place);
  // The heading isn't corrected on the way, so arriving means coming within about 0.39 units of
  // the target.
  if (DistanceSquared(place, targetPosition_) >= kArrived) return;
  isMoving_ = false;
  animator->SetInt("AnimaState", 0);
}

}  // namespace game
