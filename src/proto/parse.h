#pragma once

#include <climits>
#include <optional>
#include <string_view>

namespace game {

// A message of the class T, or none when the bytes are no such message. No bytes at all are one
// that holds only defaults.
template <class T>
std::optional<T> Parse(std::string_view bytes) {
  std::optional<T> message;
  if (bytes.size() > INT_MAX) return message;
  if (!message.emplace().ParseFromArray(bytes.data(), static_cast<int>(bytes.size()))) {
    message.reset();
  }
  return message;
}

}  // namespace game
