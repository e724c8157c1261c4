/*
 * Starts the game server from the command line and keeps it running until a signal or a long idle
 * time ends it. The options are read completely before anything is opened. The main thread then
 * only waits, waking about once a second to look at the idle time. Leaving that wait destroys the
 * server and ends the program normally.
 */
#include <signal.h>

#include <cstdio>
#include <ctime>
#include <exception>
#include <random>
#include <stdexcept>
#include <string>

#include "engine/data/files.h"
#include "engine/text/numbers.h"
#include "server/net/game_server.h"
#include "server/topics.h"

namespace {

// Doubles as the error message for bad arguments. The defaults named here are plain text and must
// be kept in step with Options.
constexpr char kUsage[] =
    "game_server [--http PORT] [--tcp PORT] [--file FILE] [--data FOLDER] [--idle SECONDS]\n"
    "  --http   port for signing in and for roles (10087)\n"
    "  --tcp    port for the game (10090)\n"
    "  --file   keeps accounts and roles from one run to the next\n"
    "  --data   the folder that holds data/ (the current one)\n"
    "  --idle   ends by itself when nobody has been connected for so long\n";

struct Options {
  int http = 10087;
  int tcp = 10090;
  std::string file;
  std::string data = ".";
  // 0 means that the server never ends for being idle.
  int idle = 0;
};

int ReadNumber(const std::string& word, int highest) {
  // What cannot be parsed becomes -1 and is refused together with negative numbers. For ports,
  // 65535 passes and 65536 does not, so the later cast to 16 bits loses nothing.
  const int number = engine::ParseInt(word).value_or(-1);
  if (number < 0 || number > highest) throw std::invalid_argument(kUsage);
  return number;
}

Options ReadOptions(int count, char** words) {
  Options options;
  for (int i = 1; i < count; i += 2) {
    const std::string option = words[i];
    // Options come in pairs, so a last word without a value is an error. When an option is
    // repeated, the later value wins.
    if (i + 1 == count) throw std::invalid_argument(kUsage);
    const std::string value = words[i + 1];
    if (option == "--http") {
      options.http = ReadNumber(value, 65535);
    } else if (option == "--tcp") {
      options.tcp = ReadNumber(value, 65535);
    } else if (option == "--file") {
      options.file = value;
    } else if (option == "--data") {
      options.data = value;
    } else if (option == "--idle") {
      options.idle = ReadNumber(value, 1'000'000);
    } else {
      throw std::invalid_argument(kUsage);
    }
  }
  return options;
}

void Run(const Options& options) {
  // Before any thread starts, so that all of them leave these signals to the wait below.
  sigset_t ending;
  sigemptyset(&ending);
  sigaddset(&ending, SIGINT);
  sigaddset(&ending, SIGTERM);
  // sigtimedwait needs the signals blocked; otherwise their default action would end the process
  // before the server could be destroyed.
  pthread_sigmask(SIG_BLOCK, &ending, nullptr);

  engine::Files files(options.data);
  game::GameServer server(game::server::AllTopics(),
                          {.httpPort = static_cast<std::uint16_t>(options.http),
                           .tcpPort = static_cast<std::uint16_t>(options.tcp),
                           .file = options.file,
                           .seed = std::random_device()()});
  std::printf("ready: http %d, tcp %d\n", server.http_port(), server.tcp_port());
  // Without the flush, the line could stay in the buffer when the output goes to a pipe or file.
  std::fflush(stdout);
  const timespec second = {1, 0};
  // Negative on a timeout, which leads to the idle check; SIGINT or SIGTERM gives a positive
  // number and ends the loop.
  while (sigtimedwait(&ending, nullptr, &second) < 0) {
    if (options.idle > 0 && server.GetIdleSeconds() >= options.idle) return;
  }
}

}  // namespace

int main(int count, char** words) {
  try {
    Run(ReadOptions(count, words));
    return 0;
  } catch (const std::exception& exception) {
    std::fprintf(stderr, "%s\n", exception.what());
    return 1;
  }
}
