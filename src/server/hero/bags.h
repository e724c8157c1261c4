#pragma once

#include "server/base/topic.h"

namespace game::server {

const proto::BagData& BagsOf(Role& role);

// Bags that are worn add slots to the pockets.
Topic BagTopic();

}  // namespace game::server
