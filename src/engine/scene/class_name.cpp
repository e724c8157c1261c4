/*
 * Makes a type's name readable and cuts off its namespaces.
 */
#include "engine/scene/class_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

std::string ClassName(const std::type_info& type) {
  const std::unique_ptr<char, decltype(&std::free)> whole(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  const std::string name = whole ? whole.get() : type.name();
  // Without a colon rfind gives npos, and npos + 1 is 0, so the whole name stays.
  return name.substr(name.rfind(':') + 1);
}

}  // namespace engine
