#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace game {

// Envelopes cross the connection in frames, in both directions: 4 bytes for the length of the
// payload (little-endian, at least 1), then the payload, scrambled.

// Exchanges bytes in place; which ones follows from the length alone. Done twice it changes
// nothing.
void ScramblePayload(std::span<char> payload);

std::string BuildFrame(std::string_view payload);

// Cuts the payloads out of a stream that arrives in pieces of any size.
class FrameCutter {
 public:
  static constexpr std::size_t kLongestPayload = 4 << 20;

  explicit FrameCutter(std::size_t longestPayload = kLongestPayload)
      : longestPayload_(longestPayload) {}

  void Add(std::string_view bytes);

  // The next whole payload, unscrambled, or none until more bytes are there. It lends from the
  // cutter until the next Add.
  std::optional<std::string_view> Next();

  // A frame claimed a length that none may have. Where the next one begins can't be known, so the
  // stream is of no more use.
  bool IsBroken() const { return broken_; }

 private:
  std::size_t longestPayload_;
  std::string buffer_;
  std::size_t taken_ = 0;  // bytes at the front of the buffer that were handed out
  bool broken_ = false;
};

}  // namespace game
