#include "ui/child_cleaner.h"

#include "engine/scene/object.h"

namespace game {

void TransformChildCleaner::ClearChildrenFrom(engine::Object& container, std::size_t first) {
  while (container.child_count() > first) {
    engine::Object& child = container.child(first);
    child.SetParent(nullptr);
    child.Destroy();
  }
}

}  // namespace game
