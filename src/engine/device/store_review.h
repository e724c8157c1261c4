#pragma once

#include <string>

#include "engine/device/answer.h"
#include "engine/scene/service.h"

namespace engine {

// Lets the player review the game in the app store: the store is asked first, then its window is
// launched. Each answers with the name of an error, or with an empty text when it went well.
class StoreReview : public Service<StoreReview> {
 public:
  using Done = Action<const std::string&>;

  void Request(Done done) { AnswerLater(std::move(done), request_error); }
  void Launch(Done done) { AnswerLater(std::move(done), launch_error); }

  // A desktop has no such store.
  std::string request_error = "NotSupported";
  std::string launch_error = "NotSupported";
};

}  // namespace engine
