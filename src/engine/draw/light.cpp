#include "engine/draw/light.h"

#include "engine/draw/painter.h"

namespace engine {

void Light::OnActive(bool active) {
  if (!Painter::exists()) return;
  if (active) {
    Painter::Get().Enter(*this);
  } else {
    Painter::Get().Leave(*this);
  }
}

}  // namespace engine
