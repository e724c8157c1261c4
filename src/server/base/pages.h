#pragma once

#include <algorithm>
#include <cstddef>

namespace game::server {

// Long lists go out in pages of eight entries.
struct Page {
  int number;  // from 0
  int count;   // of pages; even an empty list has one
  std::size_t first;
  std::size_t end;  // behind its last entry
};

// The nearest one to the page that is wanted.
inline Page FindPage(std::size_t entries, int wanted) {
  constexpr std::size_t kSize = 8;
  const auto count = static_cast<int>(std::max<std::size_t>((entries + kSize - 1) / kSize, 1));
  const int number = std::clamp(wanted, 0, count - 1);
  const std::size_t first = static_cast<std::size_t>(number) * kSize;
  return {number, count, first, std::min(first + kSize, entries)};
}

}  // namespace game::server
