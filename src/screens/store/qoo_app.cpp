/*
 * Passes sign-in, purchases and restoring to the QooApp SDK and turns its results into game
 * callbacks and notices. A sign-in reports its start at once and its end when the SDK answers; on
 * success the signed data is kept for the getters. A purchase holds the wait dialog open until its
 * result arrives.
 */
#include "screens/store/qoo_app.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "base/debug_log.h"
#include "base/time_helper.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "screens/store/payment_wait.h"
#include "ui/notice_dialog.h"

namespace game {

namespace {

// Serves both as a complete callback and as a step of the sign-in; other outcomes leave no trace.
void LogOutcome(const engine::QooApp::Result& result) {
  if (result.outcome == engine::Outcome::kError) {
    DebugLog::Log("opensdk onError error = " + result.text);
  }
}

}  // namespace

void QooAppUtils::StartInit() {
  engine::QooApp::Get().Start(&LogOutcome);
}

void QooAppUtils::SignIn(engine::Action<LoginResult> callback) {
  callback(LoginResult::StartLogin);
  engine::QooApp::Get().LogIn([this, callback](const engine::QooApp::Result& result) {
    OnQooAppLoginResult(result, callback);
  });
}

void QooAppUtils::OnQooAppLoginResult(const engine::QooApp::Result& result,
                                      const engine::Action<LoginResult>& callback) {
  LogOutcome(result);
  // Cleared before the outcome is looked at, so that a cancelled or failed sign-in leaves no data
  // of an earlier one.
  signIn_ = {};
  if (result.outcome == engine::Outcome::kCancelled) return callback(LoginResult::LoginCancel);
  auto signedData =
      result.outcome == engine::Outcome::kSuccess ? ReadSignedData(result.text) : std::nullopt;
  if (!signedData) return callback(LoginResult::LoginError);
  // Stored before the callback, which may read it through the getters.
  signIn_ = *std::move(signedData);
  callback(LoginResult::LoginSuccess);
}

// The signature is over the data as the store wrote it, so its members keep their order.
std::optional<QooAppUtils::SignedData> QooAppUtils::ReadSignedData(const std::string& response) {
  // Broken JSON throws nothing here; it gives a discarded value, which is not an object and so
  // ends as none.
  const auto json = nlohmann::ordered_json::parse(response, nullptr, /*allow_exceptions=*/false);
  if (!json.is_object()) return std::nullopt;
  const auto data = json.find("data");
  const auto signature = json.find("signature");
  if (data == json.end() || signature == json.end() || !signature->is_string()) return std::nullopt;
  return SignedData{data->dump(), signature->get<std::string>()};
}

void QooAppUtils::OnPurchase(const std::string& productId) {
  PayRequireDialog::GetInstance().Show();
  const HttpApiClient& client = HttpApiClient::GetInstance();
  const std::int64_t account = client.GetCurrentAccountId();
  const std::int64_t role = client.GetCurrentRoleId();
  const std::int64_t now = TimeHelper::GetInstance().UnixNowMillis();
  // At time 1700000000000, account 12 and role 34 give order 17000000000001234 and payload 12,34.
  // The time makes orders of the same role differ.
  engine::QooApp::Get().Buy({.product = productId,
                             .order = engine::Format("{0}{1}{2}", now, account, role),
                             .payload = engine::Format("{0},{1}", account, role)},
                            {this, &QooAppUtils::OnPurchaseEnded});
}

void QooAppUtils::OnPurchaseEnded(const engine::QooApp::Result& result) {
  // Hidden first, whatever the outcome, so that the wait dialog cannot stay behind.
  PayRequireDialog::GetInstance().Hide();
  if (result.outcome == engine::Outcome::kSuccess) return;
  const std::string notice = result.outcome == engine::Outcome::kError
                                 ? "OnPurchaseFailed:" + result.text
                                 : "OnPurchaseCancel";
  RequestTextDialog::GetInstance().ShowWithAutoHide(notice, 2000);
}

void QooAppUtils::OnRestorePurchases() {
  engine::QooApp::Get().RestorePurchases(&LogOutcome);
}

}  // namespace game
