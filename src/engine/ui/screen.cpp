/*
 * Ties the interface to the frame: gathers the top objects that have a Box, lays them out, draws
 * them and converts between canvas pixels and design units. FindOpening() lays out ahead of the
 * picture and sets laid_out_, so that Draw() needn't do it again. Draw() sets drawn_, and
 * OnDrawing() lays out by itself where that is missing. Each flag is cleared by the method that
 * reads it, so it counts once.
 */
#include "engine/ui/screen.h"

#include <cmath>

#include "engine/draw/canvas.h"
#include "engine/draw/painter.h"
#include "engine/scene/runtime.h"
#include "engine/ui/box.h"
#include "engine/ui/scroll_view.h"

namespace engine {

Screen::Screen() {
  Runtime::Get().on_drawing.Add({this, &Screen::OnDrawing});
  if (!Painter::exists()) return;
  Painter::Get().on_interface.Add({this, &Screen::Draw});
  Painter::Get().opening = [this] { return FindOpening(); };
  Painter::Get().in_interface = [](const Object& object) {
    return object.FindAbove<Box>() != nullptr;
  };
}

Screen::~Screen() {
  Runtime::Get().on_drawing.Remove({this, &Screen::OnDrawing});
  if (!Painter::exists()) return;
  Painter::Get().on_interface.Remove({this, &Screen::Draw});
  // This function holds a pointer to the screen, so it must not stay behind in the painter.
  Painter::Get().opening = nullptr;
  Painter::Get().in_interface = nullptr;
}

Vec2 Screen::size() const {
  const Vec2 shape = Canvas::ScreenSize();
  return {reference_width_, reference_width_ * shape.y / shape.x};
}

Rect Screen::rect() const {
  const Vec2 whole = size();
  return {-whole.x / 2, -whole.y / 2, whole.x, whole.y};
}

Vec2 Screen::FromPixels(Vec2 pixel) const {
  const Vec2 whole = Canvas::ScreenSize();
  // On a canvas of 540 by 960 with 1080 units across, pixel (540, 960) is (270, 480) from the
  // middle and becomes (540, 960).
  return (pixel - whole / 2) * (reference_width_ / whole.x);
}

Vec2 Screen::ToPixels(Vec2 point) const {
  const Vec2 whole = Canvas::ScreenSize();
  return point * (whole.x / reference_width_) + whole / 2;
}

float Screen::ToWholePixels(float way) const {
  const float scale = Canvas::ScreenSize().x / reference_width_;
  return std::round(way * scale) / scale;
}

void Screen::LayOut() {
  // What listens to a list that had to move may change the list.
  constexpr int kRounds = 3;
  bool moved = true;
  // The limit keeps listeners that change their lists each time from holding up the frame.
  for (int round = 0; moved && round < kRounds; ++round) {
    Follow();
    elements_.LayOut();
    moved = false;
    // Unlike ||, |= still settles the other views once one has moved.
    for (ScrollView* view : elements_.scroll_views()) moved |= view->Settle();
  }
}

void Screen::Follow() {
  roots_.clear();
  for (const auto& top : Scene::Get().tops()) {
    if (top->active() && top->Find<Box>()) roots_.push_back(top.get());
  }
  elements_.Follow(roots_);
}

Elements::Met Screen::Find(Vec2 point) {
  LayOut();
  return elements_.Find(point);
}

Rect Screen::FindOpening() {
  LayOut();
  laid_out_ = true;
  if (elements_.FindFront(rect()) > 0) return {};
  const Rect whole = rect();
  const Rect open = elements_.FindOpening(whole);
  // In shares of the screen, from its lower edge: with a height of 1920, an opening from -480 that
  // is 960 high gives {0, 0.25, 1, 0.5}.
  return {0, (open.y - whole.y) / whole.height, 1, open.height / whole.height};
}

void Screen::Draw(Canvas& canvas) {
  if (!laid_out_) LayOut();
  laid_out_ = false;
  canvas.SetView({{0, 0}, static_cast<float>(canvas.width()) / reference_width_});
  elements_.Draw(canvas, elements_.FindFront(rect()));
  drawn_ = true;
}

// Lists and texts find their measures without a picture, too.
void Screen::OnDrawing() {
  if (!drawn_) LayOut();
  drawn_ = false;
}

}  // namespace engine
