#pragma once

#include <string>

#include "engine/data/fields.h"
#include "engine/data/files.h"
#include "engine/data/settings.h"
#include "engine/data/views.h"
#include "engine/device/apple_sign_in.h"
#include "engine/device/device.h"
#include "engine/device/google_sign_in.h"
#include "engine/device/ping.h"
#include "engine/device/purchase_store.h"
#include "engine/device/qooapp.h"
#include "engine/device/store_review.h"
#include "engine/device/taptap.h"
#include "engine/draw/painter.h"
#include "engine/scene/component.h"
#include "engine/scene/runtime.h"
#include "engine/scene/template.h"
#include "engine/ui/input.h"
#include "engine/ui/screen.h"

namespace game {

// What a client stands on: the services of the engine, each after those that it needs. A window and
// a loudspeaker are the main program's to add; without them everything else works all the same.
struct ClientServices {
  // `root` holds art/, data/ and views/.
  ClientServices(std::string root, std::string settings_file);
  // Ends the client: first it quits, then its scene goes, then everything of which it has one.
  ~ClientServices();

  engine::Runtime runtime;
  engine::Files files;
  engine::Settings settings;
  engine::Device device;
  engine::Views views;
  engine::Painter painter;
  engine::Screen screen;
  engine::Input input;

  engine::TapTap tap_tap;
  engine::GoogleSignIn google_sign_in;
  engine::AppleSignIn apple_sign_in;
  engine::QooApp qoo_app;
  engine::PurchaseStore purchase_store;
  engine::StoreReview store_review;
  engine::Ping ping;
};

// Builds the game on them. Settings, GameManager::config() and the device are as they should be by
// then.
void SetUpClient();

// Stands on the opening picture, whose first key frame makes the main scene: all panels and
// dialogs.
class GameStart : public engine::Component {
 public:
  engine::Template startTemplate;

  // Once: the plan of the whole scene takes megabytes, and nobody needs it again.
  void StartGame() {
    const std::string name = startTemplate.name();
    startTemplate.Copy();
    startTemplate = {};
    engine::Views::Get().Forget(name);
  }

  FIELDS(startTemplate)
  template <class F>
  void Operations(F&& operation) {
    operation("StartGame", &GameStart::StartGame);
  }
};

}  // namespace game
