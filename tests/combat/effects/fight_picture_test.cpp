/*
 * Plays whole fights with real figures and effects, saves pictures of them for a person to look
 * at, and checks what can be counted or compared without looking. The fixture sets up a camera, a
 * plain ground and a canvas in memory; the tests fill the scene, step it and call Save.
 * CountActive then tells how many fighters, effects or numbers are still in the scene.
 */
#include <filesystem>
#include <memory>
#include <string>

#include "../effects_test.h"
#include "../fighters.h"
#include "combat/display/figure_spacing.h"
#include "combat/effects/damage_numbers.h"
#include "combat/effects/ground_order.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_targets.h"
#include "engine/draw/canvas.h"

namespace game {
namespace {

// For the eye: what the player sees of a fight, in build/pictures.
class FightPictureTest : public EffectsTest {
 protected:
  FightPictureTest() {
    views.Parse("Camera", R"({"Camera": {"size": 16}})").Copy();
    // The maps are empty views in these tests, so this colour is all the ground there is.
    painter.ground = {0.48f, 0.7f, 0.32f, 1};
  }

  template <class T>
  int CountActive() const {
    int count = 0;
    // Counts objects at the top of the scene, not components: one that holds several T adds 1.
    for (const auto& top : runtime.scene.tops()) count += top->active() && top->Find<T>();
    return count;
  }

  // Needs the canvas, so it must not be called once that has been reset.
  void Save(const std::string& name) {
    std::filesystem::create_directories("build/pictures");
    canvas->SavePicture("build/pictures/" + name + ".png");
  }

  std::unique_ptr<engine::Canvas> canvas = engine::Canvas::InMemory(1080, 1920);
};

TEST_F(FightPictureTest, AFightLeavesOnlyTheWinners) {
  FigureSpacing::GetInstance();
  const int jobs[] = {1, 2, 3, 1};
  for (int i = 0; i < 4; ++i) {
    AddHero(jobs[i], 5, 1, {}, {-3.0f - static_cast<float>(i) / 2, static_cast<float>(i) - 2, 0})
        .SetTeamIndex(i);
  }
  for (int i = 0; i < 5; ++i) {
    // The places are random, so the test may not expect a certain winner.
    const engine::Vec2 place = 1.5f * engine::Chance().InDisc();
    AddMonster(i % 3 + 1, {4.5f + place.x, 1 + place.y, 0});
  }
  for (int picture = 1; picture <= 4; ++picture) {
    Steps(75);
    Save("figures_" + std::to_string(picture));
  }
  // The pictures are done, and the up to 5000 steps of the fight below go on without a canvas.
  canvas.reset();

  const std::vector<CombatTag> monsters = {CombatTag::Mob};
  const std::vector<CombatTag> heroes = {CombatTag::PlayerHero};
  const auto left = [](const std::vector<CombatTag>& side) {
    return CombatTargetManager::GetInstance().CountUnitsOfTags(side);
  };
  for (int i = 0; i < 100 && left(monsters) > 0 && left(heroes) > 0; ++i) Steps(50);
  // The product is 0 once either side is gone; it stays above 0 if the fight has not ended within
  // the loop.
  EXPECT_EQ(left(monsters) * left(heroes), 0);
  // Gives the fallen 2 seconds to leave the scene. Effects may last longer and get up to 1500
  // further steps before the counts are taken.
  Steps(100);
  for (int i = 0; i < 30 && CountActive<AnimationEffect>() > 0; ++i) Steps(50);  // of buffs
  EXPECT_EQ(CountActive<CombatModule>(), left(monsters) + left(heroes));
  EXPECT_EQ(CountActive<AnimationEffect>(), 0);
  EXPECT_EQ(CountActive<DamageBubble>(), 0);
}

TEST_F(FightPictureTest, ABossHidesNobodyWhoFightsIt) {
  FigureSpacing::GetInstance();
  const int jobs[] = {1, 2, 3, 1};
  std::vector<const GroundOrder*> heroes;
  for (int i = 0; i < 4; ++i) {
    CombatModule& hero = AddHero(jobs[i], 12, 1, {}, {-5, static_cast<float>(i) - 2, 0});
    hero.SetTeamIndex(i);
    heroes.push_back(hero.GetGroundOrder());
  }
  const GroundOrder& boss = *AddMonster(6, {3, 0, 0}).GetGroundOrder();
  Steps(200);
  Save("figures_boss");
  // A higher order is drawn later, so the heroes stand in front of the boss wherever the fight has
  // taken them.
  for (const GroundOrder* hero : heroes) EXPECT_GT(hero->drawn->draw_order, boss.drawn->draw_order);
}

TEST_F(FightPictureTest, EffectsAndNumbers) {
  float x = -7;
  for (const char* name : {"effect_hit", "effect_blocked", "effect_tap", "effect_move",
                           "effect_strike", "effect_ember", "effect_heal", "effect_buff"}) {
    // Moves x on before using it: the eight effects stand from -5.4 to 5.8 in steps of 1.6. The
    // two areas below then go back by 6 each, to -0.2 and -6.2.
    const engine::Vec3 place = {x += 1.6f, 4, 0};
    EffectManager::GetInstance().CreateEffect(views.Get(name), place, place, {}, 0, 0, nullptr, 1,
                                              1);
  }
  for (const char* name : {"effect_area", "effect_warning"}) {
    const engine::Vec3 place = {x -= 6, -7, 0};
    AnimationEffect* area = EffectManager::GetInstance().CreateEffect(views.Get(name), place, place,
                                                                      {}, 0, 0, nullptr, 1, 1);
    area->object().SetScale({4, 4});
  }
  // Casts each number from 0 to 10 to a colour and sets them out in rows of four. The values 3,
  // 100, 197 and so on are never 0, so none of them reads "miss".
  for (int style = 0; style <= 10; ++style) {
    const engine::Vec3 place = {static_cast<float>(style % 4) * 3 - 4.5f,
                                -static_cast<float>(style / 4), 0};
    DamageBubbleManager::GetInstance().CreateDamageBubble(
        static_cast<DamageColor>(style), static_cast<float>(style * 97 + 3), place);
  }
  // Fills the cell after style 10, which stands at 1.5 in the same row, and shows the "miss".
  DamageBubbleManager::GetInstance().CreateDamageBubble(DamageColor::White, 0, {4.5f, -2, 0});
  // After 0.16 seconds everything is still there: 8 + 2 effects, and 11 styles and the miss make
  // 12 numbers.
  Steps(8);
  Save("effects");
  EXPECT_EQ(CountActive<AnimationEffect>(), 10);
  EXPECT_EQ(CountActive<DamageBubble>(), 12);
}

}  // namespace
}  // namespace game
