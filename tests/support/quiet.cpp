/*
 * Reads the state of a process's threads from /proc and returns when none but the caller is awake,
 * asking again every 50 microseconds.
 */
#include "support/quiet.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>

namespace game {

namespace {

bool IsBusy(pid_t process) {
  const std::string self = std::to_string(gettid());
  const std::string threads = "/proc/" + std::to_string(process) + "/task";
  for (const auto& thread : std::filesystem::directory_iterator(threads)) {
    if (thread.path().filename() == self) continue;
    std::string stat;
    std::getline(std::ifstream(thread.path() / "stat"), stat);
    // A thread's name may hold brackets itself, so the last one counts: in "7 (a) b) S 1" the
    // state stands two places after it. A thread that has just ended gives no text and is passed
    // over.
    const std::size_t name = stat.rfind(')');
    if (name != std::string::npos && stat.at(name + 2) != 'S') return true;
  }
  return false;
}

}  // namespace

void WaitForQuiet(pid_t process) {
  while (IsBusy(process)) std::this_thread::sleep_for(std::chrono::microseconds(50));
}

}  // namespace game
