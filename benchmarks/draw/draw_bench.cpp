#include <benchmark/benchmark.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/data/files.h"
#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_view.h"
#include "engine/draw/stretched.h"
#include "engine/draw/text_ink.h"
#include "engine/scene/runtime.h"
#include "goal.h"

// What the painter adds to the work of SDL: a crowd of 500 figures, half of them mirrored, and 50
// names over them, on a picture as large as the design.

namespace engine {
namespace {

constexpr int kWidth = 1080;
constexpr int kHeight = 1920;
constexpr int kPixelsPerUnit = 60;
constexpr int kFigures = 500;
constexpr int kNames = 50;

// Where things stand, in pixels from the upper left corner.
SDL_Point PlaceOf(int number) {
  return {number * 397 % kWidth, number * 811 % kHeight};
}
Vec3 WorldPlaceOf(int number) {
  const SDL_Point place = PlaceOf(number);
  return {static_cast<float>(place.x - kWidth / 2) / kPixelsPerUnit,
          static_cast<float>(kHeight / 2 - place.y) / kPixelsPerUnit, 0};
}

TextLayout NameOf(int number) {
  TextStyle style;
  style.size = 32.0f / kPixelsPerUnit;
  return TextLayout("Wanderer " + std::to_string(100 + number), style);
}

class Name : public WorldDrawn {
 public:
  explicit Name(int number) : text_(NameOf(number)) {}
  void Draw(Canvas& canvas) const override { canvas.DrawText(text_, object().space(), {}); }

 private:
  TextLayout text_;
};

void Ours(benchmark::State& state) {
  const Files files(GAME_ROOT);
  Runtime runtime;
  const std::unique_ptr<Canvas> canvas = Canvas::InMemory(kWidth, kHeight);
  Painter painter;
  runtime.scene.Make("camera").Add<Camera>().size =
      static_cast<float>(kHeight) / (2 * kPixelsPerUnit);
  for (int i = 0; i < kFigures; ++i) {
    Object& object = runtime.scene.Make("figure");
    object.SetPosition(WorldPlaceOf(i));
    object.SetScale({i % 2 == 0 ? 1.0f : -1.0f, 1});
    object.Add<SpriteView>().sprite = Sprite::Named("hero_1/idle_0");
  }
  for (int i = 0; i < kNames; ++i) {
    Object& object = runtime.scene.Make("name");
    object.SetPosition(WorldPlaceOf(i));
    object.Add<Name>(i);
  }
  for (auto _ : state) painter.Paint(*canvas);
}

void Bare(benchmark::State& state) {
  const Files files(GAME_ROOT);
  const Surface picture = MakeSurface(kWidth, kHeight);
  const std::shared_ptr<SDL_Renderer> renderer(SDL_CreateSoftwareRenderer(picture.get()),
                                               SDL_DestroyRenderer);
  const Sprite::Part& figure = *Sprite::Named("hero_1/idle_0").part();
  const SDL_Rect source = {figure.x, figure.y, figure.width, figure.height};
  const int size = figure.width * 3;
  // As large as they are drawn, and those that look to the left.
  Stretched stretched;
  const auto figures = [&](int flip) {
    return stretched.Find(*renderer, *figure.picture, source, {size, size}, flip);
  };
  for (const int flip : {SDL_FLIP_NONE, SDL_FLIP_HORIZONTAL}) figures(flip);
  SDL_Texture* const looks[] = {figures(SDL_FLIP_NONE)->texture.get(),
                                figures(SDL_FLIP_HORIZONTAL)->texture.get()};
  for (SDL_Texture* look : looks) SDL_SetTextureBlendMode(look, SDL_BLENDMODE_BLEND);
  std::vector<std::unique_ptr<Picture>> names;
  for (int i = 0; i < kNames; ++i) {
    const TextLayout text = NameOf(i);
    names.push_back(
        std::make_unique<Picture>(WriteText(text.runs(), text.size(), kPixelsPerUnit, 0, 0)));
  }
  for (auto _ : state) {
    SDL_SetRenderDrawColor(renderer.get(), 0, 0, 0, 255);
    SDL_RenderClear(renderer.get());
    for (int i = 0; i < kFigures; ++i) {
      const SDL_Point place = PlaceOf(i);
      const SDL_Rect rect = {place.x - size / 2, place.y - size, size, size};
      SDL_RenderCopy(renderer.get(), looks[i % 2], nullptr, &rect);
    }
    for (int i = 0; i < kNames; ++i) {
      const SDL_Point place = PlaceOf(i);
      const SDL_Rect rect = {place.x, place.y, names[i]->width(), names[i]->height()};
      SDL_RenderCopy(renderer.get(), names[i]->TextureFor(renderer), nullptr, &rect);
    }
    SDL_RenderPresent(renderer.get());
  }
}

BENCHMARK(Ours)->Name("draw/ours")->Unit(benchmark::kMillisecond);
BENCHMARK(Bare)->Name("draw/bare")->Unit(benchmark::kMillisecond);
const Goal kDraw = Goal::Ratio("draw", "draw/ours", "draw/bare", 1.5);

}  // namespace
}  // namespace engine
