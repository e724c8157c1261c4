#pragma once

#include "server/net/requests.h"

namespace game::server {

// Wearing, forging and repairing equipment.
Topic EquipmentTopic();

}  // namespace game::server
