/*
 * Checks two ways of finding company for a dungeon, fed with messages by hand. The search box
 * beside the dungeon's page vanishes with the page while nobody has been found, and stays folded
 * once there is a team. The dialog for instant dungeons offers its buttons by the status of the
 * own role, which it finds among the members by id. As long as a matching is on there, no new one
 * can be started.
 */
#include <gtest/gtest.h>

#include <memory>

#include "core/data/data_store.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/ui/input.h"
#include "proto/message_ids.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/dungeon/instant_matching.h"
#include "screens/dungeon/match_dialog.h"
#include "stores/roles.h"
#include "support/test_client.h"
#include "world/dungeons/instant_dungeon.h"

namespace game {
namespace {

using engine::Click;

class MatchingTest : public testing::Test {
 protected:
  MatchingTest() {
    client.Steps(100);  // past the opening picture
    LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
    RoleProfile role = std::make_shared<RoleProfileData>();
    role->id = 1;
    RoleStateManager::GetInstance().SetCurrentRole(role);
  }

  TestClient client;
};

TEST_F(MatchingTest, StaysWithTheDungeonsPageUntilSomebodyIsFound) {
  DungeonDialog& page = DungeonDialog::GetInstance();
  const MatchDialog& box = MatchDialog::GetInstance();
  const auto open = [&] { page.Show(*ScriptObjectManager::GetInstance().GetDungeonTemplate(1)); };
  // Stands for the server's news of a team with that many members for dungeon 1, and returns the
  // caption that results.
  const auto find = [&](int members) {
    proto::MatchData match;
    match.set_matchtype(2);
    match.set_matchindex(1);
    for (int i = 0; i < members; ++i) {
      match.add_teammembervalues()->mutable_statedata()->set_jobid(1);
    }
    client.Receive(EMatchData, match);
    return box.txStartMatch->text();
  };
  open();
  EXPECT_EQ(box.txStartMatch->text(), "开始匹配");
  page.Hide();
  EXPECT_FALSE(box.object().shown());

  open();
  // One short of a full team the search goes on, and the last place stays empty.
  EXPECT_EQ(find(kTeamSize - 1), "匹配中");
  EXPECT_FALSE(box.teamMembers.at(kTeamSize - 1)->shown());
  EXPECT_EQ(find(kTeamSize), "匹配完毕");
  // With a team found, hiding the page merely folds the box: it can be unfolded, but its cancel
  // button is out of reach.
  page.Hide();
  EXPECT_TRUE(box.btUnfold->usable());
  EXPECT_FALSE(box.btCancel->usable());  // folded
  client.Receive(EMatchCancelList);
  EXPECT_FALSE(box.object().shown());  // nothing else would close it
}

TEST_F(MatchingTest, OffersWhatTheOwnStateAllows) {
  InstantDungeonMatchingDialog& box = InstantDungeonMatchingDialog::GetInstance();
  box.Show();
  proto::InstantDungeonMatchingData matching;
  matching.set_matchingstatus(1);
  // Refers to the entry inside matching, so each change of status below is part of the next
  // refresh. The id is that of the role set by the fixture.
  proto::MatchRoleInfo& own = *matching.add_matchroleinfos();
  own.set_roleid(1);
  const struct {
    int status;
    // Status 0 may get ready and 1 may start; 2 offers neither, nor does an unfamiliar 7.
    bool ready, start;
  } kCases[] = {{0, true, false}, {1, false, true}, {2, false, false}, {7, false, false}};
  for (const auto& c : kCases) {
    own.set_matchstatus(c.status);
    box.RefreshStatus(matching);
    EXPECT_EQ(box.btReady->object().shown(), c.ready) << c.status;
    EXPECT_EQ(box.btStart->object().shown(), c.start) << c.status;
  }
  // A matching is on, so this request has to be swallowed.
  InstantDungeonManager::GetInstance().StartInstantMatching(1);
  EXPECT_TRUE(client.Sent(EInstantDungeonMatchStart).empty());

  // The clicks fall at steps 0, 49 and 50. The second comes one step too early, so two requests
  // are sent, not three.
  for (const int pause : {0, 49, 1}) {  // a second must lie between two clicks
    client.Steps(pause);
    Click(*box.btGiveUp);
  }
  EXPECT_EQ(client.Sent(EInstantDungeonMatchCancel).size(), 2u);
  // Status 0 ends the matching: the dialog closes, and the same call as before now sends its
  // request.
  matching.set_matchingstatus(0);
  box.RefreshStatus(matching);
  EXPECT_FALSE(box.object().shown());
  InstantDungeonManager::GetInstance().StartInstantMatching(1);
  EXPECT_EQ(client.Sent(EInstantDungeonMatchStart).size(), 1u);
}

}  // namespace
}  // namespace game
