#include "ui/child_cleaner.h"

#include "engine/scene/object.h"

namespace game {

void TransformChildCleaner::ClearChildrenFrom(engine::Object& container, std::size_t first) {
  engine::Object nowhere("nowhere");  // what no scene takes goes with it
  while (container.child_count() > first) {
    engine::Object& child = container.child(first);
    child.SetParent(nullptr);
    if (child.parent()) child.SetParent(&nowhere);
    child.Destroy();
  }
}

}  // namespace game
