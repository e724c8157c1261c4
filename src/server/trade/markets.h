#pragma once

#include "server/base/topic.h"

namespace game::server {

// What players sell one another, for soul stones or for gems. Those whom nobody plays offer a few
// things every day.
Topic MarketTopic();

}  // namespace game::server
