/*
 * Converts between pixels of the screen and units of the world: the camera's object lies at the
 * middle of the screen, and with a size of 16 on 1920 pixels of height one unit spans 60.
 */
#include "engine/draw/camera.h"

#include "engine/draw/canvas.h"
#include "engine/draw/tell_painter.h"
#include "engine/scene/object.h"

namespace engine {

float Camera::PixelsPerUnit() const {
  return Canvas::ScreenSize().y / (2 * size);
}

Vec2 Camera::ToWorld(Vec2 screen) const {
  const Vec3 at = object().world_position();
  return Vec2{at.x, at.y} + (screen - Canvas::ScreenSize() / 2) / PixelsPerUnit();
}

Vec2 Camera::ToScreen(Vec2 world) const {
  const Vec3 at = object().world_position();
  return Canvas::ScreenSize() / 2 + (world - Vec2{at.x, at.y}) * PixelsPerUnit();
}

void Camera::OnActive(bool active) {
  TellPainter(*this, active);
}

}  // namespace engine
