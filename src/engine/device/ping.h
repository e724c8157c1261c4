#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "engine/scene/service.h"

namespace engine {

// An echo that was asked for.
struct Echo {
  // From the request to its answer; below 0 as long as there is none.
  std::atomic<int> milliseconds = -1;
};

// Measures how far away a server is.
class Ping : public Service<Ping> {
 public:
  virtual ~Ping() = default;

  // Takes a host name or an IPv4 address and returns at once. Whoever asks looks at the echo from
  // time to time and gives up when it likes.
  virtual std::shared_ptr<const Echo> Send(const std::string& address);
};

}  // namespace engine
