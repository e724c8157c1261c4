#pragma once

#include <optional>
#include <string>

#include "engine/device/answer.h"
#include "engine/scene/service.h"

namespace engine {

// Sign-in with a TapTap account. The desktop stands in for it with one player, who agrees to every
// login.
class TapTap : public Service<TapTap> {
 public:
  // The game has one for each of the two stores.
  struct Identity {
    std::string client_id;
    bool overseas = false;
  };
  struct Token {
    std::string access_token;
    std::string mac_key;
  };
  struct Login {
    static constexpr int kCancelled = 80002;

    std::optional<Token> token;
    int error = 0;  // when there is no token
    std::string message;
  };
  struct Profile {
    std::string name;
    std::string avatar;
    std::string open_id;
    std::string union_id;
    std::string email;
    bool email_verified = false;
  };

  Identity identity;

  // From an earlier login, if any.
  void AskToken(Action<const std::optional<Token>&> done) { AnswerLater(std::move(done), stored); }
  void LogIn(Action<const Login&> done) {
    if (player.token) stored = player.token;
    AnswerLater(std::move(done), player);
  }
  void AskProfile(Action<const std::optional<Profile>&> done) {
    AnswerLater(std::move(done), profile);
  }
  void LogOut() { stored.reset(); }

  Login player{Token{"player", "player"}};
  std::optional<Token> stored;
  std::optional<Profile> profile;
};

}  // namespace engine
