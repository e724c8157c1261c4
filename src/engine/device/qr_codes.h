#pragma once

#include <optional>
#include <string>

#include "engine/device/pixels.h"

namespace engine {

// Black on white, in the middle, with a margin of at least one dot. Throws std::length_error when
// the text needs a larger picture or more than a QR code holds.
Pixels DrawQrCode(const std::string& text, int width, int height);

// The text of the first QR code in the picture, if there is one.
std::optional<std::string> ReadQrCode(const Pixels& picture);

}  // namespace engine
