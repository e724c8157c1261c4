/*
 * Reads numbers from data and view files into holders that keep theirs in another form, and
 * growing values from one number or a list of three.
 */
#include "base/read_values.h"

namespace game {

namespace {

template <class Holder>
void ReadNumber(const engine::Source& source, Holder& value) {
  auto number = value.Value();
  engine::Read(source, number);
  value = number;
}

template <class Growth>
void ReadGrowth(const engine::Source& source, Growth& value) {
  // Cleared first, so that a plain number leaves no growth behind from what the value held before:
  // 7 sets the base and nothing else.
  value = {};
  if (!source.IsList()) return Read(source, value.baseValue);
  if (source.size() != 3) source.Fail("a growing value is one number or a list of three");
  Read(source.Item(0), value.baseValue);
  Read(source.Item(1), value.everyLevelValue);
  Read(source.Item(2), value.maxLevelValue);
}

}  // namespace

void Read(const engine::Source& source, IntValue& value) {
  ReadNumber(source, value);
}
void Read(const engine::Source& source, LongValue& value) {
  ReadNumber(source, value);
}
void Read(const engine::Source& source, FloatValue& value) {
  ReadNumber(source, value);
}

void Read(const engine::Source& source, GrowIntValue& value) {
  ReadGrowth(source, value);
}
void Read(const engine::Source& source, GrowFloatValue& value) {
  ReadGrowth(source, value);
}

}  // namespace game
