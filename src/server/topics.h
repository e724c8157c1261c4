#pragma once

#include <vector>

#include "server/base/topic.h"

namespace game::server {

// All that the server can do.
const std::vector<Topic>& AllTopics();

}  // namespace game::server
