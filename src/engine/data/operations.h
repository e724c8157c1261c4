#pragma once

#include <functional>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "engine/scene/object.h"

namespace engine {

// Key frames and controls of a view call operations that no code calls. A component class names
// them once, next to its fields; each takes a whole number or nothing:
//   template <class F> void Operations(F&& operation) {
//     operation("OnAttackEvent", &AnimationEvent::OnAttackEvent);
//   }
// Views::Register makes them known.

// Calls the operation on every component of that object that has one of this name. False when none
// has. What fails ends only itself.
bool CallOperation(const Object& beside, std::string_view name, int value = 0);
bool HasOperation(const Object& beside, std::string_view name);

// How a class answers to a name: with a value it calls the operation, without it only says whether
// there is one.
using Operator = bool (*)(Component& component, std::string_view name, const int* value);
void KnowOperator(const std::type_info& type, Operator answer);

struct NoOperations {
  template <class T>
  void operator()(const char*, T) const {}
};

template <class T>
concept Operable = requires(T& component, NoOperations& operation) {
  component.Operations(operation);
};

template <Operable T>
void KnowOperations() {
  KnowOperator(typeid(T), [](Component& component, std::string_view name, const int* value) {
    T& self = static_cast<T&>(component);
    bool found = false;
    self.Operations([&](std::string_view own, auto operation) {
      if (own != name) return;
      found = true;
      if (!value) return;
      if constexpr (std::is_invocable_v<decltype(operation), T&, int>) {
        std::invoke(operation, self, *value);
      } else {
        std::invoke(operation, self);
      }
    });
    return found;
  });
}

}  // namespace engine
