/*
 * Logs the exception now being handled, rethrowing it to read its text, so it works only inside a
 * catch block.
 */
#include "engine/scene/contain.h"

#include <exception>
#include <string>

#include "engine/text/log.h"

namespace engine {

void LogFailure(std::string_view where) {
  std::string what = "unknown failure";
  try {
    throw;
  } catch (const std::exception& failure) {
    what = failure.what();
  } catch (...) {
  }
  LogError(std::string(where) + " failed: " + what);
}

}  // namespace engine
