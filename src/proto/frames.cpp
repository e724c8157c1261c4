/*
 * A frame is a length of 4 bytes, lowest first, and a scrambled payload. BuildFrame makes one;
 * FrameCutter gathers bytes as they come and cuts whole frames out, restoring each payload in
 * place.
 */
#include "proto/frames.h"

#include <cstdint>
#include <utility>

namespace game {
namespace {

constexpr std::size_t kHeaderSize = 4;

std::uint32_t ReadLength(const char* header) {
  std::uint32_t length = 0;
  for (std::size_t i = kHeaderSize; i-- > 0;) {
    length = length << 8 | static_cast<unsigned char>(header[i]);
  }
  return length;
}

}  // namespace

// Doing it twice restores the payload: "abcdef" becomes "fbdcea" and back again.
void ScramblePayload(std::span<char> payload) {
  // Every other byte goes to the far end, so that no text stays whole, not even backwards.
  for (std::size_t i = 0; i < payload.size() / 2; i += 2) {
    std::swap(payload[i], payload[payload.size() - 1 - i]);
  }
}

std::string BuildFrame(std::string_view payload) {
  std::string frame;
  frame.reserve(kHeaderSize + payload.size());
  for (std::size_t i = 0; i < kHeaderSize; ++i) {
    frame += static_cast<char>(payload.size() >> 8 * i);
  }
  frame += payload;
  ScramblePayload(std::span(frame).subspan(kHeaderSize));
  return frame;
}

void FrameCutter::Add(std::string_view bytes) {
  // Consumed bytes are dropped only here, so the views that Next returned hold until the next Add.
  buffer_.erase(0, std::exchange(taken_, 0));
  buffer_ += bytes;
}

std::optional<std::string_view> FrameCutter::Next() {
  const std::span<char> rest = std::span(buffer_).subspan(taken_);
  if (rest.size() < kHeaderSize) return std::nullopt;
  const std::size_t length = ReadLength(rest.data());
  // A length out of range consumes nothing, so later calls meet the same header again. An
  // incomplete frame also stays, but waits for more bytes.
  broken_ = length < 1 || length > longestPayload_;
  if (broken_ || rest.size() - kHeaderSize < length) return std::nullopt;
  taken_ += kHeaderSize + length;
  const std::span<char> payload = rest.subspan(kHeaderSize, length);
  ScramblePayload(payload);
  return std::string_view(payload.data(), payload.size());
}

}  // namespace game
