/*
 * Buys through the platform's store and has the game's server check each receipt. Opening the
 * store offers it the products of the gem store dialog, and its answer sets the controller that
 * purchases need. A purchase comes back to ProcessPurchase, which reads the receipt in the
 * platform's format and posts it. Only a reply of 200 completes the purchase; until then it is
 * left pending.
 */
#include "screens/store/store_purchases.h"

#include <initializer_list>
#include <nlohmann/json.hpp>
#include <optional>
#include <utility>
#include <vector>

#include "base/debug_log.h"
#include "core/text/language.h"
#include "engine/device/device.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "net/http_requests.h"
#include "screens/store/gem_store.h"
#include "screens/store/payment_wait.h"
#include "ui/notice_dialog.h"

namespace game {

namespace {

using Platform = engine::Device::Platform;

// A receipt holds JSON in texts of JSON. Each name leads one text further in; none when something
// else stands there.
std::optional<std::string> ReadText(std::string text, std::initializer_list<const char*> names) {
  // For Payload, json, productId: the receipt is parsed for the text Payload, that text for json,
  // and that one for productId. Broken JSON, a missing name or a member that is no string ends the
  // search.
  for (const char* name : names) {
    const auto json = nlohmann::json::parse(text, nullptr, /*allow_exceptions=*/false);
    if (!json.is_object()) return std::nullopt;
    const auto member = json.find(name);
    if (member == json.end() || !member->is_string()) return std::nullopt;
    text = member->get<std::string>();
  }
  return text;
}

std::optional<GooglePayment> ReadGooglePayment(const std::string& receipt) {
  const auto product = ReadText(receipt, {"Payload", "json", "productId"});
  const auto token = ReadText(receipt, {"Payload", "json", "purchaseToken"});
  const auto order = ReadText(receipt, {"Payload", "json", "orderId"});
  // All three are required, so an incomplete receipt is never posted.
  if (!product || !token || !order) return std::nullopt;
  const HttpApiClient& client = HttpApiClient::GetInstance();
  return GooglePayment{*product, *token, *order, client.GetCurrentAccountId(),
                       client.GetCurrentRoleId()};
}

std::optional<ApplePayData> ReadApplePayment(const std::string& receipt) {
  // The payload goes on as it is, without being parsed further.
  const auto payload = ReadText(receipt, {"Payload"});
  if (!payload) return std::nullopt;
  const HttpApiClient& client = HttpApiClient::GetInstance();
  return ApplePayData{client.GetCurrentAccountId(), client.GetCurrentRoleId(), *payload};
}

}  // namespace

void StorePurchaseManager::OpenStore() {
  // Set before Start, so that an answer that comes during the call can clear it again.
  isOpening_ = true;
  std::vector<std::string> products;
  for (const GemStoreItem& item : GemStoreDialog::GetInstance().GetGemStoreItems()) {
    products.push_back(item.productId);
  }
  engine::PurchaseStore::Get().Start(std::move(products), *this);
}

void StorePurchaseManager::OnInitialized(engine::PurchaseStore& store) {
  isOpening_ = false;
  storeController_ = &store;
}

void StorePurchaseManager::OnInitializeFailed(const std::string& reason) {
  // The controller stays null, so the next BuyProduct opens the store again.
  isOpening_ = false;
  Notify(engine::Format("OnInitializeFailed error:{0}", reason), 2000);
}

void StorePurchaseManager::OnInitializeFailed(const std::string& reason,
                                              const std::string& message) {
  isOpening_ = false;
  Notify(engine::Format("OnInitializeFailed:{0}:{1}", message, reason), 2000);
}

void StorePurchaseManager::BuyProduct(const std::string& productId) {
  // The wait dialog appears only when an order really goes out; ProcessPurchase or
  // OnPurchaseFailed hides it.
  if (storeController_) {
    PayRequireDialog::GetInstance().Show();
    return storeController_->Buy(productId);
  }
  Notify(Word("网络不好,请重新尝试"), 2000);
  // This tap buys nothing; the player has to tap again once the store is open. The flag prevents a
  // second start while one is under way.
  if (!isOpening_) OpenStore();
}

void StorePurchaseManager::OnPurchaseFailed(const std::string& product, const std::string& reason) {
  PayRequireDialog::GetInstance().Hide();
  Notify(engine::Format("OnPurchaseFailed:{0}:{1}", product, reason), 2000);
}

// Each path returns pending, even when the receipt cannot be read. Completing is left to the
// server's reply in Verify, since ending the purchase sooner would close it before the gems are
// granted.
engine::PurchaseState StorePurchaseManager::ProcessPurchase(const engine::Purchase& purchase) {
  constexpr int kGoogleTries = 5;
  PayRequireDialog::GetInstance().Hide();
  DebugLog::Log("ShowWithAutoHide:");
  const Platform platform = engine::Device::Get().platform;
  if (platform == Platform::kAndroid) {
    if (const auto payment = ReadGooglePayment(purchase.receipt)) {
      // Up to five requests for a Google receipt, but one for an Apple receipt.
      Verify("/ApiGemCheckOderGoogle", *payment, purchase, kGoogleTries);
      return engine::PurchaseState::kPending;
    }
  } else if (platform == Platform::kIPhone) {
    if (const auto payment = ReadApplePayment(purchase.receipt)) {
      Verify("/ApiGemCheckOder", *payment, purchase, 1);
      return engine::PurchaseState::kPending;
    }
  }
  Notify(Word("验证失败!"), 2000);
  return engine::PurchaseState::kPending;
}

// Posts the receipt and calls itself again from the reply while tries remain. With 5 tries,
// replies other than 200 lead to calls with 4, 3, 2 and 1, and only the fifth failure tells the
// player.
template <class Receipt>
void StorePurchaseManager::Verify(std::string_view path, const Receipt& receipt,
                                  const engine::Purchase& purchase, int tries) {
  // The reply may come after this call has returned, so the receipt and the purchase are captured
  // as copies and the path, which is only a view, as a string.
  const auto onReply = [=, this, path = std::string(path)](int code,
                                                           const std::optional<ResponseData>&) {
    constexpr int kGranted = 200;
    if (code == kGranted) {
      storeController_->Complete(purchase);
      if (engine::Device::Get().platform == Platform::kIPhone) Notify(Word("验证成功!"), 2000);
    } else if (tries > 1) {
      Verify(path, receipt, purchase, tries - 1);
    } else {
      Notify(Word("验证失败!"), 2000);
    }
  };
  HttpRequestManager::GetInstance().PostForm(path, receipt, onReply);
}

void StorePurchaseManager::RestorePurchases() {
  // Does nothing on other platforms or before the store is open.
  if (engine::Device::Get().platform != Platform::kIPhone || !storeController_) return;
  storeController_->Restore([](bool restored, const std::string&) {
    DebugLog::Log(
        engine::Format("RestorePurchases continuing: {0}. If no further messages, no purchases "
                       "available to restore.",
                       restored));
  });
}

}  // namespace game
