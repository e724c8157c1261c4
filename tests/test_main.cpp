#include <gtest/gtest.h>

#include <string_view>

#include "engine/text/log.h"
#include "engine/text/texts.h"

// In the game, what fails ends only itself, and the log tells of it. In a test nothing may fail but
// what says that it does so on purpose, unless the test takes the log's lines itself.
class FaultListener : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    engine::SetLogSink([](std::string_view line) {
      if (!engine::Contains(line, "on purpose")) ADD_FAILURE() << line;
    });
  }
  void OnTestEnd(const testing::TestInfo&) override { engine::SetLogSink({}); }
};

int main(int count, char** words) {
  testing::InitGoogleTest(&count, words);
  testing::UnitTest::GetInstance()->listeners().Append(new FaultListener);
  return RUN_ALL_TESTS();
}
