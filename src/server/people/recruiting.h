#pragma once

#include "server/base/topic.h"

namespace game::server {

// The board of teams that look for members.
Topic RecruitingTopic();

}  // namespace game::server
