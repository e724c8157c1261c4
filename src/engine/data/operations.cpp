#include "engine/data/operations.h"

#include <typeindex>
#include <unordered_map>

#include "engine/scene/contain.h"

namespace engine {

namespace {

// By class; filled once at the start and the same for every client.
std::unordered_map<std::type_index, Operator> operators;

// None when the component has no such operation.
Operator FindOperator(Component& component, std::string_view name) {
  const auto known = operators.find(typeid(component));
  return known != operators.end() && known->second(component, name, nullptr) ? known->second
                                                                             : nullptr;
}

}  // namespace

void KnowOperator(const std::type_info& type, Operator answer) {
  operators[type] = answer;
}

bool HasOperation(const Object& beside, std::string_view name) {
  return std::any_of(beside.components().begin(), beside.components().end(),
                     [&](const auto& component) { return FindOperator(*component, name); });
}

bool CallOperation(const Object& beside, std::string_view name, int value) {
  bool found = false;
  // By place, since an operation may add components.
  for (std::size_t i = 0; i < beside.components().size(); ++i) {
    Component& component = *beside.components()[i];
    if (const Operator call = FindOperator(component, name)) {
      found = true;
      Contain(name, [&] { call(component, name, &value); });
    }
  }
  return found;
}

}  // namespace engine
