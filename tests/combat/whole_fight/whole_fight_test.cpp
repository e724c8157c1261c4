/*
 * Lets two heroes and twenty monsters fight on a map and checks what must hold over a whole
 * battle: hit points add up, the dead do nothing, the pools get their things back, two runs are
 * alike and no unit outlives the scene. WholeFight builds the client and spawns both sides, with
 * one Ledger per unit that listens to its damage and state changes. Its Step moves the client and
 * then notes the condition of those who have just died, so a test that reads the ledgers must step
 * through it and not through the client.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "../fighters.h"
#include "combat/effects/damage_numbers.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/pets.h"
#include "combat/fighters/unit_buffs.h"
#include "core/data/map_node_template.h"
#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "screens/login/title_panel.h"
#include "support/test_client.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

constexpr CombatTag kHeroes[] = {CombatTag::PlayerHero};
constexpr CombatTag kMonsters[] = {CombatTag::Mob};

int Left(std::span<const CombatTag> side) {
  return CombatTargetManager::GetInstance().CountUnitsOfTags(side);
}

// What a unit says of itself.
struct Condition {
  int hp, mp, cp;
  float attackCounter;
  engine::Vec3 place;

  friend bool operator==(const Condition&, const Condition&) = default;
};

Condition ConditionOf(const CombatUnit& unit) {
  const UnitVitals& vitals = unit.vitals;
  return {vitals.hp.Value(), vitals.mp.Value(), vitals.cp.Value(), vitals.attackCounter.Value(),
          unit.GetPosition()};
}

// Books what happens to the hit points of one unit.
class Ledger {
 public:
  // Members are set up in the order of their declaration: unit comes first, since start reads the
  // hit points through it, and hp_ last.
  explicit Ledger(const CombatModule& actor) : unit(actor.GetCombat()), start(Hp()), hp_(start) {
    unit->AddDamageTakenListener([this](CombatModule*, const UnitRef&, int, int damage) {
      dealt += damage;
      // Counts on the hit points from before the blow: with 30 left, a blow of 50 has 20 to spare.
      // A blow that is survived sets this back to 0, so only the last one matters.
      spare = std::max(0, damage - Hp());
    });
    unit->AddStateChangedListener([this] {
      // Adds up rises only; a loss counts as 0 here, because the listener above books it.
      gotBack += std::max(0, Hp() - hp_);
      hp_ = Hp();
    });
  }
  // The listeners hold this. For the same reason WholeFight keeps its ledgers behind pointers:
  // they stay put when the vector grows.
  Ledger(const Ledger&) = delete;

  int Hp() const { return unit->vitals.hp.Value(); }

  const UnitRef unit;
  const int start;
  int dealt = 0;
  int gotBack = 0;
  int spare = 0;  // what the last blow had beyond the hit points
  std::optional<Condition> atDeath;

 private:
  int hp_;
};

// Two heroes against twenty monsters on the grassland.
class WholeFight {
 public:
  WholeFight() {
    client.runtime.scene.FindFirst<MainPenal>()->Hide();
    MapManager::GetInstance().OpenMap(
        ScriptObjectManager::GetInstance().GetMapNodeTemplate(56)->mapModulePrefab);
    Spawn();
  }

  void Spawn() {
    constexpr int kSword = 1, kWand = 3, kShield = 4, kRing = 5, kPet = 6;
    Add(AddHero(1, 3, 1, {kSword, kShield, kPet}, {-4, 0, 0}));
    Add(AddHero(2, 3, 1, {kWand, kRing}, {-6, 1, 0}));
    for (int i = 0; i < 20; ++i) {
      // Four rows of five: at i = 7 monster 4 stands in row 1, column 2, which is the place 2.5,
      // 0.
      const auto row = static_cast<float>(i / 5);
      const auto column = static_cast<float>(i % 5);
      Add(AddMonster(i % 4 + 1, {1 + 1.5f * row, 3 - 1.5f * column, 0}));
    }
  }

  bool IsOver() const { return Left(kHeroes) == 0 || Left(kMonsters) == 0; }

  // The dead are looked at in the step of their death and at the end.
  void Step() {
    client.Step();
    ++steps;
    for (const auto& ledger : ledgers) {
      if (ledger->unit->IsReleased() && !ledger->atDeath) {
        ledger->atDeath = ConditionOf(*ledger->unit);
      }
    }
  }

  TestClient client;
  // Declared after the client, so the ledgers let go of their units before the client is torn
  // down.
  std::vector<std::unique_ptr<Ledger>> ledgers;
  int steps = 0;

 private:
  void Add(const CombatModule& actor) { ledgers.push_back(std::make_unique<Ledger>(actor)); }
};

// The components of a class in the whole scene that the test says yes to.
template <class T, class F>
int Count(const F& test) {
  int count = 0;
  // A lambda can't name itself, so it is handed to itself in order to go down through the
  // children.
  const auto visit = [&](const engine::Object& object, const auto& again) -> void {
    const T* found = object.Find<T>();
    count += found && test(*found);
    for (std::size_t i = 0; i < object.child_count(); ++i) again(object.child(i), again);
  };
  for (const auto& top : engine::Scene::Get().tops()) visit(*top, visit);
  return count;
}

TEST(WholeFight, EndsWithEverythingAccountedFor) {
  WholeFight fight;
  while (!fight.IsOver() && fight.steps < 50 * 300) fight.Step();
  ASSERT_TRUE(fight.IsOver());
  // Five more seconds give the dead time to move or change, which the comparison with atDeath
  // would show.
  for (int i = 0; i < 50 * 5; ++i) fight.Step();

  for (const auto& ledger : fight.ledgers) {
    // A unit that starts with 100 and takes 70 and then 50 has 120 dealt and 20 spare: 100 - 0
    // equals 120 - 0 - 20.
    EXPECT_EQ(ledger->start - ledger->Hp(), ledger->dealt - ledger->gotBack - ledger->spare);
    EXPECT_EQ(ledger->unit->IsReleased(), ledger->Hp() == 0);
    // Nothing dead acts.
    const Condition now = ConditionOf(*ledger->unit);
    // The living have no atDeath and are compared with themselves.
    EXPECT_EQ(now, ledger->atDeath.value_or(now));
  }
}

TEST(WholeFight, BeginsWithEveryPetBesideItsHero) {
  WholeFight fight;
  fight.Step();
  const auto* pet = fight.client.runtime.scene.FindFirst<PetModule>();
  ASSERT_TRUE(pet);
  EXPECT_LE(Distance(pet->GetPosition(), fight.ledgers[0]->unit->GetPosition()), 1);
}

TEST(WholeFight, IsWhatABattleCryWaitsFor) {
  TestClient client;
  const UnitRef hero = AddHero(1, 10, 3, {1}, {}).GetCombat();
  client.Steps(50 * 12);
  EXPECT_TRUE(hero->buffComponent->buffs().empty());
  AddMonster(1, {3, 0, 0}).GetCombat()->hpLocked = true;
  client.Steps(50 * 2);
  EXPECT_FALSE(hero->buffComponent->buffs().empty());
}

TEST(WholeFight, ReturnsEverythingToItsPool) {
  WholeFight fight;
  for (int i = 0; i < 50 * 20; ++i) fight.Step();
  CombatTargetManager::GetInstance().ClearCombatTag(CombatTag::PlayerHero);
  CombatTargetManager::GetInstance().ClearCombatTag(CombatTag::Mob);
  for (int i = 0; i < 50 * 5; ++i) fight.Step();

  const auto isThere = [](const auto& part) { return part.object().active(); };
  const auto isBusy = [](const auto& copy) { return !copy.isCache; };
  const auto any = [](const auto&) { return true; };
  EXPECT_EQ(Count<CombatModule>(isThere), 0);
  EXPECT_EQ(Count<AnimationEffect>(isBusy), 0);
  EXPECT_EQ(Count<DamageBubble>(isBusy), 0);

  // Inactive actors count too, so the number would rise if the second Spawn built a new one
  // instead of taking it from the pool.
  const int actors = Count<CombatModule>(any);
  fight.Spawn();
  EXPECT_EQ(Count<CombatModule>(any), actors);
}

TEST(WholeFight, GoesTheSameWayEveryTime) {
  const auto run = [] {
    WholeFight fight;
    std::vector<Condition> conditions;
    for (int i = 0; i < 50 * 60; ++i) {
      fight.Step();
      // One look a second, 60 in all, at each of the 22 units. The runs are compared exactly,
      // floats included.
      if (i % 50 != 0) continue;
      for (const auto& ledger : fight.ledgers) conditions.push_back(ConditionOf(*ledger->unit));
    }
    return conditions;
  };
  const std::vector<Condition> first = run();
  EXPECT_TRUE(first == run());
}

TEST(WholeFight, LeavesNobodyBehindWhenTheSceneEndsInTheMiddle) {
  std::vector<std::weak_ptr<CombatUnit>> units;
  {
    WholeFight fight;
    // Buffs hold the units that gave them, so units may hold each other. The scene therefore has
    // to end while a living unit bears a buff, or the test would prove little.
    const auto anyBuffs = [&] {
      return std::ranges::any_of(fight.ledgers, [](const auto& ledger) {
        return !ledger->unit->IsReleased() && !ledger->unit->buffComponent->buffs().empty();
      });
    };
    while (fight.steps < 50 * 20 && !(fight.steps > 50 * 3 && anyBuffs())) fight.Step();
    for (const auto& ledger : fight.ledgers) units.push_back(ledger->unit);
    EXPECT_TRUE(anyBuffs());
  }
  // The fight and its ledgers are gone here, so a unit that is left is held by somebody else.
  for (const auto& unit : units) EXPECT_TRUE(unit.expired());
}

// For the eye: what the player sees, in build/pictures.
TEST(WholeFight, IsSeenOnTheMap) {
  WholeFight fight;
  fight.client.views.Get("ScreenFit").Copy();
  std::filesystem::create_directories("build/pictures");
  int picture = 0;
  for (const int second : {1, 4, 7, 12, 20}) {
    while (fight.steps < 50 * second) fight.Step();
    const auto canvas = engine::Canvas::InMemory(1080, 1920);
    // This step draws into the canvas, so it must come between making the canvas and saving it.
    fight.Step();
    canvas->SavePicture("build/pictures/fight_" + std::to_string(++picture) + ".png");
    for (const auto& ledger : fight.ledgers) {
      const engine::Vec3 place = ledger->unit->GetPosition();
      const engine::Vec2 pixel = fight.client.painter.main_camera()->ToScreen({place.x, place.y});
      EXPECT_TRUE((engine::Rect{0, 0, 1080, 1920}.Contains(pixel))) << pixel.x << ' ' << pixel.y;
    }
  }
}

}  // namespace
}  // namespace game
