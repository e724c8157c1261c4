#pragma once

#include <string_view>

namespace engine {

// Writes the exception being handled to the log.
void LogFailure(std::string_view where);

// Every call that the layer itself makes goes through here: what fails ends only itself.
template <class F>
void Contain(std::string_view where, F&& call) {
  try {
    call();
  } catch (...) {
    LogFailure(where);
  }
}

}  // namespace engine
