#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/action.h"
#include "engine/scene/contain.h"
#include "engine/scene/service.h"

namespace engine {

// Sign-in with an Apple account.
class AppleSignIn : public Service<AppleSignIn> {
 public:
  struct Credential {
    bool is_apple_id = true;
    std::string user;
    std::string identity_token;
    std::string authorization_code;
  };
  // None: the sign-in has failed.
  using Done = Action<const std::optional<Credential>&>;

  bool supported = false;

  void SignIn(Done done) { waiting_.push_back(std::move(done)); }
  // Answers come from here; called at every fixed step.
  void Update() {
    for (const Done& done : std::exchange(waiting_, {})) {
      Contain("answer of a sign-in", [&] { done(answer); });
    }
  }

  std::optional<Credential> answer;

 private:
  std::vector<Done> waiting_;
};

}  // namespace engine
