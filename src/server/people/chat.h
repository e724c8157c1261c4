/*
 * Declares the topic for chat lines, shown items and complaints.
 */
#pragma once

#include "server/base/topic.h"

namespace game::server {

Topic ChatTopic();

}  // namespace game::server
