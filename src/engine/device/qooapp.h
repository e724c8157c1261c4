#pragma once

#include <string>

#include "engine/device/answer.h"
#include "engine/scene/service.h"

namespace engine {

// Sign-in and payment of the QooApp store.
class QooApp : public Service<QooApp> {
 public:
  struct Result {
    Outcome outcome = Outcome::kCancelled;
    std::string text;  // the response, in JSON, or what went wrong
  };
  using Done = Action<const Result&>;

  struct Purchase {
    std::string product;
    std::string order;
    std::string payload;
  };

  // Before anything else.
  void Start(Done done) { AnswerLater(std::move(done), answer); }
  void LogIn(Done done) { AnswerLater(std::move(done), answer); }
  void Buy(Purchase purchase, Done done) {
    last_purchase = std::move(purchase);
    AnswerLater(std::move(done), answer);
  }
  void RestorePurchases(Done done) { AnswerLater(std::move(done), answer); }

  // A desktop has no such store.
  Result answer{Outcome::kError, "NotSupported"};
  Purchase last_purchase;
};

}  // namespace engine
