#pragma once

#include <vector>

namespace game::server {

struct Topic;

// All that the server can do.
const std::vector<Topic>& AllTopics();

}  // namespace game::server
