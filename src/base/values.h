#pragma once

#include <bit>
#include <cstdint>
#include <string>

#include "engine/text/format.h"
#include "engine/text/numbers.h"

namespace game {

// What the three holders below have in common: one number, kept in memory in another form, so that
// a search for what the screen shows does not find it. Reads 0 until something is assigned; takes a
// plain number wherever one is given, while readers always ask for Value().
template <class Number, class Bits, Bits kMask>
class ObscuredNumber {
 public:
  constexpr ObscuredNumber(Number number = 0) : bits_(std::bit_cast<Bits>(number) ^ kMask) {}

  constexpr Number Value() const { return std::bit_cast<Number>(bits_ ^ kMask); }

  std::string ToString() const { return engine::Format("{0}", Value()); }
  operator engine::FormatArg() const { return Value(); }

 private:
  Bits bits_;
};

// Sums and products wrap around; a quotient is cut toward zero and is 0 for the divisor 0.
class IntValue : public ObscuredNumber<std::int32_t, std::uint32_t, 0x5ac396b7> {
 public:
  using ObscuredNumber::ObscuredNumber;
  static const IntValue Zero;
  static const IntValue One;

  friend constexpr IntValue operator+(IntValue a, IntValue b) { return a.Value() + b.Value(); }
  friend constexpr IntValue operator-(IntValue a, IntValue b) { return a.Value() - b.Value(); }
  constexpr IntValue operator*(IntValue factor) const { return Value() * factor.Value(); }
  constexpr IntValue operator/(std::int32_t divisor) const {
    return engine::SafeDiv(Value(), divisor);
  }
  friend constexpr bool operator<(IntValue a, IntValue b) { return a.Value() < b.Value(); }
  friend constexpr bool operator>(IntValue a, IntValue b) { return a.Value() > b.Value(); }
};

inline constexpr IntValue IntValue::Zero = 0;
inline constexpr IntValue IntValue::One = 1;

class LongValue : public ObscuredNumber<std::int64_t, std::uint64_t, 0x3c5aa5c369b7964b> {
 public:
  using ObscuredNumber::ObscuredNumber;
};

class FloatValue : public ObscuredNumber<float, std::uint32_t, 0x6b96c35a> {
 public:
  using ObscuredNumber::ObscuredNumber;
  static const FloatValue Zero;
  static const FloatValue One;

  constexpr FloatValue operator+(float number) const { return Value() + number; }
  constexpr FloatValue operator-(float number) const { return Value() - number; }
  constexpr bool operator<(FloatValue other) const { return Value() < other.Value(); }
  constexpr bool operator>(FloatValue other) const { return Value() > other.Value(); }
};

inline constexpr FloatValue FloatValue::Zero = 0.0f;
inline constexpr FloatValue FloatValue::One = 1.0f;

}  // namespace game
