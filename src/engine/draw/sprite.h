#pragma once

#include <memory>
#include <string>

#include "engine/text/vectors.h"

namespace engine {

class Picture;
class Source;

// A part of a picture. Cheap to copy and to compare; an unset one is none and draws nothing.
class Sprite {
 public:
  Sprite() = default;

  // "hero_1/walk_2" of a sheet or "icon_skill_1" alone. Stops with a DataError when there is none.
  static Sprite Named(const std::string& name);
  // The same, but none when there is none.
  static Sprite Find(const std::string& name);
  // From RGBA pixels made at run time, drawn without smoothing.
  static Sprite FromPixels(const unsigned char* rgba, int width, int height);

  explicit operator bool() const { return part_ != nullptr; }
  friend bool operator==(const Sprite&, const Sprite&) = default;

  const std::string& name() const;
  int width() const;  // in pixels
  int height() const;
  // So many pixels are one unit of the world.
  float pixels_per_unit() const;

  struct Part {
    std::string name;
    std::shared_ptr<Picture> picture;
    int x = 0, y = 0, width = 0, height = 0;  // in the picture, y down
    Vec2 pivot = {0.5f, 0.5f};                // in parts of the size, y up
    float pixels_per_unit = 20;
    // What stays as it is when the sprite is stretched, in pixels.
    int left = 0, bottom = 0, right = 0, top = 0;
  };
  explicit Sprite(Part part) : part_(std::make_shared<const Part>(std::move(part))) {}
  const Part* part() const { return part_.get(); }

 private:
  std::shared_ptr<const Part> part_;
};

void Read(const Source& source, Sprite& value);  // its name

}  // namespace engine
