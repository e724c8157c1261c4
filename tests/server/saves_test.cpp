/*
 * Spoils the saved world on disk, or hinders its writing, and checks what the server makes of it.
 * A server writes its world to the file when it ends, so the tests end it before they change or
 * read the file, and start another to load the result. Ann's role and her guild are what has to
 * come through. The lines that the server logs are caught in the fixture, as they are part of what
 * is checked.
 */
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <future>
#include <iterator>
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
    // Set after the first server has started, so log holds nothing of that start. The sink keeps
    // this, which is why TearDown takes it away again, once the server is gone.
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
    // The server writes the file as it ends, so it has to be gone before the change or it would
    // overwrite it.
    server.reset();
    auto saved = nlohmann::json::parse(Files::ReadWhole(file));
    // A member that does not exist is made by this, which is how the field of a later program gets
    // in.
    saved[nlohmann::json::json_pointer(place)] = "much";
    saved["roles"][3]["notes"].erase("place");  // earlier servers saved none
    std::ofstream(file) << saved;
    return saved.dump();
  }

  // A save follows upon the other.
  void StartSaving() {
    // Two servers cannot hold one file, and the assignment alone would build the new one before
    // the old one is gone.
    server.reset();
    server = std::make_unique<GameServer>(
        server::AllTopics(),
        GameServer::Options{
            .tcpPort = tcpPort, .file = file, .betweenSaves = std::chrono::milliseconds(0)});
    ann->Reconnect();
  }

  std::unique_ptr<Device> ann;
  std::vector<std::string> log;
};

TEST_F(SavesTest, KeepsAsideWhatItCannotRead) {
  int kept = 0;
  for (const std::string place :
       {"/notes/guilds/guilds/0/1/exp", "/roles/3/notes/challenges/made",
        "/roles/3/notes/rankedDuel", "/roles/3/data/stateData/fieldOfALaterProgram"}) {
    Spoil(place);
    // The first run meets the spoiled file, the second the one that the first has written. Two log
    // lines for both runs together show that nothing is kept aside twice.
    for (int run = 0; run < 2; ++run) {
      StartSaving();
      ann->Ask(ERoleJoinGame, Number(kStart));
      ann->Ask(ECheckGuildInfo);
      EXPECT_EQ(ann->Last<proto::RoleGuildInfo>(ECheckGuildInfo).guildname(), "Acorn Club");
    }
    server.reset();
    const auto before = nlohmann::json::parse(Files::ReadWhole(Kept(++kept)));
    EXPECT_EQ(before.at(nlohmann::json::json_pointer(place)), "much");
    EXPECT_THAT(log, ElementsAre(HasSubstr(place.substr(place.rfind('/'))), HasSubstr(Kept(kept))));
    log.clear();
  }
  // The four places have used up the numbers 1 to 4.
  EXPECT_FALSE(std::filesystem::exists(Kept(++kept)));
}

TEST_F(SavesTest, WritesNothingOverWhatItCannotKeep) {
  const std::string spoiled = Spoil("/notes/guilds/guilds");
  // A directory of this name makes the copy fail, and then the file must stay as it is, to the
  // byte, even when the server ends. TearDown does not know the name, so the test removes it.
  std::filesystem::create_directory(Kept(1) + ".new");  // as on a full disk
  Start();
  ann->Reconnect();
  ann->Ask(ECheckGuildInfo);
  server.reset();
  EXPECT_TRUE(Files::ReadWhole(file) == spoiled);
  std::filesystem::remove(Kept(1) + ".new");
}

// As the log may have led its owner to do.
TEST_F(SavesTest, WritesTheFileAnewThatWasMovedAway) {
  Spoil("/roles/3/data/stateData/fieldOfALaterProgram");
  Start();
  std::filesystem::remove(file);
  server.reset();
  EXPECT_TRUE(std::filesystem::exists(file));
}

TEST_F(SavesTest, SharesItsFileWithNoOtherServer) {
  const auto startAnother = [this] { GameServer(server::AllTopics(), {.file = file}); };
  EXPECT_THAT(startAnother, testing::ThrowsMessage<std::runtime_error>(testing::StartsWith(file)));
  server.reset();
  EXPECT_NO_THROW(startAnother());
}

TEST_F(SavesTest, AnswersWhileTheDiskIsSlow) {
  const std::string slow = file + ".new";
  server.reset();
  mkfifo(slow.c_str(), 0600);  // whoever writes there waits until somebody reads
  StartSaving();
  const auto answers = std::async(std::launch::async, [this] {
    for (int i = 0; i < 5; ++i) ann->Ask(ECheckGems);
  });
  EXPECT_EQ(answers.wait_for(std::chrono::seconds(10)), std::future_status::ready);
  // Opened without blocking, this returns at once and frees the writer. It comes before the wait,
  // which would hang if the answers did depend on the disk. The reader is closed after the server
  // is gone, since a pipe without a reader cannot be written to.
  const int reader = open(slow.c_str(), O_RDONLY | O_NONBLOCK);
  std::filesystem::remove(slow);
  answers.wait();
  server.reset();
  close(reader);
}

TEST_F(SavesTest, SavesOneMoment) {
  constexpr int kPurse = 7'654'321;
  const auto bea = Join("Bea");
  const auto pay = [](server::World& world, const Device& device, int count) {
    world.roles.at(device.roleId).data.mutable_roleinventorydata()->set_spritestones(count);
  };
  // Ann has the sum before the new server makes its first save, which would otherwise show it with
  // nobody.
  server->With([&](server::World& world) { pay(world, *ann, kPurse); });
  StartSaving();
  for (int saves = 0; saves < 15; ++saves) {
    std::filesystem::remove(file);
    for (bool isHers = true; !std::filesystem::exists(file); isHers = !isHers) {
      // Both purses change within one With, so at any moment exactly one of the two has the sum.
      // The first pass gives Ann 0 and Bea 7654321, the next one the reverse. A save that took the
      // roles at different moments could show the sum twice or not at all.
      server->With([&](server::World& world) {
        pay(world, *ann, isHers ? 0 : kPurse);
        pay(world, *bea, isHers ? kPurse : 0);
      });
    }
    std::ifstream open(file);  // another one may take its place meanwhile
    const std::string saved(std::istreambuf_iterator<char>(open), {});
    const std::string purse = std::to_string(kPurse);
    const std::size_t place = saved.find(purse);
    ASSERT_NE(place, std::string::npos) << "nobody has it";
    ASSERT_EQ(saved.find(purse, place + 1), std::string::npos) << "both have it";
  }
}

}  // namespace
}  // namespace game
