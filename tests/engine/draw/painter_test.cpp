/*
 * Paints small scenes into a canvas, saves each as a picture file, loads it again and compares
 * colours at points of the world. The fixture holds a runtime, a painter, a camera and the last
 * picture; a test puts squares into the scene, calls Paint and then reads with At, which goes
 * through the camera's present place and size. Where single points would not do, whole pictures
 * are compared pixel by pixel. The last test swaps the canvas for windows of two renderers and
 * takes their textures away.
 */
#include "engine/draw/painter.h"

#include <SDL.h>
#include <SDL_image.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

#include "engine/draw/camera.h"
#include "engine/draw/light.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/runtime.h"
#include "engine/text/random.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
using PassOverLeaks = __lsan::ScopedDisabler;
#else
// Without the address sanitizer there are no leaks to pass over, so an empty type lets the same
// declaration compile.
struct PassOverLeaks {};
#endif

namespace engine {
namespace {

bool LookAlike(const SDL_Surface& one, const SDL_Surface& other) {
  // Reads both surfaces as one run of pixels from their first row on. That needs rows without gaps
  // between them, and an other surface at least as large as the first.
  const auto* const pixels = PixelRow(one, 0);
  return std::equal(pixels, pixels + one.w * one.h, PixelRow(other, 0));
}

constexpr Colour kRed = {1, 0, 0};
constexpr Colour kBlue = {0, 0, 1};

// A picture of 120 x 160 pixels, in which a unit of the world has 20 and (0, 0) is the middle.
class PainterTest : public testing::Test {
 protected:
  // The size is half the height of the view: 160 pixels / (2 x 4) = 20 pixels a unit.
  PainterTest() { camera.size = 4; }

  // A square of one unit around its place.
  SpriteView& Put(Vec3 at, const Colour& colour) {
    // White and opaque, so that the picture shows just the view's own colour.
    static const std::vector<unsigned char> white(4 * 20 * 20, 255);
    SpriteView& view = runtime.scene.Make("square").Add<SpriteView>();
    view.object().SetPosition(at);
    view.sprite = Sprite::FromPixels(white.data(), 20, 20);
    view.colour = colour;
    return view;
  }

  void Paint() {
    // The process number keeps tests that run at the same time from writing over each other's
    // file.
    const std::string file =
        testing::TempDir() + "painter_test_" + std::to_string(getpid()) + ".png";
    canvas->SavePicture(file);  // of a window, what it shows next
    runtime.Step();
    // A canvas in memory is written as it stands, so it has to be saved after the frame, over the
    // file from before it.
    canvas->SavePicture(file);
    const Surface loaded(IMG_Load(file.c_str()));
    picture.reset(SDL_ConvertSurfaceFormat(loaded.get(), kPixelFormat, 0));
    std::remove(file.c_str());
  }
  // "RRGGBB" at a point of the world.
  std::string At(Vec2 point) const {
    const Vec2 at = camera.ToScreen(point);
    // Screen heights count from the bottom, but rows of a surface from the top. The middle, at
    // height 80 of 160, is row 160 - 1 - 80 = 79.
    const int y = picture->h - 1 - static_cast<int>(at.y);
    char text[9];
    // The mask drops the alpha byte, which leaves six digits.
    std::snprintf(text, sizeof(text), "%06X",
                  PixelRow(*picture, y)[static_cast<int>(at.x)] & 0xFFFFFF);
    return text;
  }

  Runtime runtime;
  std::unique_ptr<Canvas> canvas = Canvas::InMemory(120, 160);
  Painter painter;
  Camera& camera = runtime.scene.Make("camera").Add<Camera>();
  Surface picture;
};

TEST_F(PainterTest, DrawsTheWorldInOrder) {
  SpriteView& first = Put({0, 0, 0}, kRed);
  SpriteView& second = Put({0.5f, 0, 0}, kBlue);
  Paint();
  EXPECT_EQ(At({-0.45f, 0.45f}), "FF0000");
  // Both squares cover this point, red from -0.5 to 0.5 and blue from 0 to 1. With equal draw
  // orders the one made later lies on top.
  EXPECT_EQ(At({0.1f, 0}), "0000FF");
  EXPECT_EQ(At({-0.55f, 0}), "000000");

  first.draw_order = 1;
  Paint();
  EXPECT_EQ(At({0.1f, 0}), "FF0000");

  first.object().SetShown(false);
  second.colour.a = 0.5f;
  Paint();
  // Half of blue over the black ground: 0.5 x 255 rounds to 128, which is 80 in hex.
  EXPECT_EQ(At({0.1f, 0}), "000080");

  camera.object().SetPosition({0.5f, 1, 0});
  Paint();
  EXPECT_EQ(At({0.1f, 0}), "000080");
  EXPECT_EQ(camera.ToWorld({60, 80}), (Vec2{0.5f, 1}));

  painter.on_interface.Add([](Canvas& target) {
    target.SetView({{0, 0}, 1});
    // With a view of scale 1 these are pixels from the middle, which now shows (0.5, 1). Ten
    // pixels are half a unit, so green is confined to 0.5 to 1 across and 1 to 1.5 up, although
    // the rectangle drawn covers everything.
    target.PushClip({0, 0, 10, 10});
    target.DrawStretched({}, {}, {-60, -80, 120, 160}, {0, 1, 0});
    target.PopClip();
  });
  Paint();
  EXPECT_EQ(At({0.75f, 1.25f}), "00FF00");
  EXPECT_EQ(At({0.25f, 0.25f}), "000080");
}

TEST_F(PainterTest, LeavesNoSeamsAtAnyScale) {
  for (int i = -2; i < 2; ++i) Put({static_cast<float>(i) + 0.5f, 0, 0}, {});
  // These sizes give about 21.6, 18.6 and 15.7 pixels a unit, so the edges of neighbours fall
  // between pixels. The points below lie 0.02 units apart, less than half a pixel, so no column is
  // left out.
  for (const float size : {3.7f, 4.3f, 5.1f}) {
    for (const float x : {0.0f, 0.013f, 0.37f}) {
      camera.size = size;
      camera.object().SetPosition({x, 0, 0});
      Paint();
      for (float at = -1.9f; at < 1.9f; at += 0.02f) ASSERT_EQ(At({at, 0}), "FFFFFF") << size << x;
    }
  }
}

// A small mark would be thin in one picture and bold in the next.
TEST_F(PainterTest, WhatWalksKeepsItsLook) {
  camera.size = 3.7f;
  const SpriteView& mark = Put({-2, 0, 0}, kRed);
  for (int i = 0; i < 40; ++i) {
    // At 21.6 pixels a unit this moves about 1.8 pixels across and 0.7 up, so the square meets the
    // pixel grid differently each time. After 40 moves it is still wholly within the picture.
    mark.object().MoveTo(mark.object().position() + Vec3{0.083f, 0.031f, 0});
    Paint();
    const Uint32* const pixels = PixelRow(*picture, 0);
    const auto count = std::count_if(pixels, pixels + picture->w * picture->h,
                                     [](Uint32 pixel) { return (pixel & 0xFF0000) != 0; });
    // Pixels with any red count, so a faint edge would show up as an extra row or column.
    EXPECT_EQ(count, 22 * 22) << i;
  }
}

// Of a crowd only what shows is drawn; that must look as if all of it were.
TEST_F(PainterTest, WhatIsHiddenMakesNoDifference) {
  // Round, with a soft edge.
  std::vector<unsigned char> pixels;
  for (int i = 0; i < 20 * 20; ++i) {
    // Twice the distance from the middle, which lies between pixels, keeps the numbers whole. A
    // corner has x = y = -19 and 361 + 361 = 722, hence is clear; the innermost pixels have 1 + 1
    // = 2 and are opaque.
    const int x = 2 * (i % 20) - 19;
    const int y = 2 * (i / 20) - 19;
    const int far = x * x + y * y;
    const int alpha = far < 250 ? 255 : far < 400 ? 120 : 0;
    for (const int part : {i % 256, 10 * (i % 20), 200, alpha}) {
      pixels.push_back(static_cast<unsigned char>(part));
    }
  }
  const Sprite ball = Sprite::FromPixels(pixels.data(), 20, 20);
  Random random(1);
  std::vector<SpriteView*> crowd;
  for (int i = 0; i < 300; ++i) {
    const Vec2 at = 3 * random.InDisc();
    SpriteView& view = Put({at.x, at.y, 0}, {random.Between(0, 1), 1, 1});
    // The mix matters: opaque views may hide others, while translucent, turned and soft-edged ones
    // let some of what lies behind show through. The fixed seed above gives the same crowd in
    // every run.
    if (i % 5 == 0) view.colour.a = 0.5f;
    if (i % 7 == 0) view.object().SetTurn(random.Between(0, 360));
    if (i % 50 != 0) view.sprite = ball;
    view.object().SetScale({i % 2 == 0 ? 1.0f : -1.0f, i % 3 == 0 ? 0.8f : 1});
    crowd.push_back(&view);
  }
  for (int i = 0; i < 3; ++i) Paint();  // by then each has a copy in its size
  const Surface together = std::move(picture);

  // What belongs to the interface is drawn as it comes.
  const Canvas::View world = {{}, camera.PixelsPerUnit()};
  // Hidden views are passed over by the painter, but can still be drawn by hand below, one by one
  // in the order they were made, with nothing left out.
  for (SpriteView* view : crowd) view->object().SetShown(false);
  painter.on_interface.Add([&](Canvas& target) {
    target.SetView(world);
    for (const SpriteView* view : crowd) view->Draw(target);
  });
  Paint();
  EXPECT_TRUE(LookAlike(*picture, *together));
}

TEST_F(PainterTest, TurnsAndMirrorsPictures) {
  // Red on the left, blue on the right, and clear below.
  std::vector<unsigned char> pixels(4 * 20 * 20);
  for (std::size_t i = 0; i < 20 * 10; ++i) {
    // The first ten rows are the upper half; bytes 0 and 2 of a pixel are red and blue. The other
    // rows stay zero, alpha included.
    pixels[4 * i + (i % 20 < 10 ? 0 : 2)] = 255;
    pixels[4 * i + 3] = 255;
  }
  SpriteView& view = Put({0, 0, 0}, {1, 1, 1, 0.5f});
  view.sprite = Sprite::FromPixels(pixels.data(), 20, 20);
  view.object().SetTurn(90);
  Paint();
  // A turn of 90 goes against the clock: the upper left quarter, red, comes to the lower left, and
  // the upper right one, blue, to the upper left.
  EXPECT_EQ(At({-0.25f, -0.45f}), "800000");
  EXPECT_EQ(At({-0.25f, 0.45f}), "000080");
  EXPECT_EQ(At({0.25f, 0.25f}), "000000");

  view.object().SetScale({-1, 1});
  // The mirroring comes before the turn: red is first moved to the upper right, then turned up to
  // the top.
  view.object().SetTurn(45);
  Paint();
  EXPECT_EQ(At({0.2f, 0.45f}), "800000");
  EXPECT_EQ(At({-0.45f, -0.2f}), "000080");
  EXPECT_EQ(At({0.3f, -0.3f}), "000000");
  // Measured along the turned square's own axis, this point is 0.68 from the middle and so beyond
  // its edge at 0.5.
  EXPECT_EQ(At({-0.48f, 0.48f}), "000000");
}

TEST_F(PainterTest, ABarFillsFromTheLeftWhateverWayItsOwnerFaces) {
  SpriteView& bar = Put({0, 0, 0}, kRed);
  bar.SetLook("_Value", 0.25f);
  for (const float direction : {1.0f, -1.0f}) {
    bar.object().SetScale({direction, 1});
    bar.SetLook("_FaceDirection", direction);
    Paint();
    // A quarter of a bar from -0.5 to 0.5 ends at -0.25, between this point and the next. The same
    // must hold when the owner is mirrored.
    EXPECT_EQ(At({-0.3f, 0}), "FF0000");
    EXPECT_EQ(At({-0.2f, 0}), "000000");
    EXPECT_EQ(At({0.3f, 0}), "000000");
  }
}

TEST_F(PainterTest, LightFallsOnTheWorldOnly) {
  for (int i = -3; i <= 3; ++i) Put({static_cast<float>(i), 0, 0}, {});
  Light& sun = runtime.scene.Make("sun").Add<Light>();
  sun.global = true;
  sun.colour = {1, 0.5f, 0.5f};
  sun.intensity = 0.5f;
  painter.on_interface.Add([](Canvas& target) {
    // Covers the world from -3 to -2 across. White there shows that the light is applied before
    // the interface is drawn.
    target.DrawStretched({}, {}, {-3, -1, 1, 2}, {});
  });
  Paint();
  // Each part is colour times intensity: 1 x 0.5 gives 80, and 0.5 x 0.5 gives 40.
  EXPECT_EQ(At({0, 0}), "804040");
  EXPECT_EQ(At({-2.5f, 0}), "FFFFFF");

  Light& lamp = runtime.scene.Make("lamp").Add<Light>();
  lamp.radius = 1;
  lamp.object().SetPosition({2, 0, 0});
  Paint();
  // This compares texts: a colour comes after "F0" if its red part is F0 or more.
  EXPECT_GT(At({2, 0}), "F0");
  EXPECT_EQ(At({0, 0}), "804040");

  camera.bright_order = 5;
  // A view whose draw order equals bright_order already escapes the light.
  Put({0, 0, 0}, {}).draw_order = 5;
  Paint();
  EXPECT_EQ(At({0, 0}), "FFFFFF");
  EXPECT_EQ(At({-1, 0}), "804040");
}

// Bars above and below the world may have round corners.
TEST_F(PainterTest, LeavesNothingOldInTheCorners) {
  // Fills the whole picture with red first, so anything left over from this frame would show
  // outside the opening of the next.
  Put({0, 0, 0}, kRed).object().SetScale({10, 10});
  Paint();
  painter.ground = kBlue;
  // The opening is given in shares of the picture, from the bottom: 0.5 x 160 = 80 to 0.75 x 160 =
  // 120 pixels, which is 0 to 2 in the world.
  painter.opening = [] { return Rect{0, 0.5f, 1, 0.25f}; };
  Paint();
  for (const float x : {-2.9f, 2.9f}) {
    EXPECT_EQ(At({x, 2.1f}), "0000FF");
    EXPECT_EQ(At({x, 1.9f}), "FF0000");
    EXPECT_EQ(At({x, -0.1f}), "0000FF");
  }
}

// Does to a graphics card what sleep does to some. False without a card.
bool LoseTextures() {
  SDL_Window* window = SDL_GL_GetCurrentWindow();
  SDL_RendererInfo info = {};
  if (!window || SDL_GetRendererInfo(SDL_GetRenderer(window), &info) != 0) return false;
  if (info.name != std::string("opengl")) return false;
  const auto remove =
      reinterpret_cast<void (*)(int, const unsigned*)>(SDL_GL_GetProcAddress("glDeleteTextures"));
  // Deletes the textures by number, without SDL knowing of it. OpenGL ignores numbers that are not
  // in use, so the range may be generous.
  for (unsigned texture = 1; texture < 100; ++texture) remove(1, &texture);
  return true;
}

TEST_F(PainterTest, DrawsAnewWhatAGraphicsCardForgets) {
  [[maybe_unused]] const PassOverLeaks of_drivers;
  camera.size = 5;
  std::vector<unsigned char> pixels;
  for (int i = 0; i < 4 * 20 * 20; ++i) pixels.push_back(i % 4 == 3 ? 255 : i % 200);
  Put({0, 0, 0}, {}).sprite = Sprite::FromPixels(pixels.data(), 20, 20);
  Light& sun = runtime.scene.Make("sun").Add<Light>();
  sun.global = true;
  sun.intensity = 0.5f;
  const TextLayout text("Hello", {});
  painter.on_interface.Add([&](Canvas& target) {
    target.SetView({{0, 0}, 1});
    target.DrawText(text, {}, {-60, 100});
  });
  // Both variables must be set before the window is made, as SDL reads them when it chooses its
  // drivers.
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  for (const std::string renderer : {"opengl", "software"}) {
    setenv("SDL_RENDER_DRIVER", renderer.c_str(), 1);
    // A plain assignment would make the new window while the old canvas still exists.
    canvas.reset();
    canvas = Canvas::Window("Test", 300, 400);
    Paint();
    const Surface before = std::move(picture);
    for (const SDL_EventType event : {SDL_RENDER_TARGETS_RESET, SDL_RENDER_DEVICE_RESET}) {
      if (LoseTextures()) {
        Paint();
        // Makes sure that the loss can be seen; otherwise the comparison after the event would
        // prove nothing.
        EXPECT_FALSE(LookAlike(*picture, *before));
      }
      // The event is what tells the canvas to make its textures anew. The software renderer has
      // lost nothing and must merely look the same afterwards.
      canvas->Take({.type = event});
      Paint();
      EXPECT_TRUE(LookAlike(*picture, *before)) << renderer << ", " << event;
    }
  }
}

}  // namespace
}  // namespace engine
