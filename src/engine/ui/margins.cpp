/*
 * Fills the four sides from a data source: a single number such as 8 gives {8, 8, 8, 8}, while a
 * list must hold exactly four.
 */
#include "engine/ui/margins.h"

#include <vector>

#include "engine/data/read.h"

namespace engine {

void Read(const Source& source, Margins& value) {
  if (!source.IsList()) {
    const auto all = static_cast<float>(source.Number());
    value = {all, all, all, all};
    return;
  }
  std::vector<float> sides;
  Read(source, sides);
  if (sides.size() != 4) source.Fail("one margin or left, right, top and bottom are wanted");
  value = {sides[0], sides[1], sides[2], sides[3]};
}

}  // namespace engine
