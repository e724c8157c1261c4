#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/draw/canvas.h"
#include "engine/draw/drawn.h"
#include "engine/scene/event.h"
#include "engine/scene/service.h"
#include "engine/text/colour.h"

namespace engine {

class Camera;
class Light;

// Draws a frame: the world as the main camera sees it, the light on it, and over both the
// interface, which hangs itself into on_interface. Made before the scene is filled, with or without
// a canvas, since cameras need it.
class Painter : public Service<Painter> {
 public:
  Painter();
  ~Painter();

  // The scene has one main camera or none. The last one that became active holds.
  Camera* main_camera() const { return cameras_.empty() ? nullptr : cameras_.back(); }

  Colour ground = {0, 0, 0, 1};
  Event<Canvas&> on_interface;
  // Which objects the interface draws itself; set by it.
  std::function<bool(const Object&)> in_interface;
  // How much of the world it leaves open, in parts of the picture; asked before each one.
  std::function<Rect()> opening;

  // Drawn components of the world enter and leave with their activity.
  void Enter(const Drawn& drawn);
  void Leave(const Drawn& drawn);
  void Enter(Camera& camera);
  void Leave(const Camera& camera);
  void Enter(const Light& light);
  void Leave(const Light& light);

  void Paint(Canvas& canvas);

 private:
  struct Entry {
    int order;
    std::uint64_t age;
    const Drawn* drawn;
    friend auto operator<=>(const Entry& a, const Entry& b) {
      return std::pair(a.order, a.age) <=> std::pair(b.order, b.age);
    }
  };

  void PaintFrame();
  void Sort();
  void Shade(Canvas& canvas);

  std::vector<Entry> world_;
  std::vector<Camera*> cameras_;
  std::vector<const Light*> lights_;
  std::vector<Canvas::Glow> glows_;
};

}  // namespace engine
