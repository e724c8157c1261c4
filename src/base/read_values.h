#pragma once

#include "base/growth_values.h"
#include "base/key_values.h"
#include "base/values.h"
#include "engine/data/read.h"

// How data and view files write the values of this floor.
namespace game {

// A plain number.
void Read(const engine::Source& source, IntValue& value);
void Read(const engine::Source& source, LongValue& value);
void Read(const engine::Source& source, FloatValue& value);

// [at level 1, per further level, extra at the top level], or one number that does not grow.
void Read(const engine::Source& source, GrowIntValue& value);
void Read(const engine::Source& source, GrowFloatValue& value);

// [key, value]
template <class K, class V>
void Read(const engine::Source& source, KeyValue<K, V>& pair) {
  if (!source.IsList() || source.size() != 2) source.Fail("a list of key and value is wanted");
  Read(source.Item(0), pair.key);
  Read(source.Item(1), pair.value);
}

}  // namespace game
