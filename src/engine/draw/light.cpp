/*
 * Tells the painter when the light becomes active or inactive.
 */
#include "engine/draw/light.h"

#include "engine/draw/tell_painter.h"

namespace engine {

void Light::OnActive(bool active) {
  TellPainter(*this, active);
}

}  // namespace engine
