/*
 * Draws texts as QR codes and reads them back, and checks that pictures without a code give no
 * text and that a text too long or a picture too small is refused with an exception.
 */
#include "engine/device/qr_codes.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace engine {
namespace {

TEST(QrCodes, ReadWhatWasDrawn) {
  for (const std::string text :
       {"0", "9223372036854775807", "登录 Žofie", "https://example.org/?a=b"}) {
    for (const auto& [width, height] : {std::pair(256, 256), std::pair(320, 200)}) {
      const Pixels picture = DrawQrCode(text, width, height);
      // Four bytes a pixel: 320 x 200 needs 256,000.
      ASSERT_EQ(picture.rgba.size(), std::size_t{4} * width * height);
      EXPECT_EQ(ReadQrCode(picture), text);
    }
  }
}

TEST(QrCodes, PicturesWithoutACodeHaveNoText) {
  EXPECT_EQ(ReadQrCode({}), std::nullopt);
  EXPECT_EQ(ReadQrCode({64, 64, std::vector<std::uint8_t>(4 * 64 * 64, 255)}), std::nullopt);
}

TEST(QrCodes, RefuseWhatDoesNotFit) {
  EXPECT_THROW(DrawQrCode(std::string(5000, 'a'), 256, 256), std::length_error);
  EXPECT_THROW(DrawQrCode("0", 22, 22), std::length_error);
  EXPECT_NO_THROW(DrawQrCode("0", 23, 23));  // 21 dots and the margin
}

}  // namespace
}  // namespace engine
