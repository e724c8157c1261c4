#pragma once

#include "server/base/topic.h"

namespace game::server {

// Wearing, forging and repairing equipment.
Topic EquipmentTopic();

}  // namespace game::server
