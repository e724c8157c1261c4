#pragma once

#include <cstddef>
#include <vector>

#include "engine/scene/handle.h"
#include "engine/scene/template.h"

namespace game {

// All copies of one template. They are used again in turn, and their number has a limit: beyond it
// the next request takes over one that is still shown. T tells by isCache whether it is free.
template <class T>
class CopyPool {
 public:
  // A free copy, a new one or, with `most` of them in use, a busy one.
  T& Take(const engine::Template& source, std::size_t most) {
    // Copies go with the unit that they are attached to.
    std::erase_if(copies_, [](const auto& copy) { return !copy; });
    const std::size_t count = copies_.size();
    if (cursor_ >= count) cursor_ = 0;

    for (std::size_t i = 0; i < count; ++i) {
      T& copy = *copies_[cursor_];
      cursor_ = (cursor_ + 1) % count;
      if (copy.isCache) return copy;
    }
    if (count < most) return *copies_.emplace_back(source.Copy<T>());
    T& last = *copies_[(cursor_ + count - 1) % count];
    cursor_ = (cursor_ + 1) % count;
    return last;
  }

  const std::vector<engine::Handle<T>>& copies() const { return copies_; }

 private:
  std::vector<engine::Handle<T>> copies_;
  std::size_t cursor_ = 0;  // where the next search starts
};

}  // namespace game
