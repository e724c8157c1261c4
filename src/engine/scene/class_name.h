#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// "ConfirmDialog" for game::ConfirmDialog.
std::string ClassName(const std::type_info& type);

template <class T>
std::string ClassName() {
  return ClassName(typeid(T));
}

}  // namespace engine
