#pragma once

#include <string>
#include <vector>

#include "engine/device/answer.h"
#include "engine/scene/service.h"

namespace engine {

// Sign-in with a Google account.
class GoogleSignIn : public Service<GoogleSignIn> {
 public:
  struct Configuration {
    std::string web_client_id;
    bool game_sign_in = false;
    bool request_email = false;
    bool request_id_token = false;
  };
  struct Error {
    std::string status;
    std::string message;
  };
  struct Result {
    Outcome outcome = Outcome::kCancelled;
    std::string id_token;
    std::vector<Error> errors;  // may be empty even after a failure
    std::string failure;        // in one text
  };

  Configuration configuration;

  void SignIn(Action<const Result&> done) { AnswerLater(std::move(done), answer); }

  // A desktop has no such sign-in.
  Result answer{Outcome::kError, {}, {{"NotSupported", "no Google sign-in on this device"}}, {}};
};

}  // namespace engine
