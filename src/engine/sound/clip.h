#pragma once

#include <string>

namespace engine {

class Source;

// A sound by the stem of its file. An unset one plays nothing; the samples are loaded when it is
// first played.
struct Clip {
  std::string name;

  explicit operator bool() const { return !name.empty(); }
  friend bool operator==(const Clip&, const Clip&) = default;
};

void Read(const Source& source, Clip& value);  // its name

}  // namespace engine
