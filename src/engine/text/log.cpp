/*
 * Serializes log lines through one mutex and hands each to the replaced sink or, without one, to
 * standard error.
 */
#include "engine/text/log.h"

#include <exception>
#include <iostream>
#include <mutex>
#include <string>

namespace engine {
namespace {

std::mutex mutex;
std::function<void(std::string_view)> replaced_sink;

}  // namespace

void LogError(std::string_view what) {
  // Held while the sink runs, so a sink that logs would lock the same mutex again.
  std::lock_guard lock(mutex);
  if (replaced_sink) {
    replaced_sink(what);
  } else {
    std::cerr << what << std::endl;
  }
}

void LogCaught(std::string_view failed) {
  std::string line(failed);
  try {
    // Rethrows what the caller is handling to learn its type; outside a catch block this ends the
    // program.
    throw;
  } catch (const std::exception& exception) {
    line.append(" failed: ").append(exception.what());
  } catch (...) {
    line.append(" failed");
  }
  LogError(line);
}

void SetLogSink(std::function<void(std::string_view)> sink) {
  std::lock_guard lock(mutex);
  replaced_sink = std::move(sink);
}

}  // namespace engine
