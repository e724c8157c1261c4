#pragma once

#include <functional>
#include <string>

#include "engine/scene/service.h"

namespace engine {

// What the client knows of the device it runs on, and the few things it asks of it. The main
// program keeps the values true; a test sets them as it likes.
class Device : public Service<Device> {
 public:
  enum class Platform { kOther, kAndroid, kIPhone };
  enum class Reachability { kNone, kMobileData, kLocalNetwork };

  Device();

  Platform platform = Platform::kOther;
  std::string language = "en";  // as SystemLanguage() gives it
  std::string app_version;
  int screen_width = 1080;  // in pixels, of the part that the game fills
  int screen_height = 1920;
  // The server may run on this very machine, so a desktop always counts as connected.
  Reachability reachability = Reachability::kLocalNetwork;

  // In the browser. Anything but http and https is passed over.
  void OpenWebAddress(const std::string& address) const;

  // The ways out of the client. A test puts its own in their place.
  std::function<void(const std::string& address)> browser;
  std::function<void(const std::string& text)> copy_text;
  std::function<void()> stay_awake;
};

// The language that the user has set for the system: "en", "ja", "zh", and "zh-Hant" for
// traditional Chinese. Empty when it is unknown.
std::string SystemLanguage();

}  // namespace engine
