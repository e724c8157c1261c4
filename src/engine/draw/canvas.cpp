/*
 * Turns sprites, text, lines and light given in units of a view into strokes on pixels and hands
 * them to a brush. Target holds the shared state: the display, the brush and light map made for
 * its size, the view with its origin, and the stack of clips. Begin measures the window, sets a
 * view of plain pixels and pushes the clip of the world. Sprites then go through Target::Fill,
 * which sends upright rectangles to FillPlain or Copy and turned ones to FillTurned. Popping back
 * to the first clip ends the world, and End empties the brush before the picture is shown.
 */
#include "engine/draw/canvas.h"

#include <SDL_events.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/draw/blend.h"
#include "engine/draw/display.h"
#include "engine/draw/light_map.h"
#include "engine/draw/picture.h"
#include "engine/draw/plain_brush.h"
#include "engine/text/numbers.h"

namespace engine {
namespace {

// What lies far outside the picture stays there. Halves go up, also where a float has a little
// less: what moves by whole pixels keeps its look.
int Round(float value) {
  // The bound keeps sums with an origin far within an int. 2.4995 gives floor(3.0005) = 3, just as
  // 2.5 does, and -0.5 gives 0.
  constexpr float kFar = 1e6f;
  return ToInt(std::floor(std::clamp(value, -kFar, kFar) + 0.501f));
}

// Alpha sits in the top byte, then red, green and blue.
Colour FromPixel(Uint32 pixel) {
  const auto part = [pixel](int shift) { return static_cast<float>(pixel >> shift & 255) / 255; };
  return {part(16), part(8), part(0), part(24)};
}

// Clamped first, since a part above 1 would not fit into a byte. Adding a half rounds to the
// nearest: 0.5 becomes 128.
SDL_Color ToSdl(const Colour& colour) {
  const auto byte = [](float part) {
    return static_cast<Uint8>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
  };
  return {byte(colour.r), byte(colour.g), byte(colour.b), byte(colour.a)};
}

// Where a part of the source comes to lie when all of it fills the rectangle.
Rect PartOf(const Rect& rect, const SDL_Rect& source, const SDL_Rect& part) {
  // The source counts y down and the rectangle up, so the height is taken from the source's lower
  // edge: of 10 rows, a part of 5 that starts at row 2 begins 3 rows above the bottom.
  const float width = rect.width / static_cast<float>(source.w);
  const float height = rect.height / static_cast<float>(source.h);
  return {rect.x + width * static_cast<float>(part.x - source.x),
          rect.y + height * static_cast<float>(source.y + source.h - part.y - part.h),
          width * static_cast<float>(part.w), height * static_cast<float>(part.h)};
}

// Leaves out the clear margins, where each pixel becomes a whole number of them.
void Trim(Stroke& stroke, const SDL_Rect& solid) {
  // These names refer to the stroke itself, so assigning to them below changes it.
  auto& [picture, source, place, tint, flip, covers] = stroke;
  if (place.w % source.w != 0 || place.h % source.h != 0) return;
  // With a source 10 wide on a place 20 wide this is 2, and a clear margin of 3 moves the place by
  // 6 pixels. The source must not be empty, as its size divides.
  const SDL_Point times = {place.w / source.w, place.h / source.h};
  // A flipped stroke shows its right margin on the left: with 10 columns of which 5 are solid from
  // the third on, that is 10 - 2 - 5 = 3.
  const int left = (flip & SDL_FLIP_HORIZONTAL) != 0 ? source.x + source.w - solid.x - solid.w
                                                     : solid.x - source.x;
  const int top = (flip & SDL_FLIP_VERTICAL) != 0 ? source.y + source.h - solid.y - solid.h
                                                  : solid.y - source.y;
  place = {place.x + left * times.x, place.y + top * times.y, solid.w * times.x, solid.h * times.y};
  source = solid;
}

}  // namespace

struct Canvas::Target {
  // Declared first and so destroyed last, after the brush and the light map that were given its
  // renderer.
  Display display;
  // These belong to a picture of one size: when the player pulls at the window's edge, other sizes
  // come for everything.
  std::unique_ptr<Brush> brush;
  std::unique_ptr<LightMap> light;
  // Refilled by each Shade; kept here so that its memory is used again.
  std::vector<LightMap::Glow> glows;

  // Empty until the first Measure, which therefore finds another size and makes the brush and the
  // light map.
  SDL_Rect middle = {};
  View view;
  // Where the origin of the view lies. A whole pixel, so that things keep their distances while the
  // view moves.
  int origin_x = 0;
  int origin_y = 0;
  std::vector<SDL_Rect> clips;  // the last one holds; the first is the whole picture

  // A window that only moves its middle keeps brush and light map. The clips start anew in any
  // case, so a push that was never popped does not reach into the next picture.
  void Measure() {
    const SDL_Rect now = display.Middle();
    if (now.w != middle.w || now.h != middle.h) {
      if (display.has_card()) {
        brush = std::make_unique<Brush>(display.renderer());
      } else {
        brush = std::make_unique<PlainBrush>(display.renderer());
      }
      light = std::make_unique<LightMap>(display.renderer(), now.w, now.h);
    }
    middle = now;
    clips.assign(1, {0, 0, middle.w, middle.h});
  }

  // Brush and light map belong to the old renderer and go before it does. The empty middle makes
  // Measure build both again although the size may be the same. As this drops the pushed clips
  // too, it belongs between pictures, not between Begin and End.
  void Renew() {
    brush.reset();
    light.reset();
    middle = {};
    display.RenewRenderer();
    Measure();
  }

  // Only the distance from the whole origin is rounded, so equal coordinates meet on the same
  // pixel.
  int X(float x) const { return origin_x + Round(x * view.scale); }
  // Pixels count down from the top: with the origin at 960 and a scale of 60, a y of 2 lies at
  // 840.
  int Y(float y) const { return origin_y - Round(y * view.scale); }

  // Not rounded: turned corners and slanting lines would jitter on whole pixels.
  SDL_FPoint Exact(Vec2 point) const {
    return {static_cast<float>(origin_x) + point.x * view.scale,
            static_cast<float>(origin_y) - point.y * view.scale};
  }

  // An empty rectangle intersects nothing, so what rounds to no pixels is dropped here as well.
  bool IsVisible(const SDL_Rect& rect) const { return SDL_HasIntersection(&rect, &clips.back()); }

  // Fills a rectangle of a space with a part of a picture, or with plain colour without one.
  void Fill(Picture* picture, const SDL_Rect& source, const Object::Space& space, const Rect& rect,
            const Colour& colour) {
    // Without b and c the sides stay upright and two edges each way are enough; otherwise all four
    // corners are needed.
    if (space.b != 0 || space.c != 0) {
      FillTurned(picture, source, space, rect, ToSdl(colour));
      return;
    }
    // Each edge is rounded by itself and the size follows from them, so neighbours leave no gap:
    // edges at 0, 1.5 and 3 pixels become 0, 2 and 3, with widths of 2 and 1.
    const int left = X(space.origin.x + space.a * rect.x);
    const int right = X(space.origin.x + space.a * (rect.x + rect.width));
    const int bottom = Y(space.origin.y + space.d * rect.y);
    const int top = Y(space.origin.y + space.d * (rect.y + rect.height));
    // A negative a or d swaps the edges. The place still needs its upper left corner and a
    // positive size; the mirroring goes into the flip.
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

  void FillPlain(const SDL_Rect& place, const SDL_Color& colour) {
    if (colour.a == 0 || !IsVisible(place)) return;
    // Only full alpha covers; with anything less the things behind must still be drawn.
    brush->Lay({.place = place, .tint = colour, .covers = colour.a == 255});
  }

  void Copy(Picture& picture, const SDL_Rect& source, const SDL_Rect& place, const Colour& colour,
            int flip = SDL_FLIP_NONE) {
    if (!IsVisible(place)) return;
    const Picture::Piece& piece = picture.Look(source);
    // One colour needs no picture: the tinted pixel fills the place, and a clear one is dropped by
    // FillPlain.
    if (piece.plain) {
      FillPlain(place, ToSdl(FromPixel(piece.first) * colour));
      return;
    }
    const SDL_Color tint = ToSdl(colour);
    // A see-through tint makes even an opaque piece shine through.
    Stroke stroke = {&picture, source, place, tint, flip, piece.opaque && tint.a == 255};
    Trim(stroke, piece.solid);
    // Asked again, because only the clear margin may have reached into the clip.
    if (IsVisible(stroke.place)) brush->Lay(stroke);
  }

  void FillTurned(Picture* picture, const SDL_Rect& source, const Object::Space& space,
                  const Rect& rect, const SDL_Color& tint) {
    // The order is that of Brush::Corners, from the lower left one round; another would twist the
    // picture.
    const auto corners = [&](const Rect& filled) -> Brush::Corners {
      const auto corner = [&](float right, float up) {
        const Vec3 at =
            space.ToWorld({filled.x + filled.width * right, filled.y + filled.height * up, 0});
        return Exact({at.x, at.y});
      };
      return {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
    };
    if (!picture) {
      brush->LayBlend(corners(rect), {tint, tint, tint, tint});
    } else if (const SDL_Rect& solid = picture->Look(source).solid; !SDL_RectEmpty(&solid)) {
      // Only the solid part is turned, so its corners are worked out from where it lies within the
      // whole rectangle.
      brush->LayTurned(*picture, solid, corners(PartOf(rect, source, solid)), tint);
    }
  }
};

// Measured at once, so that there is a size and a first clip even before Begin.
Canvas::Canvas(std::unique_ptr<Target> target) : target_(std::move(target)) {
  target_->Measure();
}

// Stands here because Target must be complete where the unique_ptr deletes it.
Canvas::~Canvas() = default;

// The constructor is private, which is why make_unique cannot be used for the canvas itself.
std::unique_ptr<Canvas> Canvas::Window(const std::string& title, int width, int height) {
  return std::unique_ptr<Canvas>(
      new Canvas(std::make_unique<Target>(Display(title, width, height))));
}

std::unique_ptr<Canvas> Canvas::InMemory(int width, int height, bool like_a_card) {
  return std::unique_ptr<Canvas>(
      new Canvas(std::make_unique<Target>(Display(width, height, like_a_card))));
}

// As last measured: a window that was resized tells its new size from the next Begin on.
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

// With a middle that starts at x 100 and is 960 high, the point (150, 60) becomes (50, 900).
Vec2 Canvas::FromWindow(Vec2 point) const {
  return {point.x - static_cast<float>(target_->middle.x),
          static_cast<float>(target_->middle.h) - point.y};
}

void Canvas::Take(const SDL_Event& event) {
  // After the first of these events the contents of render targets are lost, after the second all
  // textures; both are met by making everything anew.
  if (event.type == SDL_RENDER_TARGETS_RESET || event.type == SDL_RENDER_DEVICE_RESET) {
    target_->Renew();
  }
}

bool Canvas::IsHidden() const {
  return target_->display.IsHidden();
}

int Canvas::PicturesASecond() const {
  return target_->display.PicturesASecond();
}

void Canvas::Begin(const Colour& ground, const Rect& open) {
  target_->Measure();
  target_->display.Begin(target_->middle);
  target_->brush->SetClip(target_->clips.back());
  // One unit is one pixel here, counted from the lower left corner; the edges and the clip below
  // rely on it.
  SetView({{static_cast<float>(width()) / 2, static_cast<float>(height()) / 2}, 1});
  const Vec2 size = {static_cast<float>(width()), static_cast<float>(height())};
  if (open.height < 1) {
    // What covers the rest may have round corners. Whole vectors of pixels fill in half the time.
    const int corner = (width() / 40 + 15) / 16 * 16;
    // Of 1920 rows, an open part from 0.25 to 0.75 leaves top at 480 and bottom at 1440, counted
    // down.
    const int top = target_->Y((open.y + open.height) * size.y);
    const int bottom = target_->Y(open.y * size.y);
    // Strips at both sides, above and below the open part. At a width of 1080 they are 32 wide:
    // 1080 / 40 = 27, rounded up to a multiple of 16.
    for (const int x : {0, width() - corner}) {
      target_->FillPlain({x, 0, corner, top}, ToSdl(ground));
      target_->FillPlain({x, bottom, corner, height() - bottom}, ToSdl(ground));
    }
  }
  PushClip({open.x * size.x, open.y * size.y, open.width * size.x, open.height * size.y});
  // Follows PushClip, which finishes with the ground: one set earlier would be laid at once
  // instead of waiting for the first stroke.
  target_->brush->BeginWorld(ToSdl(ground), target_->clips.back());
}

void Canvas::End() {
  // Strokes and ground that still wait would otherwise be missing from the picture shown.
  target_->brush->FinishWithGround();
  target_->display.Show();
  target_->brush->EndFrame();
}

// Holds for what is drawn afterwards; clips are kept in pixels and stay where they are. With a
// width of 101, a middle of 0 and a scale of 1 the origin is 101 - 51 = 50, and what starts at
// -50.5 lands on pixel 0.
void Canvas::SetView(const View& view) {
  target_->view = view;
  // Where half a pixel is left over, what spans an odd width still starts at its edge.
  target_->origin_x = width() - Round(static_cast<float>(width()) / 2 + view.middle.x * view.scale);
  target_->origin_y = Round(static_cast<float>(height()) / 2 + view.middle.y * view.scale);
}

const Canvas::View& Canvas::view() const {
  return target_->view;
}

void Canvas::Draw(const Sprite& sprite, const Object::Space& space, const Colour& colour,
                  float part_shown) {
  const Sprite::Part* part = sprite.part();
  // Written as a negation so that a part that is not a number is turned away too.
  if (!part || colour.a <= 0 || !(part_shown > 0)) return;
  // Whole pixels, and at least one as long as there is anything to show.
  const int shown = part_shown >= 1
                        ? part->width
                        : static_cast<int>(std::ceil(static_cast<float>(part->width) * part_shown));
  const auto units = [part](float pixels) { return pixels / part->pixels_per_unit; };
  const auto width = static_cast<float>(part->width);
  const auto height = static_cast<float>(part->height);
  const SDL_Rect source = {part->x, part->y, shown, part->height};
  // The pivot is a fraction of the full width, not of the shown one, so a bar that fills up keeps
  // its left edge. At 0.5, with 32 pixels and 16 to a unit, that edge lies at -1.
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
    // Borders of 10 and 10 pixels at a scale of 3 want 60 units. With only 30 the scale drops to
    // 1.5: each gets 15, and nothing is left for the middle.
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
      // Rows count from the bottom, the picture from its top: with a height of 30 and a lower
      // border of 8, the first row starts 22 down.
      const SDL_Rect source = {part->x + columns[column], part->y + part->height - rows[row + 1],
                               columns[column + 1] - columns[column], rows[row + 1] - rows[row]};
      // Without borders the outer pieces are empty and the middle one is the whole sprite.
      if (source.w <= 0 || source.h <= 0) continue;
      target_->Fill(part->picture.get(), source, space,
                    {x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]}, colour);
    }
  }
}

void Canvas::DrawText(const TextLayout& text, const Object::Space& space, Vec2 at,
                      const Colour& colour) {
  // In a turned space a alone is too small; together with b it gives the true scale, as 0.6 and
  // 0.8 give 1.
  const float scale = target_->view.scale * std::hypot(space.a, space.b);
  if (colour.a <= 0 || text.size().y * scale < 1) return;
  const TextLayout::Ink& ink = text.InkAt(scale);
  const SDL_Rect source = {0, 0, ink.picture->width(), ink.picture->height()};
  // Ink made for just this scale is copied pixel for pixel, with only its corner rounded, which
  // keeps the letters sharp. A turned, mirrored or differently scaled text is stretched below.
  if (ink.scale == scale && space.b == 0 && space.a > 0 && space.d > 0) {
    const Vec3 corner = space.ToWorld({at.x, at.y, 0});
    target_->Copy(
        *ink.picture, source,
        {target_->X(corner.x) - ink.margin, target_->Y(corner.y) - ink.margin, source.w, source.h},
        colour);
  } else {
    // The ink reaches beyond the text by its margin. With 40 rows, a margin of 4 and a scale of 2
    // the rectangle runs from 18 units below the corner to 2 above it.
    const auto units = [&](int pixels) { return static_cast<float>(pixels) / ink.scale; };
    target_->Fill(ink.picture.get(), source, space,
                  {at.x - units(ink.margin), at.y - units(source.h - ink.margin), units(source.w),
                   units(source.h)},
                  colour);
  }
  target_->brush->Finish();  // the next text may take the place of this one's picture
  // Follows Finish, since a waiting stroke would still point to this picture.
  ink.picture->LeaveToRenderer();
}

void Canvas::DrawLine(Vec2 from, Vec2 to, float width, const Colour& from_colour,
                      const Colour& to_colour) {
  const float length = Distance(from, to);
  // The length divides below.
  if (length <= 0) return;
  // Half the width, at a right angle to the line: from (0, 0) to (4, 3) with a width of 2 it is
  // (-0.6, 0.8).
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
  // One round along the edge, so the first two corners take the colour of the start and the last
  // two that of the end.
  target_->brush->LayBlend({target_->Exact(from + side), target_->Exact(from - side),
                            target_->Exact(to - side), target_->Exact(to + side)},
                           {first, first, last, last});
}

void Canvas::Shade(const Colour& everywhere, const std::vector<Glow>& glows) {
  target_->glows.clear();
  for (const auto& [at, radius, colour] : glows) {
    target_->glows.push_back({target_->Exact(at), radius * target_->view.scale, ToSdl(colour)});
  }
  // The light falls on what is already drawn; strokes still waiting would come after it and stay
  // bright.
  target_->brush->FinishWithGround();
  target_->light->Shade(ToSdl(everywhere), target_->glows);
}

void Canvas::PushClip(const Rect& rect) {
  const int left = target_->X(rect.x);
  const int top = target_->Y(rect.y + rect.height);
  const SDL_Rect wanted = {left, top, target_->X(rect.x + rect.width) - left,
                           target_->Y(rect.y) - top};
  // Where the two do not overlap this is empty, and IsVisible then finds nothing inside it.
  SDL_Rect both = {};
  SDL_IntersectRect(&wanted, &target_->clips.back(), &both);
  target_->clips.push_back(both);
  // What waits was laid under the old clip and is drawn before the new one holds.
  target_->brush->FinishWithGround();
  target_->brush->SetClip(both);
}

void Canvas::PopClip() {
  // The first clip stays, so there is always a last one to ask.
  if (target_->clips.size() > 1) target_->clips.pop_back();
  target_->brush->SetClip(target_->clips.back());
  // Begin pushed the second clip; back at one, the world is complete and the interface follows.
  if (target_->clips.size() == 1) target_->brush->EndWorld();
}

void Canvas::SavePicture(const std::string& file) {
  target_->display.Save(file);
}

}  // namespace engine
