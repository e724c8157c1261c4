/*
 * Checks that a death lowers the count in the very list that its monster was spawned from, even
 * after a newer list has come, and that a whole kind can be ended at once. Bring makes a list and
 * spawns its monsters, and Left reads the counts back.
 */
#include "world/mobs/counted_mobs.h"

#include <gmock/gmock.h>

#include "mob_test.h"

namespace game {
namespace {

class CountedMobsTest : public MobTest {
 protected:
  using List = std::shared_ptr<proto::RoleMapData>;

  List Bring(const std::vector<std::pair<int, int>>& kinds) {
    const auto list = std::make_shared<proto::RoleMapData>(Map(2, kinds));
    for (proto::MobDamage& kind : *list->mutable_mobdamages()) {
      // The entry lies inside the list, so the shared pointer goes along with its address to keep
      // it alive.
      for (int i = kind.mobleftnum(); i > 0; --i) mobs.Spawn({list, &kind}, {});
    }
    return list;
  }
  static std::vector<int> Left(const List& list) {
    std::vector<int> left;
    for (const proto::MobDamage& kind : list->mobdamages()) left.push_back(kind.mobleftnum());
    return left;
  }

  int kills = 0;
  CountedMobs mobs{[this] { ++kills; }};
};

TEST_F(CountedMobsTest, DeathsCountInTheListThatAskedForThem) {
  const List before = Bring({{kRat, 1}, {999, 1}});
  const UnitRef old = Mobs().at(0);
  const List now = Bring({{kRat, 1}, {kBall, 1}});
  old->Release();
  EXPECT_THAT(Left(before), testing::ElementsAre(0, 1));
  EXPECT_THAT(Left(now), testing::ElementsAre(1, 1));
  EXPECT_EQ(kills, 1);

  // Clearing takes the monsters away without counting them as kills, so neither the list nor kills
  // may change.
  mobs.Clear();
  EXPECT_THAT(Left(now), testing::ElementsAre(1, 1));
  EXPECT_THAT(Mobs(), testing::IsEmpty());
  EXPECT_EQ(kills, 1);
}

TEST_F(CountedMobsTest, TheServerCanEndAKind) {
  const List list = Bring({{kRat, 2}, {kBall, 1}});
  mobs.EndKind(kRat);
  EXPECT_THAT(Left(list), testing::ElementsAre(0, 1));
  Mobs().at(0)->Release();  // the other rat: no count falls below 0
  EXPECT_THAT(Left(list), testing::ElementsAre(0, 1));
  EXPECT_FALSE(mobs.AreDead());
  mobs.EndKind(kBall);
  mobs.EndKind(kBall);
  EXPECT_TRUE(mobs.AreDead());
}

}  // namespace
}  // namespace game
