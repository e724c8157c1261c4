/*
 * Paints the world and the interface whenever the runtime calls for a frame. Drawn components,
 * cameras and lights enter and leave lists that hold bare pointers, so each has to leave before it
 * is destroyed. Paint sorts the world, draws what lies in the main camera's range of orders, lays
 * the light in between and then lets the interface draw.
 */
#include "engine/draw/painter.h"

#include <algorithm>

#include "engine/draw/blend.h"
#include "engine/draw/camera.h"
#include "engine/draw/drawn_space.h"
#include "engine/draw/light.h"
#include "engine/draw/tell_painter.h"
#include "engine/scene/contain.h"
#include "engine/scene/object.h"
#include "engine/scene/runtime.h"

namespace engine {
namespace {

// Older objects first, and on one object the component that was added first.
std::uint64_t Age(const Drawn& drawn) {
  const auto& components = drawn.object().components();
  const auto place = std::find_if(components.begin(), components.end(),
                                  [&](const auto& component) { return component.get() == &drawn; });
  // The object's number fills the upper bits and the component's place the lower 16: the second
  // component of object 3 has the age 3 * 65536 + 1.
  return static_cast<std::uint64_t>(drawn.object().number()) << 16 |
         static_cast<std::uint64_t>(place - components.begin());
}

}  // namespace

void WorldDrawn::OnActive(bool active) {
  TellPainter(*this, active);
}

Painter::Painter() {
  Runtime::Get().on_drawing.Add({this, &Painter::PaintFrame});
}

Painter::~Painter() {
  Runtime::Get().on_drawing.Remove({this, &Painter::PaintFrame});
}

void Painter::Enter(const Drawn& drawn) {
  // Asked only on entering. Leave finds nothing for an object that was turned away here, and does
  // no harm.
  if (in_interface && in_interface(drawn.object())) return;
  world_.push_back({drawn.draw_order, Age(drawn), &drawn});
}

void Painter::Leave(const Drawn& drawn) {
  std::erase_if(world_, [&](const Entry& entry) { return entry.drawn == &drawn; });
}

void Painter::Enter(Camera& camera) {
  cameras_.push_back(&camera);
}

void Painter::Leave(const Camera& camera) {
  std::erase(cameras_, &camera);
}

void Painter::Enter(const Light& light) {
  lights_.push_back(&light);
}

void Painter::Leave(const Light& light) {
  std::erase(lights_, &light);
}

void Painter::PaintFrame() {
  if (Canvas::exists() && !Canvas::Get().IsHidden()) Paint(Canvas::Get());
}

void Painter::Sort() {
  // Orders may have changed since the last frame. While nothing has changed place, the check below
  // takes one pass and saves the sort.
  for (Entry& entry : world_) entry.order = entry.drawn->draw_order;
  if (!std::is_sorted(world_.begin(), world_.end())) std::sort(world_.begin(), world_.end());
}

void Painter::Paint(Canvas& canvas) {
  const Rect open = opening ? opening() : Rect{0, 0, 1, 1};
  const Camera* camera = open.height > 0 ? main_camera() : nullptr;
  canvas.Begin(ground, open);
  if (camera) {
    const Vec3 at = camera->object().world_position();
    canvas.SetView({{at.x, at.y}, camera->PixelsPerUnit()});
    Sort();
    bool unshaded = camera->is_lit;
    // Draw must not make a component enter or leave, since world_ is being walked.
    for (const Entry& entry : world_) {
      if (entry.order < camera->from_order || entry.order > camera->to_order) continue;
      // Relies on the sorting: with a bright_order of 100 and the orders 10, 50, 100 and 120, the
      // light goes over the first two, and the others are drawn on top of it.
      if (unshaded && entry.order >= camera->bright_order) {
        Shade(canvas);
        unshaded = false;
      }
      Contain(entry.drawn->object().name(), [&] { entry.drawn->Draw(canvas); });
    }
    if (unshaded) Shade(canvas);
  }
  canvas.PopClip();
  on_interface.Fire(canvas);
  canvas.End();
}

void Painter::Shade(Canvas& canvas) {
  Colour everywhere;
  glows_.clear();
  for (const Light* light : lights_) {
    const float power = light->intensity;
    const Colour colour = light->colour * Colour{power, power, power};
    if (light->global) {
      // Of several global lights the last in the list counts; they aren't added up.
      everywhere = colour;
    } else {
      const Vec3 at = DrawnSpace(light->object(), canvas).origin;
      glows_.push_back({{at.x, at.y}, light->radius, colour});
    }
  }
  if (glows_.empty() && everywhere.r >= 1 && everywhere.g >= 1 && everywhere.b >= 1) return;
  canvas.Shade(everywhere, glows_);
}

}  // namespace engine
