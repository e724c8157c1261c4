#pragma once

#include <vector>

#include "engine/draw/drawn.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/service.h"
#include "engine/text/colour.h"

namespace engine {

class Camera;
class Canvas;

// Draws a frame: the world as the main camera sees it, the light on it, and over both the
// interface, which hangs itself into on_interface.
class Painter : public Service<Painter> {
 public:
  Painter();

  // The scene has one main camera or none. The last one that became active holds.
  Camera* main_camera() const;

  Colour ground;
  Event<Canvas&> on_interface;

  // Drawn components of the world enter and leave with their activity.
  void Enter(const Drawn& drawn);
  void Leave(const Drawn& drawn);

  void Paint(Canvas& canvas);
};

}  // namespace engine
