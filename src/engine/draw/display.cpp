/*
 * Opens either a window or a surface in memory and keeps one SDL renderer for it, so that both are
 * drawn on in the same way. The rectangle from Middle goes to Begin, which makes it the viewport;
 * Show reads that viewport back when a picture is to be saved, and then presents. A request to
 * save waits in save_to_ for a window, while memory is written out at once.
 */
#include "engine/draw/display.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/text/log.h"

namespace engine {
namespace {

// Upright as a telephone, the shape for which the interface is made.
SDL_Point WindowSize() {
  // Stands in when SDL cannot tell the bounds: 1920 high gives a window of 1824, and 1824 * 9 / 16
  // makes it 1026 wide.
  SDL_Rect desktop = {0, 0, 1080, 1920};
  SDL_GetDisplayUsableBounds(0, &desktop);
  const int height = desktop.h * 95 / 100;  // leaves room for the title bar
  return {height * 9 / 16, height};
}

void SavePng(SDL_Surface& picture, const std::string& file) {
  if (IMG_SavePNG(&picture, file.c_str()) != 0) LogError(file + ": " + SDL_GetError());
}

}  // namespace

// Video ends only after the window is gone. renderer_ is declared after window_, so the display
// lets go of it before this runs.
void Display::CloseWindow::operator()(SDL_Window* window) const {
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Display::Display(const std::string& title, int width, int height) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
  // SDL's last resort, which nobody sees.
  if (SDL_GetCurrentVideoDriver() == std::string("offscreen") &&
      !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
    // A constructor that throws runs no destructor, and window_ is still empty, so the subsystem
    // is given back by hand.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error("There is no display to open a window on.");
  }
  // Both must be positive; a single zero is enough to take the size from the desktop.
  const SDL_Point size = width > 0 && height > 0 ? SDL_Point{width, height} : WindowSize();
  window_.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                 size.x, size.y, SDL_WINDOW_RESIZABLE));
  if (!window_) throw std::runtime_error(SDL_GetError());
  SDL_SetWindowMinimumSize(window_.get(), 270, 360);  // texts can still be read
  RenewRenderer();
}

Display::Display(int width, int height, bool like_a_card)
    : memory_(MakeSurface(width, height)), like_a_card_(like_a_card) {
  RenewRenderer();
}

void Display::RenewRenderer() {
  renderer_.reset();  // a window has only one
  renderer_.reset(window_ ? SDL_CreateRenderer(window_.get(), -1, SDL_RENDERER_PRESENTVSYNC)
                          : SDL_CreateSoftwareRenderer(memory_.get()),
                  SDL_DestroyRenderer);
  SDL_RendererInfo info = {};
  // This also catches a renderer that could not be made, since SDL gives no information about a
  // null one.
  if (SDL_GetRendererInfo(renderer_.get(), &info) != 0) throw std::runtime_error(SDL_GetError());
  has_card_ = like_a_card_ || (info.flags & SDL_RENDERER_SOFTWARE) == 0;
}

SDL_Rect Display::Middle() const {
  int width = 0;
  int height = 0;
  SDL_GetRendererOutputSize(renderer_.get(), &width, &height);
  // A window of 1600 by 1000 gets a middle 750 wide that starts at x = 425; memory is used in its
  // full width.
  const int widest = window_ ? height * 3 / 4 : width;
  const SDL_Point size = {std::max(1, std::min(width, widest)), std::max(1, height)};
  return {(width - size.x) / 2, 0, size.x, size.y};
}

bool Display::IsHidden() const {
  constexpr Uint32 kHidden = SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN;
  return window_ && (SDL_GetWindowFlags(window_.get()) & kHidden) != 0;
}

int Display::PicturesASecond() const {
  SDL_RendererInfo renderer = {};
  SDL_DisplayMode display = {};
  if (!window_ || SDL_GetRendererInfo(renderer_.get(), &renderer) != 0 ||
      (renderer.flags & SDL_RENDERER_PRESENTVSYNC) == 0 ||
      SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_.get()), &display) != 0) {
    // Zero means that presenting sets no known pace: there is no window, no vsync or no display
    // mode to ask.
    return 0;
  }
  return display.refresh_rate;
}

void Display::Begin(const SDL_Rect& middle) {
  SDL_RenderSetViewport(renderer_.get(), nullptr);
  // Without a bar on the left the whole output stays the viewport, and nothing is cleared here.
  if (middle.x == 0) return;
  SDL_SetRenderDrawColor(renderer_.get(), 0, 0, 0, 255);
  SDL_RenderClear(renderer_.get());
  SDL_RenderSetViewport(renderer_.get(), &middle);
}

void Display::Show() {
  // Read before presenting, because the contents of the back buffer are undefined afterwards. Only
  // the viewport is read, so the bars stay out of the file, and emptying save_to_ makes it one
  // picture for each request.
  if (!save_to_.empty()) {
    SDL_Rect drawn = {};
    SDL_RenderGetViewport(renderer_.get(), &drawn);
    const Surface read = MakeSurface(drawn.w, drawn.h);
    SDL_RenderReadPixels(renderer_.get(), nullptr, kPixelFormat, read->pixels, read->pitch);
    SavePng(*read, std::exchange(save_to_, {}));
  }
  SDL_RenderPresent(renderer_.get());
}

void Display::Save(const std::string& file) {
  if (memory_) {
    SavePng(*memory_, file);
  } else {
    // A second request before the next Show replaces the first.
    save_to_ = file;
  }
}

}  // namespace engine
