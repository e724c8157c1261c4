#include "base/singletons.h"

#include <utility>
#include <vector>

#include "engine/data/views.h"

namespace game {

namespace {
std::vector<std::unique_ptr<OwnedSingleton>> made;
}  // namespace

void OwnedSingleton::Keep(std::unique_ptr<OwnedSingleton> instance) {
  made.push_back(std::move(instance));
}

void ReleaseSingletons() {
  while (!made.empty()) {
    // Off the list first: its end may bring another one to life.
    const std::unique_ptr<OwnedSingleton> last = std::move(made.back());
    made.pop_back();
  }
}

engine::Template ViewOfClass(const std::string& name) {
  if (!engine::Views::exists()) return {};
  engine::Views& views = engine::Views::Get();
  return views.Has(name) ? views.Get(name) : engine::Template();
}

}  // namespace game
