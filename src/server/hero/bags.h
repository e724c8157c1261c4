#pragma once

#include "server/net/requests.h"

namespace game::server {

const proto::BagData& BagsOf(Role& role);

// Bags that are worn add slots to the pockets.
Topic BagTopic();

}  // namespace game::server
