#pragma once

#include <SDL_render.h>

#include <memory>
#include <string>

#include "engine/draw/picture.h"
#include "engine/text/free_with.h"

namespace engine {

// What shows the picture, and the renderer that draws it: a window or, without one, memory.
class Display {
 public:
  // A window that can be resized.
  Display(const std::string& title, int width, int height);
  // Memory; with `like_a_card` it is drawn on as if there were a graphics card.
  Display(int width, int height, bool like_a_card);

  // Whoever keeps something in it lets go first. Pictures see for themselves that it is another.
  void RenewRenderer();
  const std::shared_ptr<SDL_Renderer>& renderer() const { return renderer_; }
  // Otherwise SDL's own renderer does the work.
  bool has_card() const { return has_card_; }

  // The part in which the game is drawn. Never empty, since others divide by it.
  SDL_Rect Middle() const;
  bool IsHidden() const;
  int PicturesASecond() const;

  // Only this part is drawn on; plain bars lie beside it.
  void Begin(const SDL_Rect& middle);
  void Show();
  // What was shown last; of a window, what it shows next.
  void Save(const std::string& file);

 private:
  struct CloseWindow {
    void operator()(SDL_Window* window) const;
  };

  std::unique_ptr<SDL_Window, CloseWindow> window_;
  Surface memory_;  // in place of a window
  bool like_a_card_ = false;
  std::shared_ptr<SDL_Renderer> renderer_;
  bool has_card_ = false;
  std::string save_to_;
};

}  // namespace engine
