#pragma once

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/data/members.h"
#include "engine/data/source.h"
#include "engine/scene/action.h"
#include "engine/scene/class_name.h"
#include "engine/scene/object.h"
#include "engine/text/colour.h"
#include "engine/text/vectors.h"

namespace engine {

// How a value is read from a data or view file: Read(source, value). A type takes part in one of
// three ways.
//
// A record names its fields once; a field that the file leaves out or gives as null keeps its
// default, one that the record does not have stops the load (fields.h):
//   FIELDS(price, goods)
//
// An enumeration names its members with itself (members.h):
//   ENUMERATION(ItemType, Equipment, Item, Supplies, Special)
// Where files call them otherwise, it has a Members function of its own, in its namespace:
//   constexpr auto Members(Ground) {
//     return std::to_array<Member<Ground>>({{"panel", Ground::kPanel}, {"card", Ground::kCard}});
//   }
//
// Anything else has a function of its own, in its own namespace:
//   void Read(const engine::Source& source, IntValue& value);

struct NoFields {
  template <class T>
  void operator()(std::string_view, T&) const {}
};

template <class T>
concept Record = requires(T& record, NoFields& field) {
  record.Fields(field);
};

template <class E>
concept NamedEnumeration = std::is_enum_v<E> && requires(E e) {
  Members(e);
};

// Fills the fields that a file gives and counts what is left of it.
class FieldReader {
 public:
  explicit FieldReader(const Source& source) : source_(source) {
    if (!source.IsRecord()) source.Fail("a record is wanted");
    left_ = source.size();
  }

  template <class T>
  void operator()(std::string_view name, T& value) {
    if (const auto member = source_.Member(name)) {
      --left_;
      if (!member->IsNull()) Read(*member, value);
    }
  }

  std::size_t left() const { return left_; }

 private:
  const Source& source_;
  std::size_t left_ = 0;
};

// Stops at the first member of a record that is none of these.
[[noreturn]] void FailUnknownField(const Source& source,
                                   const std::vector<std::string_view>& known);

inline void Read(const Source& source, bool& value) {
  value = source.Flag();
}
template <std::integral T>
requires(!std::same_as<T, bool>) void Read(const Source& source, T& value) {
  constexpr std::uint64_t kHighest = std::numeric_limits<std::int64_t>::max();
  value = static_cast<T>(
      source.Whole(std::numeric_limits<T>::min(),
                   std::min<std::uint64_t>(std::numeric_limits<T>::max(), kHighest)));
}
template <std::floating_point T>
void Read(const Source& source, T& value) {
  value = static_cast<T>(source.Number(std::numeric_limits<T>::max()));
}
inline void Read(const Source& source, std::string& value) {
  value = source.Text();
}
void Read(const Source& source, Vec2& value);    // [x, y]
void Read(const Source& source, Vec3& value);    // [x, y] or [x, y, z]
void Read(const Source& source, Colour& value);  // "#rgb", "#rrggbb" or "#rrggbbaa"

// References within a view: an object by its name, a component by that of its object.
void Read(const Source& source, Handle<Object>& value);
template <class T>
void Read(const Source& source, Handle<T>& value) {
  value = nullptr;
  if (source.IsNull()) return;
  value = source.NamedObject().template Find<T>();
  if (!value) source.Fail("\"" + source.Text() + "\" has no " + ClassName<T>());
}

// "object.Operation" or {"call": "object.Operation", "value": 1}: calls a named operation of the
// components on an object of the view (operations.h).
void Read(const Source& source, Action<>& value);

template <NamedEnumeration E>
void Read(const Source& source, E& value) {
  const std::string& name = source.Text();
  for (const auto& member : Members(E())) {
    if (member.name == name) {
      value = member.value;
      return;
    }
  }
  source.Fail("unknown name \"" + name + "\"");
}

template <Record T>
void Read(const Source& source, T& record) {
  FieldReader reader(source);
  record.Fields(reader);
  if (reader.left() == 0) return;
  std::vector<std::string_view> known;
  record.Fields([&](std::string_view name, auto&) { known.push_back(name); });
  FailUnknownField(source, known);
}

// A pair is a list of two.
template <class A, class B>
void Read(const Source& source, std::pair<A, B>& pair) {
  if (!source.IsList() || source.size() != 2) source.Fail("a list of two is wanted");
  Read(source.Item(0), pair.first);
  Read(source.Item(1), pair.second);
}

template <class T>
void Read(const Source& source, std::vector<T>& list) {
  if (!source.IsList()) source.Fail("a list is wanted");
  list.clear();
  list.reserve(source.size());
  for (std::size_t i = 0; i < source.size(); ++i) Read(source.Item(i), list.emplace_back());
}

// A whole file that is a record or a list. Stops with a DataError when it is missing or faulty.
template <class T>
void ReadFile(const std::string& path, T& value, const Registry* registry = nullptr) {
  const Document document = Document::Load(path);
  Read(document.source(registry), value);
}

}  // namespace engine
