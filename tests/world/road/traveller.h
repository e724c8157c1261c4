#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <source_location>

#include "engine/text/vectors.h"
#include "server/net/game_server.h"
#include "support/test_client.h"

namespace game {

constexpr int kGrassland = 56;
constexpr int kVillage = 57;

// Somebody on the road: a whole client on the local game server, which has one role for it. All
// clocks, the server's too, move with the client's steps, much faster than real ones.
//
//   Traveller ann;
//   ann.Join();
//   ann.Await([] { return ...; });
class Traveller {
 public:
  // `prepare` runs once the client's settings name the server.
  explicit Traveller(const std::function<void()>& prepare = {});

  TestClient& client() { return client_; }
  GameServer& server() { return *server_; }
  // What the server knows of the role.
  server::Role GetRole();

  // From the role list into the world.
  void Join();
  // Three friends come to the grassland and make a team with the role.
  void MeetFriends();

  // Plays on until it is so. Fails the test after a minute, and names the line that waits.
  void Await(const std::function<bool()>& condition,
             std::source_location line = std::source_location::current());
  void Seconds(double seconds);
  void TapGround(engine::Vec2 place);

 private:
  static constexpr std::int64_t kRole = 10001;

  void Step();

  std::atomic<std::int64_t> now_ = 0;
  std::unique_ptr<GameServer> server_;
  TestClient client_;  // makes the server while it starts, and ends before it
};

}  // namespace game
