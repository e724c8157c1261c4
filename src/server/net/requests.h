#pragma once

#include "proto/proto_data.pb.h"
#include "server/base/topic.h"

namespace game::server {

// Takes an envelope that a client has sent: checks whom it names and calls the handler of its id.
void Receive(World& world, Client& client, const proto::CommonData& envelope);

void PassTime(World& world);

}  // namespace game::server
