#pragma once

#include "server/base/topic.h"

namespace game::server {

// Notices for everybody, and what belongs to an account: gems and skins.
Topic AccountTopic();

}  // namespace game::server
