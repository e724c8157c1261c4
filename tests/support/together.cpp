/*
 * Runs one test body in several processes and keeps them in step through a shared board. The first
 * process opens the server and starts its own program once for each player, with the player's
 * place and the board's descriptor in the environment. Do, All, Tell and Serve end in Take, which
 * gives each call the next turn: whoever has a part in it acts and raises partsDone, while the
 * others step their client or watch the players until enough parts are done. Clients publish their
 * clocks and wait when they are ahead, and the server's time follows the slowest.
 */
#include "support/together.h"

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <limits>
#include <stdexcept>
#include <thread>
#include <utility>

#include "server/topics.h"
#include "support/quiet.h"

namespace game {

namespace {

constexpr char kRole[] = "TOGETHER";  // tells a process who it is: "place board"
constexpr std::int64_t kAhead = 100;  // milliseconds that a client may be before the others
// The largest value, so a place that is empty or has left doesn't hold the others back. Slowest
// returns it only when nobody is left.
constexpr std::int64_t kGone = std::numeric_limits<std::int64_t>::max();

// Ends a player's process, whatever the others still do.
[[noreturn]] void Fail() {
  // _Exit doesn't flush what stdio holds, so the message would be lost without this.
  std::fflush(stdout);
  std::_Exit(1);
}

void Nap(int microseconds) {
  std::this_thread::sleep_for(std::chrono::microseconds(microseconds));
}

}  // namespace

// Memory that all processes share. It begins as zeros.
struct Together::Board {
  // There may be no more names than this, as Open sets one clock for each.
  static constexpr std::size_t kPlayers = 4;

  struct Turn {
    std::atomic<int> partsDone;
    std::array<char, 1000> told;
  };

  std::atomic<int> httpPort;
  std::atomic<int> tcpPort;
  std::array<std::atomic<std::int64_t>, kPlayers> clocks;
  std::atomic<std::int64_t> served;
  std::array<Turn, 1000> turns;

  std::int64_t Slowest() const { return *std::ranges::min_element(clocks); }
};

Together::Together(std::vector<std::string> names) : names_(std::move(names)) {
  const char* role = std::getenv(kRole);
  self_ = names_.size();
  int board = -1;
  if (role) {
    std::sscanf(role, "%zu %d", &self_, &board);
    prctl(PR_SET_PDEATHSIG, SIGKILL);
  } else {
    // Without a close-on-exec flag the descriptor stays open in the players, under the same
    // number.
    board = memfd_create("together", 0);
    if (ftruncate(board, sizeof(Board)) != 0) throw std::runtime_error("no shared memory");
  }
  board_ = static_cast<Board*>(
      mmap(nullptr, sizeof(Board), PROT_READ | PROT_WRITE, MAP_SHARED, board, 0));
  if (role) {
    SignIn();
  } else {
    Open(board);
  }
  // The mapping outlives the close, and Open has already started the players, each with a
  // descriptor of its own.
  close(board);
}

// Lets the server stand, and calls the players: none would end by himself if it can't.
void Together::Open(int board) {
  std::ranges::fill(board_->clocks, kGone);
  std::fill_n(board_->clocks.begin(), names_.size(), kNoon);
  board_->served = kNoon;
  files_ = std::make_unique<engine::Files>(GAME_ROOT);
  const auto clock = [this] {
    const std::int64_t slowest = board_->Slowest();
    // When everybody has left, the clock stays at the last time instead of jumping to kGone.
    if (slowest != kGone) board_->served = slowest;
    return board_->served.load();
  };
  server_ = std::make_unique<GameServer>(server::AllTopics(), GameServer::Options{.clock = clock});
  board_->httpPort = server_->http_port();
  board_->tcpPort = server_->tcp_port();
  // Comes last, since a player reads the ports and its clock from the board as soon as it signs
  // in.
  for (std::size_t i = 0; i < names_.size(); ++i) Call(i, board);
}

Together::~Together() {
  const bool failed = testing::Test::HasFailure() || std::uncaught_exceptions() > 0;
  if (guest_) {
    if (failed) Fail();
    // An empty turn that all players must reach. Until then each goes on stepping, so that nobody
    // waits for a clock that stands still.
    All([](Guest&) {});
    board_->clocks.at(self_) = kGone;
    guest_.reset();
  }
  if (failed) EndAll();
  while (!players_.empty()) Watch();
  server_.reset();
  munmap(board_, sizeof(Board));
}

// The filter makes the new process run this test alone. When it reaches its own Together there, it
// finds the role and signs in instead of opening a server.
void Together::Call(std::size_t place, int board) {
  const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
  std::string filter = std::string("--gtest_filter=") + test.test_suite_name() + "." + test.name();
  std::string brief = "--gtest_brief=1";
  std::string program = "/proc/self/exe";
  std::array<char*, 4> words = {program.data(), filter.data(), brief.data(), nullptr};
  setenv(kRole, (std::to_string(place) + " " + std::to_string(board)).c_str(), 1);
  pid_t player = 0;
  const int fault = posix_spawn(&player, program.c_str(), nullptr, nullptr, words.data(), environ);
  // Otherwise the next Together in this process would take itself for a player.
  unsetenv(kRole);
  if (fault != 0) throw std::runtime_error("a player can't be started");
  players_.push_back(player);
}

void Together::SignIn() {
  const auto port = [](int number) { return static_cast<std::uint16_t>(number); };
  guest_ = std::make_unique<Guest>(port(board_->httpPort), port(board_->tcpPort),
                                   board_->clocks.at(self_));
  guest_->runtime.random = engine::Random(self_ + 1);
  guest_->tap_tap.player.token = {names_[self_], names_[self_]};
  guest_->runtime.on_drawing.Add([this] { KeepPace(); });
}

// Under load, too, nobody misses what others or the server do at a moment.
void Together::KeepPace() {
  const std::int64_t now = guest_->runtime.clocks.UnixMillis();
  // Published before the wait, so that slower clients can go on. With the slowest at 5000, a
  // client at 5080 goes on; one at 5120 naps until the slowest and the server have both reached
  // 5020.
  board_->clocks.at(self_) = now;
  WaitForQuiet();
  WaitForQuiet(getppid());  // the server's
  while (now > board_->Slowest() + kAhead || now > board_->served + kAhead) Nap(50);
}

std::string Together::Take(bool isMine, int parts, Line line,
                           const std::function<std::string()>& act) {
  // The number of a turn comes from counting calls, so every process has to make the same calls in
  // the same order. After 1000 turns, at() throws.
  Board::Turn& turn = board_->turns.at(static_cast<std::size_t>(turn_++));
  if (isMine) {
    const testing::ScopedTrace trace(line.file_name(), static_cast<int>(line.line()),
                                     guest_ ? names_[self_] : "the server");
    GTEST_FLAG_SET(throw_on_failure, guest_ != nullptr);  // ends the action there
    try {
      // At most 999 characters fit, and the zero behind them ends the text; a longer one is cut.
      act().copy(turn.told.data(), turn.told.size() - 1);
    } catch (const std::exception& fault) {
      if (!guest_) throw;
      // A failed expectation has already been reported with its place; another exception has not.
      if (!testing::Test::HasFailure())
        std::printf("%s:%u: %s\n", line.file_name(), line.line(), fault.what());
      Fail();
    }
    GTEST_FLAG_SET(throw_on_failure, false);
    // Raised after the text is written, so whoever sees the count can read the whole text.
    ++turn.partsDone;
  }
  while (turn.partsDone < parts) {
    if (guest_) {
      guest_->Steps(1);
    } else {
      Watch();
      if (players_.empty()) throw std::runtime_error("nobody plays any more");
    }
  }
  return turn.told.data();
}

void Together::Do(std::string_view name, const Act& act, Line line) {
  Tell(
      name,
      [&](Guest& guest) {
        act(guest);
        return std::string();
      },
      line);
}

void Together::All(const Act& act, Line line) {
  Take(guest_ != nullptr, static_cast<int>(names_.size()), line, [&] {
    act(*guest_);
    return std::string();
  });
}

std::string Together::Tell(std::string_view name, const std::function<std::string(Guest&)>& look,
                           Line line) {
  const auto place = static_cast<std::size_t>(std::ranges::find(names_, name) - names_.begin());
  // An unknown name gets the place behind the last, which is the server's own; without this check
  // the server would act as a guest that it doesn't have.
  if (place == names_.size()) throw std::invalid_argument("nobody is called so");
  return Take(self_ == place, 1, line, [&] { return look(*guest_); });
}

void Together::Serve(const std::function<void(GameServer&)>& act, Line line) {
  Take(server_ != nullptr, 1, line, [&] {
    act(*server_);
    return std::string();
  });
}

// Keeps the server's clock going. A player who has failed ends the test.
void Together::Watch() {
  Nap(1000);
  // The answer is dropped. Asking for the time moves served, for which KeepPace waits.
  server_->With([](server::World& world) { return world.Now(); });
  bool failed = false;
  std::erase_if(players_, [&](pid_t player) {
    int status = 0;
    // waitpid gives 0 while the player still runs. Later, a status other than 0 means a failed
    // test or a signal.
    if (waitpid(player, &status, WNOHANG) != player) return false;
    failed = failed || status != 0;
    return true;
  });
  if (!failed) return;
  ADD_FAILURE() << "a player failed";
  EndAll();
}

void Together::EndAll() {
  for (const pid_t player : players_) {
    kill(player, SIGKILL);
    waitpid(player, nullptr, 0);
  }
  players_.clear();
}

}  // namespace game
