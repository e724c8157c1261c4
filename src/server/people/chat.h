#pragma once

#include "server/net/requests.h"

namespace game::server {

Topic ChatTopic();

}  // namespace game::server
