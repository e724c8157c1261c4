#pragma once

#include <cstddef>

#include "base/singletons.h"

namespace engine {
class Object;
}

namespace game {

class TransformChildCleaner : public LazySingleton<TransformChildCleaner> {
 public:
  // Destroys the children from a place on. They leave the container at once.
  void ClearChildrenFrom(engine::Object& container, std::size_t first);
};

}  // namespace game
