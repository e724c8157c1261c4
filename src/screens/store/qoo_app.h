#pragma once

#include <optional>
#include <string>

#include "base/singletons.h"
#include "engine/device/qooapp.h"
#include "engine/scene/action.h"
#include "screens/store/login_result.h"

namespace game {

// Signs players of the QooApp store in and lets them pay there. That store credits a purchase by
// itself, so the client checks no receipt.
class QooAppUtils : public LazySingleton<QooAppUtils> {
 public:
  // Before anything else, and only in the build for that store.
  void StartInit();

  void SignIn(engine::Action<LoginResult> callback);
  // What the last sign-in brought: signed data for the game's own login. Empty after any other
  // outcome.
  const std::string& GetDataString() const { return signIn_.data; }
  const std::string& GetSignature() const { return signIn_.signature; }

  void OnPurchase(const std::string& productId);
  void OnRestorePurchases();

 private:
  struct SignedData {
    std::string data;  // JSON
    std::string signature;
  };

  static std::optional<SignedData> ReadSignedData(const std::string& response);
  void OnQooAppLoginResult(const engine::QooApp::Result& result,
                           const engine::Action<LoginResult>& callback);
  void OnPurchaseEnded(const engine::QooApp::Result& result);

  SignedData signIn_;
};

}  // namespace game
