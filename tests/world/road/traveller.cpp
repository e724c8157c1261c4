/*
 * Runs a client and a game server in one process and moves them together. Step advances the client
 * and hands its time to the server, and Seconds, Await and TapGround are built on it. Setting up
 * the world and reading a role go through the server's With. The constructor returns when the
 * login is done and the role list has arrived, which is what Join needs.
 */
#include "traveller.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/draw/camera.h"
#include "engine/draw/painter.h"
#include "engine/ui/input.h"
#include "net/api_client.h"
#include "screens/login/role_list.h"
#include "server/fights/maps.h"
#include "server/hero/roles.h"
#include "server/people/team.h"
#include "server/topics.h"
#include "stores/roles.h"

namespace game {

Traveller::Traveller(const std::function<void()>& prepare)
    : client_([this, &prepare] {
        now_ = engine::Runtime::Get().clocks.UnixMillis();
        GameServer::Options options;
        options.clock = [this] { return now_.load(); };
        server_ = std::make_unique<GameServer>(server::AllTopics(), std::move(options));
        GameManager::config().tcp_port = server_->tcp_port();
        GameManager::config().http_port = server_->http_port();
        // Comes after the ports are set, so it can put something between the client and the
        // server.
        if (prepare) prepare();
      }) {
  server_->With([](server::World& world) {
    // The account must exist before the login below, which uses the same token.
    world.accounts[1] = {.id = 1, .token = "ann", .pass = 1};
    server::AddRole(world, kRole, *world.data->jobTemplates.at(1), "Ann").accountId = 1;
  });
  HttpApiClient::GetInstance().HttpLoginTapTap({"ann", ""});
  Await([] { return !RoleStateManager::GetInstance().roleProfiles().empty(); });
  Seconds(1);
}

void Traveller::Step() {
  client_.Step();
  now_ = client_.runtime.clocks.UnixMillis();
  // Time for the threads of the connection.
  std::this_thread::sleep_for(std::chrono::microseconds(50));
}

void Traveller::Seconds(double seconds) {
  for (double passed = 0; passed < seconds; passed += engine::Clocks::kFixedStep) Step();
}

void Traveller::Await(const std::function<bool()>& condition, std::source_location line) {
  // Measured in real time, because the game's clock runs much faster and says nothing about a
  // hang.
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(60);
  // Asked before the first step, so a condition that already holds costs no time.
  while (!condition()) {
    if (std::chrono::steady_clock::now() > deadline) {
      // Marks the test as failed but doesn't stop it: the caller goes on after this returns.
      ADD_FAILURE_AT(line.file_name(), static_cast<int>(line.line())) << "waited in vain";
      return;
    }
    Step();
  }
}

void Traveller::Join() {
  engine::Click(*client_.runtime.scene.FindFirst<RoleListPanel>()->btJoinGame);
}

void Traveller::MeetFriends() {
  server_->With([](server::World& world) {
    for (const int friendId : {1001, 1002, 1003}) {
      server::EnterMap(world, world.roles.at(friendId), kGrassland);
    }
    server::FormTeam(world, {kRole, 1001, 1002, 1003});
  });
}

server::Role Traveller::GetRole() {
  return server_->With([](server::World& world) { return world.roles.at(kRole); });
}

void Traveller::TapGround(engine::Vec2 place) {
  // The press and the release get a step each, so the client sees the button go down before it
  // comes up.
  client_.input.PressAt(engine::Painter::Get().main_camera()->ToScreen(place));
  Step();
  client_.input.Release();
  Step();
}

}  // namespace game
