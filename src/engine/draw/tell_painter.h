#pragma once

#include "engine/draw/painter.h"

namespace engine {

// For components that take part in the picture while they are active. Without a painter nobody is
// told.
template <class T>
void TellPainter(T& component, bool active) {
  if (!Painter::exists()) return;
  if (active) {
    Painter::Get().Enter(component);
  } else {
    Painter::Get().Leave(component);
  }
}

}  // namespace engine
