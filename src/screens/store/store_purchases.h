#pragma once

#include <string>
#include <string_view>

#include "base/singletons.h"
#include "engine/device/purchase_store.h"

namespace game {

// Sells the packages of the gem store through the store of the platform. Each receipt goes to the
// game's server, which checks it and gives the gems. Until it has, the purchase stays open and the
// store hands it over again at the next start, so that nothing that was paid for gets lost.
class StorePurchaseManager : public LazySingleton<StorePurchaseManager>,
                             private engine::PurchaseListener {
 public:
  // The first call opens the store.
  void EnsureCreated() {}

  void BuyProduct(const std::string& productId);
  // What was bought on another device; only one kind of platform asks for it.
  void RestorePurchases();

 protected:
  void Init() override { OpenStore(); }

 private:
  void OpenStore();

  void OnInitialized(engine::PurchaseStore& store) override;
  void OnInitializeFailed(const std::string& reason) override;
  void OnInitializeFailed(const std::string& reason, const std::string& message) override;
  engine::PurchaseState ProcessPurchase(const engine::Purchase& purchase) override;
  void OnPurchaseFailed(const std::string& product, const std::string& reason) override;

  // Tries so many times.
  template <class Receipt>
  void Verify(std::string_view path, const Receipt& receipt, const engine::Purchase& purchase,
              int tries);

  engine::PurchaseStore* storeController_ = nullptr;  // none until the store is open
  bool isOpening_ = false;
};

}  // namespace game
