#include <chrono>
#include <filesystem>
#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/text/log.h"
#include "server_test.h"

namespace game {
namespace {

using engine::Files;
using testing::ElementsAre;
using testing::HasSubstr;

class SavesTest : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    engine::SetLogSink([this](std::string_view line) { log.emplace_back(line); });
    ann = Join("Ann");
    JoinGuild(*ann);
  }
  void TearDown() override {
    ServerTest::TearDown();
    engine::SetLogSink({});
  }

  // Ends the server and puts a text in place of something in its file, which is then returned.
  std::string Spoil(const std::string& place) {
    server.reset();
    auto saved = nlohmann::json::parse(Files::ReadWhole(file));
    saved[nlohmann::json::json_pointer(place)] = "much";
    std::ofstream(file) << saved;
    return saved.dump();
  }

  std::unique_ptr<Device> ann;
  std::vector<std::string> log;
};

TEST_F(SavesTest, KeepsAsideWhatItCannotRead) {
  int kept = 0;
  for (const std::string place : {"/notes/guilds/guilds/0/1/exp", "/roles/3/notes/challenges/made",
                                  "/roles/3/data/stateData/fieldOfALaterProgram"}) {
    const std::string spoiled = Spoil(place);
    Start();
    ann->Reconnect();
    ann->Ask(ERoleJoinGame, Number(kStart));
    ann->Ask(ECheckGuildInfo);
    EXPECT_EQ(ann->Last<proto::RoleGuildInfo>(ECheckGuildInfo).guildname(), "Acorn Club");
    Start();
    Start();
    EXPECT_TRUE(Files::ReadWhole(Kept(++kept)) == spoiled) << place;
    EXPECT_THAT(log, ElementsAre(HasSubstr(place.substr(place.rfind('/'))), HasSubstr(Kept(kept))));
    log.clear();
  }
  EXPECT_FALSE(std::filesystem::exists(Kept(++kept)));
}

TEST_F(SavesTest, WritesNothingOverWhatItCannotKeep) {
  const std::string spoiled = Spoil("/notes/guilds/guilds");
  std::filesystem::create_directory(Kept(1) + ".new");  // as on a full disk
  Start();
  ann->Reconnect();
  ann->Ask(ECheckGuildInfo);
  server.reset();
  EXPECT_TRUE(Files::ReadWhole(file) == spoiled);
  std::filesystem::remove(Kept(1) + ".new");
}

TEST_F(SavesTest, SavesOneMoment) {
  constexpr int kPurse = 7'654'321;
  const auto bea = Join("Bea");
  const auto pay = [](server::World& world, const Device& device, int count) {
    world.roles.at(device.roleId).data.mutable_roleinventorydata()->set_spritestones(count);
  };
  server->With([&](server::World& world) { pay(world, *ann, kPurse); });
  server.reset();
  server = std::make_unique<GameServer>(GameServer::Options{
      .tcpPort = tcpPort, .file = file, .betweenSaves = std::chrono::milliseconds(0)});
  ann->Reconnect();
  std::string before;
  for (int saves = 0; saves < 15;) {
    for (int i = 0; i < 10; ++i) {  // the purse goes back and forth
      server->With([&](server::World& world) {
        pay(world, *ann, i % 2 == 0 ? 0 : kPurse);
        pay(world, *bea, i % 2 == 0 ? kPurse : 0);
      });
    }
    const std::string saved = Files::ReadWhole(file);
    if (saved == before) continue;
    before = saved;
    ++saves;
    const std::string purse = std::to_string(kPurse);
    const std::size_t place = saved.find(purse);
    ASSERT_NE(place, std::string::npos) << "nobody has it";
    ASSERT_EQ(saved.find(purse, place + 1), std::string::npos) << "both have it";
  }
}

}  // namespace
}  // namespace game
