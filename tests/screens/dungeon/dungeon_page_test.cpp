/*
 * Checks the dungeon page against answers that are fed to it by hand. One test runs through a
 * table of prices and answers and compares the text and the offered buttons, then sends several
 * answers to one open page and at last one to a locked dungeon. The other hands the page, its
 * ranking and the team search to See. An answer counts for the page that is open, so Show has to
 * come before Receive.
 */
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "base/time_helper.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/ui/input.h"
#include "proto/default_data.pb.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/dungeon/match_dialog.h"
#include "stores/roles.h"
#include "support/see.h"
#include "support/test_client.h"

namespace game {
namespace {

using engine::Click;

class DungeonPage : public testing::Test {
 protected:
  DungeonPage() {
    client.Steps(100);  // past the opening picture
    // The expected texts below are the Chinese ones.
    LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
    role->id = 10001;
    role->mapId = 57;
    // Decides what is locked: a dungeon that asks for 5 is out of reach for this role.
    role->unlockLevel = 4;
    RoleStateManager::GetInstance().SetCurrentRole(role);
  }

  TestClient client;
  RoleProfile role = std::make_shared<RoleProfileData>();
};

TEST_F(DungeonPage, TellsWhatIsStillAllowed) {
  // 65 seconds ahead, to be shown as 01:05.
  const std::int64_t end = TimeHelper::GetInstance().UnixNowSeconds() + 65;
  proto::RoleInventoryData held;
  // The price decides where times are unlimited: 99 leaves one stone and may be started, 100
  // leaves none and may not. With times left, as in the row for 120, the start is offered although
  // only 100 are held.
  held.set_spritestones(100);
  client.Receive(EInventoryInfo, held);
  const struct {
    int price;
    // First the times left, then a number that decides about a reset once none are left: at 3 it
    // is offered, at 4 it no longer is. A pair of -1 shows no count, and a single -1 gives
    // question marks.
    std::vector<int> answer;
    // The end of a run that is still going on; it takes the place of the count and brings the
    // button for giving up.
    std::vector<std::int64_t> running;
    const char* text;
    const char* shown;  // the buttons: [s]tart, [r]eset, [g]ive up
  } kCases[] = {
      {0, {}, {end}, "剩余时间:01:05", "sg"},
      {120, {2, 0}, {}, "消耗: 120<sprite=20>\n剩余次数:2", "s"},
      {0, {0, 3}, {}, "剩余次数:0", "r"},
      {0, {0, 4}, {}, "剩余次数:0", ""},
      {0, {0}, {}, "剩余次数:0", ""},
      {99, {-1, -1}, {}, "消耗: 99<sprite=20>", "s"},
      {100, {-1, -1}, {}, "消耗: 100<sprite=20>", ""},  // something must be left
      {0, {-1}, {}, "???", ""},
  };
  DungeonDialog& dialog = DungeonDialog::GetInstance();
  // The letters are added in a fixed order, so an expected text must have s before r before g. The
  // start button is asked whether it can be used, the others whether they are shown.
  const auto shownButtons = [&] {
    std::string shown;
    if (dialog.btChallenge->usable()) shown += "s";
    if (dialog.btReset->object().shown()) shown += "r";
    if (dialog.btGiveUp->object().shown()) shown += "g";
    return shown;
  };
  DungeonTemplate dungeon;
  dungeon.defaultTimes = 2;
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.text);
    dungeon.soulStoneCost = c.price;
    dialog.Show(dungeon);
    EXPECT_EQ(shownButtons(), "");  // before the answer
    proto::IntArrayData answer;
    answer.mutable_int32values()->Add(c.answer.begin(), c.answer.end());
    answer.mutable_int64values()->Add(c.running.begin(), c.running.end());
    client.Receive(EDungeonTimesCheck, answer);
    EXPECT_EQ(dialog.txLeftTimes->text(), c.text);
    EXPECT_EQ(shownButtons(), c.shown);
    dialog.Hide();
  }

  // An answer takes back what the one before has offered.
  const auto after = [&](const proto::IntArrayData& answer) {
    client.Receive(EDungeonTimesCheck, answer);
    return shownButtons();
  };
  dialog.Show(dungeon);
  // Opens the ranking, which showing the locked dungeon below has to close again.
  Click(*dialog.btRank);
  EXPECT_EQ(after(IdsAndNumbers({end}, {})), "sg");
  EXPECT_EQ(after(IdsAndNumbers({}, {0, 3})), "r");
  EXPECT_EQ(after(IdsAndNumbers({}, {2, 4})), "s");
  // About a locked one nothing was asked.
  dungeon.unlockLevel = 5;
  // Level 5 against the role's 4. Even an answer that tells of a running dungeon must bring no
  // button here.
  dialog.Show(dungeon);
  EXPECT_FALSE(dialog.rankPanel->shown());
  EXPECT_EQ(after(IdsAndNumbers({end}, {})), "");
}

TEST_F(DungeonPage, FitsInAllLanguages) {
  DungeonDialog& page = DungeonDialog::GetInstance();
  proto::DungeonRankData ranking;
  for (int i = 0; i < 7; ++i) {
    // Seven runs with differing values: times from 152 to 194, levels from 31 down to 25, and the
    // jobs 1 to 3 in turn.
    proto::DungeonRankValue& run = *ranking.add_dungeonrankvalues();
    run.set_rolename("Willow Windfoot");
    run.set_roleunlocklevel(31 - i);
    run.set_costtime(152 + 7 * i);
    run.set_jobindex(1 + i % 3);
  }
  proto::MatchData match;
  match.set_matchtype(2);
  match.set_matchindex(1);
  for (int i = 0; i < 3; ++i) {
    match.add_teammembervalues()->mutable_statedata()->set_jobid(1 + i);
  }
  const auto open = [&] {
    page.Show(*ScriptObjectManager::GetInstance().GetDungeonTemplate(1));
    client.Receive(EDungeonTimesCheck, IdsAndNumbers({}, {0, 1}));
    client.Receive(EDungeonCostTime, Numbers({1, 184}));
  };
  See("dungeon", page, open);
  See("dungeon_ranking", page, [&] {
    // The page is opened anew within the opener, and the ranking is asked for before its data
    // arrive.
    open();
    page.btRank->on_click.Fire();
    client.Receive(EDungeonCostTimeRank, ranking);
  });
  // Received after the two pictures above, so that they are taken without a team.
  client.Receive(EMatchData, match);
  See("dungeon_match", MatchDialog::GetInstance(), open);
}

}  // namespace
}  // namespace game
