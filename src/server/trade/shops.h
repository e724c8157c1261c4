#pragma once

#include "server/base/topic.h"

namespace game::server {

// The shops of the data, with what may be bought there only so often.
Topic ShopTopic();

}  // namespace game::server
