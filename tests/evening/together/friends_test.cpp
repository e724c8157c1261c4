/*
 * Plays out how friends find each other, form a party and go into a dungeon together. The tests
 * send invitations through the chat card, the friend list or the team manager, let the invited
 * answer in a chosen order, and compare the rows of the party on the screen with the expected
 * names. Where a party must exist beforehand, or a stranger must join it, the server's world is
 * changed directly. The order of invitations and answers is the point of most cases, so it must
 * not be changed.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/data/data_store.h"
#include "evening/together/evening.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/dungeon/match_dialog.h"
#include "screens/hud/member_row.h"
#include "screens/hud/relation_menu.h"
#include "screens/social/friend_panel.h"
#include "screens/team/team_member_actions.h"
#include "server/people/team.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/dungeons/dungeon_run.h"
#include "world/party/team.h"

namespace game {
namespace {

// Goes from the relation menu to the friend list, waits for the friend's row, opens its menu and
// invites from there. The two must be friends already, or the row never comes.
void InviteFriend(Guest& guest, std::string_view name) {
  guest.Tap(*guest.Find<InGamePanel>().btRelation);
  guest.Steps(2);
  guest.Tap(*ChooseRelationDialog::GetInstance().btFollow);
  const FriendPanel& friends = guest.Find<FriendPanel>();
  const auto find = [&]() -> UiFriendItem* {
    const engine::Object& rows = *friends.listParent;
    for (std::size_t i = 0; i < rows.child_count(); ++i) {
      auto* row = rows.child(i).Find<UiFriendItem>();
      // Hidden rows are skipped, and the name must match as a whole.
      if (rows.child(i).shown() && row->txRoleName->text() == name) return row;
    }
    return nullptr;
  };
  guest.Await([&] { return find() && guest.CanTap(*find()->btClick); });
  guest.Tap(*find()->btClick);
  guest.Steps(2);
  guest.Tap(*FriendActionDialog::GetInstance().btTeamInvite);
  guest.Tap(*friends.btClose);
}

// The number of the role.
std::int64_t Find(const server::World& world, std::string_view name) {
  // Walks through the roles and compares names through the projection, then returns the key of the
  // first match. The name must belong to a role, for the result is used without a check.
  const auto role = std::ranges::find(
      world.roles, name,
      [](const auto& entry) -> const auto& { return entry.second.state().name(); });
  return role->first;
}

// As the rows of the party have it, the leader marked.
std::set<std::string> TeamOf(Guest& guest) {
  const engine::Object& rows = *guest.Find<InGamePanel>().uiTeamMemberTransform;
  std::set<std::string> names;
  for (std::size_t i = 0; i < rows.child_count(); ++i) {
    if (!rows.child(i).shown()) continue;
    const UiTeamMemberItem& row = *rows.child(i).Find<UiTeamMemberItem>();
    // The mark counts only when it is fully opaque. The prefix is part of the entry, so comparing
    // two sets compares the leaders too.
    names.insert((row.teamMark->colour().a == 1 ? "leader " : "") + row.txRoleName->text());
  }
  return names;
}

std::string SeeParty(Guest& guest) {
  std::string party;
  // The set is sorted with capitals before small letters, so the leader comes last: Alba leading
  // Bruno reads "Bruno leader Alba ", with a space at the end.
  for (const std::string& member : TeamOf(guest)) party += member + " ";
  return party;
}

void LookForParty(Guest& guest) {
  // Opens the dialog directly with the first dungeon's template instead of walking there through
  // the menus.
  DungeonDialog::GetInstance().Show(*ScriptObjectManager::GetInstance().GetDungeonTemplate(1));
  guest.Steps(2);
  guest.Tap(*MatchDialog::GetInstance().btStartMatch);
}

// Once it is whole.
std::string EnterWithParty(Guest& guest) {
  const engine::Button& challenge = *DungeonDialog::GetInstance().btChallenge;
  // Index 3 is the fourth place, so the party has four members before anybody goes in.
  guest.Await([&] {
    return MatchDialog::GetInstance().teamMembers[3]->shown() && guest.CanTap(challenge);
  });
  guest.Tap(challenge);
  guest.AwaitLong([] { return DungeonRunManager::GetInstance().GetDungeonState() != nullptr; });
  // The party is read only after these steps, when the map has been taken over.
  guest.Steps(100);  // behind the curtain they take the map
  return SeeParty(guest);
}

class Friends : public Evening {
 protected:
  void TeamUp(const std::vector<std::string>& names) {
    together.Serve([&](GameServer& server) {
      server.With([&](server::World& world) {
        std::vector<std::int64_t> team;
        // The order of the names is kept: the tests put Alba first and then expect her to lead.
        for (const std::string& name : names) team.push_back(Find(world, name));
        server::FormTeam(world, team);
      });
    });
  }
  // Each (who, whom), all before anybody answers.
  void Invite(const std::vector<std::pair<std::string, std::string>>& invitations) {
    // Invitations go out one after the other in the given order, with ten steps each to get
    // through. They are sent past the menus, so that open questions on the screen do not stand in
    // the way.
    for (const auto& [host, friendsName] : invitations) {
      const std::int64_t id = NumberOf(friendsName);
      together.Do(host, [id](Guest& guest) {
        TeamManager::GetInstance().InviteToTeam(id);
        guest.Steps(10);
      });
    }
  }
  void PartAll() {
    together.All([](Guest& guest) {
      HttpApiClient::GetInstance().SendServerCommand(ELeaveTeam);
      // Somebody who is alone still has his own row, hence 1 and not 0.
      guest.Await([&] { return TeamOf(guest).size() == 1; });
    });
  }
  // The same for both.
  void AwaitTeam(const std::set<std::string>& team) {
    // Looks only at the screens of Alba and Bruno, so a team expected here must contain both.
    for (const char* name : {"Alba", "Bruno"}) {
      together.Do(name, [&](Guest& guest) { guest.Await([&] { return TeamOf(guest) == team; }); });
    }
  }
};

TEST_F(Friends, TeamUpAndChangeTheirLeader) {
  together.Do("Bruno", [](Guest& bruno) { SayInChat(bruno, "Who hunts with me?"); });
  together.Do("Alba", [](Guest& alba) {
    // Bruno has to become a friend first, as InviteFriend looks for him in the friend list.
    alba.Tap(*OpenCard(alba, "Who hunts with me?").btAddFriend);
    InviteFriend(alba, "Bruno");
  });
  together.Do("Bruno", &SayYes);
  AwaitTeam({"leader Alba", "Bruno"});
  together.Do("Alba", [](Guest& alba) {
    const engine::Object& rows = *alba.Find<InGamePanel>().uiTeamMemberTransform;
    // The second row, which is Bruno's in this party of two. The mark must then move from Alba to
    // him on both screens.
    alba.Tap(*rows.child(1).Find<UiTeamMemberItem>()->btClick);
    alba.Steps(2);
    alba.Tap(*TeamActionDialog::GetInstance().btTransfer);
    SayYes(alba);
  });
  AwaitTeam({"Alba", "leader Bruno"});
}

TEST_F(Friends, TeamUpAgainstTheCompanyOfYesterday) {
  together.Serve([](GameServer& server) {
    server.With([](server::World& world) {
      // One account holds the four old companions, Old1 to Old4. They never act; they only fill
      // the teams.
      world.accounts[99].id = 99;
      for (const std::int64_t id : {1, 2, 3, 4}) {
        server::Role& role = world.roles[id];
        role.accountId = 99;
        role.state().set_id(id);
        role.state().set_jobid(1);
        role.state().set_name("Old" + std::to_string(id));
      }
      // Alba's old team has four members and Bruno's has two. When Bruno accepts, Old1 and Old4
      // are gone, while Old2 and Old3 stay with Alba, which makes four again.
      server::FormTeam(world, {1, Find(world, "Alba"), 2, 3});
      server::FormTeam(world, {4, Find(world, "Bruno")});
    });
  });
  together.Do("Bruno", [](Guest& bruno) { SayInChat(bruno, "Who hunts with me?"); });
  together.Do("Alba",
              [](Guest& alba) { alba.Tap(*OpenCard(alba, "Who hunts with me?").btTeamInvite); });
  together.Do("Bruno", &SayYes);
  AwaitTeam({"leader Alba", "Bruno", "Old2", "Old3"});
}

TEST_F(Friends, InviteAtTheSameTimeAndAreAnsweredOneByOne) {
  together.Do("Bruno", [](Guest& bruno) { SayInChat(bruno, "Who hunts with me?"); });
  for (const char* name : {"Alba", "Cleo", "Dora"}) {
    together.Do(name, [](Guest& guest) {
      guest.Tap(*OpenCard(guest, "Who hunts with me?").btTeamInvite);
      // Time for each invitation to arrive before the next one is sent, so that Alba's is the
      // first.
      guest.Steps(20);
    });
  }
  together.Do("Bruno", [](Guest& bruno) {
    // Three have asked, but the question on the screen is still the first one. Bruno says yes
    // once, so Cleo and Dora stay out of the team.
    EXPECT_TRUE(ConfirmDialog::GetInstance().txContent->text().starts_with("Alba"));
    SayYes(bruno);
  });
  AwaitTeam({"leader Alba", "Bruno"});
}

// Whoever says yes keeps the friends whom he has found since he was asked.
TEST_F(Friends, StayTogetherWhenTheirInvitationsCross) {
  // In the first case Bruno joins Alba, then Alba's yes to Cleo brings Cleo into her team. In the
  // second Alba says yes first and joins Cleo, so Bruno's later yes to Alba leads him to Cleo's
  // team. In the third the invitations form a ring, and Cleo's last yes changes nothing, as all
  // three are together by then. In the fourth Alba and Cleo each have a companion when Alba
  // answers, so the two pairs stay apart.
  const struct {
    std::vector<std::pair<std::string, std::string>> invitations;
    std::vector<std::string> answers;
    std::set<std::string> team;
  } cases[] = {
      {{{"Alba", "Bruno"}, {"Cleo", "Alba"}}, {"Bruno", "Alba"}, {"leader Alba", "Bruno", "Cleo"}},
      {{{"Alba", "Bruno"}, {"Cleo", "Alba"}}, {"Alba", "Bruno"}, {"Alba", "Bruno", "leader Cleo"}},
      {{{"Alba", "Bruno"}, {"Bruno", "Cleo"}, {"Cleo", "Alba"}},
       {"Bruno", "Alba", "Cleo"},
       {"leader Alba", "Bruno", "Cleo"}},
      {{{"Alba", "Bruno"}, {"Cleo", "Dora"}, {"Cleo", "Alba"}},
       {"Bruno", "Dora", "Alba"},  // who both have others by now
       {"leader Alba", "Bruno"}}};
  for (const auto& [invitations, answers, team] : cases) {
    Invite(invitations);
    for (const std::string& name : answers) together.Do(name, &SayYes);
    AwaitTeam(team);
    // The next case counts on everybody being alone again.
    PartAll();
  }

  // Bruno has blocked Alba, and so answers Cleo.
  const std::int64_t alba = NumberOf("Alba");
  together.Do("Bruno", [&](Guest& bruno) {
    // The block needs to reach the server before Alba invites, hence the steps after it.
    Send(LongNumber(alba), EAddBlack);
    bruno.Steps(10);
  });
  Invite({{"Alba", "Bruno"}, {"Cleo", "Bruno"}, {"Bruno", "Alba"}});
  // Bruno answers first and is in Cleo's team when Alba says yes to him, so she ends up there as
  // well, under Cleo.
  for (const char* name : {"Bruno", "Alba"}) together.Do(name, &SayYes);
  AwaitTeam({"Alba", "Bruno", "leader Cleo"});
}

TEST_F(Friends, ComeOverInTheMiddleOfAFightAndOnlyIfThereIsRoom) {
  constexpr int kCulvert = 2;
  Raise(30, 300);
  // All three questions are open at once. Dora's to Cleo is left unanswered until the party is
  // full.
  Invite({{"Alba", "Bruno"}, {"Cleo", "Alba"}, {"Dora", "Cleo"}});
  together.Do("Bruno", &SayYes);
  const DungeonRunManager& run = DungeonRunManager::GetInstance();
  together.Do("Cleo", [&](Guest& cleo) {
    // Cleo goes into a dungeon alone, before Alba's yes brings the two teams together.
    Send(Number(kCulvert), EDungeonRefreshState);
    cleo.Await([&] { return run.GetDungeonState() != nullptr; });
  });
  together.Do("Alba", &SayYes);
  AwaitTeam({"leader Alba", "Bruno", "Cleo"});
  together.Do("Cleo", [&](Guest& cleo) {
    cleo.AwaitLong([&] { return TeamOf(cleo).size() == 3; });
    // Changing the team must not have thrown Cleo out of the run.
    EXPECT_NE(run.GetDungeonState(), nullptr);
  });

  // Somebody else was quicker than Dora.
  together.Serve([](GameServer& server) {
    server.With([](server::World& world) {
      server::Role& eve = world.roles[1];
      // Assigned from right to left: the account gets its number 99, and the role then belongs to
      // it.
      eve.accountId = world.accounts[99].id = 99;
      // She has no client of her own, so the time at which she was last heard is set by hand.
      eve.heardAt = world.Now();
      eve.state().set_id(1);
      eve.state().set_jobid(1);
      eve.state().set_name("Eve");
      // Eve takes the fourth and last place in Alba's team.
      server::JoinTeam(world, world.roles.at(Find(world, "Alba")), eve);
    });
  });
  AwaitTeam({"leader Alba", "Bruno", "Cleo", "Eve"});
  together.Do("Cleo", [&](Guest& cleo) {
    SayYes(cleo);
    // The notice says that the limit is reached: Cleo's late yes to Dora is refused, and the four
    // stay as they were.
    cleo.Await([] { return RequestTextDialog::GetInstance().txMsg->text() == "已达上限"; });
  });
  AwaitTeam({"leader Alba", "Bruno", "Cleo", "Eve"});
}

// However far apart they tap: a stranger or comrades would have taken their places.
TEST_F(Friends, FightInOnePartyWhenEachOfThemLooksForATeam) {
  Raise(30, 300);
  TeamUp({"Alba", "Bruno", "Cleo"});
  const std::pair<const char*, int> friends[] = {{"Alba", 0}, {"Bruno", 1}, {"Cleo", 3}};
  for (const auto& [name, pause] : friends) {
    together.Do(name, [pause = pause](Guest& guest) {
      // The pauses come to 0, 50 and 150 steps before the tap.
      guest.Steps(pause * 50);
      LookForParty(guest);
    });
  }
  std::set<std::string> parties;
  // Equal texts fall together in the set, so a single element means that the three have seen the
  // same party.
  for (const auto& [name, pause] : friends) parties.insert(together.Tell(name, &EnterWithParty));
  // Moss, who is none of the players, has the fourth place.
  EXPECT_THAT(parties, testing::ElementsAre("Bruno Cleo Moss leader Alba "));
}

// But nobody is taken out of a fight.
TEST_F(Friends, FightInOnePartyThoughEachOfThemHadFoundOthers) {
  Raise(30, 300);
  for (const char* name : {"Alba", "Bruno", "Cleo"}) {
    together.Do(name, [](Guest& guest) {
      LookForParty(guest);
      // Each has searched alone and has a full party of his own before TeamUp puts the friends
      // together.
      guest.Await([] { return MatchDialog::GetInstance().teamMembers[3]->shown(); });
    });
  }
  // Cleo is already fighting beside Flint, Moss and Wren when the four friends are made a team.
  EXPECT_EQ(together.Tell("Cleo", &EnterWithParty), "Flint Moss Wren leader Cleo ");
  TeamUp({"Alba", "Bruno", "Cleo", "Dora"});
  for (const char* name : {"Alba", "Bruno"}) {
    // Alba and Bruno had not gone in yet, so they enter with the new team instead of the party
    // they had found.
    EXPECT_EQ(together.Tell(name, &EnterWithParty), "Bruno Cleo Dora leader Alba ");
  }
  // Cleo still has the old companions in the fight, only the leader's mark is gone.
  EXPECT_EQ(together.Tell("Cleo", &SeeParty), "Cleo Flint Moss Wren ");
}

}  // namespace
}  // namespace game
