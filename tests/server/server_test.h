#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <thread>

#include "../support/kept_port.h"
#include "device.h"
#include "engine/data/files.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "server/fights/maps.h"
#include "server/net/game_server.h"
#include "server/topics.h"

namespace game {

constexpr int kStart = 56;
constexpr int kVillage = 57;
constexpr int kForest = 58;
constexpr int kStoneRing = 59;     // players may rob each other there
constexpr int kAdventureMap = 60;  // a torn map lies about there

// A server whose clock stands still unless the test moves it, and players on it.
class ServerTest : public testing::Test {
 protected:
  void SetUp() override { Start(); }
  void TearDown() override {
    server.reset();
    std::remove(file.c_str());
    std::remove((file + ".lock").c_str());
    for (int i = 1; std::remove(Kept(i).c_str()) == 0; ++i) continue;
  }

  // Where the server puts what it cannot read.
  std::string Kept(int number) const { return file + "." + std::to_string(number); }

  virtual std::unique_ptr<DataTemplate> MakeData() { return LoadData(); }

  // With the file of the run before.
  void Start() {
    server.reset();
    GameServer::Options options;
    options.httpPort = httpPort;
    options.tcpPort = tcpPort;
    options.file = file;
    options.clock = [this] { return now.load(); };
    options.data = MakeData();
    options.areReceiptsGood = true;
    server = std::make_unique<GameServer>(server::AllTopics(), std::move(options));
  }

  // A player in the world.
  std::unique_ptr<Device> Join(const std::string& name) {
    auto device = std::make_unique<Device>(*server, name);
    device->CreateRole(name);
    device->Ask(ERoleJoinGame, Number(kStart));
    return device;
  }

  // Looks at a role, or changes it, while nothing else happens.
  template <class F>
  auto WithRole(const Device& device, F&& look) {
    return server->With(
        [&](server::World& world) { return look(world, world.roles.at(device.roleId)); });
  }

  // On the map, without the way there.
  void Put(Device& device, int map) {
    WithRole(device, [map](server::World& world, server::Role& role) {
      server::EnterMap(world, role, map);
    });
    device.Hear();
  }

  // Takes the player's line away, and returns once the server has heard of it.
  void Cut(Device& device) {
    device.Reconnect();
    const auto isPresent = [](server::World& world, server::Role& role) {
      return world.IsPresent(role);
    };
    while (WithRole(device, isPresent)) std::this_thread::yield();
  }

  // Into the guild of those whom nobody plays.
  static void JoinGuild(Device& device) {
    device.Ask(ECheckGuildInfo);
    device.Ask(EGuildInviteAccept);
  }

  // Strong and rich enough for everything.
  void Raise(const Device& device) {
    WithRole(device, [](server::World&, server::Role& role) {
      role.state().set_level(60);
      role.state().set_unlock_level(60);
      role.data.mutable_roleinventorydata()->set_spritestones(1'000'000);
    });
  }

  const engine::Files files{GAME_ROOT};
  const std::string file = testing::TempDir() + "game_server_test_" + std::to_string(getpid());
  const KeptPort httpPort;
  const KeptPort tcpPort;
  std::atomic<std::int64_t> now = 1'700'000'000'000;
  std::unique_ptr<GameServer> server;
};

}  // namespace game
