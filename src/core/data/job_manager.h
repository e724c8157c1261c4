#pragma once

#include <vector>

#include "base/singletons.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"

namespace game {

// The jobs that are open to players, in the order in which screens offer them.
class JobManager : public SingletonComponent<JobManager> {
 public:
  std::vector<const JobTemplate*> openedJobTemplates;

  const std::vector<const JobTemplate*>& GetOpenedJobTemplates() const {
    return openedJobTemplates;
  }

  FIELDS(openedJobTemplates)
};

}  // namespace game
