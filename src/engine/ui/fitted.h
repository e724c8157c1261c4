#pragma once

#include <array>

#include "engine/data/members.h"

namespace engine {

// Which measures a rectangle takes from its content.
enum class Fit { kNone, kWidth, kHeight, kBoth };

constexpr auto Members(Fit) {
  return std::to_array<Member<Fit>>({{"none", Fit::kNone},
                                     {"width", Fit::kWidth},
                                     {"height", Fit::kHeight},
                                     {"both", Fit::kBoth}});
}

constexpr bool FitsWidth(Fit fit) {
  return fit == Fit::kWidth || fit == Fit::kBoth;
}
constexpr bool FitsHeight(Fit fit) {
  return fit == Fit::kHeight || fit == Fit::kBoth;
}

// A component that measures or places rectangles by their content. Before each drawing the first
// step goes from the top of the tree down, the second one back up.
class Fitted {
 public:
  virtual void Spread() {}
  virtual void FitContent() = 0;

 protected:
  ~Fitted() = default;
};

}  // namespace engine
