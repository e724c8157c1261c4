/*
 * Checks what a player sees of a fight: where figures are drawn, what their bars show, and the
 * texts of the damage meter and the state panel. Actors come from Add and are then moved, hurt or
 * released through their modules, and the outcome is read from scene objects and labels. The tests
 * on spacing tell two places apart: that of the actor's object, which is its place on the ground,
 * and that of its figure, which may be drawn beside it.
 */
#include <gmock/gmock.h>

#include <cmath>
#include <string>
#include <vector>

#include "../effects_test.h"
#include "combat/display/damage_meter.h"
#include "combat/display/figure_spacing.h"
#include "combat/display/health_bar.h"
#include "combat/display/state_text.h"
#include "combat/effects/animation.h"
#include "combat/effects/ground_order.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "combat/fighters/unit_buffs.h"
#include "core/data/buff_template.h"
#include "core/data/data_store.h"
#include "core/data/skill_template.h"
#include "engine/ui/label.h"

namespace game {
namespace {

using engine::Vec3;
using enum StateType;

class DisplayTest : public EffectsTest {
 protected:
  // The actor must have a bar below it, as both lookups are dereferenced directly.
  static engine::SpriteView& Bar(const CombatModule& actor) {
    return *actor.object().FindBelow<HpBarModule>()->object().Find<engine::SpriteView>();
  }
};

TEST_F(DisplayTest, ThoseWhoStandCloseAreDrawnApart) {
  // The returned instance goes unused; the call is there to bring the spacing into being.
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
  // The objects keep the 0.6 between them: spacing shifts the drawing, not the place on the
  // ground.
  EXPECT_LT(Distance(mob.object().world_position(), hero.object().world_position()), 0.7f);
  EXPECT_EQ(mob.GetCombat()->GetHitPoint(),
            mob.GetFigure().world_position() + mob.beHitEffectPosition);

  // Where the player sends it, and where an area lies, everybody stands as the ground shows it.
  hero.GetAiModule()->StartRunning();
  hero.GetAiModule()->ForceMove(3, 0, 0);
  const Vec3 place = mob.object().world_position();
  EffectManager::GetInstance().CreateEffect(views.Get("effect_warning"), place, place, {}, 0, 0,
                                            nullptr, 1, 1);
  // At speed 100 this is 40 * 0.02 = 0.8 of the 2.4 to go, so the hero is still under way when its
  // figure is checked.
  Steps(40);
  EXPECT_LT(beside(hero), 0.05f);
  EXPECT_LT(beside(mob), 1 / 1.7331f) << "the rim of the drawn area";

  // Turning round moves nobody, also not one who stands nearly at its place.
  Steps(100);
  const float left = mob.GetFigure().world_position().x;
  // Without an offset the next check would prove nothing. An offset of -0.05 mirrored by the turn
  // would shift the figure by 0.1, ten times what is allowed.
  ASSERT_LT(left, mob.object().world_position().x - 0.05f);
  mob.GetAnimationModule()->SetFlipX(true);
  Steps(1);
  EXPECT_NEAR(mob.GetFigure().world_position().x, left, 0.01f);
}

TEST_F(DisplayTest, NobodyStandsInTheFaceOfABossOrHalfOutOfThePicture) {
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
    // A figure has to be more than 1 below the boss or more than 2 to its side. Standing above it
    // does not count, although three of the four heroes have their place there.
    EXPECT_TRUE(from_boss.y < -1 || std::abs(from_boss.x) > 2) << from_boss.x << " " << from_boss.y;
  }
  // The object is at -8 by now; the figure must be held back already in the first step after the
  // leap, without gliding in from outside.
  EXPECT_GT(archer.GetFigure().world_position().x, -7.81f);
}

// Bars go with their figures, so that those of the rear cross no face in front of them.
TEST_F(DisplayTest, TheWoundedShowTheirBarsOverTheFeetBeforeThem) {
  CombatModule& rear = Add(CombatTag::Mob, {{MaxHp, 10}}, "mob");
  CombatModule& next = Add(CombatTag::Mob, {{MaxHp, 10}}, "mob");
  CombatModule& front = Add(CombatTag::Mob, {{MaxHp, 10}}, "mob");
  // A lower y is nearer to the viewer and is drawn later, so the three go from rear to front.
  next.GetMovementModule()->SetPosition(0, -0.8f, 0);
  front.GetMovementModule()->SetPosition(0, -1.6f, 0);
  const auto order = [](const CombatModule& actor) {
    return actor.GetGroundOrder()->drawn->draw_order;
  };
  EXPECT_GT(Bar(rear).draw_order, order(rear));
  EXPECT_LT(Bar(rear).draw_order, order(next));
  // The loss of hit points moves the bar up by itself, with no step in between. It passes the
  // figure 0.8 in front but stays under the one 1.6 in front.
  rear.GetCombat()->SetHp(4);
  EXPECT_GT(Bar(rear).draw_order, order(next));
  EXPECT_LT(Bar(rear).draw_order, order(front));
}

TEST_F(DisplayTest, TheBarShowsWhomeverTheActorPlays) {
  CombatModule& actor = Add(CombatTag::PlayerHero, {{MaxHp, 150}});
  engine::SpriteView& bar = Bar(actor);
  EXPECT_EQ(bar.sprite.name(), "health_hero");
  EXPECT_EQ(bar.GetLook("_Value"), 1);
  actor.GetCombat()->SetHp(37);
  EXPECT_EQ(bar.GetLook("_Value"), 37.0f / 150.0f);
  actor.GetAnimationModule()->SetFlipX(true);
  EXPECT_EQ(bar.GetLook("_FaceDirection"), -1);
  actor.GetCombat()->ReleaseAndDestroy();

  // A released actor is handed out again, even for another side. The reference bar therefore still
  // fits, and the view has to show the new fighter with nothing left of the old one.
  ASSERT_EQ(&Add(CombatTag::EnemyHero, {{MaxHp, 80}}), &actor);
  EXPECT_EQ(bar.sprite.name(), "health_rival");
  actor.GetCombat()->SetHp(20);
  EXPECT_EQ(bar.GetLook("_Value"), 0.25f);
  // With a maximum of 0 the share would be 0 / 0, which is NaN; the bar has to show 0.
  actor.GetCombat()->SetState(MaxHp, 0);
  actor.GetCombat()->SetHp(0);
  EXPECT_EQ(bar.GetLook("_Value"), 0);
}

TEST_F(DisplayTest, MeasuresTheDamageThatTheTargetTakes) {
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
  // The time is (0.3 + 0.5) * 2 = 1.6 seconds, and 120 / 1.6 = 75. The hit itself rewrites the
  // text, so no step is needed before reading it.
  first->TakeDamage(attacker, 0, 120);
  EXPECT_EQ(meter.txDps->text(), "时间:0s\n普攻:75\n总秒伤:75\n攻击力:10~21(15.5)\n");

  hero.SetCombatTarget(second);
  first->TakeDamage(attacker, 0, 1000);  // no longer counted
  // The new target starts a new measurement: (0.5 + 0.5) * 2 = 2 seconds, so 250 and 750 come to
  // 125 and 375 per second.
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
  // The second mob was the target for 125 steps, 2.5 seconds, which shows as 2.
  EXPECT_THAT(meter.txDps->text(), testing::EndsWith("击杀怪物数量:1 平均耗时:2秒\n"));
}

TEST_F(DisplayTest, ListsTheStateOfAUnit) {
  CombatModule& hero =
      Add(CombatTag::PlayerHero, {{MaxHp, 200}, {MaxMp, 40}, {MaxCp, 100}, {Strength, 12}});
  const UnitRef unit = hero.GetCombat();
  // Drops the states the unit came with, so the list holds just the four set below.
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
  // The 4.6 seconds left are shown rounded, as 5.
  EXPECT_THAT(panel.txText->text(), testing::EndsWith("Lv.3 Poison[2]:5s\n\n"));
  // The buff was given a pointer to poison, a local, so the unit is released while that still
  // exists.
  unit->Release();
}

}  // namespace
}  // namespace game
