#include <gmock/gmock.h>

#include <cmath>
#include <string>
#include <vector>

#include "combat/ai/unit_ai.h"
#include "combat/display/damage_meter.h"
#include "combat/display/figure_spacing.h"
#include "combat/display/health_bar.h"
#include "combat/display/state_text.h"
#include "combat/effects/animation.h"
#include "combat/effects/ground_order.h"
#include "combat/effects/lines.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "combat/fighters/unit_buffs.h"
#include "core/data/buff_template.h"
#include "core/data/data_store.h"
#include "core/data/skill_template.h"
#include "effects_test.h"
#include "engine/ui/label.h"

namespace game {
namespace {

using engine::Vec3;
using testing::ElementsAre;
using enum StateType;

class FiguresTest : public EffectsTest {
 protected:
  // One that does nothing by itself.
  CombatModule& Add(CombatTag tag, std::initializer_list<std::pair<StateType, int>> states,
                    const std::string& figure = "hero_1") {
    CombatUnitSetup setup = {.combatTag = tag};
    for (const auto& [type, value] : states) setup.states[type] = value;
    CombatModule& actor = *CombatSpawner::GetInstance().SpawnCombat(views.Get(figure), setup, {},
                                                                    {}, DamageElementType::Melee);
    actor.GetAiModule()->StopRunning();
    return actor;
  }

  static engine::SpriteView& Bar(const CombatModule& actor) {
    return *actor.object().FindBelow<HpBarModule>()->object().Find<engine::SpriteView>();
  }
};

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
      actor.OnGetDamageAnimation();
      Steps(25);
      EXPECT_THAT(told, ElementsAre(AnimationEventType::EffectAudio, AnimationEventType::Effect,
                                    AnimationEventType::AnimationOver))
          << figure << " " << index;
      EXPECT_EQ(unit->actionState, ActionState::Idle);
    }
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
  hunter.SetCombatTarget(unit);

  int late = 0;
  actor.StartAttack([&](AnimationEventType) { ++late; });
  actor.Speak("!", 2.5f);
  unit->Release();
  EXPECT_THAT(targets, ElementsAre(unit, nullptr));
  actor.object().FindBelow<AnimationEvent>()->OnAnimationOver(0);
  EXPECT_EQ(unit->actionState, ActionState::Dead);
  EXPECT_EQ(late, 0);
  Steps(1);
  EXPECT_FALSE(actor.txChat->object().shown());
}

TEST_F(FiguresTest, ThoseWhoStandCloseAreDrawnApart) {
  FigureSpacing::GetInstance();
  CombatModule& mob = Add(CombatTag::Mob, {{MaxHp, 10}}, "mob");
  CombatModule& hero = Add(CombatTag::PlayerHero, {{MaxHp, 10}, {MoveSpeed, 100}});
  hero.GetMovementModule()->SetPosition(0.6f, 0, 0);
  const auto beside = [](const CombatModule& actor) {
    return Distance(actor.GetFigure().world_position(), actor.object().world_position());
  };
  Steps(100);
  EXPECT_GT(Distance(mob.GetFigure().world_position(), hero.GetFigure().world_position()), 1.7f);
  EXPECT_GT(beside(mob), beside(hero));
  EXPECT_LT(Distance(mob.object().world_position(), hero.object().world_position()), 0.7f);
  EXPECT_EQ(mob.GetCombat()->GetHitPoint(),
            mob.GetFigure().world_position() + mob.beHitEffectPosition);

  // Where the player sends it, and where an area lies, everybody stands as the ground shows it.
  hero.GetAiModule()->StartRunning();
  hero.GetAiModule()->ForceMove(3, 0, 0);
  const Vec3 place = mob.object().world_position();
  EffectManager::GetInstance().CreateEffect(views.Get("effect_warning"), place, place, {}, 0, 0,
                                            nullptr, 1, 1);
  Steps(40);
  EXPECT_LT(beside(hero), 0.05f);
  EXPECT_LT(beside(mob), 1 / 1.7331f) << "the rim of the drawn area";

  // Turning round moves nobody, also not one who stands nearly at its place.
  Steps(100);
  const float left = mob.GetFigure().world_position().x;
  ASSERT_LT(left, mob.object().world_position().x - 0.05f);
  mob.GetAnimationModule()->SetFlipX(true);
  Steps(1);
  EXPECT_NEAR(mob.GetFigure().world_position().x, left, 0.01f);
}

TEST_F(FiguresTest, NobodyStandsInTheFaceOfABossOrHalfOutOfThePicture) {
  FigureSpacing::GetInstance();
  const CombatModule& boss = Add(CombatTag::Mob, {{MaxHp, 10}}, "boss_2");
  Steps(2);
  EXPECT_EQ(boss.GetGroundOrder()->drawn->draw_order, 0) << "before the trees behind it";
  std::vector<const CombatModule*> heroes;
  for (const float y : {-0.5f, 0.3f, 0.8f, 1.5f}) {
    heroes.push_back(&Add(CombatTag::PlayerHero, {{MaxHp, 10}}));
    heroes.back()->GetMovementModule()->SetPosition(0.2f, y, 0);
  }
  const CombatModule& archer = Add(CombatTag::PlayerHero, {{MaxHp, 10}});
  const CombatModule& neighbour = Add(CombatTag::PlayerHero, {{MaxHp, 10}});
  archer.GetMovementModule()->SetPosition(-6.5f, 3, 0);
  neighbour.GetMovementModule()->SetPosition(-6, 3, 0);
  Steps(200);
  archer.GetMovementModule()->SetPosition(-8, 3, 0);  // at a leap
  Steps(1);
  for (const CombatModule* hero : heroes) {
    const Vec3 from_boss = hero->GetFigure().world_position() - boss.GetFigure().world_position();
    EXPECT_TRUE(from_boss.y < -1 || std::abs(from_boss.x) > 2) << from_boss.x << " " << from_boss.y;
  }
  EXPECT_GT(archer.GetFigure().world_position().x, -7.81f);
}

// Bars go with their figures, so that those of the rear cross no face in front of them.
TEST_F(FiguresTest, TheWoundedShowTheirBarsOverTheFeetBeforeThem) {
  CombatModule& rear = Add(CombatTag::Mob, {{MaxHp, 10}}, "mob");
  CombatModule& next = Add(CombatTag::Mob, {{MaxHp, 10}}, "mob");
  CombatModule& front = Add(CombatTag::Mob, {{MaxHp, 10}}, "mob");
  next.GetMovementModule()->SetPosition(0, -0.8f, 0);
  front.GetMovementModule()->SetPosition(0, -1.6f, 0);
  const auto order = [](const CombatModule& actor) {
    return actor.GetGroundOrder()->drawn->draw_order;
  };
  EXPECT_GT(Bar(rear).draw_order, order(rear));
  EXPECT_LT(Bar(rear).draw_order, order(next));
  rear.GetCombat()->SetHp(4);
  EXPECT_GT(Bar(rear).draw_order, order(next));
  EXPECT_LT(Bar(rear).draw_order, order(front));
}

TEST_F(FiguresTest, AHiddenOneNeedsNoTimeToDie) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}});
  actor.object().SetShown(false);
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
  actor.GetCombat()->ReleaseAndDestroy();

  // The next one is on the hero's side.
  ASSERT_EQ(&Add(CombatTag::PlayerBattlePet, {{MoveSpeed, 100}}, "mob"), &actor);
  EXPECT_EQ(actor.GetFigure().world_position(), actor.object().world_position());
  actor.GetMovementModule()->SetPosition(-5, 0, 0);
  actor.GetAiModule()->StartRunning();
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

TEST_F(FiguresTest, TheBarShowsWhomeverTheActorPlays) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 150}});
  engine::SpriteView& bar = Bar(actor);
  EXPECT_EQ(bar.sprite.name(), "health_hero");
  EXPECT_EQ(bar.GetLook("_Value"), 1);
  actor.GetCombat()->SetHp(37);
  EXPECT_EQ(bar.GetLook("_Value"), 37.0f / 150.0f);
  actor.GetAnimationModule()->SetFlipX(true);
  EXPECT_EQ(bar.GetLook("_FaceDirection"), -1);
  actor.GetCombat()->ReleaseAndDestroy();

  ASSERT_EQ(&Add(CombatTag::EnemyHero, {{MaxHp, 80}}), &actor);
  EXPECT_EQ(bar.sprite.name(), "health_rival");
  actor.GetCombat()->SetHp(20);
  EXPECT_EQ(bar.GetLook("_Value"), 0.25f);
  actor.GetCombat()->SetState(MaxHp, 0);
  actor.GetCombat()->SetHp(0);
  EXPECT_EQ(bar.GetLook("_Value"), 0);
}

TEST_F(FiguresTest, TheTeamMarkIsReadableFromBothSides) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 10}});
  EXPECT_EQ(actor.teamMark->colour.a, 0);
  actor.SetTeamIndex(2);
  EXPECT_EQ(actor.teamMark->sprite.name(), "mark_3");
  EXPECT_EQ(actor.teamMark->colour.a, 1);
  actor.GetAnimationModule()->SetFlipX(true);
  actor.SetFlipX(true);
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

TEST_F(FiguresTest, MeasuresTheDamageThatTheTargetTakes) {
  CombatModule& hero =
      Add(CombatTag::PlayerHero, {{MaxHp, 10}, {MeleeMinAttack, 10}, {MeleeMaxAttack, 21}});
  const UnitRef first = Add(CombatTag::Mob, {{MaxHp, 5000}}, "mob").GetCombat();
  const UnitRef second = Add(CombatTag::Mob, {{MaxHp, 5000}}, "mob").GetCombat();
  const UnitRef attacker = hero.GetCombat();
  DpsModule& meter = DpsModule::GetInstance();
  meter.timeScale = 2;
  meter.Init(&hero);

  hero.SetCombatTarget(first);
  Steps(15);  // 0.3 seconds, and half a second that always counts
  first->TakeDamage(attacker, 0, 120);
  EXPECT_EQ(meter.txDps->text(), "时间:0s\n普攻:75\n总秒伤:75\n攻击力:10~21(15.5)\n");

  hero.SetCombatTarget(second);
  first->TakeDamage(attacker, 0, 1000);  // no longer counted
  Steps(25);
  second->TakeDamage(attacker, 1, 250);
  second->TakeDamage(attacker, 2, 750);
  const auto& data = ScriptObjectManager::GetInstance();
  EXPECT_EQ(meter.txDps->text(), "时间:0s\n" + data.GetSkillTemplate(1)->name + ":125(25%)\n" +
                                     data.GetSkillTemplate(2)->name +
                                     ":375(75%)\n总秒伤:500\n攻击力:10~21(15.5)\n");

  Steps(100);
  second->Release();
  hero.SetCombatTarget(first);
  first->TakeDamage(attacker, 0, 1);
  EXPECT_THAT(meter.txDps->text(), testing::EndsWith("击杀怪物数量:1 平均耗时:2秒\n"));
}

TEST_F(FiguresTest, ListsTheStateOfAUnit) {
  CombatModule& hero =
      Add(CombatTag::PlayerHero, {{MaxHp, 200}, {MaxMp, 40}, {MaxCp, 100}, {Strength, 12}});
  const UnitRef unit = hero.GetCombat();
  unit->states = {};
  for (const auto& [type, value] :
       {std::pair{MaxHp, 200}, {MaxMp, 40}, {MaxCp, 100}, {Strength, 12}}) {
    unit->SetState(type, value);
  }
  const std::string start =
      "HP:150/200 MP:40/40 CP:0/100\nMaxHp:200\nMaxMp:40\nMaxCp:100\nStrength:12\n";
  UiShowPlayerState& panel = UiShowPlayerState::GetInstance();
  Steps(1);  // it starts with nobody to show
  EXPECT_EQ(panel.txText->text(), "");
  panel.BindPlayer(&hero);
  unit->SetHp(150);
  EXPECT_EQ(panel.txText->text(), start + "\n");

  BuffTemplate poison;
  poison.name = "Poison";
  poison.maxStack.baseValue = 9;
  unit->buffComponent->AddBuff({.buffCreator = unit,
                                .buffTemplate = &poison,
                                .buffLevel = 3,
                                .stack = 2,
                                .buffLeftDuring = 4.6f});
  EXPECT_THAT(panel.txText->text(), testing::EndsWith("Lv.3 Poison[2]:5s\n\n"));
  unit->Release();
}

}  // namespace
}  // namespace game
