#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"
#include "engine/scene/event.h"
#include "engine/sound/clip.h"
#include "engine/text/vectors.h"

namespace engine {
class Label;
class SpriteView;
}  // namespace engine

namespace game {

// The actor of one unit on the map. The unit holds the numbers, the actor what can be seen: place,
// sprites, animation, labels; it drives birth, attack, skill animation, death and removal.
// CombatSpawner makes actors, pools them and binds each to a new unit.
class CombatModule : public engine::Component {
 public:
  using StateListener = engine::Action<CombatModule*, ActionState>;
  using AnimationCallback = engine::Action<AnimationEventType>;

  void OnCreate() override;
  void OnFixedStep() override;
  void OnActive(bool active) override;
  void OnMove() override;
  void OnDestroy() override;

  // Its AI makes itself known, and is told when a fight begins for the actor and when it is over.
  void SetAiModule(AiModule& ai, engine::Action<bool> onFight);
  void SetCombat(UnitRef unit);
  const UnitRef& GetCombat() const { return combat_; }

  void SetCombatActionState(ActionState state);
  void AddCombatActionStateListener(StateListener listener);
  void RemoveCombatActionStateListener(const StateListener& listener);
  void AddCombatSpawnListener(engine::Action<> listener);
  void RemoveCombatSpawnListener(const engine::Action<>& listener);
  void AddChangeTargetListener(engine::Action<const UnitRef&> listener);
  void RemoveChangeTargetListener(const engine::Action<const UnitRef&>& listener);

  void SetCombatTarget(const UnitRef& target);
  // None once the target is gone.
  UnitRef GetCurrentTarget() const { return currentTarget_.lock(); }

  // The normal attack, up to its blow; defined in skills/normal_attack.cpp.
  void Attack();
  void OnAttackAnimationEvent(AnimationEventType type);
  void StartAttack(AnimationCallback callback);
  void StartSkillAnimation(int animationIndex, AnimationCallback callback);
  void StartDead(AnimationCallback callback);
  void OnGetDamageAnimation();
  void ResetMoveAnimation();

  // The unit's death and its removal end here.
  void OnDead();
  void Destroy();

  void SetFrameMobSprite(const engine::Sprite& sprite);
  void SetFrameMobMoveType(int type) { moveType = type; }
  void SetTeamIndex(int index);
  int GetTeamIndex() const { return teamIndex_; }
  void SetFlipX(bool flip);
  bool GetFlipX() const { return flipX_; }
  void Speak(const std::string& text, float seconds);
  void SetInfo(const std::string& text);
  void SetCombatName(std::string name) { combatName = std::move(name); }
  const std::string& GetCombatName() const { return combatName; }
  void SetCombatRoleId(std::int64_t id) { combatRoleId_ = id; }
  std::int64_t GetCombatRoleId() const { return combatRoleId_; }

  MovementModule* GetMovementModule() const { return movementModule_; }
  AiModule* GetAiModule() const { return aiModule_; }
  AnimationModule* GetAnimationModule() const { return animationModule_; }
  MoveLineModule* GetMoveLineModule() const { return moveLineModule_; }
  GroundOrder* GetGroundOrder() const { return groundOrder_; }
  // What is drawn of it; may stand a little beside its place.
  engine::Object& GetFigure() const;
  engine::SpriteView* GetGfxSpriteRenderer() const { return gfxSpriteRenderer.get(); }

  // Which template it was copied from; written by the spawner.
  std::uint32_t prefabHashCode = 0;
  std::string combatName;
  int moveType = 0;
  // Authored places, in the actor's own coordinates.
  engine::Vec3 damageNumberPosition;
  engine::Vec3 beHitEffectPosition;
  engine::Vec3 attackShotPosition;
  engine::Clip attackAudioClip;
  std::vector<engine::Sprite> teamMarkSprites;
  engine::Sprite largePicture;  // in place of the one that lists show, too; most have none
  engine::Handle<engine::Object> teamMarkTransform;
  engine::Handle<engine::SpriteView> teamMark;
  engine::Handle<engine::SpriteView> gfxSpriteRenderer;
  engine::Handle<engine::Label> txChat;
  engine::Handle<engine::Label> txInfo;

  FIELDS(damageNumberPosition, beHitEffectPosition, attackShotPosition, attackAudioClip,
         teamMarkSprites, teamMarkTransform, teamMark, gfxSpriteRenderer, largePicture, txChat,
         txInfo)

 private:
  void OnAnimationEvent(AnimationEventType type, int parameter);
  void OnDeadAnimationEvent(AnimationEventType type);
  void OnChatFlipX(int factor);
  void OnInfoFlipX(int factor);
  void LeaveFight(ActionState state);

  // Companions on the same object or below it, found at creation; they live as long as it does.
  MovementModule* movementModule_ = nullptr;
  AnimationModule* animationModule_ = nullptr;
  MoveLineModule* moveLineModule_ = nullptr;  // may be none
  GroundOrder* groundOrder_ = nullptr;        // may be none

  AiModule* aiModule_ = nullptr;
  engine::Action<bool> onFight_;  // of its AI

  UnitRef combat_;
  std::weak_ptr<CombatUnit> currentTarget_;
  std::vector<engine::Handle<CombatModule>> aimedAtBy_;
  std::int64_t combatRoleId_ = 0;
  int teamIndex_ = -1;
  bool flipX_ = false;
  float chatElapsed_ = 0;
  float chatDuration_ = 0;
  engine::Event<CombatModule*, ActionState> combatEventStateListener_;
  engine::Event<> combatSpawnListener_;
  engine::Event<const UnitRef&> changeTargetListener_;
  AnimationCallback normalAttack_;
  AnimationCallback attackAnimationCallback_;
  AnimationCallback deadAnimationCallback_;
};

}  // namespace game
