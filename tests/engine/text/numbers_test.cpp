/*
 * Pins down number handling at the edges of its types: conversion from floating point, integer
 * overflow and division, rounding of halves, and parsing. Tables give one input with its 32-bit
 * and 64-bit results side by side, since many inputs fit just the wider type.
 */
#include "engine/text/numbers.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

constexpr int32_t kMin = std::numeric_limits<int32_t>::min();
constexpr int32_t kMax = std::numeric_limits<int32_t>::max();
constexpr int64_t kLongMin = std::numeric_limits<int64_t>::min();
constexpr int64_t kLongMax = std::numeric_limits<int64_t>::max();
constexpr double kInfinity = std::numeric_limits<double>::infinity();

TEST(Numbers, ConversionCutsAndHoldsAtTheLimits) {
  // Fractions are cut towards zero. Finite values beyond the range stop at its nearest limit,
  // while infinities and NaN become 0.
  const struct {
    double value;
    int asInt;
    int64_t asLong;
  } cases[] = {
      {2.9, 2, 2},
      {-2.9, -2, -2},
      {2147483648.0, kMax, 2147483648},
      {-2147483649.0, kMin, -2147483649},
      {0x1p63, kMax, kLongMax},
      {-0x1p70, kMin, kLongMin},
      {kInfinity, 0, 0},
      {-kInfinity, 0, 0},
      {std::numeric_limits<double>::quiet_NaN(), 0, 0},
  };
  for (const auto& [value, asInt, asLong] : cases) {
    EXPECT_EQ(ToInt(value), asInt) << value;
    EXPECT_EQ(ToLong(value), asLong) << value;
  }
}

TEST(Numbers, ArithmeticIsDefinedAtItsEdges) {
  int32_t number = kMax;
  // Holds where the build makes signed overflow wrap, which the language itself leaves undefined.
  // (2^31 - 1)^2 is 2^62 - 2^32 + 1, and its low 32 bits are 1.
  EXPECT_EQ(number * number, 1);
  EXPECT_EQ(++number, kMin);
  EXPECT_EQ(SafeDiv(-7, 2), -3);
  EXPECT_EQ(SafeDiv(7, 0), 0);
  // The true quotient, 2^31, does not fit, so the dividend comes back instead of a trap.
  EXPECT_EQ(SafeDiv(kMin, -1), kMin);
  EXPECT_EQ(SafeDiv(kLongMin, -1), kLongMin);
}

TEST(Numbers, HalvesGoWhereTheNameSays) {
  EXPECT_EQ(RoundAway(10.5f), 11);
  EXPECT_EQ(RoundAway(-2.5), -3);
  EXPECT_EQ(RoundEven(10.5f), 10);
  EXPECT_EQ(RoundEven(-3.5), -4);
  // 3.125 is exact in binary, so it is a true half and goes to the even 3.12. Likewise 0.375 goes
  // up to 0.38.
  EXPECT_EQ(RoundEven(3.125f, 2), 3.12);
  EXPECT_EQ(RoundEven(0.375f, 2), 0.38);
  EXPECT_EQ(RoundEven(2.675f, 2), 2.67);  // the float lies below the half
}

TEST(Numbers, ReadsOnlyWholeNumbersThatFit) {
  // Spaces around the number, one sign and leading zeros are accepted, and "+042" is decimal.
  // Anything else in the text, or a value too large for the type, gives no number at all.
  const struct {
    const char* text;
    std::optional<int32_t> asInt;
    std::optional<int64_t> asLong;
  } cases[] = {
      {"+042", 42, 42},
      {" \t-7\u3000", -7, -7},
      {"2147483648", std::nullopt, 2147483648},
      {"-9223372036854775808", std::nullopt, kLongMin},
      {"9223372036854775808", std::nullopt, std::nullopt},
      {"", std::nullopt, std::nullopt},
      {"+", std::nullopt, std::nullopt},
      {"+-5", std::nullopt, std::nullopt},
      {"1 2", std::nullopt, std::nullopt},
      {"1.0", std::nullopt, std::nullopt},
      {"0x10", std::nullopt, std::nullopt},
  };
  for (const auto& [text, asInt, asLong] : cases) {
    EXPECT_EQ(ParseInt(text), asInt) << text;
    EXPECT_EQ(ParseLong(text), asLong) << text;
  }
}

}  // namespace
}  // namespace engine
