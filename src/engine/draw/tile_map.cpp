/*
 * Bakes rows of lettered tiles into one picture of the size shown, and draws that. Read fills the
 * list of tiles from the data. Draw has Bake make the ground when the scale of the view changes or
 * the picture is lost, and keeps it in mutable members for the frames between.
 */
#include "engine/draw/tile_map.h"

#include <algorithm>
#include <cmath>

#include "engine/data/read.h"
#include "engine/draw/canvas.h"
#include "engine/draw/picture.h"
#include "engine/scene/object.h"

namespace engine {

void Read(const Source& source, std::vector<TileMap::Tile>& tiles) {
  for (std::size_t i = 0; i < source.size(); ++i) {
    const std::string_view letter = source.MemberName(i);
    if (letter.size() != 1) source.Fail("a tile is called by one letter");
    Read(source.MemberAt(i), tiles.emplace_back(TileMap::Tile{letter[0], {}}).sprite);
  }
}

int TileMap::Columns() const {
  std::size_t columns = 0;
  // Rows may differ in length; the longest sets the width, and cells missing from the others stay
  // empty.
  for (const std::string& row : rows_) columns = std::max(columns, row.size());
  return static_cast<int>(columns);
}

Sprite TileMap::Bake(int width, int height) const {
  constexpr int kCell = 20;
  // Tiles are first laid edge to edge at 20 pixels each and then stretched together, so that
  // rounding opens no seams. Six columns and two rows make 120 by 40.
  const Surface ground = MakeSurface(Columns() * kCell, static_cast<int>(rows_.size()) * kCell);
  for (std::size_t y = 0; y < rows_.size(); ++y) {
    for (std::size_t x = 0; x < rows_[y].size(); ++x) {
      const auto tile = std::find_if(tiles_.begin(), tiles_.end(), [&](const Tile& candidate) {
        return candidate.letter == rows_[y][x];
      });
      if (tile == tiles_.end() || !tile->sprite) continue;
      const Sprite::Part& part = *tile->sprite.part();
      // Only the upper left 20 by 20 pixels of a tile's part are used.
      const SDL_Rect source = {part.x, part.y, kCell, kCell};
      SDL_Rect place = {static_cast<int>(x) * kCell, static_cast<int>(y) * kCell, kCell, kCell};
      SDL_Surface& pixels = part.picture->pixels();
      SDL_SetSurfaceBlendMode(&pixels, SDL_BLENDMODE_NONE);
      SDL_BlitSurface(&pixels, &source, ground.get(), &place);
    }
  }
  SDL_SetSurfaceBlendMode(ground.get(), SDL_BLENDMODE_NONE);
  Surface shown = MakeSurface(width, height);
  SDL_BlitScaled(ground.get(), nullptr, shown.get(), nullptr);
  Sprite::Part part;
  part.width = width;
  part.height = height;
  part.picture = std::make_shared<Picture>(std::move(shown));
  return Sprite(std::move(part));
}

void TileMap::Draw(Canvas& canvas) const {
  const Object::Space space = object().space();
  const Rect rect = {first_.x, first_.y, static_cast<float>(Columns()),
                     static_cast<float>(rows_.size())};
  if (rect.width == 0) return;
  // The scale starts at 0, so the first drawing bakes before ground_ has a part to ask.
  if (scale_ != canvas.view().scale || ground_.part()->picture->lost()) {
    scale_ = canvas.view().scale;
    // Both edges fall on whole pixels, as the canvas draws them.
    const auto pixels = [this](float start, float length) {
      // Rounding the edges can differ from rounding the length: from 0.25, one unit at scale 10.5
      // runs from 3 to 13, so 10 pixels, not 11.
      return static_cast<int>(std::floor((start + length) * scale_ + 0.5f) -
                              std::floor(start * scale_ + 0.5f));
    };
    ground_ = Bake(pixels(space.origin.x + rect.x, rect.width),
                   pixels(space.origin.y + rect.y, rect.height));
  }
  canvas.DrawStretched(ground_, space, rect, animated_colour);
  ground_.part()->picture->LeaveToRenderer();
}

}  // namespace engine
