/*
 * Draws strokes with as little work for the renderer as it can. Lay looks for a copy that is
 * already stretched or mirrored, and Put either makes the stroke at once or, between BeginWorld
 * and EndWorld, lets it wait. Finish goes through the waiting strokes from front to back to find
 * what is hidden, then makes the rest from back to front. Until then the pictures and copies they
 * point to have to stay alive.
 */
#include "engine/draw/plain_brush.h"

#include <algorithm>

#include "engine/draw/picture.h"

namespace engine {

void PlainBrush::BeginWorld(const SDL_Color& ground, const SDL_Rect& area) {
  Brush::BeginWorld(ground, area);
  gathers_ = true;
}

void PlainBrush::Lay(const Stroke& stroke) {
  Prepared prepared = {stroke};
  if (stroke.picture) UseCopy(prepared);
  Put(prepared);
}

void PlainBrush::UseCopy(Prepared& prepared) {
  // These names refer to the stroke itself, so what is assigned to source and flip below changes
  // what gets drawn.
  auto& [picture, source, place, tint, flip, covers] = prepared.stroke;
  constexpr int kMostPixels = 1 << 23;  // some maps on the largest screens have more
  if (!picture->has_pixels() || place.w * place.h > kMostPixels) return;
  const auto use = [&](SDL_Point size) {
    prepared.copy = stretched_.Find(renderer(), *picture, source, size, flip);
    if (!prepared.copy) return;
    // The copy holds just this part, already mirrored, so it is drawn whole and not mirrored
    // again.
    source = {0, 0, size.x, size.y};
    flip = SDL_FLIP_NONE;
  };
  // A part of 32 by 32 mirrored onto 64 by 64 first asks for a copy of 64 by 64. If there is none,
  // the second try asks for 32 by 32, which the renderer then only has to stretch.
  if (source.w != place.w || source.h != place.h || flip != SDL_FLIP_NONE) use({place.w, place.h});
  // To mirror takes longer than to stretch, so that what breathes is at least mirrored once.
  if (!prepared.copy && flip != SDL_FLIP_NONE) use({source.w, source.h});
}

void PlainBrush::LayTurned(Picture& picture, const SDL_Rect& source, const Corners& corners,
                           const SDL_Color& tint) {
  if (!picture.has_pixels()) {
    Brush::LayTurned(picture, source, corners, tint);
    return;
  }
  const auto& [below, opposite, right, at] = corners;
  // One corner and the two edges from it are enough: with at (10, 10), right (30, 10) and below
  // (10, 20) the edges are (20, 0) and (0, 10). The opposite corner follows from them.
  const Turned::Corner corner = {
      at, {right.x - at.x, right.y - at.y}, {below.x - at.x, below.y - at.y}};
  const SDL_Rect all = Turned::Around(corner);
  SDL_Rect place = {};
  if (!SDL_IntersectRect(&all, &clip(), &place)) return;
  Put({{.picture = &picture, .source = source, .place = place, .tint = tint}, nullptr, corner});
}

void PlainBrush::Put(const Prepared& prepared) {
  if (gathers_) {
    waiting_.push_back(prepared);
  } else {
    Make(prepared);
  }
}

void PlainBrush::Make(const Prepared& prepared) {
  const Stroke& stroke = prepared.stroke;
  // A fill of 256 by 256 still goes the usual way; only larger ones that shine through are worth
  // the veil.
  constexpr int kLarge = 1 << 16;
  if (prepared.corner) {
    LayGround();
    turned_.Draw(renderer(), stroke.picture->pixels(), stroke.source, *prepared.corner,
                 stroke.place, stroke.tint);
  } else if (prepared.copy) {
    Copy(prepared.copy->texture.get(), stroke);
  } else if (!stroke.picture && stroke.tint.a < 255 && stroke.place.w * stroke.place.h > kLarge) {
    FillWithVeil(stroke.place, stroke.tint);
  } else {
    Brush::Lay(stroke);
  }
}

// Leaves out what nobody would see.
void PlainBrush::Finish() {
  constexpr std::size_t kFew = 16;  // not worth the look
  if (waiting_.size() > kFew) {
    cover_.Begin(clip());
    // Backwards, since what was laid last lies in front and has to be in the cover before what it
    // hides is looked at.
    std::for_each(waiting_.rbegin(), waiting_.rend(), [this](Prepared& next) { Uncover(next); });
  }
  for (const Prepared& prepared : waiting_) {
    if (prepared.stroke.place.h > 0) Make(prepared);
  }
  waiting_.clear();
}

// Leaves out what is covered, and covers what lies behind.
void PlainBrush::Uncover(Prepared& prepared) {
  static const std::vector<ShownRow> none;
  Stroke& stroke = prepared.stroke;
  const SDL_Rect all = stroke.place;
  // The rows of a copy are counted in its own size and mean nothing once it is stretched.
  const bool fits = stroke.source.w == all.w && stroke.source.h == all.h;
  const std::vector<ShownRow>& rows = prepared.copy && fits ? prepared.copy->rows : none;
  // Asked before the stroke itself is added below, or it would be hidden by itself.
  const SDL_Rect open = cover_.Open(all, rows);
  if (stroke.covers || (stroke.tint.a == 255 && !rows.empty())) cover_.Add(all, rows);
  if (open.h == 0 || prepared.corner) {
    // A height of 0 makes Finish pass over the stroke. A turned one keeps its source, as its place
    // only limits where it is drawn.
    stroke.place = open;
  } else if (!rows.empty() && !stroke.covers) {
    stroke.place = open;
    // Cuts the same rows from the source: a place at y 100 that is open from 110 on for 30 rows
    // skips 10 rows and takes 30.
    stroke.source.y += open.y - all.y;
    stroke.source.h = open.h;
  }
}

// SDL's own renderer blends a picture without clear pixels in a third of the time that it takes for
// a fill, and the cover behind a dialog is as large as the screen.
void PlainBrush::FillWithVeil(const SDL_Rect& place, const SDL_Color& colour) {
  LayGround();
  constexpr int kRows = 32;
  const Uint32 pixel = static_cast<Uint32>(colour.r << 16 | colour.g << 8 | colour.b);
  SDL_Rect rest = {};
  SDL_IntersectRect(&place, &clip(), &rest);
  // Another alpha needs no new veil, as it is set at each use; only another colour or a wider
  // place does.
  if (!veil_ || veil_pixel_ != pixel || veil_width_ < rest.w) {
    SDL_Rect all = {};
    SDL_RenderGetViewport(&renderer(), &all);
    const Surface rows(SDL_CreateRGBSurfaceWithFormat(0, all.w, kRows, 32, SDL_PIXELFORMAT_RGB888));
    SDL_FillRect(rows.get(), nullptr, pixel);
    veil_.reset(MakeTexture(renderer(), *rows));
    veil_pixel_ = pixel;
    veil_width_ = all.w;
  }
  SDL_SetTextureAlphaMod(veil_.get(), colour.a);
  // A height of 70 is laid in strips of 32, 32 and 6 rows.
  for (; rest.h > 0; rest.y += kRows, rest.h -= kRows) {
    const SDL_Rect source = {0, 0, rest.w, std::min(kRows, rest.h)};
    const SDL_Rect strip = {rest.x, rest.y, source.w, source.h};
    SDL_RenderCopy(&renderer(), veil_.get(), &source, &strip);
  }
}

}  // namespace engine
