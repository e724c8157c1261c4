/*
 * Plays real figures through attacks, hits, death, release and reuse, and reads back their action
 * state, animation state, place and lines. Add puts a fighter on the stage with its AI stopped, so
 * walking begins when a test starts the AI or gives an order, and Steps moves the clock on by 20
 * milliseconds a step. Several tests rely on the spawner giving a freed actor to the next unit
 * with the same figure: they compare addresses first and then look for leftovers of the former
 * unit.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "../effects_test.h"
#include "combat/ai/unit_ai.h"
#include "combat/display/figure_spacing.h"
#include "combat/effects/animation.h"
#include "combat/effects/lines.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "engine/ui/label.h"

namespace game {
namespace {

using engine::Vec3;
using testing::ElementsAre;
using enum StateType;

class FiguresTest : public EffectsTest {};

// Whatever the clips say: every figure tells the blow and the end, and none forgets to come back.
TEST_F(FiguresTest, EveryFigureEndsWhatItBegins) {
  for (const char* figure : {"hero_1", "hero_1_skin_1", "hero_1_skin_2", "hero_2", "hero_2_skin_1",
                             "hero_3", "hero_3_skin_1", "mob"}) {
    CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}, {AttackSpeed, 100}}, figure);
    const UnitRef unit = actor.GetCombat();
    std::vector<AnimationEventType> told;
    const CombatModule::AnimationCallback tell = [&](AnimationEventType type) {
      told.push_back(type);
    };
    Steps(25);
    for (int index = 0; index <= 2; ++index) {
      told.clear();
      actor.SetCombatActionState(ActionState::Attacking);
      if (index == 0) {
        actor.StartAttack(tell);
      } else {
        actor.StartSkillAnimation(index, tell);
      }
      Steps(20);
      // The hit animation is asked for 0.4 seconds after the action began. It may neither swallow
      // one of the three events nor tell one twice, and half a second later the unit must be idle
      // again.
      actor.OnGetDamageAnimation();
      Steps(25);
      EXPECT_THAT(told, ElementsAre(AnimationEventType::EffectAudio, AnimationEventType::Effect,
                                    AnimationEventType::AnimationOver))
          << figure << " " << index;
      EXPECT_EQ(unit->actionState, ActionState::Idle);
    }
    // The figure is still seen 30 steps, or 0.6 seconds, after the release and is hidden after 45,
    // or 0.9. The actor is then free, which the next Add with the same figure confirms by its
    // address.
    unit->Release();
    Steps(30);
    EXPECT_TRUE(actor.object().shown()) << figure;
    Steps(15);
    EXPECT_FALSE(actor.object().shown()) << figure;
    EXPECT_EQ(&Add(CombatTag::Mob, {}, figure), &actor) << "it waits for the next unit";
  }
}

TEST_F(FiguresTest, TheDeadStayDead) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}});
  CombatModule& hunter = Add(CombatTag::Mob, {{MaxHp, 10}});
  std::vector<UnitRef> targets;
  hunter.AddChangeTargetListener([&](const UnitRef& target) { targets.push_back(target); });
  const UnitRef unit = actor.GetCombat();
  hunter.SetCombatTarget(unit);
  // The same target set twice is told once, and its death is told as a null target, hence the two
  // entries expected below.
  hunter.SetCombatTarget(unit);

  int late = 0;
  actor.StartAttack([&](AnimationEventType) { ++late; });
  actor.Speak("!", 2.5f);
  unit->Release();
  EXPECT_THAT(targets, ElementsAre(unit, nullptr));
  // The end of the clip is delivered by hand after the death. Handled as for the living, it would
  // bring the unit back to Idle and reach the callback of the attack; a dead unit has to ignore
  // it.
  actor.object().FindBelow<AnimationEvent>()->OnAnimationOver(0);
  EXPECT_EQ(unit->actionState, ActionState::Dead);
  EXPECT_EQ(late, 0);
  Steps(1);
  EXPECT_FALSE(actor.txChat->object().shown());
}

TEST_F(FiguresTest, AHiddenOneNeedsNoTimeToDie) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}});
  actor.object().SetShown(false);
  // No step runs between the release and the next Add, so a hidden figure must be free at once,
  // while a shown one stays for more than half a second.
  actor.GetCombat()->Release();
  EXPECT_EQ(&Add(CombatTag::PlayerHero, {}), &actor);
}

TEST_F(FiguresTest, WhoIsHiddenInTheMiddleOfABlowGoesOnAfterwards) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}, {AttackSpeed, 100}});
  Steps(25);
  actor.Attack();
  Steps(5);
  actor.object().SetShown(false);
  Steps(50);
  actor.object().SetShown(true);
  // The state is read without another step after the figure is shown, so the interrupted blow must
  // be closed by then, or the unit would stay locked in it.
  EXPECT_EQ(actor.GetCombat()->actionState, ActionState::Idle);
  EXPECT_TRUE(actor.GetMovementModule()->IsMoveAble());
}

TEST_F(FiguresTest, AnActorLeavesNothingOfItsFightToTheNextUnit) {
  FigureSpacing::GetInstance();
  CombatModule& hero = Add(CombatTag::PlayerHero, {{MaxHp, 10}});
  CombatModule& actor = Add(CombatTag::Mob, {{MaxHp, 10}, {MoveSpeed, 100}}, "mob");
  actor.GetAiModule()->StartRunning();
  Steps(20);
  ASSERT_EQ(actor.GetCurrentTarget(), hero.GetCombat());
  ASSERT_NE(actor.GetFigure().world_position(), actor.object().world_position());
  actor.GetMovementModule()->Hold(1);
  // What could be handed on is now in place: a target, a figure shifted from its actor and a held
  // movement. The next Add follows without a step, so the actor has to be clean as soon as this
  // call returns.
  actor.GetCombat()->ReleaseAndDestroy();

  // The next one is on the hero's side.
  ASSERT_EQ(&Add(CombatTag::PlayerBattlePet, {{MoveSpeed, 100}}, "mob"), &actor);
  EXPECT_EQ(actor.GetFigure().world_position(), actor.object().world_position());
  actor.GetMovementModule()->SetPosition(-5, 0, 0);
  actor.GetAiModule()->StartRunning();
  // MoveSpeed 100 is one unit a second, so a remembered target would draw the actor 0.04 units
  // away in two steps. The exact comparison catches even that.
  Steps(2);
  EXPECT_EQ(actor.object().world_position(), Vec3(-5, 0, 0));
}

TEST_F(FiguresTest, WhoIsRemovedOnTheWayLeavesNoWalkToTheNextUnit) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}, {MoveSpeed, 100}});
  const auto* animator = actor.object().FindBelow<engine::Animator>();
  actor.GetAiModule()->StartRunning();
  actor.GetAiModule()->ForceMove(5, 0, 0);
  Steps(25);
  ASSERT_EQ(animator->state(), "walk");
  actor.GetCombat()->ReleaseAndDestroy();

  ASSERT_EQ(&Add(CombatTag::PlayerHero, {{MaxHp, 10}}), &actor);
  Steps(25);
  EXPECT_EQ(animator->state(), "idle");
}

TEST_F(FiguresTest, WhoseFightIsStoppedOnTheWayStands) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}, {MoveSpeed, 100}});
  Add(CombatTag::Mob, {{MaxHp, 10}}).GetMovementModule()->SetPosition(6, 0, 0);
  actor.GetAiModule()->StartRunning();
  Steps(25);
  const auto* animator = actor.object().FindBelow<engine::Animator>();
  ASSERT_EQ(animator->state(), "walk");
  actor.GetAiModule()->StopBattle();
  Steps(25);
  EXPECT_EQ(animator->state(), "idle");
}

TEST_F(FiguresTest, TheTeamMarkIsReadableFromBothSides) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}});
  EXPECT_EQ(actor.teamMark->colour.a, 0);
  actor.SetTeamIndex(2);
  EXPECT_EQ(actor.teamMark->sprite.name(), "mark_3");
  EXPECT_EQ(actor.teamMark->colour.a, 1);
  actor.GetAnimationModule()->SetFlipX(true);
  actor.SetFlipX(true);
  // The figure and the module have both been turned round; the mark has to undo this, or it would
  // be drawn as in a mirror.
  EXPECT_GT(actor.teamMark->object().space().a, 0);
  actor.SetTeamIndex(4);
  EXPECT_EQ(actor.teamMark->colour.a, 0);
}

TEST_F(FiguresTest, TheMoveLineLeadsToItsMarker) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}});
  actor.GetMovementModule()->SetPosition(1, 2, 0);
  MoveLineModule& line = *actor.GetMoveLineModule();
  line.SetMoveLineColor({1, 0, 0, 1});
  line.SetTarget({4, 3, 0});
  EXPECT_THAT(line.lineRenderer->points, ElementsAre(Vec3{1, 2, 0}, Vec3{4, 3, 0}));
  EXPECT_EQ(line.spriteRenderer->object().world_position(), (Vec3{4, 3, 0}));
  EXPECT_TRUE(line.spriteRenderer->object().shown());
  actor.GetCombat()->Release();
  EXPECT_THAT(line.lineRenderer->points, ElementsAre(Vec3{}, Vec3{}));
  EXPECT_FALSE(line.spriteRenderer->object().shown());
}

TEST_F(FiguresTest, ShotsFlash) {
  ShootLineManager& shots = ShootLineManager::GetInstance();
  // A shot is still seen at 40 milliseconds and gone at 60. The second is fired one step after the
  // first and outlasts it by one step, so each has its own line and its own time. The middle point
  // lies halfway, at (1, 2, 3) for a shot to (2, 4, 6).
  shots.ShowShootLine({}, {2, 4, 6}, 1.5f);
  Steps(1);
  shots.ShowShootLine({}, {1, 0, 0}, 1);
  const auto* line = runtime.scene.FindFirst<ShootLineModule>()->object().Find<engine::LineView>();
  EXPECT_THAT(line->points, ElementsAre(Vec3{}, Vec3{1, 2, 3}, Vec3{2, 4, 6}));
  EXPECT_EQ(line->width_factor, 1.5f);
  Steps(1);
  EXPECT_TRUE(line->object().shown()) << "40 milliseconds old";
  Steps(1);
  EXPECT_FALSE(line->object().shown());
  EXPECT_TRUE(runtime.scene.FindFirst<ShootLineModule>()) << "the second one";
  Steps(1);
  EXPECT_FALSE(runtime.scene.FindFirst<ShootLineModule>());
}

}  // namespace
}  // namespace game
