/*
 * Measures the time to an address in a routine that runs over several frames, and opens the
 * store's review window. A request made during a measurement is dropped and its callback is not
 * called. The review takes two steps, and the second runs only if the first reports no error.
 */
#include "screens/login/ping_and_review.h"

#include <memory>
#include <utility>

#include "base/debug_log.h"
#include "core/game_manager.h"
#include "engine/device/device.h"
#include "engine/device/ping.h"
#include "engine/device/store_review.h"

namespace game {

void PingProbe::SetTimeout(int seconds) {
  if (seconds > 0) timeout_ = seconds;
}

void PingProbe::CreatePing(const std::string& address, engine::Action<int> callback) {
  if (!callback || address.empty() || measuring_) return;
  measuring_ = true;
  GameManager::GetInstance().Run(PingRoutine(address, std::move(callback)));
}

// Both parameters are taken by value, since the routine goes on after CreatePing has returned.
engine::Routine PingProbe::PingRoutine(std::string address, engine::Action<int> callback) {
  using engine::Wait;
  co_yield Wait::FrameEnd();
  int milliseconds = -1;
  if (engine::Device::Get().reachability != engine::Device::Reachability::kNone) {
    const std::shared_ptr<const engine::Echo> echo = engine::Ping::Get().Send(address);
    // A timeout of 2 gives 22 looks, 0.1 seconds apart, so about 2.2 seconds.
    const int mostLooks = 10 * timeout_ + 2;
    for (int look = 0; look < mostLooks && echo->milliseconds < 0; ++look) {
      co_yield Wait::GameSeconds(0.1);
    }
    milliseconds = echo->milliseconds;
  }
  // measuring_ is still set here, so a CreatePing from within the callback does nothing.
  callback(milliseconds);
  co_yield Wait::FrameEnd();
  timeout_ = 20;
  measuring_ = false;
}

void AndroidReviewLauncher::Launch() {
  const auto failed = [](const std::string& error) {
    if (!error.empty()) DebugLog::Log("requestFlowOperation Error:" + error);
    return !error.empty();
  };
  engine::StoreReview::Get().Request([failed](const std::string& error) {
    if (failed(error)) return;
    engine::StoreReview::Get().Launch([failed](const std::string& error) { failed(error); });
  });
}

}  // namespace game
