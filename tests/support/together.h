#pragma once

#include <sys/types.h>

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "server/net/game_server.h"
#include "support/player.h"

namespace game {

// Several players on one game server, each with a client in a process of its own, since a process
// holds only one. All processes run the whole test, line by line; each does what its player does,
// and plays on while others act:
//
//   Together together({"Alba", "Bruno"});
//   together.Do("Alba", [](Guest& alba) { alba.EnterWorld("Alba"); });
//   const std::string seen = together.Tell("Bruno", [](Guest& bruno) { return ...; });
//
// Only what Tell returns goes from one process to another. All clocks move together, with the
// slowest client's steps.
class Together {
 public:
  using Act = std::function<void(Guest&)>;
  using Line = std::source_location;  // where the test calls; failures name it

  // Their names are their accounts, too. Nobody has signed in yet.
  explicit Together(std::vector<std::string> names);
  // Waits for all; the test fails when anybody's part of it has failed.
  ~Together();

  // Returns to everybody once it is done.
  void Do(std::string_view name, const Act& act, Line line = Line::current());
  // Everybody at the same time.
  void All(const Act& act, Line line = Line::current());
  // What one player sees, told to all.
  std::string Tell(std::string_view name, const std::function<std::string(Guest&)>& look,
                   Line line = Line::current());
  // On the server, for what its operator does.
  void Serve(const std::function<void(GameServer&)>& act, Line line = Line::current());

 private:
  struct Board;

  void Open(int board);
  void Call(std::size_t place, int board);
  void SignIn();
  void KeepPace();
  // The next action. It is over once so many processes have done it.
  std::string Take(bool isMine, int parts, Line line, const std::function<std::string()>& act);
  void Watch();
  void EndAll();

  const std::vector<std::string> names_;
  std::size_t self_;  // a place in the names, or behind them for the server
  int turn_ = 0;
  Board* board_ = nullptr;
  std::unique_ptr<Guest> guest_;

  // --- Only where the server is.
  std::vector<pid_t> players_;
  std::unique_ptr<engine::Files> files_;
  std::unique_ptr<GameServer> server_;
};

}  // namespace game
