#pragma once

#include <string_view>

#include "engine/text/log.h"

namespace engine {

// Every call that the layer itself makes goes through here: what fails ends only itself.
template <class F>
void Contain(std::string_view where, F&& call) {
  try {
    call();
  } catch (...) {
    LogCaught(where);
  }
}

}  // namespace engine
