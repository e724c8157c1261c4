/*
 * Runs the game as a desktop program: it reads the command line, opens a window and a loudspeaker,
 * builds the client and repeats frames until something quits the runtime. Each round hands over
 * the waiting SDL events, follows the window's size, advances the runtime and then waits until the
 * next frame is due. Failures travel as exceptions to main, which prints them and returns 1.
 */
#include <SDL.h>

#include <chrono>
#include <cstdio>
#include <exception>
#include <memory>
#include <stdexcept>
#include <string>
#include <thread>

#include "app/client.h"
#include "core/game_manager.h"
#include "engine/draw/canvas.h"
#include "engine/sound/sound_output.h"
#include "engine/text/unix_time.h"
#include "screens/settings/settings_dialog.h"
#include "ui/screen_fit.h"

namespace game {
namespace {

constexpr char kVersion[] = "0.1";

constexpr char kUsage[] =
    "game [--name NAME] [--host HOST] [--data FOLDER]\n"
    "  --name   another player on this device, with settings of their own\n"
    "  --host   the game server, in place of the one in data/client.json\n"
    "  --data   the folder that holds art/, data/ and views/ (the current one)\n";

struct Options {
  std::string name = "player";
  std::string host;
  std::string data = ".";
};

Options ReadOptions(int count, char** words) {
  Options options;
  for (int i = 1; i < count; i += 2) {
    const std::string option = words[i];
    std::string* const value = option == "--name"   ? &options.name
                               : option == "--host" ? &options.host
                               : option == "--data" ? &options.data
                                                    : nullptr;
    // Words come in pairs, so an option at the very end has no value. For --name Ann --host the
    // count is 4: i = 1 takes Ann, and at i = 3 the next index equals count, so the usage text is
    // thrown. A repeated option keeps its last value.
    if (!value || i + 1 == count) throw std::invalid_argument(kUsage);
    *value = words[i + 1];
  }
  return options;
}

std::string SettingsFile(const std::string& player) {
  // SDL allocates the path, so SDL_free must release it. On failure it is null, and the settings
  // file is then looked for in the current folder.
  const std::unique_ptr<char, decltype(&SDL_free)> folder(SDL_GetPrefPath("", "game"), SDL_free);
  return (folder ? folder.get() : "") + player + ".json";
}

// Devices that come and go without having been opened have no number.
bool IsSoundLost(const SDL_Event& event) {
  return event.type == SDL_AUDIODEVICEREMOVED && !event.adevice.iscapture &&
         event.adevice.which > 0;
}

void TakeEvents(ClientServices& client) {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (event.type == SDL_QUIT) {
      client.runtime.Quit();
    } else if (IsSoundLost(event)) {
      engine::SoundOutput::Get().Reopen();
    } else {
      engine::Canvas::Get().Take(event);
      client.input.Take(event);
    }
  }
}

// The player can give the window another shape at any time.
void FollowWindow(ClientServices& client, const engine::Canvas& canvas) {
  engine::Device& device = client.device;
  if (device.screen_width == canvas.width() && device.screen_height == canvas.height()) return;
  device.screen_width = canvas.width();
  device.screen_height = canvas.height();
  ScreenFitModule::GetInstance().Fit();
  SettingsDialog::GetInstance().RefreshViewDistance();
}

// Where the display isn't faster than the chosen rate, showing a picture has waited long enough:
// two clocks that nearly agree would leave out a frame now and then.
bool IsPacedByDisplay(const engine::Canvas& canvas) {
  const int rate = canvas.PicturesASecond();
  // With a chosen rate of 60, a 60 Hz display paces the loop, while a 144 Hz one leaves it to the
  // timer. A rate of 0 or less and a hidden window do so too.
  return rate > 0 && rate <= GameManager::GetInstance().frameRate() && !canvas.IsHidden();
}

void RunFrames(ClientServices& client, const engine::Canvas& canvas) {
  using Clock = std::chrono::steady_clock;
  using Seconds = std::chrono::duration<double>;
  Clock::time_point last = Clock::now();
  while (!client.runtime.quitting()) {
    const Clock::time_point now = Clock::now();
    TakeEvents(client);
    FollowWindow(client, canvas);
    // The time from start to start, so the wait of the previous round counts in.
    client.runtime.Frame(Seconds(now - last).count(), engine::UnixMillisNow());
    last = now;
    if (IsPacedByDisplay(canvas)) continue;
    const Seconds pause(1.0 / GameManager::GetInstance().frameRate());
    // Measured from the start of the round: at 60 frames a second the pause is 16.7 ms, so after 5
    // ms of work 11.7 remain, and after 20 ms there is no wait.
    std::this_thread::sleep_until(now + pause);
  }
}

void Play(const Options& options) {
  const auto canvas = engine::Canvas::Window("Game");
  const auto loudspeaker = engine::SoundOutput::Loudspeaker();

  // Declared after the window and the loudspeaker, so it is destroyed before them.
  ClientServices client(options.data, SettingsFile(options.name));
  client.runtime.clocks.SetUnixMillis(engine::UnixMillisNow());
  client.device.app_version = kVersion;
  client.device.language = engine::SystemLanguage();
  client.device.screen_width = canvas->width();
  client.device.screen_height = canvas->height();
  client.tap_tap.player.token = {options.name, options.name};
  if (!options.host.empty()) {
    ClientConfig& config = GameManager::config();
    // Both addresses change, or the fallback would still lead to another server than the one asked
    // for.
    config.host = config.fallbackAddress = options.host;
  }

  SetUpClient();
  RunFrames(client, *canvas);
}

}  // namespace
}  // namespace game

int main(int count, char** words) {
  try {
    game::Play(game::ReadOptions(count, words));
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
  }
}
