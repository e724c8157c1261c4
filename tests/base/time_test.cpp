/*
 * Checks the texts and dates of the time helper and the timing of the delay scheduler. The tests
 * step a runtime until its real time has passed a given moment, and the calls that arrive
 * meanwhile are gathered in heard.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>
#include <utility>
#include <vector>

#include "base/delay_scheduler.h"
#include "base/time_helper.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TimeTest : public testing::Test {
 protected:
  // Ends the scheduler after each test, so GameOver and pending delays don't reach the next one.
  // The body runs while the runtime still exists.
  ~TimeTest() override { ReleaseSingletons(); }

  // Up to just after a moment of real time.
  void RunTo(int milliseconds) {
    while (runtime.clocks.RealTime() * 1000 < milliseconds + 1) runtime.Step();
  }

  // Declared first, so that it exists before the scheduler is asked for.
  engine::Runtime runtime;
  DelayScheduler& scheduler = DelayScheduler::GetInstance();
  std::vector<int> heard;
  const engine::Action<int> hear = [this](int elapsed) { heard.push_back(elapsed); };
};

TEST_F(TimeTest, ShowsDurations) {
  // The brief form keeps the largest unit and drops the rest, so 3599 gives 59m. The clock form
  // goes on counting hours past a day: 360000 seconds are 100:00:00.
  const struct {
    std::int64_t seconds;
    const char* brief;
    const char* clock;
  } kCases[] = {
      {-5, "-5s", "-5s"},        {0, "0s", "0s"},
      {59, "59s", "59s"},        {60, "1m", "01:00"},
      {3599, "59m", "59:59"},    {3600, "1h", "01:00:00"},
      {3661, "1h", "01:01:01"},  {86399, "23h", "23:59:59"},
      {86400, "1d", "24:00:00"}, {360000, "4d", "100:00:00"},
  };
  const TimeHelper& helper = TimeHelper::GetInstance();
  for (const auto& row : kCases) {
    EXPECT_EQ(helper.FormatShortDuration(row.seconds), row.brief);
    EXPECT_EQ(helper.FormatClock(row.seconds), row.clock);
  }
}

TEST_F(TimeTest, TellsLocalDatesWithTheOffsetOfTheirOwnDay) {
  constexpr std::int64_t kWinter = 1'704'067'200'000;  // 2024-01-01 00:00 UTC
  constexpr std::int64_t kSummer = 1'719'792'000'000;  // 2024-07-01 00:00 UTC
  // Offsets are in minutes: 60 makes midnight UTC one o'clock local time, and from kSummer on 120
  // makes it two.
  runtime.clocks.zone_offset = [](std::int64_t moment) { return moment < kSummer ? 60 : 120; };
  runtime.clocks.SetUnixMillis(kWinter + 1999);
  const TimeHelper& helper = TimeHelper::GetInstance();
  EXPECT_EQ(helper.UnixToLocalDate(kWinter), (engine::DateTime{2024, 1, 1, 1}));
  EXPECT_EQ(helper.UnixToLocalDate(kSummer), (engine::DateTime{2024, 7, 1, 2}));
  EXPECT_EQ(helper.UnixNowMillis(), kWinter + 1999);
  // The 1999 ms past the full second count as one, because the rest is cut off.
  EXPECT_EQ(helper.UnixNowSeconds(), kWinter / 1000 + 1);
}

TEST_F(TimeTest, FollowsTheDeviceIntoAnotherZone) {
  // POSIX zone names count westwards, so UTC-2 lies two hours east and gives +120 minutes.
  for (const auto& [zone, offset] : {std::pair("UTC-2", 120), std::pair("UTC+3", -180)}) {
    setenv("TZ", zone, 1);
    EXPECT_EQ(runtime.clocks.zone_offset(0), offset);
  }
  unsetenv("TZ");
}

TEST_F(TimeTest, DelaysCallOnceUnlessTheGameIsOver) {
  const engine::Action<> call = [this] { heard.push_back(0); };
  scheduler.InvokeAfterDelay(100, call);
  // An empty action is accepted and adds nothing to the count below.
  scheduler.InvokeAfterDelay(100, nullptr);
  RunTo(60);
  EXPECT_THAT(heard, IsEmpty());
  RunTo(300);
  EXPECT_EQ(heard.size(), 1u);

  scheduler.InvokeAfterDelay(100, call);
  scheduler.InvokeRepeatedly(100, 50, hear);
  scheduler.GameOver = true;
  RunTo(600);
  // One call from before plus the start of the repetition, which comes at once; the delayed call
  // is dropped.
  EXPECT_EQ(heard.size(), 2u);  // only the start of the repetition
  // Without a delay the call is made directly, even when the game is over.
  scheduler.InvokeAfterDelay(0, call);
  EXPECT_EQ(heard.size(), 3u);
}

TEST_F(TimeTest, RepetitionsEndWithTheirTotal) {
  scheduler.InvokeRepeatedly(1000, 300, hear);
  EXPECT_THAT(heard, ElementsAre(0));
  RunTo(2000);
  // The last step is cut to the total: 1000 follows 900, not 1200.
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre(0, 300, 600, 900, 1000));

  scheduler.InvokeRepeatedly(0, 300, hear);
  RunTo(3000);
  // A total of zero still tells both the start and the end.
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre(0, 0));

  scheduler.InvokeRepeatedly(1000, 300, hear);
  RunTo(3100);
  scheduler.StopRepeating();
  RunTo(5000);
  // Stopped after about 100 ms, it still tells the step at 300 and closes with the total, leaving
  // out 600 and 900.
  EXPECT_THAT(heard, ElementsAre(0, 300, 1000));
}

TEST_F(TimeTest, AFailureEndsOnlyItsOwnDelay) {
  const auto fail = [](auto...) { throw std::runtime_error("on purpose"); };
  // Neither failure reaches the caller, and the repetition started afterwards runs to its end
  // undisturbed.
  EXPECT_NO_THROW(scheduler.InvokeAfterDelay(0, fail));
  EXPECT_NO_THROW(scheduler.InvokeRepeatedly(1000, 300, engine::Action<int>(fail)));
  scheduler.InvokeRepeatedly(300, 300, hear);
  RunTo(400);
  EXPECT_THAT(heard, ElementsAre(0, 300));
}

}  // namespace
}  // namespace game
