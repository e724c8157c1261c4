#pragma once

#include "server/requests.h"

namespace game::server {

// Wearing, forging and repairing equipment.
Topic EquipmentTopic();

}  // namespace game::server
