#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "support/test_client.h"

namespace game {
namespace {

// One test for all view files: a handle without a target stops the game only when a player gets
// there.
TEST(ViewFiles, AreWithoutFaults) {
  TestClient client;
  EXPECT_THAT(client.views.FindFaults(), testing::IsEmpty());
  // Those that may be missing.
  const testing::Matcher<std::string> optional = testing::AnyOf(
      testing::EndsWith(".caption"), testing::EndsWith(".image"), testing::EndsWith(".icon"),
      "GameManager.menuPanel", "HpBarModule.cpSpriteRenderer");
  std::vector<std::string> unset = client.views.FindUnsetHandles();
  std::erase_if(unset, testing::Matches(optional));
  EXPECT_THAT(unset, testing::IsEmpty());
}

}  // namespace
}  // namespace game
