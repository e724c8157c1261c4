#include <unistd.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "core/game_manager.h"
#include "screens/hud/in_game_panel.h"
#include "screens/store/gem_store.h"
#include "screens/store/payment_wait.h"
#include "screens/store/store_purchases.h"
#include "server/net/web_api.h"
#include "stores/inventory.h"
#include "support/player.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

std::string Notice() {
  return RequestTextDialog::GetInstance().txMsg->text();
}

std::int64_t GemsOf(Player& player) {
  return player.server.With([](server::World& world) { return world.accounts.at(1).gems; });
}

class Purchases : public testing::Test {
 protected:
  ~Purchases() override {
    GameManager::config().haiwai = false;
    std::filesystem::remove_all(folder);
  }

  const std::string folder = testing::TempDir() + "purchases_" + std::to_string(getpid());
};

TEST_F(Purchases, AreHandedOverAgainUntilTheServerHasCheckedThem) {
  constexpr char kCheck[] = "/ApiGemCheckOder";
  std::vector<engine::Purchase> pending;
  std::int64_t gems = 0;
  {
    Player player([] { engine::Device::Get().platform = engine::Device::Platform::kIPhone; },
                  folder);
    player.purchase_store.receipt = R"({"Payload": "gems_320 1"})";
    const InGamePanel& hud = player.EnterWorld();
    gems = GemsOf(player);
    player.Tap(*hud.btGemStore);
    player.Steps(2);
    const engine::Object& packages = *GemStoreDialog::GetInstance().rectTransform;
    const engine::Button& package = *packages.child(2).Find<GemStoreItemView>()->btClick;
    player.Tap(package);  // opens the store first, which fails
    EXPECT_EQ(Notice(), "网络不好,请重新尝试");
    EXPECT_FALSE(PayRequireDialog::GetInstance().object().shown());
    player.Steps(2);
    player.purchase_store.start_failure.reset();
    player.Tap(package);
    player.Steps(2);

    player.server.AnswerNext(kCheck, {500, ""});
    player.Tap(package);
    player.Await([] { return Notice() == "验证失败!"; });
    EXPECT_FALSE(PayRequireDialog::GetInstance().object().shown());
    EXPECT_EQ(GemsOf(player), gems);
    pending = player.purchase_store.pending;
    ASSERT_EQ(pending.size(), 1u);
  }

  Player player(
      [&] {
        engine::Device::Get().platform = engine::Device::Platform::kIPhone;
        GameManager::config().haiwai = true;  // opens the store at the title
        engine::PurchaseStore::Get().start_failure.reset();
        engine::PurchaseStore::Get().pending = pending;
      },
      folder);
  player.Await([&] { return player.purchase_store.pending.empty(); });
  EXPECT_EQ(GemsOf(player), gems + 320);
  EXPECT_EQ(Notice(), "验证成功!");
}

TEST_F(Purchases, EndOnlyWhenTheirReceiptsAreGood) {
  using Platform = engine::Device::Platform;
  const auto google = [](const std::string& purchase) {
    return nlohmann::json{{"Payload", nlohmann::json{{"json", purchase}}.dump()}}.dump();
  };
  const struct {
    Platform platform;
    std::string receipt;
    bool isGood;
  } cases[] = {
      {Platform::kAndroid,
       google(R"({"productId": "gems_60", "purchaseToken": "t", "orderId": "1"})"), true},
      {Platform::kAndroid,
       google(R"({"productId": "gems_60", "purchaseToken": 5, "orderId": "2"})"), false},
      {Platform::kAndroid,
       google(R"({"productId": "castle", "purchaseToken": "t", "orderId": "3"})"), false},
      {Platform::kAndroid, "no receipt", false},
      {Platform::kIPhone, R"({"Store": "gems_60 4"})", false},
      {Platform::kOther, R"({"Payload": "gems_60 5"})", false},
  };

  Player player([] { engine::PurchaseStore::Get().start_failure.reset(); });
  player.EnterWorld();
  std::string copied;
  player.device.copy_text = [&](const std::string& text) { copied = text; };
  StorePurchaseManager::GetInstance().EnsureCreated();
  player.Steps(2);
  for (const auto& [platform, receipt, isGood] : cases) {
    const std::int64_t gems = GemsOf(player);
    player.device.platform = platform;
    player.purchase_store.pending.clear();
    player.purchase_store.receipt = receipt;
    StorePurchaseManager::GetInstance().BuyProduct("gems_60");
    player.Steps(2);
    player.Await([&] { return player.purchase_store.pending.empty() || Notice() == "验证失败!"; });
    EXPECT_EQ(player.purchase_store.pending.empty(), isGood) << receipt;
    EXPECT_EQ(GemsOf(player) - gems, isGood ? 60 : 0) << receipt;
    Notify("");
  }
  EXPECT_EQ(copied, "");
}

}  // namespace
}  // namespace game
