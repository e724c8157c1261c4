#pragma once

#include <optional>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/animator.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/text/vectors.h"
#include "proto/game_data.pb.h"

namespace game {

// A boss on the world map: it wanders from one of its places to the next and back again.
class UiWorldBossMapFlag : public engine::Component {
 public:
  // First the boss, then how he is by now: he stays where he has got to.
  void SetData(const proto::WorldBossValue& boss);
  void SetData(const proto::SummonWorldBossValue& boss);
  // What it was given last; none of the other kind.
  const proto::WorldBossValue* GetWorldBossValue() const {
    return worldBossValue_ ? &*worldBossValue_ : nullptr;
  }
  const proto::SummonWorldBossValue* GetSummonWorldBossValue() const {
    return summonWorldBossValue_ ? &*summonWorldBossValue_ : nullptr;
  }

  void OnFixedStep() override;

  float stayTime = 3;     // seconds at each place, for a boss of speed 1
  float movingSpeed = 1;  // units a second
  engine::Handle<engine::SpriteView> spriteView;
  engine::Handle<engine::Animator> animator;

  FIELDS(stayTime, movingSpeed, spriteView, animator)

 private:
  int PlaceCount() const;
  void StandAt(std::int64_t start);
  void TurnAtEnds();
  void SetOut();

  std::optional<proto::WorldBossValue> worldBossValue_;
  std::optional<proto::SummonWorldBossValue> summonWorldBossValue_;
  const WorldBossTemplate* bossTemplate_ = nullptr;
  int pointIndex_ = 0;  // of the place where it stands or to which it walks
  int direction_ = 1;   // through the list of places
  bool isMoving_ = false;
  float stayTimer_ = 0;
  engine::Vec3 targetPosition_;
  engine::Vec3 moveDirection_;
};

}  // namespace game
