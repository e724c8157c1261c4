#include "engine/draw/canvas.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <stdexcept>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/draw/blend.h"
#include "engine/draw/cover.h"
#include "engine/draw/picture.h"
#include "engine/draw/stretched.h"
#include "engine/draw/turned.h"
#include "engine/text/log.h"
#include "engine/text/numbers.h"

namespace engine {
namespace {

struct CloseWindow {
  void operator()(SDL_Window* window) const {
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
};

// What lies far outside the picture stays there. Halves go up, also where a float has a little
// less: what moves by whole pixels keeps its look.
int Round(float value) {
  constexpr float kFar = 1e6f;
  return ToInt(std::floor(std::clamp(value, -kFar, kFar) + 0.501f));
}

Uint8 Byte(float part) {
  return static_cast<Uint8>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
}

Colour FromPixel(Uint32 pixel) {
  const auto part = [pixel](int shift) { return static_cast<float>(pixel >> shift & 255) / 255; };
  return {part(16), part(8), part(0), part(24)};
}

SDL_Color ToSdl(const Colour& colour) {
  return {Byte(colour.r), Byte(colour.g), Byte(colour.b), Byte(colour.a)};
}

// Upright as a telephone, the shape for which the interface is made.
SDL_Point WindowSize() {
  SDL_Rect desktop = {0, 0, 1080, 1920};
  SDL_GetDisplayUsableBounds(0, &desktop);
  const int height = desktop.h * 95 / 100;  // leaves room for the title bar
  return {height * 9 / 16, height};
}

void Save(SDL_Surface& picture, const std::string& file) {
  if (IMG_SavePNG(&picture, file.c_str()) != 0) LogError(file + ": " + SDL_GetError());
}

// White, and ever clearer from its middle to its edge.
Surface MakeGlow() {
  constexpr int kSize = 64;
  Surface glow = MakeSurface(kSize, kSize);
  for (int y = 0; y < kSize; ++y) {
    Uint32* row = PixelRow(*glow, y);
    for (int x = 0; x < kSize; ++x) {
      const Vec2 from_middle = {static_cast<float>(2 * x + 1) / kSize - 1,
                                static_cast<float>(2 * y + 1) / kSize - 1};
      const float light = std::max(0.0f, 1 - LengthSquared(from_middle));
      row[x] = static_cast<Uint32>(Byte(light * light)) << 24 | 0xFFFFFF;
    }
  }
  return glow;
}

// Light is soft, so its map needs only one cell for so many pixels.
constexpr int kShadeCell = 4;

}  // namespace

struct Canvas::Target {
  std::unique_ptr<SDL_Window, CloseWindow> window;
  Surface memory;  // in place of a window
  std::shared_ptr<SDL_Renderer> renderer;
  bool has_no_card = false;  // SDL's own renderer does the work
  Stretched stretched;
  Turned turned;
  std::unique_ptr<SDL_Texture, FreeWith<SDL_DestroyTexture>> veil;
  Uint32 veil_pixel = 0;
  int veil_width = 0;

  SDL_Rect middle = {};
  View view;
  // Where the origin of the view lies. A whole pixel, so that things keep their distances while the
  // view moves.
  int origin_x = 0;
  int origin_y = 0;
  std::vector<SDL_Rect> clips;      // the last one holds; the first is the whole picture
  std::optional<SDL_Color> ground;  // still to be laid
  SDL_Rect ground_area = {};

  // Something that is drawn.
  struct Stroke {
    Picture* picture = nullptr;             // none: plain colour
    const Stretched::Copy* copy = nullptr;  // mirrored, and mostly in the size of the place
    SDL_Rect source = {};
    SDL_Rect place = {};
    SDL_Color tint = {};
    int flip = SDL_FLIP_NONE;
    bool covers = false;  // nothing shines through
    std::optional<Turned::Corner> corner;
  };
  // Without a card, the strokes of the world wait until it is known what lies in front of them.
  bool gathers = false;
  std::vector<Stroke> strokes;
  Cover cover;

  std::string save_to;
  std::unique_ptr<Picture> glow;
  std::unique_ptr<SDL_Texture, FreeWith<SDL_DestroyTexture>> shade;
  SDL_Point shade_size = {};

  SDL_Texture* ShadeMap() {
    const SDL_Point size = {(middle.w + kShadeCell - 1) / kShadeCell,
                            (middle.h + kShadeCell - 1) / kShadeCell};
    if (shade && size.x == shade_size.x && size.y == shade_size.y) return shade.get();
    if (!glow) glow = std::make_unique<Picture>(MakeGlow());
    shade_size = size;
    shade.reset(
        SDL_CreateTexture(renderer.get(), kPixelFormat, SDL_TEXTUREACCESS_TARGET, size.x, size.y));
    SDL_SetTextureBlendMode(shade.get(), SDL_BLENDMODE_MOD);
    SDL_SetTextureScaleMode(shade.get(), SDL_ScaleModeLinear);
    return shade.get();
  }

  int X(float x) const { return origin_x + Round(x * view.scale); }
  int Y(float y) const { return origin_y - Round(y * view.scale); }

  void Measure() {
    int width = 0;
    int height = 0;
    SDL_GetRendererOutputSize(renderer.get(), &width, &height);
    const int widest = window ? height * 3 / 4 : width;
    // Never empty, since others divide by it.
    const SDL_Point size = {std::max(1, std::min(width, widest)), std::max(1, height)};
    // Other sizes come now, and the player may be pulling at the window's edge.
    if (size.x != middle.w || size.y != middle.h) stretched = {};
    middle = {(width - size.x) / 2, 0, size.x, size.y};
    clips.assign(1, {0, 0, middle.w, middle.h});
  }

  void UseClip() {
    SDL_RenderSetClipRect(renderer.get(), clips.size() > 1 ? &clips.back() : nullptr);
  }

  bool IsVisible(const SDL_Rect& rect) const { return SDL_HasIntersection(&rect, &clips.back()); }

  // Fills a rectangle of a space with a part of a picture, or with plain colour without one.
  void Fill(Picture* picture, const SDL_Rect& source, const Object::Space& space, const Rect& rect,
            const Colour& colour) {
    if (space.b != 0 || space.c != 0) {
      if (!picture) {
        FillTurned(nullptr, source, space, rect, colour);
      } else if (const SDL_Rect& solid = picture->Look(source).solid; !SDL_RectEmpty(&solid)) {
        CopyTurned(*picture, solid, space, PartOf(rect, source, solid), colour);
      }
      return;
    }
    const int left = X(space.origin.x + space.a * rect.x);
    const int right = X(space.origin.x + space.a * (rect.x + rect.width));
    const int bottom = Y(space.origin.y + space.d * rect.y);
    const int top = Y(space.origin.y + space.d * (rect.y + rect.height));
    const SDL_Rect place = {std::min(left, right), std::min(top, bottom), std::abs(right - left),
                            std::abs(bottom - top)};
    if (!picture) {
      FillPlain(place, ToSdl(colour));
      return;
    }
    const int flip =
        (right < left ? SDL_FLIP_HORIZONTAL : 0) | (bottom < top ? SDL_FLIP_VERTICAL : 0);
    Copy(*picture, source, place, colour, flip);
  }

  // The ground comes with the first thing that is drawn, unless that covers all of it: a map does.
  void LayGround(const SDL_Rect& first = {}, bool opaque = false) {
    if (!ground) return;
    const SDL_Color colour = *std::exchange(ground, std::nullopt);
    SDL_Rect covered = {};
    SDL_IntersectRect(&first, &ground_area, &covered);
    if (SDL_RectEmpty(&ground_area) || (opaque && SDL_RectEquals(&covered, &ground_area))) return;
    SDL_SetRenderDrawBlendMode(renderer.get(), SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(renderer.get(), colour.r, colour.g, colour.b, 255);
    SDL_RenderFillRect(renderer.get(), &ground_area);
  }

  void FillPlain(const SDL_Rect& place, const SDL_Color& colour) {
    if (colour.a == 0 || !IsVisible(place)) return;
    Lay({.place = place, .tint = colour, .covers = colour.a == 255});
  }

  void Lay(const Stroke& stroke) {
    if (gathers) {
      strokes.push_back(stroke);
    } else {
      Make(stroke);
    }
  }

  void Make(const Stroke& stroke) {
    if (!stroke.picture) {
      MakePlain(stroke.place, stroke.tint);
    } else if (stroke.corner) {
      LayGround();
      turned.Draw(*renderer, stroke.picture->pixels(), stroke.source, *stroke.corner, stroke.place,
                  stroke.tint);
    } else {
      MakeCopy(stroke);
    }
  }

  // Leaves out what nobody would see.
  void MakeStrokes() {
    constexpr std::size_t kFew = 16;  // not worth the look
    if (strokes.size() > kFew) {
      cover.Begin(clips.back());
      std::for_each(strokes.rbegin(), strokes.rend(), [this](Stroke& stroke) { Uncover(stroke); });
    }
    for (const Stroke& stroke : strokes) {
      if (stroke.place.h > 0) Make(stroke);
    }
    strokes.clear();
  }

  // Leaves out what is covered, and covers what lies behind.
  void Uncover(Stroke& stroke) {
    static const std::vector<ShownRow> none;
    const SDL_Rect all = stroke.place;
    const bool fits = stroke.source.w == all.w && stroke.source.h == all.h;
    const std::vector<ShownRow>& rows = stroke.copy && fits ? stroke.copy->rows : none;
    const SDL_Rect open = cover.Open(all, rows);
    if (stroke.covers || (stroke.tint.a == 255 && !rows.empty())) cover.Add(all, rows);
    if (open.h == 0 || stroke.corner) {
      stroke.place = open;
    } else if (!rows.empty() && !stroke.covers) {
      stroke.place = open;
      stroke.source.y += open.y - all.y;
      stroke.source.h = open.h;
    }
  }

  void MakePlain(const SDL_Rect& place, const SDL_Color& colour) {
    LayGround(place, colour.a == 255);
    constexpr int kLarge = 1 << 16;
    if (has_no_card && colour.a < 255 && place.w * place.h > kLarge) {
      FillWithVeil(place, colour);
      return;
    }
    SDL_SetRenderDrawBlendMode(renderer.get(),
                               colour.a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetRenderDrawColor(renderer.get(), colour.r, colour.g, colour.b, colour.a);
    SDL_RenderFillRect(renderer.get(), &place);
  }

  // SDL's own renderer blends a picture without clear pixels in a third of the time that it takes
  // for a fill, and the cover behind a dialog is as large as the screen.
  void FillWithVeil(const SDL_Rect& place, const SDL_Color& colour) {
    constexpr int kRows = 32;
    const Uint32 pixel = static_cast<Uint32>(colour.r << 16 | colour.g << 8 | colour.b);
    SDL_Rect rest = {};
    SDL_IntersectRect(&place, &clips.back(), &rest);
    if (!veil || veil_pixel != pixel || veil_width < rest.w) {
      const Surface rows(
          SDL_CreateRGBSurfaceWithFormat(0, middle.w, kRows, 32, SDL_PIXELFORMAT_RGB888));
      SDL_FillRect(rows.get(), nullptr, pixel);
      veil.reset(MakeTexture(*renderer, *rows));
      veil_pixel = pixel;
      veil_width = middle.w;
    }
    SDL_SetTextureAlphaMod(veil.get(), colour.a);
    for (; rest.h > 0; rest.y += kRows, rest.h -= kRows) {
      const SDL_Rect source = {0, 0, rest.w, std::min(kRows, rest.h)};
      const SDL_Rect strip = {rest.x, rest.y, source.w, source.h};
      SDL_RenderCopy(renderer.get(), veil.get(), &source, &strip);
    }
  }

  // Where a part of the source comes to lie when all of it fills the rectangle.
  static Rect PartOf(const Rect& rect, const SDL_Rect& source, const SDL_Rect& part) {
    const float width = rect.width / static_cast<float>(source.w);
    const float height = rect.height / static_cast<float>(source.h);
    return {rect.x + width * static_cast<float>(part.x - source.x),
            rect.y + height * static_cast<float>(source.y + source.h - part.y - part.h),
            width * static_cast<float>(part.w), height * static_cast<float>(part.h)};
  }

  // Leaves out the clear margins, where each pixel becomes a whole number of them.
  static void Trim(const SDL_Rect& solid, int flip, SDL_Rect& source, SDL_Rect& place) {
    if (place.w % source.w != 0 || place.h % source.h != 0) return;
    const SDL_Point times = {place.w / source.w, place.h / source.h};
    const int left = (flip & SDL_FLIP_HORIZONTAL) != 0 ? source.x + source.w - solid.x - solid.w
                                                       : solid.x - source.x;
    const int top = (flip & SDL_FLIP_VERTICAL) != 0 ? source.y + source.h - solid.y - solid.h
                                                    : solid.y - source.y;
    place = {place.x + left * times.x, place.y + top * times.y, solid.w * times.x,
             solid.h * times.y};
    source = solid;
  }

  void Copy(Picture& picture, SDL_Rect source, SDL_Rect place, const Colour& colour,
            int flip = SDL_FLIP_NONE) {
    if (!IsVisible(place)) return;
    const Picture::Piece& piece = picture.Look(source);
    if (piece.plain) {
      FillPlain(place, ToSdl(FromPixel(piece.first) * colour));
      return;
    }
    Trim(piece.solid, flip, source, place);
    if (!IsVisible(place)) return;
    const Stretched::Copy* copy = nullptr;
    const auto use = [&](SDL_Point size) {
      copy = stretched.Find(*renderer, picture, source, size, flip);
      if (!copy) return;
      source = {0, 0, size.x, size.y};
      flip = SDL_FLIP_NONE;
    };
    constexpr int kMostPixels = 1 << 23;  // some maps on the largest screens have more
    if (has_no_card && picture.has_pixels() && place.w * place.h <= kMostPixels) {
      if (source.w != place.w || source.h != place.h || flip != 0) use({place.w, place.h});
      // To mirror takes longer than to stretch, so that what breathes is at least mirrored once.
      if (!copy && flip != 0) use({source.w, source.h});
    }
    const SDL_Color tint = ToSdl(colour);
    Lay({&picture, copy, source, place, tint, flip, piece.opaque && tint.a == 255, {}});
  }

  void MakeCopy(const Stroke& stroke) {
    const auto& [picture, copy, source, place, tint, flip, covers, corner] = stroke;
    SDL_Texture* texture = copy ? copy->texture.get() : picture->TextureFor(renderer);
    if (!texture) return;
    LayGround(place, covers);
    // Where nothing shines through, pixels are copied, which takes a fraction of the time.
    SDL_SetTextureBlendMode(texture, covers ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetTextureColorMod(texture, tint.r, tint.g, tint.b);
    SDL_SetTextureAlphaMod(texture, tint.a);
    if (flip == SDL_FLIP_NONE) {
      SDL_RenderCopy(renderer.get(), texture, &source, &place);
    } else {
      SDL_RenderCopyEx(renderer.get(), texture, &source, &place, 0, nullptr,
                       static_cast<SDL_RendererFlip>(flip));
    }
  }

  void CopyTurned(Picture& picture, const SDL_Rect& source, const Object::Space& space,
                  const Rect& rect, const Colour& colour) {
    if (!has_no_card || !picture.has_pixels()) {
      FillTurned(picture.TextureFor(renderer), source, space, rect, colour);
      return;
    }
    const auto point = [&](float x, float y) {
      const Vec3 at = space.ToWorld({x, y, 0});
      return Exact({at.x, at.y});
    };
    const SDL_FPoint at = point(rect.x, rect.y + rect.height);
    const SDL_FPoint right = point(rect.x + rect.width, rect.y + rect.height);
    const SDL_FPoint below = point(rect.x, rect.y);
    const Turned::Corner corner = {
        at, {right.x - at.x, right.y - at.y}, {below.x - at.x, below.y - at.y}};
    const SDL_Rect all = Turned::Around(corner);
    SDL_Rect place = {};
    if (!SDL_IntersectRect(&all, &clips.back(), &place)) return;
    Lay({.picture = &picture,
         .source = source,
         .place = place,
         .tint = ToSdl(colour),
         .corner = corner});
  }

  void FillTurned(SDL_Texture* texture, const SDL_Rect& source, const Object::Space& space,
                  const Rect& rect, const Colour& colour) {
    int width = 1;
    int height = 1;
    if (texture) {
      SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
      SDL_SetTextureColorMod(texture, 255, 255, 255);
      SDL_SetTextureAlphaMod(texture, 255);
      SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
    }
    const SDL_Color tint = ToSdl(colour);
    const auto corner = [&](float right, float up) {
      const Vec3 at = space.ToWorld({rect.x + rect.width * right, rect.y + rect.height * up, 0});
      return SDL_Vertex{Exact({at.x, at.y}),
                        tint,
                        {(static_cast<float>(source.x) + static_cast<float>(source.w) * right) /
                             static_cast<float>(width),
                         (static_cast<float>(source.y) + static_cast<float>(source.h) * (1 - up)) /
                             static_cast<float>(height)}};
    };
    FillCorners(texture, {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)});
  }

  SDL_FPoint Exact(Vec2 point) const {
    return {static_cast<float>(origin_x) + point.x * view.scale,
            static_cast<float>(origin_y) - point.y * view.scale};
  }

  void FillCorners(SDL_Texture* texture, const std::array<SDL_Vertex, 4>& corners) {
    MakeStrokes();
    LayGround();
    SDL_SetRenderDrawBlendMode(renderer.get(), SDL_BLENDMODE_BLEND);
    constexpr int kTriangles[] = {0, 1, 2, 0, 2, 3};
    SDL_RenderGeometry(renderer.get(), texture, corners.data(), 4, kTriangles, 6);
  }
};

Canvas::Canvas(std::unique_ptr<Target> target) : target_(std::move(target)) {
  if (!target_->renderer) throw std::runtime_error(SDL_GetError());
  SDL_RendererInfo info = {};
  SDL_GetRendererInfo(target_->renderer.get(), &info);
  target_->has_no_card = (info.flags & SDL_RENDERER_SOFTWARE) != 0;
  target_->Measure();
}

Canvas::~Canvas() = default;

std::unique_ptr<Canvas> Canvas::Window(const std::string& title, int width, int height) {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
  // SDL's last resort, which nobody sees.
  if (SDL_GetCurrentVideoDriver() == std::string("offscreen") &&
      !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error("There is no display to open a window on.");
  }
  const SDL_Point size = width > 0 && height > 0 ? SDL_Point{width, height} : WindowSize();
  auto target = std::make_unique<Target>();
  target->window.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED,
                                        SDL_WINDOWPOS_CENTERED, size.x, size.y,
                                        SDL_WINDOW_RESIZABLE));
  if (!target->window) throw std::runtime_error(SDL_GetError());
  SDL_SetWindowMinimumSize(target->window.get(), 270, 360);  // texts can still be read
  target->renderer.reset(SDL_CreateRenderer(target->window.get(), -1, SDL_RENDERER_PRESENTVSYNC),
                         SDL_DestroyRenderer);
  return std::unique_ptr<Canvas>(new Canvas(std::move(target)));
}

std::unique_ptr<Canvas> Canvas::InMemory(int width, int height, bool like_a_card) {
  auto target = std::make_unique<Target>();
  target->memory = MakeSurface(width, height);
  target->renderer.reset(SDL_CreateSoftwareRenderer(target->memory.get()), SDL_DestroyRenderer);
  std::unique_ptr<Canvas> canvas(new Canvas(std::move(target)));
  canvas->target_->has_no_card = !like_a_card;
  return canvas;
}

int Canvas::width() const {
  return target_->middle.w;
}

int Canvas::height() const {
  return target_->middle.h;
}

Vec2 Canvas::ScreenSize() {
  if (!exists()) return {1080, 1920};
  return {static_cast<float>(Get().width()), static_cast<float>(Get().height())};
}

Vec2 Canvas::FromWindow(Vec2 point) const {
  return {point.x - static_cast<float>(target_->middle.x),
          static_cast<float>(target_->middle.h) - point.y};
}

void Canvas::Begin(const Colour& ground, const Rect& open) {
  SDL_Renderer* renderer = target_->renderer.get();
  SDL_RenderSetViewport(renderer, nullptr);
  SDL_RenderSetClipRect(renderer, nullptr);
  target_->Measure();
  if (target_->middle.x > 0) {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    SDL_RenderSetViewport(renderer, &target_->middle);
  }
  SetView({{static_cast<float>(width()) / 2, static_cast<float>(height()) / 2}, 1});
  const Vec2 size = {static_cast<float>(width()), static_cast<float>(height())};
  if (open.height < 1) {
    // What covers the rest may have round corners. Whole vectors of pixels fill in half the time.
    const int corner = (width() / 40 + 15) / 16 * 16;
    const int top = Round(open.y * size.y);
    const int bottom = Round((open.y + open.height) * size.y);
    for (const int x : {0, width() - corner}) {
      target_->FillPlain({x, 0, corner, top}, ToSdl(ground));
      target_->FillPlain({x, bottom, corner, height() - bottom}, ToSdl(ground));
    }
  }
  PushClip({open.x * size.x, open.y * size.y, open.width * size.x, open.height * size.y});
  target_->ground_area = target_->clips.back();
  target_->ground = ToSdl(ground);
  target_->gathers = target_->has_no_card;
}

void Canvas::End() {
  target_->MakeStrokes();
  target_->LayGround();
  SDL_Renderer* renderer = target_->renderer.get();
  if (!target_->save_to.empty()) {
    const Surface read = MakeSurface(width(), height());
    SDL_RenderReadPixels(renderer, nullptr, kPixelFormat, read->pixels, read->pitch);
    Save(*read, std::exchange(target_->save_to, {}));
  }
  SDL_RenderPresent(renderer);
  target_->stretched.EndFrame();
}

void Canvas::SetView(const View& view) {
  target_->view = view;
  // Where half a pixel is left over, what spans an odd width still starts at its edge.
  target_->origin_x = width() - Round(static_cast<float>(width()) / 2 + view.middle.x * view.scale);
  target_->origin_y = Round(static_cast<float>(height()) / 2 + view.middle.y * view.scale);
}

bool Canvas::IsHidden() const {
  constexpr Uint32 kHidden = SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN;
  return target_->window && (SDL_GetWindowFlags(target_->window.get()) & kHidden) != 0;
}

int Canvas::PicturesASecond() const {
  SDL_RendererInfo renderer = {};
  SDL_DisplayMode display = {};
  SDL_Window* window = target_->window.get();
  if (!window || SDL_GetRendererInfo(target_->renderer.get(), &renderer) != 0 ||
      (renderer.flags & SDL_RENDERER_PRESENTVSYNC) == 0 ||
      SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &display) != 0) {
    return 0;
  }
  return display.refresh_rate;
}

const Canvas::View& Canvas::view() const {
  return target_->view;
}

void Canvas::Draw(const Sprite& sprite, const Object::Space& space, const Colour& colour,
                  float part_shown) {
  const Sprite::Part* part = sprite.part();
  if (!part || colour.a <= 0 || !(part_shown > 0)) return;
  // Whole pixels, and at least one as long as there is anything to show.
  const int shown = part_shown >= 1
                        ? part->width
                        : static_cast<int>(std::ceil(static_cast<float>(part->width) * part_shown));
  const auto units = [part](float pixels) { return pixels / part->pixels_per_unit; };
  const auto width = static_cast<float>(part->width);
  const auto height = static_cast<float>(part->height);
  const SDL_Rect source = {part->x, part->y, shown, part->height};
  target_->Fill(part->picture.get(), source, space,
                {-units(part->pivot.x * width), -units(part->pivot.y * height),
                 units(static_cast<float>(shown)), units(height)},
                colour);
}

void Canvas::DrawStretched(const Sprite& sprite, const Object::Space& space, const Rect& rect,
                           const Colour& colour, float border_scale) {
  if (colour.a <= 0) return;
  const Sprite::Part* part = sprite.part();
  if (!part) {
    target_->Fill(nullptr, {}, space, rect, colour);
    return;
  }

  // Where the three columns and rows begin and end, in the picture and in the rectangle. Borders
  // that have no room shrink together.
  const auto divide = [border_scale](int low, int high, int pixels, float start, float length) {
    const auto whole = static_cast<float>(low + high) * border_scale;
    const float scale = whole > length ? border_scale * length / whole : border_scale;
    return std::pair{std::array{0, low, pixels - high, pixels},
                     std::array{start, start + static_cast<float>(low) * scale,
                                start + length - static_cast<float>(high) * scale, start + length}};
  };
  const auto [columns, x] = divide(part->left, part->right, part->width, rect.x, rect.width);
  const auto [rows, y] = divide(part->bottom, part->top, part->height, rect.y, rect.height);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const SDL_Rect source = {part->x + columns[column], part->y + part->height - rows[row + 1],
                               columns[column + 1] - columns[column], rows[row + 1] - rows[row]};
      if (source.w <= 0 || source.h <= 0) continue;
      target_->Fill(part->picture.get(), source, space,
                    {x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]}, colour);
    }
  }
}

void Canvas::DrawText(const TextLayout& text, const Object::Space& space, Vec2 at,
                      const Colour& colour) {
  const float scale = target_->view.scale * std::hypot(space.a, space.b);
  if (colour.a <= 0 || text.size().y * scale < 1) return;
  const TextLayout::Ink& ink = text.InkAt(scale);
  const SDL_Rect source = {0, 0, ink.picture->width(), ink.picture->height()};
  if (ink.scale == scale && space.b == 0 && space.a > 0 && space.d > 0) {
    const Vec3 corner = space.ToWorld({at.x, at.y, 0});
    target_->Copy(
        *ink.picture, source,
        {target_->X(corner.x) - ink.margin, target_->Y(corner.y) - ink.margin, source.w, source.h},
        colour);
  } else {
    const auto units = [&](int pixels) { return static_cast<float>(pixels) / ink.scale; };
    target_->Fill(ink.picture.get(), source, space,
                  {at.x - units(ink.margin), at.y - units(source.h - ink.margin), units(source.w),
                   units(source.h)},
                  colour);
  }
  target_->MakeStrokes();  // the next text may take the place of this one's picture
  ink.picture->LeaveToRenderer();
}

void Canvas::DrawLine(Vec2 from, Vec2 to, float width, const Colour& from_colour,
                      const Colour& to_colour) {
  const float length = Distance(from, to);
  if (length <= 0) return;
  const Vec2 side = Vec2{from.y - to.y, to.x - from.x} * (width / 2 / length);
  const SDL_Color first = ToSdl(from_colour);
  const SDL_Color last = ToSdl(to_colour);
  const bool is_plain =
      std::tie(first.r, first.g, first.b, first.a) == std::tie(last.r, last.g, last.b, last.a);
  if (from.x == to.x && is_plain) {  // a rectangle takes a fraction of the time
    const float low = std::min(from.y, to.y);
    target_->Fill(nullptr, {}, {}, {from.x - width / 2, low, width, length}, from_colour);
    return;
  }
  const auto corner = [this](Vec2 at, const Colour& colour) {
    return SDL_Vertex{target_->Exact(at), ToSdl(colour), {}};
  };
  target_->FillCorners(nullptr, {corner(from + side, from_colour), corner(from - side, from_colour),
                                 corner(to - side, to_colour), corner(to + side, to_colour)});
}

void Canvas::Shade(const Colour& everywhere, const std::vector<Glow>& glows) {
  SDL_Renderer* renderer = target_->renderer.get();
  SDL_Texture* shade = target_->ShadeMap();
  if (!shade) return;
  target_->MakeStrokes();
  target_->LayGround();
  SDL_SetRenderTarget(renderer, shade);
  const SDL_Color dim = ToSdl(everywhere);
  SDL_SetRenderDrawColor(renderer, dim.r, dim.g, dim.b, 255);
  SDL_RenderClear(renderer);
  SDL_Texture* glow_texture = target_->glow->TextureFor(target_->renderer);
  SDL_SetTextureBlendMode(glow_texture, SDL_BLENDMODE_ADD);
  for (const Glow& glow : glows) {
    const SDL_FPoint middle = target_->Exact(glow.at);
    const float radius = glow.radius * target_->view.scale;
    const SDL_FRect place = {(middle.x - radius) / kShadeCell, (middle.y - radius) / kShadeCell,
                             2 * radius / kShadeCell, 2 * radius / kShadeCell};
    const SDL_Color tint = ToSdl(glow.colour);
    SDL_SetTextureColorMod(glow_texture, tint.r, tint.g, tint.b);
    SDL_RenderCopyF(renderer, glow_texture, nullptr, &place);
  }
  SDL_SetRenderTarget(renderer, nullptr);
  const SDL_Rect all = {0, 0, target_->shade_size.x * kShadeCell,
                        target_->shade_size.y * kShadeCell};
  SDL_RenderCopy(renderer, shade, nullptr, &all);
}

void Canvas::PushClip(const Rect& rect) {
  target_->MakeStrokes();
  target_->LayGround();
  const int left = target_->X(rect.x);
  const int top = target_->Y(rect.y + rect.height);
  const SDL_Rect wanted = {left, top, target_->X(rect.x + rect.width) - left,
                           target_->Y(rect.y) - top};
  SDL_Rect both = {};
  SDL_IntersectRect(&wanted, &target_->clips.back(), &both);
  target_->clips.push_back(both);
  target_->UseClip();
}

void Canvas::PopClip() {
  target_->MakeStrokes();
  if (target_->clips.size() > 1) target_->clips.pop_back();
  if (target_->clips.size() == 1) target_->gathers = false;  // what follows hides hardly anything
  target_->UseClip();
}

void Canvas::SavePicture(const std::string& file) {
  if (target_->memory) {
    Save(*target_->memory, file);
  } else {
    target_->save_to = file;
  }
}

}  // namespace engine
