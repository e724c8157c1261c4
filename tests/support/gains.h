#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "engine/scene/object.h"
#include "ui/obtain_notice.h"

namespace game {

// The lines that tell the player now what has been gained or lost, wherever they stand.
inline std::vector<std::string> ShownGains() {
  std::vector<std::string> lines;
  const engine::Object& places = ObtainDialog::GetInstance().object();
  for (std::size_t i = 0; i < places.child_count(); ++i) {
    const engine::Object& place = places.child(i);
    for (std::size_t j = 0; j < place.child_count(); ++j) {
      const engine::Object& line = place.child(j);
      if (line.shown()) lines.push_back(line.Find<ObtainDialogItem>()->txContent->text());
    }
  }
  return lines;
}

}  // namespace game
