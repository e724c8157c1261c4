/*
 * Checks that the player's finger steers a hero without spoiling his fight. Fight sets up a client
 * with one hero and one foe and turns places in the scene into presses on the screen. Hits runs
 * such a fight for half a minute and counts the blows, so that each kind of touch can be compared
 * with a fight left alone. The other tests tap at a chosen moment and look where the hero went.
 */
#include <gtest/gtest.h>

#include <functional>
#include <tuple>

#include "../fighters.h"
#include "combat/fighters/combat_unit.h"
#include "combat/skills/area_effects.h"
#include "core/data/area_records.h"
#include "core/data/boss_templates.h"
#include "core/data/map_node_template.h"
#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "screens/login/title_panel.h"
#include "support/test_client.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

using engine::Vec2;

constexpr int kSecond = 50;  // in steps

// A hero against a boss or a rival who lasts, while the player's finger does something.
struct Fight {
  Fight(int job, bool isDuel) {
    client.runtime.scene.FindFirst<MainPenal>()->Hide();
    client.views.Get("ScreenFit").Copy();
    const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
    MapManager::GetInstance().OpenMap(data.GetMapNodeTemplate(56)->mapModulePrefab);
    constexpr int kWeapons[] = {1, 3, 2};
    const int weapon = kWeapons[job - 1];
    const engine::Vec3 place = {0, 2, 0};
    hero = AddHero(job, 10, 2, {weapon}, {-3, 0, 0}).GetCombat();
    foe = isDuel ? AddHero(job, 10, 2, {weapon}, place, true).GetCombat()
                 : CombatSpawner::GetInstance()
                       .SpawnMonster(*data.GetWorldBossTemplate(1), place)
                       .GetCombat();
    // With locked hit points on both sides nobody falls before the test has finished counting.
    for (const UnitRef& unit : {hero, foe}) unit->hpLocked = true;
    // The listener keeps this, so a Fight must stay where it was built.
    foe->AddDamageTakenListener([this](CombatModule*, const UnitRef&, int, int) { ++hits; });
    // Blows in these first five seconds count in hits too, so Hits sets it back to 0 before it
    // measures.
    client.Steps(5 * kSecond);
  }

  // Where the player sees it.
  static Vec2 PlaceOf(const UnitRef& unit) {
    const engine::Vec3 place = unit->combatModule->GetFigure().world_position();
    return {place.x, place.y};
  }
  // Leaves a finger that is down already where it is.
  void Hold(Vec2 place) {
    // A press is given in pixels, hence the way through the camera. The five steps below pass in
    // either case, so a new press and a held finger take equally long.
    if (!client.input.held()) {
      client.input.PressAt(client.painter.main_camera()->ToScreen(place));
    }
    client.Steps(5);
  }
  void Tap(Vec2 place) {
    Hold(place);
    client.input.Release();
  }

  TestClient client;
  UnitRef hero, foe;
  int hits = 0;
};

class Taps : public testing::TestWithParam<std::tuple<int, bool>> {
 protected:
  // How often the foe is hit in half a minute, in which `act` is called every 0.7 seconds.
  static int Hits(const std::function<void(Fight&)>& act) {
    Fight fight(std::get<0>(GetParam()), std::get<1>(GetParam()));
    fight.hits = 0;
    // One round is 35 steps, 5 in act and 30 here, which makes 43 rounds. An act that took another
    // number of steps would give its fight more or less time than the others, which is why the
    // usual case steps 5 as well.
    for (int step = 0; step < 30 * kSecond; step += 35) {
      act(fight);
      fight.client.Steps(30);
    }
    return fight.hits;
  }
};

TEST_P(Taps, KeepNobodyFromHisBlows) {
  const int usual = Hits([](Fight& fight) { fight.client.Steps(5); });
  EXPECT_GT(usual, 10);
  const struct {
    const char* what;
    std::function<void(Fight&)> act;
  } kCases[] = {
      {"taps on the foe",
       [](Fight& fight) {
         fight.Tap(fight.PlaceOf(fight.foe) + Vec2{0.6f, 0.7f});
       }},
      {"taps on the hero", [](Fight& fight) { fight.Tap(fight.PlaceOf(fight.hero)); }},
      {"a finger on the foe", [](Fight& fight) { fight.Hold(fight.PlaceOf(fight.foe)); }},
      {"a finger on the hero", [](Fight& fight) { fight.Hold(fight.PlaceOf(fight.hero)); }},
  };
  for (const auto& [what, act] : kCases) EXPECT_GT(Hits(act), usual * 0.8) << what;
}

TEST_P(Taps, CallAHeroAwayFromHisBlow) {
  Fight fight(std::get<0>(GetParam()), std::get<1>(GetParam()));
  while (fight.hero->actionState != ActionState::Attacking) fight.client.Step();
  const Vec2 from = fight.PlaceOf(fight.hero);
  // The goal lies on the other side of the middle, so that the walk is long enough to show: from
  // -3 he is sent to 6.
  fight.Tap({from.x < 0 ? 6.0f : -6.0f, -3});
  fight.client.Steps(kSecond);
  EXPECT_GT(Distance(fight.PlaceOf(fight.hero), from), 2);
}

// Be the way out as short as one that would only break off a blow.
TEST(QuickTaps, LeadOutOfBurningGround) {
  constexpr int kMage = 2;
  constexpr int kBurningGround = 4;
  Fight fight(kMage, /*isDuel=*/true);
  fight.Tap(fight.PlaceOf(fight.hero));
  fight.client.Steps(kSecond);
  const engine::Vec3 here = fight.hero->GetPosition();
  // With the foe to the right, away is -1: the ground is laid 0.6 to the right of the hero, and
  // the way out is 0.45 to his left.
  const float away = here.x < fight.foe->GetPosition().x ? -1 : 1;
  const SkillTemplate& skill = *ScriptObjectManager::GetInstance().GetSkillTemplate(kBurningGround);
  AOEManager& areas = AOEManager::GetInstance();
  areas.Create(1, fight.foe, here - engine::Vec3{0.6f * away, 0, 0}, skill.aoeEffects.front(), {},
               0, kBurningGround);
  const engine::Vec3 out = here + engine::Vec3{0.45f * away, 0, 0};
  // True here proves that the hero stands in the fire before the tap; false at the end, that he
  // has left it.
  ASSERT_TRUE(areas.LeadsOut(*fight.hero, out));
  fight.Tap({out.x, out.y});
  // Together with the 5 steps of the tap this gives him 0.3 seconds.
  fight.client.Steps(10);
  EXPECT_FALSE(areas.LeadsOut(*fight.hero, out));
}

INSTANTIATE_TEST_SUITE_P(Fights, Taps, testing::Combine(testing::Values(1, 2, 3), testing::Bool()));

}  // namespace
}  // namespace game
