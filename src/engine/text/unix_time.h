#pragma once

#include <chrono>
#include <cstdint>

namespace engine {

// What the device's clock says now, in milliseconds since 1970, UTC. Within a client its Clocks
// tell the time.
inline std::int64_t UnixMillisNow() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace engine
