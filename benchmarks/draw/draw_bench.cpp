/*
 * Draws the same scene through the engine's Painter and through direct SDL calls, and compares the
 * two times. Ours builds scene objects once and lets the painter find and draw them in every pass;
 * Bare prepares textures and names beforehand and then only issues the draw calls. PlaceOf gives
 * both sides the same places. The flag like_a_card shrinks the picture to a tenth in each
 * direction, so that filling pixels weighs little.
 */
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
// names over them, on a picture as large as the design. A graphics card fills the pixels itself;
// what it leaves to the processor is measured on a small picture.

namespace engine {
namespace {

constexpr int kWidth = 1080;
constexpr int kHeight = 1920;
constexpr int kPixelsPerUnit = 60;
constexpr int kShrinkForCard = 10;
constexpr int kFigures = 500;
constexpr int kNames = 50;

// Where things stand, in pixels from the upper left corner.
SDL_Point PlaceOf(int number) {
  // Scatters without a random generator: number 3 gives 1191 % 1080 = 111 and 2433 % 1920 = 513.
  // The same number gives the same place on both sides.
  return {number * 397 % kWidth, number * 811 % kHeight};
}
Vec3 WorldPlaceOf(int number) {
  const SDL_Point place = PlaceOf(number);
  // The world has its origin in the middle and y pointing up, so the upper left pixel (0, 0)
  // becomes (-9, 16).
  return {static_cast<float>(place.x - kWidth / 2) / kPixelsPerUnit,
          static_cast<float>(kHeight / 2 - place.y) / kPixelsPerUnit, 0};
}

TextLayout NameOf(int number) {
  TextStyle style;
  // In world units; at 60 pixels per unit it comes to 32 pixels, on the small picture to 3.2.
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

void Ours(benchmark::State& state, bool like_a_card) {
  const Files files(GAME_ROOT);
  Runtime runtime;
  const int shrink = like_a_card ? kShrinkForCard : 1;
  const std::unique_ptr<Canvas> canvas =
      Canvas::InMemory(kWidth / shrink, kHeight / shrink, like_a_card);
  Painter painter;
  // 1920 / 120 = 16, half the height of the picture in units, which matches the 16 that
  // WorldPlaceOf gives for the upper edge.
  runtime.scene.Make("camera").Add<Camera>().size =
      static_cast<float>(kHeight) / (2 * kPixelsPerUnit);
  for (int i = 0; i < kFigures; ++i) {
    Object& object = runtime.scene.Make("figure");
    object.SetPosition(WorldPlaceOf(i));
    // Odd figures are mirrored by a negative width, the counterpart of the flipped look that Bare
    // picks with i % 2.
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

void Bare(benchmark::State& state, bool like_a_card) {
  const Files files(GAME_ROOT);
  const int shrink = like_a_card ? kShrinkForCard : 1;
  const Surface picture = MakeSurface(kWidth / shrink, kHeight / shrink);
  // The renderer draws into the pixels of picture, which is declared first and therefore outlives
  // it.
  const std::shared_ptr<SDL_Renderer> renderer(SDL_CreateSoftwareRenderer(picture.get()),
                                               SDL_DestroyRenderer);
  const Sprite::Part& figure = *Sprite::Named("hero_1/idle_0").part();
  const SDL_Rect source = {figure.x, figure.y, figure.width, figure.height};
  // Three times the source width, used for both sides of the square. A figure 20 pixels wide would
  // be 60, or 6 on the small picture.
  const int size = figure.width * 3 / shrink;
  struct Look {
    SDL_Texture* texture;
    SDL_Rect source;
    SDL_RendererFlip flip;
  };
  std::vector<Look> looks;
  Stretched stretched;
  for (const SDL_RendererFlip flip : {SDL_FLIP_NONE, SDL_FLIP_HORIZONTAL}) {
    // As on a card, SDL scales and flips the original at every draw. Otherwise the look is a copy
    // already stretched and mirrored, so it is drawn whole and without a flip.
    if (like_a_card) {
      looks.push_back({figure.picture->TextureFor(renderer), source, flip});
      continue;
    }
    // As large as they are drawn, and those that look to the left: made at the second time.
    stretched.Find(*renderer, *figure.picture, source, {size, size}, flip);
    const auto& copy = *stretched.Find(*renderer, *figure.picture, source, {size, size}, flip);
    // Only the raw texture pointer is kept, so stretched has to live as long as the looks are
    // drawn.
    looks.push_back({copy.texture.get(), {0, 0, size, size}, SDL_FLIP_NONE});
  }
  // Without blending, the transparent parts of a figure would overwrite what lies behind it.
  for (const Look& look : looks) SDL_SetTextureBlendMode(look.texture, SDL_BLENDMODE_BLEND);
  std::vector<std::unique_ptr<Picture>> names;
  for (int i = 0; i < kNames; ++i) {
    const TextLayout text = NameOf(i);
    const float scale = static_cast<float>(kPixelsPerUnit) / static_cast<float>(shrink);
    // The names are laid out and written before the loop, so the bare side pays only for copying
    // them.
    names.push_back(std::make_unique<Picture>(WriteText(text.runs(), text.size(), scale, 0, 0)));
  }
  for (auto _ : state) {
    SDL_SetRenderDrawColor(renderer.get(), 0, 0, 0, 255);
    SDL_RenderClear(renderer.get());
    for (int i = 0; i < kFigures; ++i) {
      const SDL_Point place = PlaceOf(i);
      // The place is the middle of the lower edge: figure 1 stands at (397, 811), and with a size
      // of 60 its rectangle starts at (367, 751).
      const SDL_Rect rect = {place.x / shrink - size / 2, place.y / shrink - size, size, size};
      const auto& [texture, part, flip] = looks[static_cast<std::size_t>(i % 2)];
      SDL_RenderCopyEx(renderer.get(), texture, &part, &rect, 0, nullptr, flip);
    }
    for (int i = 0; i < kNames; ++i) {
      const SDL_Point place = PlaceOf(i);
      const SDL_Rect rect = {place.x / shrink, place.y / shrink, names[i]->width(),
                             names[i]->height()};
      SDL_RenderCopy(renderer.get(), names[i]->TextureFor(renderer), nullptr, &rect);
    }
    // SDL may queue draw calls; presenting makes it carry them out within the measured pass.
    SDL_RenderPresent(renderer.get());
  }
}

BENCHMARK_CAPTURE(Ours, plain, false)->Name("draw/ours")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Bare, plain, false)->Name("draw/bare")->Unit(benchmark::kMillisecond);
const Goal kDraw = Goal::Ratio("draw", "draw/ours", "draw/bare", 1.5);

BENCHMARK_CAPTURE(Ours, card, true)->Name("draw_card/ours")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Bare, card, true)->Name("draw_card/bare")->Unit(benchmark::kMillisecond);
const Goal kCardDraw = Goal::Ratio("draw_card", "draw_card/ours", "draw_card/bare", 1.5);

}  // namespace
}  // namespace engine
