/*
 * Looks up a job's skin by number; no skin, or a number that isn't found, falls back to the job's
 * own sprite.
 */
#include "core/data/job_template.h"

#include <algorithm>

namespace game {

const JobSkinInfo* JobTemplate::FindSkin(int number) const {
  const auto found =
      std::ranges::find(skins, number, [](const JobSkinInfo& skin) { return skin.index.Value(); });
  return found == skins.end() ? nullptr : &*found;
}

engine::Sprite JobTemplate::PictureOf(int skin) const {
  const JobSkinInfo* const worn = skin > 0 ? FindSkin(skin) : nullptr;
  return worn ? worn->icon : sprite;
}

}  // namespace game
