/*
 * Tests plain values: colours made from hue or hex text, a seeded source of random numbers,
 * vectors and rectangles. No runtime or screen is needed. Random numbers come from a fixed seed,
 * or from a script laid in beforehand where a test wants exact values.
 */
#include <gtest/gtest.h>

#include "engine/text/colour.h"
#include "engine/text/random.h"
#include "engine/text/vectors.h"

namespace engine {
namespace {

TEST(Colours, FromHueToMarkup) {
  const struct {
    float hue, saturation, value;
    const char* hex;
  } cases[] = {
      {0, 0, 0.38f, "616161FF"},
      {200 / 360.0f, 1, 1, "00AAFFFF"},
      {280 / 360.0f, 0.8f, 1, "BB33FFFF"},
      {300 / 360.0f, 0.8f, 1, "FF33FFFF"},
      {40 / 360.0f, 1, 1, "FFAA00FF"},
      {0, 0.8f, 1, "FF3333FF"},
      {104 / 360.0f, 0.73f, 0.76f, "5AC234FF"},
      {226 / 360.0f, 0.42f, 0.89f, "849AE3FF"},
      {1, 1, 1, "FF0000FF"},
  };
  for (const auto& [hue, saturation, value, hex] : cases) {
    EXPECT_EQ(Colour::FromHsv(hue, saturation, value).ToHex(), hex);
  }
  // Channels are clamped before they are written: -1 gives 00 and 2 gives FF. 0.5 * 255 = 127.5
  // rounds up to 128, hence 80.
  EXPECT_EQ((Colour{-1, 2, 0.5f, 0}.ToHex()), "00FF8000");
}

TEST(Colours, ReadsTheThreeLengthsOfHexText) {
  EXPECT_EQ(Colour::FromHex("f30"), (Colour{1, 0.2f, 0, 1}));
  EXPECT_EQ(Colour::FromHex("Ff3300"), (Colour{1, 0.2f, 0, 1}));
  EXPECT_EQ(Colour::FromHex("FF330033"), (Colour{1, 0.2f, 0, 0.2f}));
  for (const char* text : {"", "f3", "#f30", "f3g", "ff33000"}) {
    EXPECT_FALSE(Colour::FromHex(text)) << text;
  }
}

TEST(Random, StaysInItsRangeAndReachesBothEnds) {
  Random random(1);
  bool seen[3] = {};
  for (int i = 0; i < 1000; ++i) {
    const int whole = random.Whole(-1, 2);
    ASSERT_TRUE(whole >= -1 && whole < 2);
    seen[whole + 1] = true;
    const float between = random.Between(2, -2);
    ASSERT_TRUE(between >= -2 && between <= 2);
  }
  EXPECT_TRUE(seen[0] && seen[1] && seen[2]);
  // An empty or reversed range gives its first bound.
  EXPECT_EQ(random.Whole(5, 5), 5);
  EXPECT_EQ(random.Whole(5, 1), 5);
}

TEST(Random, SpreadsPointsEvenlyOverTheDisc) {
  Random random(1);
  int inner = 0;
  Vec2 sum;
  for (int i = 0; i < 10000; ++i) {
    const Vec2 point = random.InDisc();
    ASSERT_LE(Length(point), 1);
    inner += Length(point) < 0.5f;
    sum += point;
  }
  EXPECT_NEAR(inner, 2500, 200);  // half the radius, a quarter of the area
  // Evenly spread points cancel out: the sum of 10000 strays by about 50 along each axis, so 200
  // leaves room.
  EXPECT_LT(Length(sum), 200);
}

TEST(Random, HandsOutTheScriptFirst) {
  Random random(1);
  // Each kind has its own queue, so the disc can be asked first though it was filled last.
  random.ScriptWhole({4, 2});
  random.ScriptBetween({0.5f});
  random.ScriptDisc({{0, 1}});
  EXPECT_EQ(random.InDisc(), (Vec2{0, 1}));
  EXPECT_EQ(random.Whole(0, 9), 4);
  EXPECT_EQ(random.Between(0, 1), 0.5f);
  EXPECT_EQ(random.Whole(0, 9), 2);
  // The script is used up; this range holds 0 alone, whatever is drawn.
  EXPECT_EQ(random.Whole(0, 1), 0);
}

TEST(Vectors, DirectionsAndRectangles) {
  EXPECT_EQ(Normalized({0, 3, 4}), (Vec3{0, 0.6f, 0.8f}));
  EXPECT_EQ(Normalized({0, 0.00001f, 0}), Vec3{});
  EXPECT_EQ(Lerp(Vec2{1, 2}, Vec2{3, 6}, 0.5f), (Vec2{2, 4}));
  constexpr Rect kRect{1, 2, 3, 4};
  // The left and lower edges belong to it; the others, at 1 + 3 = 4 and 2 + 4 = 6, do not.
  EXPECT_TRUE(kRect.Contains({1, 2}));
  EXPECT_FALSE(kRect.Contains({4, 3}));
  EXPECT_FALSE(kRect.Contains({2, 6}));
}

}  // namespace
}  // namespace engine
