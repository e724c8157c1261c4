#pragma once

#include "base/singletons.h"
#include "engine/draw/camera.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/text/vectors.h"

namespace game {

// Tells the open world map where its player taps and drags. It is silent until the map switches it
// on, and while the interface has the pointer.
class InputModule : public SingletonComponent<InputModule> {
 public:
  using Point = engine::Vec3;  // on the map; z is 0

  // At every release of a press on the map, however far the pointer has moved.
  void AddListener(engine::Action<Point> listener) { tapEvent_.Add(std::move(listener)); }
  void RemoveListener(const engine::Action<Point>& listener) { tapEvent_.Remove(listener); }
  // In every frame in which the pointer is held: where it is, and what to add to the camera's place
  // to keep the same point of the map under it.
  void AddDragListener(engine::Action<Point, Point> listener) {
    dragEvent_.Add(std::move(listener));
  }
  void RemoveDragListener(const engine::Action<Point, Point>& listener) {
    dragEvent_.Remove(listener);
  }

  engine::Handle<engine::Camera> worldMapCamera;
  bool worldMapTouch = false;

  void OnFrame() override;

 private:
  Point PointUnder(engine::Vec2 pointer) const;

  engine::Event<Point> tapEvent_;
  engine::Event<Point, Point> dragEvent_;
  Point lastDragPoint_;
  bool dragging_ = false;
};

}  // namespace game
