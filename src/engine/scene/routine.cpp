/*
 * Resumes a coroutine up to its next wait and throws its failure on to the caller.
 */
#include "engine/scene/routine.h"

namespace engine {

bool Routine::Continue() {
  part_.resume();
  if (part_.promise().failure) std::rethrow_exception(part_.promise().failure);
  return !part_.done();
}

}  // namespace engine
