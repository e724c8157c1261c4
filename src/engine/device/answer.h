#pragma once

#include <type_traits>
#include <utility>

#include "engine/scene/runtime.h"

namespace engine {

// How a service of the device can end.
enum class Outcome { kSuccess, kError, kCancelled };

// Services answer on the main thread, in a later frame. Whoever asked may be hidden by then.
template <class... Args>
void AnswerLater(Action<Args...> asker, std::decay_t<Args>... answer) {
  Runtime::Get().main_thread.Post([asker = std::move(asker), answer...] { asker(answer...); });
}

}  // namespace engine
