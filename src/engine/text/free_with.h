#pragma once

namespace engine {

// Lets a std::unique_ptr own what a C library hands out:
//   std::unique_ptr<SDL_Surface, FreeWith<SDL_FreeSurface>>
template <auto kFree>
struct FreeWith {
  void operator()(auto* handle) const { kFree(handle); }
};

}  // namespace engine
