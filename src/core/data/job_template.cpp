#include "core/data/job_template.h"

#include <algorithm>

namespace game {

const JobSkinInfo* JobTemplate::FindSkin(int number) const {
  const auto found =
      std::ranges::find(skins, number, [](const JobSkinInfo& skin) { return skin.index.Value(); });
  return found == skins.end() ? nullptr : &*found;
}

}  // namespace game
