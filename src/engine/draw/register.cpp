/*
 * Registers the component types of the drawing code in one place; the list is kept by hand, so a
 * new type needs its own line.
 */
#include "engine/draw/register.h"

#include "engine/data/views.h"
#include "engine/draw/animator.h"
#include "engine/draw/camera.h"
#include "engine/draw/light.h"
#include "engine/draw/line_view.h"
#include "engine/draw/sprite_view.h"

namespace engine {

void RegisterDrawing(Views& views) {
  views.Register<Animator>();
  views.Register<Camera>();
  views.Register<Light>();
  views.Register<LineView>();
  views.Register<SpriteView>();
}

}  // namespace engine
