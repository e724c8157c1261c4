/*
 * Checks the damage figures kept under each fighter's name: the total, the rate per second, when
 * listeners are told and what outlasts a change of actor. Add spawns a hero and registers it, Hit
 * lets it strike itself, and client.Steps moves the time on which the rates depend. Rows then
 * reads the figures the way a listener gets them.
 */
#include "world/party/combat_stats.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>
#include <map>
#include <string>
#include <vector>

#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/role_snapshots.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

constexpr int kSecond = 50;  // steps

class CombatStatsTest : public testing::Test {
 protected:
  CombatModule& Add(const std::string& name) {
    EncryptionTeamMemberValue member;
    member.encryptionRoleStateData.jobId = 1;
    CombatModule& hero = *CombatSpawner::GetInstance().SpawnHero(member, 0, 0);
    hero.GetCombat()->hpLocked = true;  // they hit themselves
    // The name must be set before the hero is added, because the figures are kept by name.
    hero.SetCombatName(name);
    stats.AddCombatant(hero);
    return hero;
  }
  void Hit(const CombatModule& hero, int damage) {
    hero.GetCombat()->TakeDamage(hero.GetCombat(), 0, damage);
  }
  // Name, total and damage per second.
  using Row = std::tuple<std::string, int, std::int64_t>;
  std::vector<Row> Rows() {
    std::vector<Row> rows;
    const engine::Action<const CombatStatsManager::Figures&> reader =
        [&](const CombatStatsManager::Figures& figures) {
          for (const auto& [name, of] : figures) {
            rows.emplace_back(name, of.damageTotal, of.damagePerSecond.Value());
          }
        };
    // A listener is told once as soon as it is added, which is all that Rows needs. The same
    // object is passed to both calls so that the second can find what to remove.
    stats.AddStatsListener(reader);
    stats.RemoveStatsListener(reader);
    return rows;
  }

  TestClient client;
  CombatStatsManager& stats = CombatStatsManager::GetInstance();
};

TEST_F(CombatStatsTest, RatesAreRenewedOnceASecond) {
  const CombatModule& ann = Add("Ann");
  const CombatModule& bob = Add("Bob");
  Hit(ann, 100);
  EXPECT_THAT(Rows(), ElementsAre(Row("Ann", 100, 0)));
  client.Steps(kSecond);
  Hit(bob, 30);
  Hit(ann, 100);
  EXPECT_THAT(Rows(), ElementsAre(Row("Ann", 200, 200), Row("Bob", 30, 30)));
  Hit(bob, 30);
  EXPECT_THAT(Rows(), ElementsAre(Row("Ann", 200, 200), Row("Bob", 60, 30)));
  // Four seconds after her first hit Ann has 200 / 4 = 50. Bob began a second later, so he has 100
  // / 3, cut to 33. Between renewals a hit raises the total alone, as Bob's 60 at a rate of 30
  // shows.
  client.Steps(3 * kSecond);
  Hit(bob, 40);
  EXPECT_THAT(Rows(), ElementsAre(Row("Ann", 200, 50), Row("Bob", 100, 33)));
  // The total already stands at 200, so it must stop at the largest int instead of overflowing.
  Hit(ann, std::numeric_limits<int>::max());
  EXPECT_EQ(std::get<int>(Rows()[0]), std::numeric_limits<int>::max());
}

TEST_F(CombatStatsTest, ListenersHearOfABurstAtOnceAndThenEverySecond) {
  const CombatModule& ann = Add("Ann");
  int told = 0;
  stats.AddStatsListener([&](const auto&) { ++told; });
  // Adding the listener has already told it once, and that call isn't part of the count.
  told = 0;
  Hit(ann, 1);
  Hit(ann, 1);
  EXPECT_EQ(told, 1);
  // The second hit waits for the end of the second: 48 steps are too few, 51 are enough. The quiet
  // seconds after that bring no further call.
  client.Steps(kSecond - 2);
  EXPECT_EQ(told, 1);
  client.Steps(3);
  EXPECT_EQ(told, 2);
  client.Steps(3 * kSecond);
  EXPECT_EQ(told, 2);
}

TEST_F(CombatStatsTest, FiguresBelongToAName) {
  CombatModule& ann = Add("Ann");
  Hit(ann, 100);
  // Another hero of the same name carries on with the figures of the first, so the 20 below makes
  // 120.
  const CombatModule& again = Add("Ann");
  EXPECT_THAT(Rows(), ElementsAre(Row("Ann", 100, 0)));
  Hit(again, 20);
  EXPECT_THAT(Rows(), ElementsAre(Row("Ann", 120, 120)));

  // Actors are pooled: this one comes back as somebody else, and she with another one.
  again.GetCombat()->ReleaseAndDestroy();
  const CombatModule& bob = Add("Bob");
  // Bob must really get the actor that served Ann, or the test would not show that figures stay
  // with the name and not with the object.
  ASSERT_EQ(&bob, &again);
  Hit(bob, 5);
  Hit(Add("Ann"), 30);
  EXPECT_THAT(Rows(), ElementsAre(Row("Ann", 150, 120), Row("Bob", 5, 0)));

  // One that was replaced counts once when it is added again.
  stats.ClearCombatants();
  // If this hero were still listened to from before, the hit of 7 would count twice and give 14.
  stats.AddCombatant(ann);
  Hit(ann, 7);
  EXPECT_THAT(Rows(), ElementsAre(Row("Ann", 7, 0)));
}

TEST_F(CombatStatsTest, AResetShowsTheFiguresOneLastTime) {
  const CombatModule& ann = Add("Ann");
  Hit(ann, 100);
  std::vector<std::size_t> told;
  stats.AddStatsListener([&](const auto& figures) { told.push_back(figures.size()); });
  stats.ResetStats();
  stats.ResetStats();
  EXPECT_THAT(told, ElementsAre(1, 1, 0));
  Hit(ann, 1);
  // The hit and the two removals together bring two more calls, both without figures. Removing
  // someone who is already gone must do no harm.
  stats.RemoveCombatantStats(ann);
  stats.RemoveCombatantStats(ann);
  EXPECT_THAT(told, ElementsAre(1, 1, 0, 0, 0));
}

}  // namespace
}  // namespace game
