#include "engine/draw/tile_map.h"

#include <algorithm>

#include "engine/data/read.h"
#include "engine/draw/blend.h"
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

Sprite TileMap::Bake() const {
  constexpr int kCell = 20;
  std::size_t columns = 0;
  for (const std::string& row : rows_) columns = std::max(columns, row.size());
  if (columns == 0) return {};
  Surface ground =
      MakeSurface(static_cast<int>(columns) * kCell, static_cast<int>(rows_.size()) * kCell);
  for (std::size_t y = 0; y < rows_.size(); ++y) {
    for (std::size_t x = 0; x < rows_[y].size(); ++x) {
      const auto tile = std::find_if(tiles_.begin(), tiles_.end(), [&](const Tile& candidate) {
        return candidate.letter == rows_[y][x];
      });
      if (tile == tiles_.end() || !tile->sprite) continue;
      const Sprite::Part& part = *tile->sprite.part();
      const SDL_Rect source = {part.x, part.y, kCell, kCell};
      SDL_Rect place = {static_cast<int>(x) * kCell, static_cast<int>(y) * kCell, kCell, kCell};
      SDL_Surface& pixels = part.picture->pixels();
      SDL_SetSurfaceBlendMode(&pixels, SDL_BLENDMODE_NONE);
      SDL_BlitSurface(&pixels, &source, ground.get(), &place);
    }
  }
  Sprite::Part part;
  part.width = ground->w;
  part.height = ground->h;
  part.pivot = {0, 0};
  part.pixels_per_unit = kCell;
  part.picture = std::make_shared<Picture>(std::move(ground));
  return Sprite(std::move(part));
}

void TileMap::Draw(Canvas& canvas) const {
  if (!ground_) ground_ = Bake();
  Object::Space space = object().space();
  space.origin = space.ToWorld({first_.x, first_.y, 0});
  canvas.Draw(ground_, space, animated_colour);
}

}  // namespace engine
