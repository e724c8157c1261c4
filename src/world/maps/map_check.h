#pragma once

#include <string>
#include <vector>

#include "core/data/fwd.h"

namespace game {

// What roles need of the maps behind the nodes, so that they can reach them, come to life there and
// move: a line with file, place and field for each fault.
std::vector<std::string> CheckMaps(const TemplateList<MapNodeTemplate>& nodes);

}  // namespace game
