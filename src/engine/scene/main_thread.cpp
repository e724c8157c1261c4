/*
 * Queues tasks under a lock and runs them outside it, so a task may itself post; what it posts
 * waits for the next call.
 */
#include "engine/scene/main_thread.h"

#include <utility>

#include "engine/scene/contain.h"

namespace engine {

void MainThread::Post(std::function<void()> task) {
  std::lock_guard lock(mutex_);
  posted_.push_back(std::move(task));
}

void MainThread::RunPosted() {
  std::vector<std::function<void()>> tasks;
  {
    std::lock_guard lock(mutex_);
    tasks.swap(posted_);
  }
  for (const auto& task : tasks) Contain("a task posted to the main thread", task);
}

}  // namespace engine
