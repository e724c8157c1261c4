#pragma once

#include <string>

#include "base/singletons.h"
#include "engine/scene/action.h"
#include "engine/scene/routine.h"

namespace game {

// Measures once how far away a server is.
class PingProbe : public LazySingleton<PingProbe> {
 public:
  // Calls back with the milliseconds until the answer, or with -1 when none came in time. Does
  // nothing while another measurement is under way.
  void CreatePing(const std::string& address, engine::Action<int> callback);

  // In seconds, for the next measurement; each of them leaves a longer one behind.
  int timeout() const { return timeout_; }
  void SetTimeout(int seconds);

 private:
  engine::Routine PingRoutine(std::string address, engine::Action<int> callback);

  int timeout_ = 2;
  bool measuring_ = false;
};

// Opens the review window of the app store. Nobody is told how it went.
class AndroidReviewLauncher {
 public:
  static void Launch();
};

}  // namespace game
