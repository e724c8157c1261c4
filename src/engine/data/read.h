#pragma once

#include <concepts>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/data/source.h"
#include "engine/scene/handle.h"
#include "engine/text/colour.h"
#include "engine/text/vectors.h"

namespace engine {

// How a value is read from a data or view file: Read(source, value). A type takes part in one of
// three ways.
//
// A record names its fields once; a field that the file leaves out keeps its default, one that the
// record does not have stops the load:
//   template <class F> void Fields(F&& field) { field("price", price); field("goods", goods); }
//
// An enumeration names its members, in its own namespace:
//   constexpr auto Members(ItemRarity) {
//     return std::to_array<Member<ItemRarity>>({{"Common", ItemRarity::Common}, ...});
//   }
//
// Anything else has a function of its own, in its own namespace:
//   void Read(const engine::Source& source, IntValue& value);

template <class E>
struct Member {
  std::string_view name;
  E value;
};

struct NoFields {
  template <class T>
  void operator()(const char*, T&) const {}
};

template <class T>
concept Record = requires(T& record, NoFields& field) { record.Fields(field); };

template <class E>
concept NamedEnumeration = std::is_enum_v<E> && requires(E e) { Members(e); };

// Hands a record its fields and then tells those that it does not have.
class FieldReader {
 public:
  explicit FieldReader(const Source& source) : source_(source), left_(source.size()) {}

  template <class T>
  void operator()(const char* name, T& value) {
    if (const auto member = source_.Member(name)) {
      --left_;
      names_.push_back(name);
      Read(*member, value);
    }
  }

  void Finish() const;

 private:
  const Source& source_;
  std::size_t left_;
  std::vector<std::string_view> names_;
};

inline void Read(const Source& source, bool& value) { value = source.Flag(); }
template <std::integral T>
  requires(!std::same_as<T, bool>)
void Read(const Source& source, T& value) {
  value = static_cast<T>(source.Whole(static_cast<std::int64_t>(std::numeric_limits<T>::min()),
                                      static_cast<std::int64_t>(std::numeric_limits<T>::max())));
}
template <std::floating_point T>
void Read(const Source& source, T& value) {
  value = static_cast<T>(source.Number());
}
inline void Read(const Source& source, std::string& value) { value = source.Text(); }
void Read(const Source& source, Vec2& value);      // [x, y]
void Read(const Source& source, Vec3& value);      // [x, y] or [x, y, z]
void Read(const Source& source, Colour& value);    // "#rrggbb" or "#rrggbbaa"
void Read(const Source& source, Handle<Object>& value);  // the name of an object of the view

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
  reader.Finish();
}

// A pair is a list of two.
template <class A, class B>
void Read(const Source& source, std::pair<A, B>& pair) {
  if (source.size() != 2) source.Fail("a pair has two values");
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

// A component of the same view, by the name of its object.
template <class T>
void Read(const Source& source, Handle<T>& value) {
  if (source.IsNull()) return;
  T* found = source.NamedObject().template Find<T>();
  if (!found) source.Fail("the object has no such component");
  value = found;
}

}  // namespace engine
