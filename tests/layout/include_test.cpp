#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <limits>
#include <map>
#include <regex>
#include <stdexcept>
#include <string>
#include <vector>

// A file includes headers of its own floor and of the floors below it, never of one above. Within a
// floor the same holds for its rooms.

namespace {

namespace fs = std::filesystem;

const fs::path kSource = fs::path(GAME_ROOT) / "src";

// What each floor may include besides itself.
std::map<std::string, std::vector<std::string>> Allowed() {
  std::map<std::string, std::vector<std::string>> allowed = {
      {"engine", {}}, {"base", {"engine"}}, {"proto", {"engine"}}};
  std::vector<std::string> below = {"engine", "base", "proto"};
  for (const char* floor : {"core", "ui", "net", "stores", "combat", "world", "screens", "app"}) {
    allowed[floor] = below;
    below.push_back(floor);
  }
  allowed["server"] = {"engine", "base", "proto", "core"};
  return allowed;
}

// The rooms of each floor, lowest first.
const std::map<std::string, std::vector<std::string>> kRooms = {
    {"engine", {"text", "jobs", "scene", "device", "net", "data", "sound", "draw", "ui"}},
    {"core", {"sound", "text", "data"}},
    // A fighter sets off skills, which act on fighters in turn. So what it sets off is declared
    // with the fighters and defined among the skills: its blow, the skill it picks, what a trigger
    // does.
    {"combat",
     {
         "jobs",      // reckons for all at once: who gives way, whom an area reaches
         "effects",   // what a fight looks like, whoever fights: figures, sparks, numbers, lines
         "fighters",  // units and their actors, from when they enter the map until they leave it
         "skills",    // what fighters do to one another: blows, skills, areas
         "ai",        // decides what they do next
         "display",   // shows how they fare, and draws apart who stands close
     }},
    {"world",
     {
         "maps",        // the map that is open, with its light and whoever else stands on it
         "guide",       // a new player's first steps
         "mobs",        // monsters that the server counts, and how many the player wants at once
         "travel",      // the role's way into the world and from map to map
         "party",       // the team and its heroes
         "fragments",   // the torn map that leads into an adventure
         "fights",      // what all fights share: the map they borrow, heroes of no team
         "bosses",      // of the open world and of the guild, and what is shown of any boss
         "adventures",  // rooms full of monsters, with doors between them
         "duels",       // players against players
         "dungeons",    // waves of monsters, for the team or found company
     }},
    {"screens",
     {"character", "store", "settings", "dungeon", "arena", "items", "craft", "trade", "social",
      "guild", "team", "worldmap", "hud", "login"}},
    {"server",
     {
         "base",    // the world as it is known and kept, and what others see of a role
         "hero",    // what a role has learned, owns and wears, and how it comes by it
         "people",  // accounts, and what players do together
         "trade",   // shops, markets, purchases
         "fights",  // maps, waves, and every fight
         "net",     // connections, who answers what comes in, and the server that runs it all
     }}};

// A header that lies in no room is below all of them; a source there may know them all.
int Place(const std::string& floor, const std::string& room) {
  if (room.ends_with(".h")) return -1;
  if (room.ends_with(".cpp")) return std::numeric_limits<int>::max();
  if (const auto rooms = kRooms.find(floor); rooms != kRooms.end()) {
    const auto place = std::find(rooms->second.begin(), rooms->second.end(), room);
    if (place != rooms->second.end()) return static_cast<int>(place - rooms->second.begin());
  }
  throw std::logic_error(floor + "/" + room + " has no place among the rooms");
}

TEST(Includes, PointDownTheFloors) {
  const auto allowed = Allowed();
  const std::regex include(R"re(^\s*#include "([^/"]+)/([^/"]+)[^"]*")re");
  int files = 0;
  for (const auto& entry : fs::recursive_directory_iterator(kSource)) {
    const fs::path path = entry.path();
    if (path.extension() != ".h" && path.extension() != ".cpp") continue;
    ++files;
    const fs::path inner = fs::relative(path, kSource);
    const std::string floor = *inner.begin();
    if (floor == inner.filename()) continue;
    const int place = Place(floor, *std::next(inner.begin()));
    std::ifstream file(path);
    int line_number = 0;
    for (std::string line; std::getline(file, line);) {
      ++line_number;
      std::smatch found;
      if (!std::regex_search(line, found, include)) continue;
      const std::string target = found[1];
      if (!allowed.contains(target)) continue;  // of a library
      const auto& floors = allowed.at(floor);
      const bool isAllowed = target == floor
                                 ? Place(floor, found[2]) <= place
                                 : std::find(floors.begin(), floors.end(), target) != floors.end();
      if (isAllowed) continue;
      ADD_FAILURE_AT(path.c_str(), line_number)
          << line << " points up from " << inner.parent_path();
    }
  }
  EXPECT_GT(files, 0);
}

}  // namespace
