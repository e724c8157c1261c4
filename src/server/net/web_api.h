#pragma once

#include <map>
#include <string>

#include "server/base/world.h"

namespace game::server {

struct WebRequest {
  std::string method;  // GET or POST
  std::string path;
  std::multimap<std::string, std::string> headers;
  std::string data;  // the form field of this name
};

struct WebAnswer {
  int status = 200;
  std::string body;
};

// What works before or without a game connection: signing in, and the roles of the account.
WebAnswer AnswerWeb(World& world, const WebRequest& request);

}  // namespace game::server
