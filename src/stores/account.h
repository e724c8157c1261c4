#pragma once

#include <string>

#include "base/singletons.h"
#include "base/values.h"
#include "proto/game_data.pb.h"
#include "proto/proto_data.pb.h"

namespace game {

// The last login that the server accepted.
struct AccountLoginState {
  LongValue accountId;
  LongValue pass;
  IntValue roleMaxCount;
};

// From a sign-in to the list of roles: whoever logs in, and however, gets the account's roles
// loaded.
class AccountManager : public LazySingleton<AccountManager> {
 public:
  // A screen that listens for the login itself calls this first: it is then told second, when the
  // login is in force.
  void Prepare() {}

  void LoginWithGoogle(const std::string& idToken);
  void LoginWithApple(const std::string& identityToken, const std::string& authorisationCode);
  void LoginWithQooApp(const std::string& signature, const std::string& data);

  // A notice says so until the list is there.
  void LoadRoleList();

  const AccountLoginState& loginState() const { return loginState_; }

 protected:
  void Init() override;

 private:
  void OnLoginResult();
  void OnBufferedRoleList();
  void OnRoleListLoaded(const proto::RoleList& list);

  AccountLoginState loginState_;
  int lastListRequest_ = 0;  // answers to earlier ones may come later, and know less
};

}  // namespace game
