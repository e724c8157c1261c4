/*
 * Acts out a store whose results are set through public fields: requests are posted to the main
 * thread and answered through the one listener that Start keeps, so Start has to come before Buy.
 * A purchase joins the pending list before it is handed over and leaves it through Complete.
 */
#include "engine/device/purchase_store.h"

#include <utility>

#include "engine/device/answer.h"
#include "engine/scene/contain.h"

namespace engine {

void PurchaseStore::Start(std::vector<std::string> products, PurchaseListener& listener) {
  products_ = std::move(products);
  listener_ = &listener;
  Runtime::Get().main_thread.Post([this] {
    if (!start_failure) {
      listener_->OnInitialized(*this);
      // Walks a copy, because Complete erases from pending while the loop runs.
      for (const Purchase& purchase : std::vector(pending)) HandOver(purchase);
    } else if (start_failure->message.empty()) {
      listener_->OnInitializeFailed(start_failure->reason);
    } else {
      listener_->OnInitializeFailed(start_failure->reason, start_failure->message);
    }
  });
}

void PurchaseStore::Buy(const std::string& product) {
  Runtime::Get().main_thread.Post([this, product] {
    // Read when the task runs, so a change made after Buy still counts.
    if (!purchase_failure.empty()) {
      listener_->OnPurchaseFailed(product, purchase_failure);
      return;
    }
    const Purchase purchase{product, receipt};
    pending.push_back(purchase);
    HandOver(purchase);
  });
}

void PurchaseStore::Complete(const Purchase& purchase) {
  std::erase(pending, purchase);
}

void PurchaseStore::Restore(Action<bool, const std::string&> done) {
  AnswerLater(std::move(done), false, "NotSupported");
}

void PurchaseStore::HandOver(const Purchase& purchase) {
  // One that fails stays pending and holds up no other.
  Contain("a purchase", [&] {
    if (listener_->ProcessPurchase(purchase) == PurchaseState::kComplete) Complete(purchase);
  });
}

}  // namespace engine
