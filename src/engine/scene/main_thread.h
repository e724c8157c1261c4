#pragma once

#include <functional>
#include <mutex>
#include <vector>

namespace engine {

// Where work from other threads comes back: sockets, web requests and services post here, and the
// main thread runs it at the start of its next frame, in the order of posting.
class MainThread {
 public:
  // From any thread.
  void Post(std::function<void()> task);

  // Runs what was posted before the call. A task that throws ends only itself.
  void RunPosted();

 private:
  std::mutex mutex_;
  std::vector<std::function<void()>> posted_;
};

}  // namespace engine
