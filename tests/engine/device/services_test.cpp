#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/device/apple_sign_in.h"
#include "engine/device/camera.h"
#include "engine/device/device.h"
#include "engine/device/purchase_store.h"
#include "engine/device/taptap.h"
#include "engine/scene/runtime.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Device, OpensWebAddressesOnly) {
  Device device;
  std::vector<std::string> opened;
  device.browser = [&](const std::string& address) { opened.push_back(address); };
  for (const char* address :
       {"https://example.org/a?b=C", "HTTP://example.org", "file:///etc/passwd", "example.org",
        "--help", "", "httpx://example.org"}) {
    device.OpenWebAddress(address);
  }
  EXPECT_THAT(opened, ElementsAre("https://example.org/a?b=C", "HTTP://example.org"));
}

class ServicesTest : public testing::Test {
 protected:
  Runtime runtime;
};

TEST_F(ServicesTest, TapTapKeepsTheTokenOfALoginUntilTheLogout) {
  TapTap taptap;
  taptap.player.token = {"mira", "key"};
  std::vector<std::string> tokens;
  const Action<const std::optional<TapTap::Token>&> hear(
      [&](const std::optional<TapTap::Token>& token) {
        tokens.push_back(token ? token->access_token : "none");
      });
  // Each answer tells how things stood at its call, not at its delivery: this one says "none"
  // although the login follows before the frame.
  taptap.AskToken(hear);
  taptap.LogIn([&](const TapTap::Login& login) { hear(login.token); });
  taptap.AskToken(hear);
  taptap.LogOut();
  taptap.AskToken(hear);
  EXPECT_THAT(tokens, IsEmpty());  // every answer comes in a later frame
  runtime.Step();
  EXPECT_THAT(tokens, ElementsAre("none", "mira", "mira", "none"));
}

TEST_F(ServicesTest, AppleAnswersWhenItIsUpdated) {
  AppleSignIn apple;
  std::vector<std::string> users;
  const AppleSignIn::Done hear([&](const std::optional<AppleSignIn::Credential>& credential) {
    users.push_back(credential ? credential->user : "failed");
  });
  apple.SignIn(hear);
  // A frame alone brings no answer from this service; Update does.
  runtime.Step();
  EXPECT_THAT(users, IsEmpty());
  apple.Update();
  // With no answer set, the first sign-in failed. The second Update below finds nothing left to
  // tell, so "mira" is heard once.
  apple.answer = {.user = "mira"};
  apple.SignIn(hear);
  apple.Update();
  apple.Update();
  EXPECT_THAT(users, ElementsAre("failed", "mira"));
}

struct Customer : PurchaseListener {
  void OnInitialized(PurchaseStore&) override { heard.push_back("ready"); }
  void OnInitializeFailed(const std::string& reason) override { heard.push_back(reason); }
  void OnInitializeFailed(const std::string& reason, const std::string& message) override {
    heard.push_back(reason + ": " + message);
  }
  PurchaseState ProcessPurchase(const Purchase& purchase) override {
    heard.push_back(purchase.product + " " + purchase.receipt);
    // Thrown after the note, so that the list shows the attempt too.
    if (purchase.receipt == "faulty") throw std::runtime_error("on purpose");
    return state;
  }
  void OnPurchaseFailed(const std::string& product, const std::string& reason) override {
    heard.push_back(product + ": " + reason);
  }

  PurchaseState state = PurchaseState::kPending;
  std::vector<std::string> heard;
};

TEST_F(ServicesTest, PendingPurchasesComeBackAfterAStart) {
  PurchaseStore store;
  Customer customer;
  store.Start({"gems"}, customer);
  runtime.Step();
  // A new store holds a failure, which the first start reported. Without this reset no start would
  // succeed.
  store.start_failure.reset();
  store.receipt = "r1";
  store.Start({"gems"}, customer);
  store.Buy("gems");
  runtime.Step();
  EXPECT_THAT(customer.heard, ElementsAre("PurchasingUnavailable", "ready", "gems r1"));

  customer.heard.clear();
  // The customer left r1 pending, so a second start brings it again after "ready".
  store.Start({"gems"}, customer);
  runtime.Step();
  // Completing r1 by hand takes it off the list, and r2 is completed by the state that the
  // customer returns; hence the last start brings "ready" alone.
  store.Complete({"gems", "r1"});
  customer.state = PurchaseState::kComplete;
  store.receipt = "r2";
  store.Buy("gems");
  runtime.Step();
  store.purchase_failure = "UserCancelled";
  store.Buy("gems");
  store.Start({"gems"}, customer);
  runtime.Step();
  EXPECT_THAT(customer.heard,
              ElementsAre("ready", "gems r1", "gems r2", "gems: UserCancelled", "ready"));
}

TEST_F(ServicesTest, APurchaseThatFailsHoldsUpNoOther) {
  PurchaseStore store;
  store.start_failure.reset();
  store.pending = {{"gems", "faulty"}, {"gems", "r1"}};
  Customer customer;
  customer.state = PurchaseState::kComplete;
  store.Start({"gems"}, customer);
  runtime.Step();
  EXPECT_THAT(customer.heard, ElementsAre("ready", "gems faulty", "gems r1"));
  // The exception counts as no completion: the faulty purchase stays for another start, while r1
  // after it is still handled and removed.
  EXPECT_THAT(store.pending, ElementsAre(Purchase{"gems", "faulty"}));
}

TEST_F(ServicesTest, CameraSeesOnlyWhileItPlays) {
  DeviceCamera camera;
  camera.See({1, 1, {1, 2, 3, 4}});
  EXPECT_EQ(camera.picture().width, 0);
  camera.Start("front");
  camera.See({1, 1, {1, 2, 3, 4}}, 90);
  camera.Stop();
  // Dropped because the camera has stopped. Its width of 2 would give it away, as the last picture
  // seen is 1 wide and outlives the stop, with its turn, until the next start clears it.
  camera.See({2, 1, {1, 2, 3, 4, 1, 2, 3, 4}});
  EXPECT_EQ(camera.picture().width, 1);
  EXPECT_EQ(camera.turn(), 90);
  camera.Start("front");
  EXPECT_EQ(camera.picture().width, 0);
}

}  // namespace
}  // namespace engine
