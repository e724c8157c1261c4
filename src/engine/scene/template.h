#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/scene/class_name.h"
#include "engine/scene/object.h"

namespace engine {

// Something that can be copied into the scene as often as one likes: a list row, a figure, an
// effect, a map. A field that names one is a Template; only who makes copies needs to know what
// stands on it. Cheap to copy and to compare; an unset one reads as none.
class Template {
 public:
  Template() = default;
  // `build` makes the tree anew at each call, outside the scene.
  Template(std::string name, std::function<std::unique_ptr<Object>()> build);

  explicit operator bool() const { return source_ != nullptr; }
  friend bool operator==(const Template&, const Template&) = default;

  const std::string& name() const;
  // Identity for pools and caches, from the same numbers as those of objects; 0 for none.
  std::uint32_t number() const;

  // One that stands outside the scene for good, to read sizes and fields from.
  const Object& model() const;

  // A copy, last under the parent or at the top of the scene.
  Object& Copy(Object* parent = nullptr) const;
  // The same, and its first component of a class; throws MissingObject when it has none.
  template <class T>
  T& Copy(Object* parent = nullptr) const {
    Object& copy = Copy(parent);
    if (T* found = copy.FindBelow<T>()) return *found;
    throw MissingObject("the view " + name() + " has no " + ClassName<T>());
  }

 private:
  struct Source;
  std::shared_ptr<Source> source_;
};

}  // namespace engine
