/*
 * Builds small protobuf messages from plain numbers, so a request body can be written as one
 * expression in the call that sends it. Each function returns its message by value, so the caller
 * owns it. Entries of a list carry no names: their order is part of the request.
 */
#pragma once

#include <cstdint>
#include <initializer_list>

#include "proto/default_data.pb.h"

namespace game {

// The messages that carry nothing but numbers:
//   HttpApiClient::GetInstance().SendServerMessage(Numbers({job, skin}), EUnlockSkin);

inline proto::Int32Data Number(std::int32_t value) {
  proto::Int32Data message;
  message.set_value(value);
  return message;
}

inline proto::Int64Data LongNumber(std::int64_t value) {
  proto::Int64Data message;
  message.set_value(value);
  return message;
}

inline proto::Int32Array2Data Numbers(std::initializer_list<std::int32_t> values) {
  proto::Int32Array2Data message;
  message.mutable_values()->Add(values.begin(), values.end());
  return message;
}

inline proto::Int64Array2Data LongNumbers(std::initializer_list<std::int64_t> values) {
  proto::Int64Array2Data message;
  message.mutable_values()->Add(values.begin(), values.end());
  return message;
}

// Ids and small numbers together.
inline proto::IntArrayData IdsAndNumbers(std::initializer_list<std::int64_t> ids,
                                         std::initializer_list<std::int32_t> values) {
  // Each list has its own field, so positions count separately: IdsAndNumbers({7}, {2, 5}) puts 5
  // at index 1 of int32values.
  proto::IntArrayData message;
  message.mutable_int64values()->Add(ids.begin(), ids.end());
  message.mutable_int32values()->Add(values.begin(), values.end());
  return message;
}

}  // namespace game
