/*
 * Finds sprites by name and makes them from pictures or from pixels in memory. Find takes the part
 * of the name before the slash as the picture's, reads its notes once through ReadSheet and keeps
 * the whole sheet for later calls. The sprites of a sheet share one Picture and differ in name and
 * place. As the kept ones are handed out again, the same name gives equal sprites.
 */
#include "engine/draw/sprite.h"

#include <filesystem>
#include <map>
#include <vector>

#include "engine/data/fields.h"
#include "engine/data/files.h"
#include "engine/data/read.h"
#include "engine/draw/picture.h"

namespace engine {
namespace {

// What may stand beside a picture, in a file of the same name. With a cell the picture is a sheet
// whose sprites follow one another row by row.
struct PictureNotes {
  Vec2 pivot = {0.5f, 0.5f};
  std::vector<int> border = {0, 0, 0, 0};  // left, bottom, right, top
  std::pair<int, int> cell;
  std::vector<std::string> sprites;

  FIELDS(pivot, border, cell, sprites)
};

PictureNotes ReadNotes(const std::string& file) {
  PictureNotes notes;
  if (!std::filesystem::exists(file)) return notes;
  const Document document = Document::Load(file);
  Read(document.source(), notes);
  // ReadSheet takes the four sides by index without a further check.
  if (notes.border.size() != 4) throw DataError(file + ": a border has four sides");
  return notes;
}

using Sheet = std::map<std::string, Sprite, std::less<>>;

Sheet ReadSheet(const std::string& file, const std::string& stem) {
  const PictureNotes notes = ReadNotes(std::filesystem::path(file).replace_extension(".json"));
  Sprite::Part part;
  part.name = stem;
  part.picture = std::make_shared<Picture>(file);
  part.width = part.picture->width();
  part.height = part.picture->height();
  part.pivot = notes.pivot;
  part.left = notes.border[0];
  part.bottom = notes.border[1];
  part.right = notes.border[2];
  part.top = notes.border[3];

  Sheet sheet;
  if (notes.sprites.empty()) {
    sheet.emplace(stem, Sprite(part));
    return sheet;
  }
  const auto [width, height] = notes.cell;
  // Without a cell there are no columns and no room, so the check below stops before the loop
  // could divide by zero.
  const int columns = width > 0 ? part.width / width : 0;
  const int rows = height > 0 ? part.height / height : 0;
  if (notes.sprites.size() > static_cast<std::size_t>(columns * rows)) {
    throw DataError(file + ": the picture has no room for all of its sprites");
  }
  int cell = 0;
  for (const std::string& name : notes.sprites) {
    part.name = stem + "/" + name;
    // With 4 columns and cells of 32 by 32, the sprite with index 5 stands at x 32 and y 32.
    part.x = cell % columns * width;
    part.y = cell / columns * height;
    part.width = width;
    part.height = height;
    sheet.emplace(part.name, Sprite(part));
    ++cell;
  }
  return sheet;
}

}  // namespace

Sprite Sprite::Find(const std::string& name) {
  static std::map<std::string, Sheet> sheets;  // by file
  if (!Files::exists()) return {};
  // Without a slash the whole name is the stem. A sheet that lists sprites has no entry under its
  // stem alone, so such a name finds none there.
  const std::string stem = name.substr(0, name.find('/'));
  const std::string file = Files::Get().Find("art", stem, ".png");
  if (file.empty()) return {};
  auto sheet = sheets.find(file);
  // The sheet is read before anything is stored: when that throws, the error goes on to the
  // caller, and the next call reads the file again.
  if (sheet == sheets.end()) sheet = sheets.emplace(file, ReadSheet(file, stem)).first;
  const auto sprite = sheet->second.find(name);
  return sprite == sheet->second.end() ? Sprite() : sprite->second;
}

Sprite Sprite::Named(const std::string& name) {
  if (Sprite found = Find(name)) return found;
  throw DataError("there is no sprite \"" + name + "\"");
}

Sprite Sprite::FromPixels(const unsigned char* rgba, int width, int height) {
  // This surface only borrows the caller's pixels, in rows without padding. The conversion below
  // makes a copy, so that the caller may free them afterwards.
  const Surface given(SDL_CreateRGBSurfaceWithFormatFrom(
      const_cast<unsigned char*>(rgba), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32));
  if (!given) throw std::runtime_error(SDL_GetError());
  Part part;
  part.picture =
      std::make_shared<Picture>(Surface(SDL_ConvertSurfaceFormat(given.get(), kPixelFormat, 0)));
  part.width = width;
  part.height = height;
  return Sprite(std::move(part));
}

const std::string& Sprite::name() const {
  // Has to outlive the call, since a reference to it is returned.
  static const std::string none;
  return part_ ? part_->name : none;
}

int Sprite::width() const {
  return part_ ? part_->width : 0;
}

int Sprite::height() const {
  return part_ ? part_->height : 0;
}

float Sprite::pixels_per_unit() const {
  // An unset sprite answers with the default of Part, not with zero as for its size.
  return part_ ? part_->pixels_per_unit : Part().pixels_per_unit;
}

void Read(const Source& source, Sprite& value) {
  // Null leaves the value as it was, while a name that isn't found is an error.
  if (source.IsNull()) return;
  value = Sprite::Find(source.Text());
  if (!value) source.Fail("there is no sprite \"" + source.Text() + "\"");
}

}  // namespace engine
