#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/device/answer.h"
#include "engine/device/pixels.h"
#include "engine/scene/service.h"

namespace engine {

// The device's camera, one picture after the other.
class DeviceCamera : public Service<DeviceCamera> {
 public:
  // The user decides, in their own time.
  void AskPermission(Action<bool> done) { AnswerLater(std::move(done), permitted); }

  // Takes one of `devices`.
  void Start([[maybe_unused]] const std::string& device) {
    playing_ = true;
    picture_ = {};
    turn_ = 0;
  }
  void Stop() { playing_ = false; }
  bool playing() const { return playing_; }

  // The last one, without size or turn until the first has come.
  const Pixels& picture() const { return picture_; }
  int turn() const { return turn_; }  // in degrees

  // A desktop has none; a test plugs one in and shows it pictures.
  bool permitted = false;
  std::vector<std::string> devices;
  void See(Pixels picture, int turn = 0) {
    if (!playing_) return;
    picture_ = std::move(picture);
    turn_ = turn;
  }

 private:
  bool playing_ = false;
  Pixels picture_;
  int turn_ = 0;
};

}  // namespace engine
