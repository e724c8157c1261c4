/*
 * Defines SDL's drawing functions inside the program, so that its calls reach these wrappers
 * before the library. Each wrapper finds the next definition of its name and goes through Call,
 * which makes the call at once and, while Record runs, also stores a closure that repeats it.
 * SDL_RenderGeometry does this by hand, because its arrays can only be copied with their lengths.
 * All share the pointer kept, which has no lock, so recording and drawing belong on one thread.
 */
#include "recorder.h"

#include <SDL.h>
#include <dlfcn.h>

#include <optional>

namespace {

// Points at the local list of Record, so it has to be null again before that list goes away.
Recorder::Calls* kept = nullptr;  // none while nobody records

// The function of the library, behind the one of this program that has its name.
template <class F>
F* Behind(F*, const char* name) {
  // RTLD_NEXT searches the libraries loaded after this program; a plain lookup would find the
  // wrapper itself and recurse for ever. The unnamed parameter only supplies the type.
  return reinterpret_cast<F*>(dlsym(RTLD_NEXT, name));
}

// A rectangle may have changed by the time the call is made again.
template <class T>
T Copy(T argument) {
  return argument;
}
// Null stays null, because SDL reads it as the whole target or texture. The pointer given out
// leads into this object and is good as long as the closure that holds it.
struct RectCopy {
  std::optional<SDL_Rect> rect;
  operator const SDL_Rect*() const { return rect ? &*rect : nullptr; }
};
// Wins over the template for rectangles, being an equal match that is no template. Renderers and
// textures stay mere addresses and must outlive the recording.
RectCopy Copy(const SDL_Rect* rect) {
  return rect ? RectCopy{*rect} : RectCopy{};
}

// The type_identity_t keeps the arguments out of deduction, so the types come from the function
// pointer alone.
template <class R, class... Args>
R Call(R (*function)(Args...), std::type_identity_t<Args>... arguments) {
  if (kept) {
    kept->push_back([function, ... copies = Copy(arguments)] { function(copies...); });
  }
  return function(arguments...);
}

}  // namespace

// Recordings do not nest: an inner one would set kept to null and end the outer one.
Recorder::Calls Recorder::Record(const std::function<void()>& draw) {
  Calls calls;
  kept = &calls;
  draw();
  kept = nullptr;
  return calls;
}

// --- What the canvas calls. A program's own definition comes before that of a library.

int SDL_RenderClear(SDL_Renderer* renderer) {
  static const auto behind = Behind(&SDL_RenderClear, "SDL_RenderClear");
  return Call(behind, renderer);
}

void SDL_RenderPresent(SDL_Renderer* renderer) {
  static const auto behind = Behind(&SDL_RenderPresent, "SDL_RenderPresent");
  Call(behind, renderer);
}

int SDL_RenderSetClipRect(SDL_Renderer* renderer, const SDL_Rect* rect) {
  static const auto behind = Behind(&SDL_RenderSetClipRect, "SDL_RenderSetClipRect");
  return Call(behind, renderer, rect);
}

int SDL_SetRenderDrawColor(SDL_Renderer* renderer, Uint8 r, Uint8 g, Uint8 b, Uint8 a) {
  static const auto behind = Behind(&SDL_SetRenderDrawColor, "SDL_SetRenderDrawColor");
  return Call(behind, renderer, r, g, b, a);
}

int SDL_SetRenderDrawBlendMode(SDL_Renderer* renderer, SDL_BlendMode mode) {
  static const auto behind = Behind(&SDL_SetRenderDrawBlendMode, "SDL_SetRenderDrawBlendMode");
  return Call(behind, renderer, mode);
}

int SDL_RenderFillRect(SDL_Renderer* renderer, const SDL_Rect* rect) {
  static const auto behind = Behind(&SDL_RenderFillRect, "SDL_RenderFillRect");
  return Call(behind, renderer, rect);
}

int SDL_SetTextureColorMod(SDL_Texture* texture, Uint8 r, Uint8 g, Uint8 b) {
  static const auto behind = Behind(&SDL_SetTextureColorMod, "SDL_SetTextureColorMod");
  return Call(behind, texture, r, g, b);
}

int SDL_SetTextureAlphaMod(SDL_Texture* texture, Uint8 alpha) {
  static const auto behind = Behind(&SDL_SetTextureAlphaMod, "SDL_SetTextureAlphaMod");
  return Call(behind, texture, alpha);
}

int SDL_SetTextureBlendMode(SDL_Texture* texture, SDL_BlendMode mode) {
  static const auto behind = Behind(&SDL_SetTextureBlendMode, "SDL_SetTextureBlendMode");
  return Call(behind, texture, mode);
}

int SDL_RenderCopy(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Rect* from,
                   const SDL_Rect* to) {
  static const auto behind = Behind(&SDL_RenderCopy, "SDL_RenderCopy");
  return Call(behind, renderer, texture, from, to);
}

int SDL_RenderCopyEx(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Rect* from,
                     const SDL_Rect* to, double angle, const SDL_Point* centre,
                     SDL_RendererFlip flip) {
  static const auto behind = Behind(&SDL_RenderCopyEx, "SDL_RenderCopyEx");
  return Call(behind, renderer, texture, from, to, angle, centre, flip);
}

int SDL_RenderGeometry(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Vertex* corners,
                       int count, const int* indices, int index_count) {
  static const auto behind = Behind(&SDL_RenderGeometry, "SDL_RenderGeometry");
  if (kept) {
    // Both lists are copied by their counts, so the caller may reuse its own. Without indices,
    // null and 0 give an empty list.
    kept->push_back([=, own = std::vector(corners, corners + count),
                     order = std::vector(indices, indices + index_count)] {
      behind(renderer, texture, own.data(), count, order.data(), index_count);
    });
  }
  return behind(renderer, texture, corners, count, indices, index_count);
}
