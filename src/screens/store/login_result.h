#pragma once

namespace game {

// How far a sign-in with an account of another service has come. It reports that it has started,
// and later one of the others.
enum class LoginResult { StartLogin, LoginCancel, LoginSuccess, LoginError };

}  // namespace game
