#pragma once

#include <unistd.h>

namespace game {

// Returns once every other thread of the process sleeps: what is on its way between client and
// server has then arrived, however busy the machine is.
void WaitForQuiet(pid_t process = getpid());

}  // namespace game
