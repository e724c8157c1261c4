/*
 * Writes settings, drops the object and opens the same file again, as a new start of the client
 * would. What counts is what survives: values reach the disk with Save alone, a file that cannot
 * be read is moved aside, and a disk that refuses costs no more than a log line.
 */
#include "engine/data/settings.h"

#include <gtest/gtest.h>

#include <limits>
#include <optional>

#include "engine/data/files.h"
#include "engine/text/log.h"
#include "scratch_folder.h"

namespace engine {
namespace {

class SettingsTest : public testing::Test {
 protected:
  SettingsTest() {
    SetLogSink([this](std::string_view line) { log += line; });
  }
  // The sink holds a pointer to this test, so it must be taken away before the log goes.
  ~SettingsTest() override { SetLogSink({}); }

  // What the next start of the client finds.
  void Restart() { settings.emplace(file); }

  ScratchFolder folder;
  const std::string file = folder.Path("player/settings.json");
  std::optional<Settings> settings{file};
  std::string log;
};

TEST_F(SettingsTest, LastOnceTheyAreSaved) {
  EXPECT_EQ(settings->GetInt("volume", 7), 7);
  settings->SetInt("volume", -3);
  settings->SetFloat("whole", 1);
  settings->SetFloat("part", 0.1f);
  // The last byte is not valid UTF-8. It comes back as U+FFFD instead of making the save fail.
  settings->SetText("name", "旅人 \"\n\xff");
  settings->SetText("gone", "x");
  settings->Remove("gone");
  EXPECT_EQ(settings->GetInt("volume"), -3);
  settings->Save();
  // Comes after Save and is lost: the old -3 is read below, so dropping the settings does not save
  // them.
  settings->SetInt("volume", 5);

  settings.reset();
  Restart();
  EXPECT_EQ(settings->GetInt("volume"), -3);
  EXPECT_EQ(settings->GetFloat("whole"), 1);
  EXPECT_EQ(settings->GetFloat("part"), 0.1f);
  EXPECT_EQ(settings->GetText("name"), "旅人 \"\n\uFFFD");
  EXPECT_EQ(settings->GetText("gone", "default"), "default");
  EXPECT_EQ(settings->GetText("volume", "default"), "default");
}

TEST_F(SettingsTest, PutAnUnreadableFileAside) {
  // One text breaks off, the other is sound JSON but not a record. The second round also shows
  // that an older file set aside is replaced.
  for (const std::string text : {"{\"token\": \"secret", "[1]"}) {
    settings.reset();
    folder.Write("player/settings.json", text);
    Restart();
    EXPECT_EQ(settings->GetText("token"), "");
    settings->SetInt("fresh", 1);
    settings->Save();
    EXPECT_EQ(Files::ReadWhole(file + ".unreadable"), text);
    settings.reset();
    Restart();
    EXPECT_EQ(settings->GetInt("fresh"), 1);
  }
  EXPECT_NE(log, "");
  // The file may hold a token, so the log may tell of the fault but not quote the text.
  EXPECT_EQ(log.find("secret"), std::string::npos);
}

TEST_F(SettingsTest, SurviveADiskThatRefuses) {
  // With a plain file named "player", no settings.json can be made beneath it.
  folder.Write("player", "a file in the folder's place");
  settings->SetInt("volume", 3);
  settings->Save();
  EXPECT_NE(log.find("cannot be saved"), std::string::npos);
  EXPECT_EQ(settings->GetInt("volume"), 3);
}

}  // namespace
}  // namespace engine
