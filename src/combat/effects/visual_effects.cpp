/*
 * Shows effects from pooled copies and puts them at a user, a target or a parent. Every request
 * ends in Show, which takes a copy, sets its parent, places it and then makes it visible. Effects
 * that follow have no parent; the manager keeps a list of them and pulls each towards its target
 * in every fixed step. Recycle undoes all this and frees the copy. Since copies are used again, a
 * count of showings tells an EffectShowing whether the copy is still its own.
 */
#include "combat/effects/visual_effects.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "combat/effects/effect_showing.h"
#include "core/sound/music.h"
#include "core/sound/sound_effects.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using engine::Template;
using engine::Vec3;

constexpr engine::ParameterId kEffect = "Effect";
constexpr int kUsualCount = 7;
constexpr float kTurnInterval = 0.1f;  // seconds between effects that come in turn
// About half of the way is left after 14 steps.
constexpr float kFollowShare = 0.05f;  // of the remaining way, in each fixed step
constexpr float kArrived = 0.01f;

// From the target's place to the anchor. `reach` counts the body's size for the anchors at its top
// and corners.
Vec3 AnchorOffset(EffectAnchor anchor, const Vec3& center, float size, float reach) {
  // The reach is 1 for an effect placed freely and 5 at a parent, where a size of 0.5 puts TopLeft
  // 2.5 to the left of the center and 2.5 above it.
  const float far = size * reach;
  switch (anchor) {
    case EffectAnchor::Center:
      return center;
    case EffectAnchor::TopCenter:
      return center + Vec3{0, far, 0};
    case EffectAnchor::BottomCenter:
      return {};
    case EffectAnchor::TopLeft:
      return center + Vec3{-far, far, 0};
    case EffectAnchor::TopRight:
      return center + Vec3{far, far, 0};
    case EffectAnchor::BottomLeft:
      return center + Vec3{-far, 0, 0};
    case EffectAnchor::BottomRight:
      return center + Vec3{far, 0, 0};
    case EffectAnchor::Left:
    case EffectAnchor::Right:
      return center + Vec3{size, size / 2, 0};
  }
  return {};
}

}  // namespace

void AnimationEffect::OnCreate() {
  effectRenderer_ = object().FindBelow<engine::SpriteView>();
  effectAnimator_ = object().Find<engine::Animator>();
}

void AnimationEffect::SetPosition(const EffectPlace& place) {
  if (!effectRenderer_) return;
  if (place.parent) {
    PlaceAtParent(place);
  } else {
    PlaceFree(place);
  }
  // Follow may have mirrored this copy in an earlier showing, so the scale is set back. The
  // material scale is read from the object and has to come after.
  object().SetScale(originScale);
  RefreshMaterialScale();
}

void AnimationEffect::PlaceFree(const EffectPlace& place) {
  const Vec3& user = place.userPosition;
  // With the user at 5, the target at 3 and its center 0.5 further, 1.5 is left and the effect is
  // flipped.
  const bool flip = user.x - place.position.x - place.targetCenterOffset.x > 0;
  effectRenderer_->flip = flip;
  if (IsUserEffect) {
    const float aside = flip ? -userOffset.x : userOffset.x;
    object().SetWorldPosition({user.x + aside, user.y - 0.02f + userOffset.y, user.z});
  } else {
    const Vec3 anchor =
        AnchorOffset(effectAnchor, place.targetCenterOffset, place.targetBodySize, 1);
    object().SetWorldPosition(place.position + anchor + Scatter() +
                              centerOffset * place.offsetScale);
  }
}

void AnimationEffect::PlaceAtParent(const EffectPlace& place) {
  const Vec3 offset =
      AnchorOffset(effectAnchor, place.targetCenterOffset, place.targetBodySize, 5) + centerOffset;
  if (IsFollowEffect) {
    object().SetWorldPosition(place.parent->world_position() + offset);
    // Records the distance between the two as it is now, so the effect must have its place first.
    EffectManager::GetInstance().AddFollowTarget(*place.parent, *this);
  } else {
    object().SetPosition(offset + Scatter());
  }
}

Vec3 AnimationEffect::Scatter() const {
  if (randomOffsetRadius <= 0) return {};
  const engine::Vec2 point = engine::Chance().InDisc() * randomOffsetRadius;
  return {point.x, point.y, 0};
}

void AnimationEffect::RefreshMaterialScale() {
  for (const auto& view : scaleRenders) {
    const auto& space = view->object().space();
    const float scale = std::hypot(space.a, space.b);
    // A scale of 1.5 is passed on as 2, one of 3 as it is.
    view->SetLook("_Scale", scale > 2 ? scale : 2);
  }
}

Vec3 AnimationEffect::GetTargetPosition(const Vec3& position,
                                        const Vec3& targetCenterOffset) const {
  if (effectAnchor != EffectAnchor::Center) return position - centerOffset;
  return position + targetCenterOffset - centerOffset;
}

void AnimationEffect::OnEffect() {
  if (IsTriggerEffect) effectAnimator_->SetTrigger(kEffect);
}

void AnimationEffect::OnAnimationOver() {
  // Taken out before anything is called, so that each listener hears of one end only and one added
  // meanwhile waits for the next. Recycle comes last, so that the effect still counts as in use
  // while they run.
  const auto listeners = std::exchange(overListeners_, {});
  animationOverEvent();
  listeners.Fire(this);
  EffectManager::GetInstance().Recycle(*this);
}

EffectShowing::EffectShowing(AnimationEffect* effect)
    : effect_(effect), number_(effect ? effect->showings : 0) {}

AnimationEffect* EffectShowing::get() const {
  // isCache alone is not enough: a copy seen at showing 4, ended and taken again is in use once
  // more, but at showing 5.
  return effect_ && !effect_->isCache && effect_->showings == number_ ? effect_.get() : nullptr;
}

void EffectShowing::End() {
  if (AnimationEffect* effect = get()) EffectManager::GetInstance().Recycle(*effect);
  effect_ = nullptr;
}

AnimationEffect* EffectManager::CreateEffect(const Template& effect, const Vec3& userPosition,
                                             const Vec3& position, const Vec3& targetCenterOffset,
                                             float, float targetBodySize, engine::Object* parent,
                                             float, float offsetScale) {
  return Show(effect,
              {userPosition, position, targetCenterOffset, targetBodySize, parent, offsetScale});
}

AnimationEffect* EffectManager::CreateEffect(int index, const Vec3& userPosition,
                                             const Vec3& position, const Vec3& targetCenterOffset,
                                             float, float targetBodySize, engine::Object* parent) {
  return Show(index, {userPosition, position, targetCenterOffset, targetBodySize, parent});
}

void EffectManager::CreateEffect(std::vector<int> indexes, const Vec3& userPosition,
                                 const Vec3& position, const Vec3& targetCenterOffset, float,
                                 float targetBodySize, engine::Object* parent) {
  Run(ShowInTurn(std::move(indexes),
                 {userPosition, position, targetCenterOffset, targetBodySize, parent}));
}

engine::Routine EffectManager::ShowInTurn(std::vector<int> indexes, EffectPlace place) {
  // The parent may be destroyed during a wait, which the handle notices; the remaining effects are
  // then placed freely. A negative index costs no wait: of 3, -1 and 5, the last comes one
  // interval after the first.
  const engine::Handle<engine::Object> parent = place.parent;
  for (const int index : indexes) {
    if (index < 0) continue;
    place.parent = parent.get();
    Show(index, place);
    co_yield engine::Wait::GameSeconds(kTurnInterval);
  }
}

AnimationEffect* EffectManager::Show(int index, const EffectPlace& place) {
  const auto number = static_cast<std::size_t>(index);  // a negative one is beyond every list
  return number < effectPrefabs.size() ? Show(effectPrefabs[number], place) : nullptr;
}

AnimationEffect* EffectManager::Show(const Template& effect, const EffectPlace& place) {
  if (!effect) return nullptr;
  AnimationEffect& copy = GetAnimationEffect(effect);
  // Must come before SetPosition, which places an attached effect relative to its parent.
  copy.object().SetParent(copy.IsFollowEffect ? nullptr : place.parent);
  copy.SetPosition(place);
  copy.object().SetShown(true);
  return &copy;
}

AnimationEffect& EffectManager::GetAnimationEffect(const Template& effect) {
  const auto* model = effect.model().FindBelow<AnimationEffect>();
  const int most = model && model->maxEffectCount > 0 ? model->maxEffectCount : kUsualCount;
  AnimationEffect& copy =
      effectPools_[effect.number()].Take(effect, static_cast<std::size_t>(most));
  // A copy taken over while in use first has to lose its old parent and its entry among the
  // followers. The higher count then makes older EffectShowings of it empty.
  if (!copy.isCache) Recycle(copy);
  copy.isCache = false;
  ++copy.showings;
  return copy;
}

void EffectManager::Recycle(engine::Handle<AnimationEffect> effect) {
  if (!effect) return;
  effect->object().SetShown(false);
  // Otherwise the copy would be destroyed together with the unit it hangs on.
  effect->object().SetParent(nullptr);
  effect->isCache = true;
  RemoveFollowTarget(*effect);
}

void EffectManager::FindAreas(std::vector<GroundArea>& areas) const {
  areas.clear();
  for (const auto& [number, pool] : effectPools_) {
    for (const auto& copy : pool.copies()) {
      if (!copy || !copy->IsAoeEffect) break;  // all of a pool are alike
      // The y scale is used, as Follow may turn the x scale negative.
      if (!copy->isCache)
        areas.push_back({copy->object().world_position(), copy->object().scale().y});
    }
  }
}

void EffectManager::AddFollowTarget(engine::Object& target, AnimationEffect& effect) {
  // Keeps each effect in the list at most once, so that it is not pulled twice in a step.
  RemoveFollowTarget(effect);
  followDetails_.push_back({target, effect,
                            effect.object().world_position() - target.world_position(),
                            effect.followDistance});
}

void EffectManager::RemoveFollowTarget(const AnimationEffect& effect) {
  std::erase_if(followDetails_, [&](const auto& detail) { return detail.effect == &effect; });
}

void EffectManager::OnFixedStep() {
  // Follow uses both handles unchecked, so entries that have lost either end go first.
  std::erase_if(followDetails_,
                [](const auto& detail) { return !detail.target || !detail.effect; });
  for (const FollowDetail& detail : followDetails_) Follow(detail);
}

void EffectManager::Follow(const FollowDetail& detail) {
  engine::Object& effect = detail.effect->object();
  const engine::Object& target = *detail.target;
  const Vec3 place = effect.world_position();
  const bool mirrored = target.scale().x < 0;
  Vec3 goal = target.world_position() +
              Vec3{mirrored ? -detail.offset.x : detail.offset.x, detail.offset.y, detail.offset.z};

  const float keep = detail.keepDistance;
  // Within the distance the effect rests. Outside it, the goal moves that much nearer: with 1 to
  // keep and 3 to go, the goal is 2 away and this step covers 0.1.
  if (keep > 0) {
    if (DistanceSquared(place, goal) <= keep * keep) return;
    goal -= Normalized(goal - place) * keep;
  }
  if (std::abs(place.x - goal.x) <= kArrived && std::abs(place.y - goal.y) <= kArrived) return;

  const engine::Vec2 scale = effect.scale();
  // Without the absolute value, an effect already mirrored would turn back at the next step.
  const float width = std::abs(scale.x);
  effect.SetScale({place.x < goal.x ? width : -width, scale.y});
  effect.MoveTo(Lerp(place, goal, kFollowShare));
}

void EffectManager::ClearCache() {
  // The pools are emptied before any listener runs, so an effect shown by one goes into a new pool
  // and does not disturb this loop. Free copies get the call too, and its Recycle takes each copy
  // off its parent and the follow list before it is destroyed.
  for (const auto& [number, pool] : std::exchange(effectPools_, {})) {
    for (const auto& copy : pool.copies()) {
      if (!copy) continue;
      copy->OnAnimationOver();
      copy->object().Destroy();
    }
  }
  AudioManager::GetInstance().ClearCache();
  BGMManager::GetInstance().ClearCache();
}

}  // namespace game
