#pragma once

#include <string>
#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/drawn.h"
#include "engine/text/vectors.h"

namespace engine {

// Ground made of tiles, each one unit wide and high; that of cell (x, y) has its lower left corner
// at (x, y). All of them become one picture, so that drawing is cheap and shows no seams. It is as
// large as it is shown, since enlarging it anew for every frame would take longer than all else.
class TileMap : public WorldDrawn {
 public:
  void Draw(Canvas& canvas) const override;

  //   "tiles": {"g": "ground_grass/grass_0", "w": "ground_water/water"},
  //   "first": [-14, -22],      the cell in the lower left corner
  //   "rows": ["ggggww", ...]   from the top down; a character without a tile leaves its cell empty
  FIELDS(tiles_, first_, rows_, draw_order)

 private:
  struct Tile {
    char letter;
    Sprite sprite;
  };
  friend void Read(const Source& source, std::vector<Tile>& tiles);

  int Columns() const;
  Sprite Bake(int width, int height) const;  // in pixels

  std::vector<Tile> tiles_;
  Vec2 first_;
  std::vector<std::string> rows_;
  mutable Sprite ground_;
  mutable float scale_ = 0;  // at which it was made
};

}  // namespace engine
