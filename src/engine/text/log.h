#pragma once

#include <functional>
#include <string_view>

namespace engine {

// The layer's own log: faults that were survived, one line each on standard error. It never holds
// a token, a pass or the body of an answer. Any thread may write.
void LogError(std::string_view what);

// For a catch block: logs the exception being handled, after the name of what failed.
void LogCaught(std::string_view failed);

// Sends the lines elsewhere, for tests; an unset sink brings standard error back. Once this has
// returned, the former sink gets no more lines. A sink must not log.
void SetLogSink(std::function<void(std::string_view line)> sink);

}  // namespace engine
