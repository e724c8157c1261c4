#pragma once

#include <google/protobuf/descriptor.h>

namespace game {

// The schema of the table messages at run time: their names, fields and types.
struct TGameReflection {
  static const google::protobuf::FileDescriptor& Descriptor();
};

}  // namespace game
