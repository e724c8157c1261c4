#pragma once

#include <algorithm>
#include <vector>

#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"

namespace game {

// For short lists that hide their rows instead of destroying them: shows a hidden one again, or a
// new one when all are in use.
template <class T>
T& ShowRow(std::vector<engine::Handle<T>>& rows, const engine::Template& source,
           engine::Object& parent) {
  const auto hidden =
      std::ranges::find_if(rows, [](const auto& row) { return !row->object().shown(); });
  if (hidden == rows.end()) return *rows.emplace_back(source.Copy<T>(&parent));
  (*hidden)->object().SetShown(true);
  return **hidden;
}

}  // namespace game
