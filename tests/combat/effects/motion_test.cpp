/*
 * Measures in pixels where things are drawn between steps: walkers and arrows must glide evenly at
 * any picture rate, while leaps and fixed markers must not glide at all. runtime.Frame advances
 * time by the length of one picture, which may hold no step, one or several, and At then projects
 * the object onto a canvas. The checks therefore see the drawn place and not the one that the last
 * step left.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "../effects_test.h"
#include "combat/ai/unit_ai.h"
#include "combat/display/figure_spacing.h"
#include "combat/effects/lines.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "combat/fighters/pets.h"
#include "combat/skills/area_effects.h"
#include "core/data/area_records.h"
#include "engine/draw/canvas.h"
#include "engine/draw/drawn_space.h"

namespace game {
namespace {

using engine::Vec3;

// Steps come fifty times a second, pictures at any rate.
class MotionTest : public EffectsTest {
 protected:
  MotionTest() { FigureSpacing::GetInstance(); }

  // The AI is left running here, unlike in Add, so that ForceMove is carried out. MoveSpeed 250
  // means 2.5 units a second.
  CombatModule& AddHero(const Vec3& place) {
    CombatUnitSetup setup = {.combatTag = CombatTag::PlayerHero};
    setup.states[StateType::MaxHp] = 10;
    setup.states[StateType::MoveSpeed] = 250;
    return *CombatSpawner::GetInstance().SpawnCombat(views.Get("hero_1"), setup, {}, place,
                                                     DamageElementType::Melee);
  }
  // Where it is drawn, in pixels from the middle.
  float At(const engine::Object& object) const {
    canvas->SetView({{}, kPixels});
    return DrawnSpace(object, *canvas).origin.x * kPixels;
  }

  static constexpr float kPixels = 60;  // for a unit
  const std::unique_ptr<engine::Canvas> canvas = engine::Canvas::InMemory(90, 160);
};

TEST_F(MotionTest, IsEvenAtEveryRateOfPictures) {
  for (const int rate : {30, 60, 90, 144}) {
    CombatModule& hero = AddHero({-7, 0, 0});
    hero.GetAiModule()->ForceMove(8, 0, 0);
    PetModule& pet = *PetModuleManager::GetInstance().SpawnPet(rate, views.Get("pet_1"));
    pet.SetOwner(&hero);
    pet.SetPosition({-9, 0, 0});
    AoeDetail detail;
    detail.aoeEffect = views.Parse("arrow", R"({"SpriteView": {}, "AnimationEffect": {}})");
    detail.duringTime = 100;
    detail.targetArea = 1;
    AOEManager::GetInstance().Create(1, hero.GetCombat(), {-7, 3, 0}, detail, {1, 0, 0}, 4, 1);
    const auto isArrow = [](const auto& top) { return top->active() && top->name() == "arrow"; };
    // The manager returns no object, so the arrow is looked up by name, among active objects
    // because ended ones may still be in the scene.
    const auto arrow = std::ranges::find_if(runtime.scene.tops(), isArrow);
    ASSERT_NE(arrow, runtime.scene.tops().end());

    const engine::Object* const all[] = {&hero.GetFigure(), &pet.object(), arrow->get()};
    for (int i = 0; i < rate; ++i) runtime.Frame(1.0 / rate, 0);
    for (int i = 0; i < rate; ++i) {
      std::vector<float> before;
      for (const engine::Object* object : all) before.push_back(At(*object));
      runtime.Frame(1.0 / rate, 0);
      for (std::size_t o = 0; o < before.size(); ++o) {
        const float speed = std::vector{2.5f, 2.2f, 4.0f}[o];
        // At 60 pictures a second the hero should advance 2.5 pixels in each. Drawn at the places
        // of the steps alone, he would jump 3 pixels in some pictures and 0 in others, and the 0
        // lies outside the tolerance.
        EXPECT_NEAR(At(*all[o]) - before[o], speed * kPixels / static_cast<float>(rate), 0.99f)
            << rate << " pictures a second, " << all[o]->name();
      }
    }
    // The area effect would last 100 seconds, so without this the search in the next round could
    // find the old arrow.
    AOEManager::GetInstance().Clear();
    PetModuleManager::GetInstance().ReleaseAllPets();
    hero.GetCombat()->ReleaseAndDestroy();
  }
}

// Who leaps is there at once, and the place to which a hero is sent never moves.
TEST_F(MotionTest, IsNotDrawnWhereNobodyWalks) {
  CombatModule& hero = AddHero({-7, 0, 0});
  const auto leaps = [&](float to, const std::function<void()>& leap) {
    leap();
    // One picture just longer than a step. The leap from -7 to 3 is 600 pixels wide, so a place
    // drawn anywhere between the two ends would miss the 5 pixels allowed.
    runtime.Frame(0.021, 0);
    EXPECT_NEAR(At(hero.object()), to * kPixels, 5);
  };
  leaps(3, [&] { hero.GetMovementModule()->SetPosition(3, 0, 0); });
  leaps(-2, [&] { hero.GetMovementModule()->MovePosition(-2, 0, 0, true); });

  hero.GetAiModule()->ForceMove(6, 0, 0);
  const engine::SpriteView& marker = *hero.GetMoveLineModule()->spriteRenderer;
  for (int i = 0; i < 60; ++i) {
    runtime.Frame(1.0 / 60, 0);
    if (i == 0) continue;  // the hero sets out with the next step
    ASSERT_TRUE(marker.object().shown());
    // The hero covers about 2.5 pixels in each picture, so a marker that went along with him would
    // fail at once.
    EXPECT_NEAR(At(marker.object()), 6 * kPixels, 0.01f);
  }
}

}  // namespace
}  // namespace game
