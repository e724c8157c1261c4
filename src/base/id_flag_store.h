#pragma once

#include <cstdint>
#include <unordered_map>

#include "base/singletons.h"

namespace game {

// One flag for each id; false until it is set.
class IdFlagStore : public LazySingleton<IdFlagStore> {
 public:
  bool GetFlag(std::int64_t id) const {
    const auto found = flags_.find(id);
    return found != flags_.end() && found->second;
  }
  void SetFlag(std::int64_t id, bool flag) { flags_[id] = flag; }

 private:
  std::unordered_map<std::int64_t, bool> flags_;
};

}  // namespace game
