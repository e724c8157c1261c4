/*
 * Draws text as a QR code with libqrencode and reads one back out of a picture with ZBar.
 */
#include "engine/device/qr_codes.h"

#include <qrencode.h>
#include <zbar.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace engine {

Pixels DrawQrCode(const std::string& text, int width, int height) {
  const std::unique_ptr<QRcode, decltype(&QRcode_free)> code(
      QRcode_encodeString(text.c_str(), 0, QR_ECLEVEL_L, QR_MODE_8, 1), QRcode_free);
  const int dots = code ? code->width : 0;
  // The two extra dots keep the margin. A code of 21 dots in 100 by 100 pixels gets dots of 100 /
  // 23 = 4 pixels, so it is 84 wide and starts at 8.
  const int dot = std::min(width, height) / (dots + 2);  // its side in pixels
  if (dots == 0 || dot == 0) throw std::length_error("no QR code can hold this text");

  Pixels picture{width, height};
  picture.rgba.assign(std::size_t{4} * width * height, 255);
  const int left = (width - dots * dot) / 2;
  const int top = (height - dots * dot) / 2;
  for (int y = 0; y < dots * dot; ++y) {
    for (int x = 0; x < dots * dot; ++x) {
      // The lowest bit of a module's byte says whether it is black.
      const bool black = code->data[y / dot * dots + x / dot] & 1;
      // Three channels go to 0; alpha stays 255.
      if (black) std::fill_n(&picture.rgba[4 * ((top + y) * width + left + x)], 3, 0);
    }
  }
  return picture;
}

std::optional<std::string> ReadQrCode(const Pixels& picture) {
  std::vector<std::uint8_t> grey(std::size_t{1} * picture.width * picture.height);
  for (std::size_t i = 0; i < grey.size(); ++i) {
    const auto channel = [&](std::size_t place) { return picture.rgba.at(4 * i + place); };
    // Green counts twice. If rgba is shorter than the size claims, at() throws.
    grey[i] = static_cast<std::uint8_t>((channel(0) + 2 * channel(1) + channel(2)) / 4);
  }
  zbar::Image image(picture.width, picture.height, "Y800", grey.data(), grey.size());
  zbar::ImageScanner scanner;
  // Switches every kind of code off first, so that only QR codes are found.
  scanner.set_config(zbar::ZBAR_NONE, zbar::ZBAR_CFG_ENABLE, 0);
  scanner.set_config(zbar::ZBAR_QRCODE, zbar::ZBAR_CFG_ENABLE, 1);
  if (scanner.scan(image) <= 0) return std::nullopt;
  return image.symbol_begin()->get_data();
}

}  // namespace engine
