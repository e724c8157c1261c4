/*
 * Reaches the schema through the file of one enum declared there.
 */
#include "proto/t_game_reflection.h"

#include "proto/t_game.pb.h"

namespace game {

const google::protobuf::FileDescriptor& TGameReflection::Descriptor() {
  return *proto::BuffStateType_descriptor()->file();
}

}  // namespace game
