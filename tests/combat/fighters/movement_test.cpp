/*
 * Checks how a MovementModule turns wishes into positions: a wish is limited to the field, may be
 * refused, and is granted when the step ends. Forced wishes get past a movement ban and outlast
 * later unforced ones. The last test adds solid bodies to the shared ColliderSystem and sees where
 * the hero is stopped.
 */
#include <gtest/gtest.h>

#include "../fight_test.h"
#include "combat/jobs/body_collision.h"

namespace game {
namespace {

using engine::Vec3;

class MovementTest : public FightTest {
 protected:
  // Must be declared before movement, which is initialised from it.
  const UnitRef hero = Add(CombatTag::PlayerHero);
  MovementModule& movement = *hero->combatModule->GetMovementModule();
};

TEST_F(MovementTest, WishesAreHeldInsideTheFieldAndGrantedAtTheEndOfTheStep) {
  std::vector<Vec3> wishes;
  movement.AddMoveListener([&](const Vec3& wish) { wishes.push_back(wish); });
  // The field ends at x = 8 and y = -4 here, and at y = 5 below; height is dropped. With the hero
  // at the origin, the direction equals the wish.
  movement.MovePosition(12, -7, 3, false);
  EXPECT_EQ(wishes, std::vector<Vec3>({{8, -4, 0}}));
  EXPECT_EQ(movement.GetMoveDirection(), Vec3(8, -4, 0));
  EXPECT_EQ(movement.GetPosition(), Vec3());
  Steps(1);
  EXPECT_EQ(movement.GetPosition(), Vec3(8, -4, 0));

  // A position set directly loses its height at once but is brought back inside the field only by
  // the next step.
  movement.SetPosition(20, 20, 5);  // holds until the next step
  EXPECT_EQ(movement.GetPosition(), Vec3(20, 20, 0));
  Steps(1);
  EXPECT_EQ(movement.GetPosition(), Vec3(8, 5, 0));
}

TEST_F(MovementTest, OnlyForceMovesWhoMayNotMove) {
  BuffTemplate root;
  root.statusConditions = {StatusCondition::MoveLimit};
  movement.SetMoveAble(false);
  movement.MovePosition(1, 0, 0, false);
  EXPECT_EQ(movement.GetMovePosition(), Vec3());
  movement.SetMoveAble(true);
  Give(hero, root, 1, 1, 10);
  movement.MovePosition(1, 0, 0, false);
  EXPECT_EQ(movement.GetMovePosition(), Vec3());
  // The buff still holds the hero, yet force gets through.
  movement.MovePosition(1, 0, 0, true);
  EXPECT_EQ(movement.GetMovePosition(), Vec3(1, 0, 0));
}

TEST_F(MovementTest, AForcedWishStandsUntilItIsGranted) {
  movement.MovePosition(1, 0, 0, true);
  EXPECT_EQ(movement.GetPlannedPosition(), Vec3(1, 0, 0));
  movement.MovePosition(-1, 0, 0, false);
  Steps(1);
  EXPECT_EQ(movement.GetPosition(), Vec3(1, 0, 0));
  // An unforced wish does not show in the planned position, which still gives the current place
  // until the step grants it.
  movement.MovePosition(-1, 0, 0, false);
  EXPECT_EQ(movement.GetPlannedPosition(), Vec3(1, 0, 0));
  Steps(1);
  EXPECT_EQ(movement.GetPosition(), Vec3(-1, 0, 0));
}

TEST_F(MovementTest, ClosedMapsTakeTheirSolidPartsAlong) {
  const TileBodyCollider tree{{1, 0, 0}, 0.5f, {}};
  const std::vector<TileBodyCollider> trees{tree};
  const std::vector<TileCell> cells{{2, 0}, {2, 0}};
  ColliderSystem& system = ColliderSystem::GetInstance();
  // Colliders are counted, not merged: each copy added needs its own removal, and the last one
  // frees the way.
  system.Add(trees);
  system.Add(trees);
  const auto walk = [&](float x, float y) {
    // The step in between settles the starting place before the wish is made, so earlier walks
    // leave no trace.
    movement.SetPosition(0, y, 0);
    Steps(1);
    movement.MovePosition(x, y, 0, false);
    Steps(1);
    return movement.GetPosition().x;
  };
  EXPECT_EQ(walk(0.5f, 0), 0);  // between two trees: it stays
  system.Remove(trees);
  // One tree stops the hero at 1 - 0.5 - 0.3 = 0.2, the tree's radius and 0.3 for the hero.
  EXPECT_FLOAT_EQ(walk(0.5f, 0), 0.2f);
  system.Remove(tree);
  EXPECT_EQ(walk(0.5f, 0), 0.5f);

  system.Add(cells);
  system.Remove(std::span(cells).first(1));
  // The cell begins at x = 2, and the hero is kept 0.3 * 1.05 = 0.315 before it, at 1.685.
  EXPECT_FLOAT_EQ(walk(2, 0.5f), 2 - 0.3f * 1.05f);
  system.Remove(std::span(cells).first(1));
  EXPECT_EQ(walk(2, 0.5f), 2);
}

}  // namespace
}  // namespace game
