#pragma once

#include <string>

#include "engine/data/files.h"
#include "engine/data/read.h"

namespace game {

// What the data file with this stem holds. Without one (small tests) everything keeps its default.
template <class T>
T ReadDataFile(const std::string& stem) {
  T value;
  if (!engine::Files::exists()) return value;
  const std::string path = engine::Files::Get().Find("data", stem, ".json");
  if (!path.empty()) engine::ReadFile(path, value);
  return value;
}

}  // namespace game
