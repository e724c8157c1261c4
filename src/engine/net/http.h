#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/main_thread.h"

namespace engine {

// Names and values, sent in this order.
using HttpFields = std::vector<std::pair<std::string, std::string>>;

// Goes URL-encoded, or as multipart when it holds bytes.
struct HttpForm {
  HttpFields texts;
  HttpFields bytes;
};

struct HttpAnswer {
  // 0 when the transfer failed, timed out or brought more than 16 MB, however far it had come; the
  // body is empty then.
  int status = 0;
  std::string body;

  bool Succeeded() const { return status >= 200 && status < 300; }
};

// Web requests, any number at once, on one thread of their own. Each ends with exactly one call on
// the main thread. Redirects are not followed: headers and forms carry what opens an account.
class Http {
 public:
  using Done = std::function<void(HttpAnswer answer)>;

  explicit Http(MainThread& main_thread);
  // Gives up the requests under way, without a call.
  ~Http();

  // The path goes out as given, double slashes included. The time-out is that of the whole request.
  void Get(std::string url, HttpFields headers, std::chrono::milliseconds timeout, Done done);
  void Post(std::string url, HttpForm form, std::chrono::milliseconds timeout, Done done);

 private:
  class Worker;
  std::unique_ptr<Worker> worker_;
};

}  // namespace engine
