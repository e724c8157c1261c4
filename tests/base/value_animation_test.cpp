/*
 * Steps a real engine runtime and compares what the timing support calls, and in which order. The
 * callbacks hear and call write to one list, heard: a number stands for a value passed on, -1 for
 * a plain call. Heard() empties that list, so a check through it covers what came since the last
 * emptying, while a check on heard itself leaves the entries for the next one.
 */
#include "base/value_animation.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/runtime.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::FloatEq;
using testing::IsEmpty;

class ValueAnimationTest : public testing::Test {
 protected:
  // Measures real time, so it also ends while the game clock stands at speed 0.
  void RunSeconds(double seconds) {
    const double end = runtime.clocks.RealTime() + seconds;
    while (runtime.clocks.RealTime() < end) runtime.Step();
  }
  std::vector<float> Heard() { return std::exchange(heard, {}); }

  // Has to stay above support: members are made in this order, and support is looked up once the
  // runtime exists.
  engine::Runtime runtime;
  ValueAnimationSupport& support = ValueAnimationSupport::GetInstance();
  std::vector<float> heard;
  const engine::Action<float> hear = [this](float value) { heard.push_back(value); };
  const engine::Action<> call = [this] { heard.push_back(-1); };
};

TEST_F(ValueAnimationTest, ValuesRunInStepsWhateverTheGameClockDoes) {
  runtime.clocks.game_speed = 0;
  support.Value2Value(3, 0, 0.5f, 3, hear);
  EXPECT_THAT(heard, ElementsAre(3));
  RunSeconds(1.1);
  EXPECT_THAT(heard, ElementsAre(3, 2.5f, 2));
  RunSeconds(5);
  EXPECT_THAT(Heard(), ElementsAre(3, 2.5f, 2, 1.5f, 1, 0.5f, 0));

  // With a duration of 0 the end value comes at once and the start value is skipped.
  support.Value2Value(3, 7, 0.5f, 0, hear);
  EXPECT_THAT(Heard(), ElementsAre(7));

  support.InValue2ValueQueue(0, 6, 0.05f, hear);
  RunSeconds(1);
  EXPECT_THAT(Heard(), ElementsAre(0, FloatEq(2), FloatEq(4), 6));

  std::vector<float> deltas;
  // The second argument is the planned step: 0.8 comes with 0.4 though 0.2 is left, and the end
  // value comes with 0.
  support.InValue2ValueQueue(0, 1, 0.025f, [&](float value, float delta) {
    heard.push_back(value);
    deltas.push_back(delta);
  });
  RunSeconds(1);
  EXPECT_THAT(Heard(), ElementsAre(0, FloatEq(0.4f), FloatEq(0.8f), 1));
  EXPECT_THAT(deltas, ElementsAre(FloatEq(0.4f), FloatEq(0.4f), FloatEq(0.4f), 0));
}

TEST_F(ValueAnimationTest, ATagHoldsTheLatestCall) {
  support.Value2Value(1, 0, 0.5f, 1, hear, "countdown");
  // The first value is told inside the call, hence 1 and 9 at once. Taking over the tag then drops
  // the 0.5 and 0 of the first countdown.
  support.Value2Value(9, 8, 0.5f, 0.5f, hear, "countdown");
  support.DelayCall(0.2f, call, "other");
  support.StopExecute("other");
  support.StopExecute("nobody");
  RunSeconds(3);
  EXPECT_THAT(Heard(), ElementsAre(1, 9, 8));

  // One that starts itself anew can still be stopped, whether it does so early or late.
  const engine::Action<> again = [&] {
    call();
    support.DelayCall(0.2f, again, "again");
  };
  support.DelayCall(0.2f, again, "again");
  // The callback runs before Value2Value returns and starts a delay under the same tag, yet one
  // stop must end both. A survivor would add a third -1 below.
  support.Value2Value(
      1, 0, 0.5f, 1, [&](float) { support.DelayCall(0.2f, call, "early"); }, "early");
  support.StopExecute("early");
  support.Value2Value(
      1, 0, 0.5f, 1,
      [&](float value) {
        hear(value);
        support.StopExecute("inside");
      },
      "inside");
  RunSeconds(0.5);
  EXPECT_THAT(Heard(), ElementsAre(1, -1, -1));
  support.StopExecute("again");
  RunSeconds(2);
  EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(ValueAnimationTest, DelaysFollowTheirClock) {
  runtime.clocks.game_speed = 0;
  support.WaitExecute(0.1f, call, "game", false);
  RunSeconds(1);
  EXPECT_THAT(Heard(), IsEmpty());
  support.WaitExecute(0.1f, call, "real", true);
  support.DelayCall(0.1f, call);
  support.DelayCall(0.1f, nullptr);
  RunSeconds(1);
  EXPECT_EQ(Heard().size(), 2u);
  // The wait on the game clock was held back, not dropped, and ends once that clock runs again.
  runtime.clocks.game_speed = 1;
  RunSeconds(1);
  EXPECT_EQ(Heard().size(), 1u);
}

TEST_F(ValueAnimationTest, CountsFrames) {
  support.RunNextFrame(call, 0);
  EXPECT_EQ(heard.size(), 1u);
  support.RunNextFrame(call, 1);
  support.RunNextFrame(call, 3);
  runtime.Step();
  EXPECT_EQ(heard.size(), 2u);
  runtime.Step();
  EXPECT_EQ(heard.size(), 2u);
  runtime.Step();
  EXPECT_EQ(heard.size(), 3u);
}

TEST_F(ValueAnimationTest, TimersTickAndComplete) {
  support.CreateTimer(1, call, hear, 0.5f, true);
  EXPECT_THAT(heard, ElementsAre(1));
  RunSeconds(3);
  // There is no tick for 0; the completion comes in its place.
  EXPECT_THAT(Heard(), ElementsAre(1, 0.5f, -1));

  support.CreateTimer(0, call, hear, 0.5f, true);
  EXPECT_THAT(Heard(), ElementsAre(-1));

  const auto timer = support.CreateTimer(1, call, hear, 0.5f, false);
  timer->isRunning = false;
  RunSeconds(3);
  EXPECT_THAT(Heard(), ElementsAre(1));
}

TEST_F(ValueAnimationTest, EverythingEndsWithItsObject) {
  support.Value2Value(1, 0, 0.5f, 1, hear);
  support.object().Destroy();
  RunSeconds(3);
  EXPECT_THAT(heard, ElementsAre(1));
}

}  // namespace
}  // namespace game
