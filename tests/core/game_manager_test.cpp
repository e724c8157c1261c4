/*
 * Drives GameManager through single runtime steps and records what it calls and when. The tests
 * cover its periodic events, the list of actions run at each step, the stored frame rate, opening
 * the map and quitting. Callbacks write into lists held by the fixture or the test, so both the
 * order and the step of each call can be compared.
 */
#include "core/game_manager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>

#include "base/delay_scheduler.h"
#include "engine/data/settings.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using testing::ElementsAre;

class GameManagerTest : public testing::Test {
 protected:
  ~GameManagerTest() override { ReleaseSingletons(); }

  void Steps(int count) {
    for (int i = 0; i < count; ++i) {
      // Counted before the step runs, so a callback sees the number of the step it runs in,
      // starting from 1.
      ++step;
      runtime.Step();
    }
  }
  // An action that writes down that it has run.
  engine::Action<> Tells(const std::string& what) {
    return [this, what] { told.push_back(what); };
  }

  engine::Runtime runtime;
  engine::Settings settings;
  int step = 0;
  std::vector<std::string> told;
};

TEST_F(GameManagerTest, ReportsPeriodically) {
  GameManager& game = GameManager::GetInstance();
  std::vector<int> beats, polls;
  game.onHeartBeat.Add([&] { beats.push_back(step); });
  // Slow polls are noted as negative numbers, which lets one list show both kinds and their order.
  game.onSlowPoll.Add([&] { polls.push_back(-step); });
  game.onFastPoll.Add([&] { polls.push_back(step); });

  Steps(100);
  game.heartBeat = game.syncStatus = true;
  step = 0;
  Steps(100);
  game.heartBeat = false;  // its clock stands still
  Steps(300);
  game.heartBeat = true;
  Steps(401);
  // The heartbeat comes on its 251st counted step and then every 250. It counted 100 steps before
  // the pause and 151 after step 400, hence 551. Polls hang on syncStatus and ran on meanwhile.
  EXPECT_THAT(beats, ElementsAre(551, 801));
  EXPECT_THAT(polls, ElementsAre(251, -500, 501, 751));
}

TEST_F(GameManagerTest, RunsTheLastActionFirst) {
  GameManager& game = GameManager::GetInstance();
  const engine::Action<> first = Tells("first");
  game.onHeartBeat.Add(Tells("heartbeat"));
  game.heartBeat = true;
  game.AddFixedUpdateEvent(first);
  game.AddFixedUpdateEvent(Tells("second"));
  // Adding an action again neither doubles it nor moves it: it still runs once, after "second".
  game.AddFixedUpdateEvent(first);
  // Stops one step short of the first heartbeat, so that the next step shows it coming after the
  // actions.
  Steps(250);
  told.clear();
  Steps(1);
  EXPECT_THAT(told, ElementsAre("second", "first", "heartbeat"));
}

TEST_F(GameManagerTest, ActionsMayChangeTheirList) {
  GameManager& game = GameManager::GetInstance();
  const engine::Action<> early = Tells("early");
  const engine::Action<> late = Tells("late");
  engine::Action<> changes;
  // Captures itself by reference in order to remove itself, which is why it is declared before it
  // is assigned.
  changes = [&] {
    told.push_back("changes");
    game.RemoveFixedUpdateEvent(changes);
    game.RemoveFixedUpdateEvent(early);
    game.AddFixedUpdateEvent(late);
  };
  game.AddFixedUpdateEvent(Tells("stays"));
  game.AddFixedUpdateEvent(early);
  game.AddFixedUpdateEvent(changes);
  game.AddFixedUpdateEvent([] { throw std::runtime_error("on purpose"); });
  // Actions run from the last to the first. The one that throws does not stop the rest, "early" is
  // gone before its turn, and "late" has to wait for the next step.
  Steps(1);
  EXPECT_THAT(told, ElementsAre("changes", "stays"));
  told.clear();
  Steps(1);
  EXPECT_THAT(told, ElementsAre("late", "stays"));
}

TEST_F(GameManagerTest, TakesTheStoredFrameRate) {
  const std::pair<int, int> kRates[] = {{0, 30}, {4, 144}, {5, 60}, {-1, 60}};
  EXPECT_EQ(GameManager::GetInstance().frameRate(), 60);
  for (const auto& [choice, rate] : kRates) {
    settings.SetInt("frameRate", choice);
    // The rate is taken when the manager is made, so each choice needs a new one. Choices outside
    // the list, such as 5 and -1, give 60.
    GameManager::GetInstance().object().Destroy();
    Steps(1);
    EXPECT_EQ(GameManager::GetInstance().frameRate(), rate) << choice;
  }
}

TEST_F(GameManagerTest, TheMenuMakesRoomForTheMap) {
  GameManager& game = GameManager::GetInstance();
  game.menuPanel = runtime.scene.Make("menu");
  game.OpenMap();
  EXPECT_TRUE(game.menuPanel->shown());  // nobody has a map
  // The menu must already be hidden when the listener runs; without a listener it stays open.
  game.onOpenMap.Add([&] { told.push_back(game.menuPanel->shown() ? "too early" : "map"); });
  game.OpenMap();
  EXPECT_THAT(told, ElementsAre("map"));
}

TEST_F(GameManagerTest, QuittingEndsWhatIsDelayed) {
  GameManager::GetInstance().onQuit.Add(Tells("quit"));
  DelayScheduler::GetInstance().InvokeAfterDelay(10, Tells("delayed"));
  runtime.Quit();
  // Steps on after quitting to show that the delayed action does not come and that the quit is
  // told once.
  Steps(2);
  EXPECT_THAT(told, ElementsAre("quit"));
}

}  // namespace
}  // namespace game
