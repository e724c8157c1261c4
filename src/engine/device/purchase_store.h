#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/action.h"
#include "engine/scene/service.h"

namespace engine {

class PurchaseStore;

struct Purchase {
  std::string product;
  std::string receipt;

  friend bool operator==(const Purchase&, const Purchase&) = default;
};

// A pending purchase is paid but not closed: the store hands it over again after each start, until
// somebody completes it.
enum class PurchaseState { kComplete, kPending };

class PurchaseListener {
 public:
  virtual void OnInitialized(PurchaseStore& store) = 0;
  virtual void OnInitializeFailed(const std::string& reason) = 0;
  virtual void OnInitializeFailed(const std::string& reason, const std::string& message) = 0;
  virtual PurchaseState ProcessPurchase(const Purchase& purchase) = 0;
  virtual void OnPurchaseFailed(const std::string& product, const std::string& reason) = 0;

 protected:
  ~PurchaseListener() = default;
};

// Where the player pays with real money.
class PurchaseStore : public Service<PurchaseStore> {
 public:
  // Offers these products, each to be bought any number of times. The listener must outlast the
  // store's answers.
  void Start(std::vector<std::string> products, PurchaseListener& listener);
  void Buy(const std::string& product);
  void Complete(const Purchase& purchase);
  // Asks for what was bought earlier: whether that worked, or else why not.
  void Restore(Action<bool, const std::string&> done);

  const std::vector<std::string>& products() const { return products_; }

  // A desktop has no such store; a test opens one by taking the failure away.
  struct Failure {
    std::string reason;
    std::string message;
  };
  std::optional<Failure> start_failure = Failure{"PurchasingUnavailable", {}};
  std::string purchase_failure;  // the reason; empty: purchases succeed
  std::string receipt;           // of the next purchases
  std::vector<Purchase> pending;

 private:
  void HandOver(const Purchase& purchase);

  std::vector<std::string> products_;
  PurchaseListener* listener_ = nullptr;
};

}  // namespace engine
