#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "combat/effects/copy_pool.h"
#include "engine/data/fields.h"
#include "engine/data/members.h"
#include "engine/draw/animator.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

// Which point of the target an effect is shown at.
ENUMERATION(EffectAnchor, Center, TopCenter, BottomCenter, TopLeft, TopRight, BottomLeft,
            BottomRight, Left, Right)

// Where an effect belongs.
struct EffectPlace {
  engine::Vec3 userPosition;  // who causes it
  engine::Vec3 position;      // at whom or where
  engine::Vec3 targetCenterOffset;
  float targetBodySize = 0;
  engine::Object* parent = nullptr;  // whom it stays with
  float offsetScale = 1;             // of its own offset, without a parent
};

// A spark, a glow or a marker: one showing of an effect template. EffectManager makes, places and
// reuses them; the effect's animation tells when it is over.
class AnimationEffect : public engine::Component {
 public:
  using Listener = engine::Action<AnimationEffect*>;

  void OnCreate() override;

  void SetPosition(const EffectPlace& place);
  // Tells the sprites how large they are drawn, after a change of scale.
  void RefreshMaterialScale();
  engine::Vec3 GetTargetPosition(const engine::Vec3& position,
                                 const engine::Vec3& targetCenterOffset) const;
  engine::Animator* GetAnimator() const { return effectAnimator_; }
  // Told once, at the end of this showing.
  void AddListener(Listener listener) { overListeners_.Add(std::move(listener)); }

  // Key frames of the effect's animation.
  void OnEffect();
  void OnAnimationOver();

  // Written by EffectManager.
  bool isCache = true;  // free in its pool
  int showings = 0;     // so far

  engine::Vec2 originScale = {1, 1};
  bool IsAoeEffect = false;  // shown once over the area of a skill, not on each unit
  EffectAnchor effectAnchor = EffectAnchor::Center;
  engine::Vec3 centerOffset;
  bool IsTriggerEffect = false;
  bool IsFollowEffect = false;  // trails behind its parent instead of being fixed to it
  float followDistance = 0;
  bool IsUserEffect = false;  // without a parent: stands at the user, not at the target
  engine::Vec3 userOffset;
  float randomOffsetRadius = 0;
  int maxEffectCount = 7;               // copies at once; 0 is the usual number, too
  int frameCount = 60;                  // length of the animation, in sixtieths of a second
  engine::Action<> animationOverEvent;  // at the end of every showing
  std::vector<engine::Handle<engine::SpriteView>> scaleRenders;

  FIELDS(originScale, IsAoeEffect, effectAnchor, centerOffset, IsTriggerEffect, IsFollowEffect,
         followDistance, IsUserEffect, userOffset, randomOffsetRadius, maxEffectCount, frameCount,
         animationOverEvent, scaleRenders)

  template <class F>
  void Operations(F&& operation) {
    operation("OnEffect", &AnimationEffect::OnEffect);
    operation("OnAnimationOver", &AnimationEffect::OnAnimationOver);
  }

 private:
  void PlaceFree(const EffectPlace& place);
  void PlaceAtParent(const EffectPlace& place);
  engine::Vec3 Scatter() const;

  engine::SpriteView* effectRenderer_ = nullptr;
  engine::Animator* effectAnimator_ = nullptr;
  engine::Event<AnimationEffect*> overListeners_;
};

// What an effect covers of the ground.
struct GroundArea {
  engine::Vec3 middle;
  float radius = 0;  // as AreaDistanceSq measures it
};

// The one place where effects are shown. Each template has a pool of copies; when all of them are
// busy and there may be no more, the next request takes one over.
class EffectManager : public SingletonComponent<EffectManager> {
 public:
  // Shows an effect: `parent` holds or leads it, `offsetScale` widens its own offset. None for an
  // unset template. The sizes of the bodies are those of user and target.
  AnimationEffect* CreateEffect(const engine::Template& effect, const engine::Vec3& userPosition,
                                const engine::Vec3& position,
                                const engine::Vec3& targetCenterOffset, float userBodySize,
                                float targetBodySize, engine::Object* parent, float size,
                                float offsetScale);
  // One of effectPrefabs: 0 a hit, 1 a blocked hit, 2 where the player tapped, 3 the start of a
  // skill's movement. None beyond their number.
  AnimationEffect* CreateEffect(int index, const engine::Vec3& userPosition,
                                const engine::Vec3& position,
                                const engine::Vec3& targetCenterOffset, float userBodySize,
                                float targetBodySize, engine::Object* parent);
  // Several of them, one after the other.
  void CreateEffect(std::vector<int> indexes, const engine::Vec3& userPosition,
                    const engine::Vec3& position, const engine::Vec3& targetCenterOffset,
                    float userBodySize, float targetBodySize, engine::Object* parent);

  // A copy that is now in use, but not yet placed.
  AnimationEffect& GetAnimationEffect(const engine::Template& effect);
  // Ends a showing. One that is gone, or over already, is passed over.
  void Recycle(engine::Handle<AnimationEffect> effect);

  // Leads the effect after the target from now on, at the distance they have.
  void AddFollowTarget(engine::Object& target, AnimationEffect& effect);
  void RemoveFollowTarget(const AnimationEffect& effect);

  // The areas that can be seen at the moment, in place of what the list holds.
  void FindAreas(std::vector<GroundArea>& areas) const;

  // Ends and destroys all effects and frees the sounds: a battle mode starts or ends.
  void ClearCache();

  void OnFixedStep() override;

  std::vector<engine::Template> effectPrefabs;

  FIELDS(effectPrefabs)

 private:
  struct FollowDetail {
    engine::Handle<engine::Object> target;
    engine::Handle<AnimationEffect> effect;
    engine::Vec3 offset;
    float keepDistance = 0;
  };

  engine::Routine ShowInTurn(std::vector<int> indexes, EffectPlace place);
  AnimationEffect* Show(const engine::Template& effect, const EffectPlace& place);
  AnimationEffect* Show(int index, const EffectPlace& place);
  static void Follow(const FollowDetail& detail);

  std::unordered_map<std::uint32_t, CopyPool<AnimationEffect>> effectPools_;  // by template
  std::vector<FollowDetail> followDetails_;
};

}  // namespace game
