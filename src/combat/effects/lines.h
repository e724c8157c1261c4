#pragma once

#include <cstdint>
#include <vector>

#include "base/singletons.h"
#include "engine/data/fields.h"
#include "engine/draw/line_view.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

// The line from a hero to the point where the player sent it, with a marker on that point.
class MoveLineModule : public engine::Component {
 public:
  // The marker stays where it is while the hero walks, and so hangs on nobody.
  void OnCreate() override { spriteRenderer->object().SetParent(nullptr); }
  void OnActive(bool active) override;
  void OnFrame() override;
  void OnDestroy() override;

  // From where the hero stands now.
  void SetTarget(const engine::Vec3& target);
  void Hide();
  void SetMoveLineColor(const engine::Colour& colour);

  engine::Handle<engine::SpriteView> spriteRenderer;  // the marker
  engine::Handle<engine::LineView> lineRenderer;      // of two points

  FIELDS(spriteRenderer, lineRenderer)
};

// The flash of a shot: a line of three points.
class ShootLineModule : public engine::Component {
 public:
  void OnCreate() override;

  void SetData(const engine::Vec3& from, const engine::Vec3& to, float width);
  std::int64_t GetCreateTime() const { return createTime_; }  // in elapsed milliseconds

 private:
  engine::LineView* lineRenderer_ = nullptr;  // may be none
  std::int64_t createTime_ = 0;
};

// Shows shots and takes their lines away again after a moment.
class ShootLineManager : public SingletonComponent<ShootLineManager> {
 public:
  void ShowShootLine(const engine::Vec3& from, const engine::Vec3& to, float width);

  void OnFixedStep() override;

  engine::Template shootLineTemplate;

  FIELDS(shootLineTemplate)

 private:
  std::vector<engine::Handle<ShootLineModule>> shootLineModules_;  // the oldest first
};

}  // namespace game
