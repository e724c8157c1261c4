#pragma once

#include <cstddef>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "combat/effects/copy_pool.h"
#include "combat/unit_records.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/action.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

// Something that rises and goes after a while.
class IFloatingItem {
 public:
  virtual engine::Object& GetTransform() = 0;
  virtual float GetRaiseSpeed() const = 0;
  virtual float GetLifeTime() const = 0;
  virtual float GetLifeTimeCounter() const = 0;
  virtual void SetLifeTimeCounter(float seconds) = 0;
  virtual void OnOver() = 0;

 protected:
  ~IFloatingItem() = default;
};

// Lets all floating things rise, slower and slower and swaying a little, and ends them.
class RunningManager : public SingletonComponent<RunningManager> {
 public:
  void AddAutoMove(IFloatingItem& item);
  void Recycle(const IFloatingItem& item);

  void OnFixedStep() override;

 private:
  std::vector<IFloatingItem*> floatingItems_;  // each once
};

// One number over a unit: a row of digit places, filled from the right.
class DamageBubble final : public engine::Component, public IFloatingItem {
 public:
  void OnCreate() override;
  void OnDestroy() override;

  // Shows the number centred over the place and begins its life.
  void Init(float value, const engine::Vec3& position);

  // What it has covered since it appeared. All rise alike, so one that begins elsewhere never comes
  // over it.
  engine::Rect GetArea() const;
  // Shows it beside its place.
  void Shift(engine::Vec2 way);

  engine::Object& GetTransform() override { return object(); }
  float GetRaiseSpeed() const override { return raiseSpeed; }
  float GetLifeTime() const override { return lifeTime; }
  float GetLifeTimeCounter() const override { return lifeTimeCounter_; }
  void SetLifeTimeCounter(float seconds) override;
  void OnOver() override;

  bool isCache = true;  // free in its pool; written by DamageBubbleManager

  engine::Handle<engine::Object> valuesTransform;  // its children are the digit places
  std::vector<engine::Sprite> damageSprites;  // 0 to 9; the last one also fills a number too long
  float raiseSpeed = 0.15f;                   // units a second, at first
  float lifeTime = 1;                         // seconds
  float textWidth = 0.1f;                     // of a digit place
  float textHeight = 0.125f;
  float pop = 0;  // it appears so many times larger on top of its size

  FIELDS(valuesTransform, damageSprites, raiseSpeed, lifeTime, textWidth, textHeight, pop)

 private:
  std::size_t ShowDigits(int value);
  void PlaceDigits();

  std::vector<engine::SpriteView*> digitRenderers_;
  int layer_ = 0;  // draw order from which the numbers count on
  float lifeTimeCounter_ = 0;
  engine::Vec3 digitsAt_;  // in the number, as its view has it
  float middle_ = 0;       // of the digits, beside the first place
  engine::Vec2 shift_;
  float startHeight_ = 0;
  engine::Rect area_;  // when it appeared
};

// Shows what blows do. The hits of one blow come one after the other, each above the last, and
// whoever dealt them is told at the moment when the number appears.
class DamageBubbleManager : public SingletonComponent<DamageBubbleManager> {
 public:
  // Gets the skill's index, the style, the kind of hit, the number and what set it off.
  using HitAction = engine::Action<int, DamageColor, DamageType, int, DamageTriggerType>;

  // One entry in each list for every hit.
  void CreateDamageBubble(std::vector<int> skillIndexes, std::vector<DamageColor> typeIndex,
                          std::vector<DamageType> damageTypes, std::vector<int> damages,
                          std::vector<DamageTriggerType> damageTriggerTypes,
                          const engine::Vec3& position, HitAction action);
  // One number now: none below 0, a miss for 0.
  void CreateDamageBubble(DamageColor style, float value, const engine::Vec3& position);

  void Recycle(DamageBubble& bubble);

  std::vector<engine::Template> damageBubbles;  // by DamageColor
  engine::Template missBubble;

  FIELDS(damageBubbles, missBubble)

 protected:
  void InitSingleton() override;

 private:
  struct Hits {
    std::vector<int> skillIndexes;
    std::vector<DamageColor> typeIndex;
    std::vector<DamageType> damageTypes;
    std::vector<int> damages;
    std::vector<DamageTriggerType> damageTriggerTypes;
    engine::Vec3 position;
    HitAction action;
  };

  engine::Routine ShowHits(Hits hits);
  void FindRoom(DamageBubble& bubble) const;
  // One that covers a part of the area; none when it is free.
  const DamageBubble* FindOver(const engine::Rect& area, const DamageBubble& except) const;

  std::unordered_map<std::uint32_t, CopyPool<DamageBubble>> bubblePools_;  // by template
  std::size_t maxPoolSize_ = 0;
};

}  // namespace game
