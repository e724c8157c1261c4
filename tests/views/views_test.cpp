#include <gmock/gmock.h>

#include "support/test_client.h"

namespace game {
namespace {

// One test for all view files: a handle without a target stops the game only when a player gets
// there.
TEST(ViewFiles, AreWithoutFaults) {
  TestClient client;
  EXPECT_THAT(client.views.FindFaults(), testing::IsEmpty());
  // Those that may be missing.
  const auto optional = testing::AnyOf(testing::EndsWith(".caption"), testing::EndsWith(".image"),
                                       testing::EndsWith(".icon"), "GameManager.menuPanel",
                                       "HpBarModule.cpSpriteRenderer");
  EXPECT_THAT(client.views.FindUnsetHandles(), testing::Each(optional));
}

}  // namespace
}  // namespace game
