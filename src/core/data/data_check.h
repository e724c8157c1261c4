#pragma once

#include <string>
#include <vector>

#include "core/data/fwd.h"

namespace game {

// What the game takes for granted of data that can be read: a line with file, place and field for
// each fault.
std::vector<std::string> CheckData(const DataTemplate& data);

// The same for pictures, sounds and views that fields name and that do not exist.
std::vector<std::string> FindMissingAssets(const DataTemplate& data);

}  // namespace game
