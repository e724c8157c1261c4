#pragma once

#include "server/net/requests.h"

namespace game::server {

// Notices for everybody, and what belongs to an account: gems and skins.
Topic AccountTopic();

}  // namespace game::server
