/*
 * Declares the topic that handles chat lines and shown items.
 */
#pragma once

#include "server/requests.h"

namespace game::server {

Topic ChatTopic();

}  // namespace game::server
