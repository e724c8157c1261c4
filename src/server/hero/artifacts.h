#pragma once

#include "server/base/topic.h"

namespace game::server {

// Renews what the artifacts of the account add to the role.
void ApplyArtifacts(World& world, Role& role);

// Artifacts are completed row by row with items handed in; all roles of the account profit.
Topic ArtifactTopic();

}  // namespace game::server
