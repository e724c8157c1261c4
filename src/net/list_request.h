#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <optional>

#include "proto/default_data.pb.h"

namespace game {

class ListState;

// Asks for what a list shows, until it comes or the list is out of sight. The list says by itself
// that it is asked for, and when nothing has come for long. The answer bears the same id, unless
// one is given.
void AskForList(ListState& list, std::int32_t sendDataType,
                const google::protobuf::MessageLite& body = proto::Int32Data(),
                std::optional<std::int32_t> receiveDataType = {});

}  // namespace game
