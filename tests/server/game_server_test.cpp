/*
 * Plays the game server from the outside: tests sign in devices, send message ids with protobuf
 * bodies, and check which ids come back, in which order, and what the latest message of an id
 * held. MakeData replaces the world with a small one whose kills, rewards and prices are round
 * enough to add up by hand, and the expected numbers further down rest on it. Time is mostly the
 * variable now, in milliseconds, which tests push forward themselves; only the two about saving
 * wait on the real clock. Because order counts, a test that connects again must also expect the
 * role's belongings in front of its answer.
 */
#include <chrono>
#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <memory>
#include <string>
#include <thread>

#include "core/data/boss_templates.h"
#include "core/data/job_template.h"
#include "core/data/map_node_template.h"
#include "core/rules.h"
#include "engine/text/log.h"
#include "server/people/team.h"
#include "server_test.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using testing::Pair;

constexpr int kSummit = 59;  // this one and the two after it need more than a new role has

// Builds on ServerTest and adds the small world plus two helpers for kill reports. MapOf takes a
// wave from what the device heard, and Report turns it into the message a client sends back about
// that wave.
class GameServerTest : public ServerTest {
 protected:
  // Starts from the loaded data and overwrites just what the tests count on. A change to a number
  // here shifts expectations in several tests, so follow it through the kill, travel and skin
  // tests.
  std::unique_ptr<DataTemplate> MakeData() override {
    auto data = LoadData();
    // Leaves job 1 exactly one skin, index 3 for 60 gems. SellsSkinsForGems expects 40 gems after
    // buying it, so a new role must start with 100.
    data->jobTemplates[1]->skins.resize(1);
    data->jobTemplates[1]->skins[0].index = 3;
    data->jobTemplates[1]->skins[0].price = 60;

    // The bosses' lists are emptied before nodes.clear() destroys the nodes, so that no boss still
    // refers to one of them. The list of bosses can have empty slots, hence the check.
    for (const auto& boss : data->worldBossTemplates) {
      if (boss) boss->mapNodeTemplates.clear();
    }
    auto& nodes = data->mapNodeTemplates;
    nodes.clear();
    nodes.resize(kSummit + 3);
    // Each node gets the one before it as its parent, which makes the world a single chain. Slots
    // below kStart stay null, so the first node has no parent; kStart has to be at least 1, as the
    // loop reads index - 1.
    for (int index = kStart; index < std::ssize(nodes); ++index) {
      nodes[index] = std::make_unique<MapNodeTemplate>();
      nodes[index]->index = index;
      nodes[index]->rodeNode.parent = nodes[index - 1].get();
    }
    // Each of the three last nodes sets one condition and leaves the others alone, so every check
    // is met by itself. The challenge value is one above what a day allows.
    nodes[kSummit]->unlockLevel = 2;
    nodes[kSummit + 1]->attackPower = 1;
    nodes[kSummit + 2]->challengeValue = kChallengesADay + 1;
    // Every mob brings 4 experience and 2 sprite stones, whatever its kind. The monster template
    // is a plain pointer into data, which keeps owning it after data is returned.
    const auto mobs = [&](int monster, int count) {
      MobInfoValue mobs;
      mobs.monsterTemplate = data->monsterTemplates[monster].get();
      mobs.spawnNum = count;
      mobs.dropDetail.exp = 4;
      mobs.dropDetail.baseSpriteStone = 2;
      return mobs;
    };
    // The first wave is worth 3 * 4 for its mobs and 20 for its end, 32 in all. The second has a
    // single mob and no reward of its own, and the forest has one wave of five.
    TurnValue first{{mobs(1, 2), mobs(2, 1)}, {}};
    first.dropDetail.exp = 20;
    nodes[kStart]->spawnDetail.turnValues = {first, {{mobs(2, 1)}, {}}};
    nodes[kForest]->spawnDetail.turnValues = {{{mobs(1, 5)}, {}}};
    return data;
  }

  // Reads the map from the latest answer to a join. Waves that begin later come as EMapNextTurn or
  // EMapLoad and do not show up here, so tests fetch those themselves.
  static proto::RoleMapData MapOf(const Device& device) {
    return device.Last<proto::RoleJoinGameData>(ERoleJoinGame).mapdata();
  }

  // Gives the number of mobs still alive for each kind, not the number killed. The map is a copy,
  // so the caller can report on the same wave again, and it keeps its turn index and counter. The
  // list may be shorter than the map's kinds but not longer.
  static proto::RoleMapData Report(proto::RoleMapData map, std::initializer_list<int> left) {
    int i = 0;
    for (const int alive : left) map.mutable_mobdamages(i++)->set_mobleftnum(alive);
    return map;
  }
};

// Follows the order in which a client starts: title, role, inventory, skills, world. Asking for
// the inventory and skills before joining matters, because a join that comes without them is
// answered with all of that first, as the test on lost connections shows.
TEST_F(GameServerTest, LeadsFromTheTitleIntoTheWorld) {
  Device device(*server, "ann");
  EXPECT_THAT(device.Ask(ENotice, Numbers({0, 1})), IsEmpty());
  EXPECT_THAT(device.Ask(ECheckGems), ElementsAre(ECheckGems));
  device.CreateRole("Ann");
  EXPECT_EQ(device.roleId, 10001);
  EXPECT_THAT(device.Ask(EGetJobUnlockSkins, Number(1)), ElementsAre(EGetJobUnlockSkins));

  EXPECT_THAT(device.Ask(EInventoryInfo),
              ElementsAre(EInventoryInfo, EInventoryItemList, EInventoryEquipmentList,
                          EInventorySuppliesList, EInventorySpecialList, EInventoryBagList,
                          EEquipmentList));
  EXPECT_THAT(device.Ask(ERoleSkillList), ElementsAre(ERoleSkillList));
  EXPECT_THAT(device.Ask(ERoleJoinGame, Number(kStart)), ElementsAre(ERoleJoinGame));

  const auto world = device.Last<proto::RoleJoinGameData>(ERoleJoinGame);
  // Has to be ASSERT: after a failed EXPECT the next line would read member 0 of an empty list.
  ASSERT_EQ(world.teamdata().teammembervalues_size(), 1);
  const proto::TeamMemberValue& self = world.teamdata().teammembervalues(0);
  EXPECT_EQ(self.statedata().name(), "Ann");
  EXPECT_TRUE(self.has_roleequipmentdata() && self.has_skilldata() && self.has_roleartifactdata());
  EXPECT_EQ(world.mapdata().mapindex(), kStart);
  ASSERT_EQ(world.mapdata().mobdamages_size(), 2);
  EXPECT_EQ(world.mapdata().mobdamages(0).mobleftnum(), 2);
}

// The cases share one account and build on each other, so their order matters. The second Ann
// fails because the first exists, and Eve fails because Ann, Bea, Cleo and Dora already fill the
// account's four places.
TEST_F(GameServerTest, RefusesRolesWithAReason) {
  Device device(*server, "ann");
  const std::string banned = MinTemplate::Load().banWords.back();
  const struct {
    std::string name;
    int status;
    std::string reason;
  } cases[] = {{"A", 400, "1"},   {"Annabella", 400, "2"}, {banned, 400, "2"},
               {"Ann", 200, ""},  {"Ann", 400, "3"},       {"Bea", 200, ""},
               {"Cleo", 200, ""}, {"Dora", 200, ""},       {"Eve", 400, "4"}};
  for (const auto& wanted : cases) {
    proto::RoleStateData role;
    role.set_name(wanted.name);
    role.set_jobid(1);
    const auto answer = device.PostEnvelope(device.Envelope(ERoleCreate, role));
    EXPECT_EQ(answer.status, wanted.status) << wanted.name;
    EXPECT_EQ(answer.body, wanted.reason) << wanted.name;
  }

  // The request has no body; the role to delete is the one the device carries as its own. Refused
  // names have used up no ids, so Ann is 10001 and Bea 10002.
  const auto remove = [&](std::int64_t roleId) {
    device.roleId = roleId;
    return device.PostEnvelope(device.Envelope(ERoleDelete)).status;
  };
  EXPECT_EQ(remove(1001), 404);  // somebody else's
  EXPECT_EQ(remove(10001), 200);
  EXPECT_EQ(remove(10002), 402);
  // Two hours after one deletion the next is allowed. Until then Bea's answer is 402, which
  // differs from the 404 for a role that is not the account's.
  now += 2 * 3600 * 1000;
  EXPECT_EQ(remove(10002), 200);
}

// Tries one false claim after the other. An empty token yields account 0. A stranger with a valid
// login but Ann's role hears nothing, and one who also claims Ann's account, yet still has his own
// pass, is told ENotLogin, or 401 over HTTP.
TEST_F(GameServerTest, OnlyKnowsThoseWhoHaveSignedIn) {
  EXPECT_EQ(Device(*server, "").login.accountId, 0);
  const auto ann = Join("Ann");
  Device stranger(*server, "eve");
  stranger.roleId = ann->roleId;
  EXPECT_THAT(stranger.Ask(EInventoryInfo), IsEmpty());
  stranger.login.accountId = ann->login.accountId;
  stranger.Send(EInventoryInfo);
  EXPECT_EQ(stranger.Next()->data_type(), ENotLogin);
  EXPECT_EQ(stranger.Get("//OnRequestRoleList").status, 401);
  EXPECT_EQ(stranger.PostEnvelope(stranger.Envelope(ERoleDelete)).status, 401);
}

// Reports say how many are left, so the server pays for the difference to what it knew. From 2 and
// 1 down to 1 and 1 is one kill: 4 experience and 2 stones on top of 1000. The same report again,
// or an older one with more alive, pays nothing.
TEST_F(GameServerTest, CountsEachKillOnce) {
  const auto ann = Join("Ann");
  const proto::RoleMapData wave = MapOf(*ann);
  EXPECT_THAT(ann->Ask(EMapMobKill, wave), IsEmpty());
  EXPECT_THAT(ann->Ask(EMapMobKill, Report(wave, {1, 1})),
              ElementsAre(ERoleGainExp, EInventoryInfo));
  EXPECT_THAT(ann->Last<proto::Int64Array2Data>(ERoleGainExp).values(), ElementsAre(10001, 4, 4));
  EXPECT_EQ(ann->Last<proto::RoleInventoryData>(EInventoryInfo).spritestones(), 1002);
  EXPECT_THAT(ann->Ask(EMapMobKill, wave), IsEmpty());
  EXPECT_THAT(ann->Ask(EMapMobKill, Report(wave, {1, 1})), IsEmpty());

  // The last two and the wave's own reward lift the role to level 2.
  EXPECT_THAT(ann->Ask(EMapMobKill, Report(wave, {0, 0})),
              ElementsAre(ERoleLevelUp, ERoleGainExp, ERoleGainSoulExp, ERefreshTeamMember,
                          EInventoryInfo, EMapNextTurn));
  EXPECT_THAT(ann->Last<proto::Int64Array2Data>(ERoleGainExp).values(), ElementsAre(10001, 8, 28));
  EXPECT_EQ(ann->Last<proto::TeamMemberValue>(ERefreshTeamMember).statedata().level(), 2);
  EXPECT_THAT(ann->Ask(EMapMobKill, Report(wave, {0, 0})), IsEmpty());

  // The map has two waves, so clearing the second leads back to index 0. The counter has to grow
  // all the same, since the index alone cannot tell this wave from the first one.
  const auto second = ann->Last<proto::RoleMapData>(EMapNextTurn);
  ann->Ask(EMapMobKill, Report(second, {0}));
  const auto third = ann->Last<proto::RoleMapData>(EMapNextTurn);
  EXPECT_EQ(third.turnindex(), 0);
  EXPECT_GT(third.turncounter(), second.turncounter());
}

// What a client hears that comes back: first all that the role carries.
std::vector<std::int32_t> AfterTheBag(std::vector<std::int32_t> others) {
  // The eight messages go in front, in the order in which they are sent, since ElementsAreArray
  // compares positions too. The caller lists just what follows them.
  others.insert(others.begin(),
                {EMapFragment, EInventoryInfo, EInventoryItemList, EInventoryEquipmentList,
                 EInventorySuppliesList, EInventorySpecialList, EInventoryBagList, EEquipmentList});
  return others;
}

TEST_F(GameServerTest, RepeatsWhatALostConnectionTookAlong) {
  const auto ann = Join("Ann");
  const proto::RoleMapData wave = MapOf(*ann);
  // The report is counted although Ann hears none of the answers. That shows in the repeats below,
  // which bring no ERoleGainExp: the reward is paid once, while the state after it is sent again.
  server->AnswerNext(EMapMobKill);
  EXPECT_THAT(ann->Ask(EMapMobKill, Report(wave, {0, 0})), IsEmpty());
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(EMapMobKill, Report(wave, {0, 0})),
              ElementsAreArray(AfterTheBag({EMatchCancelList, ERoleAddAbility, ERoleSkillList,
                                            ERefreshTeamAllMember, ERefreshTeamMember})));
  // A repeat right after the connection is back does not bring the next wave again; five seconds
  // later it does. A client that missed EMapNextTurn gets on by simply repeating its last report.
  now += 5000;
  EXPECT_THAT(ann->Ask(EMapMobKill, Report(wave, {0, 0})), ElementsAre(EMapNextTurn));

  // A request to join that comes alone: those for the inventory and the skills went before it.
  ann->Reconnect();
  const auto all = ann->Ask(ERoleJoinGame, Number(kStart));
  // Eight messages of belongings and the join itself. The second join below brings one, and the
  // wave's counter stays, so joining the map one stands on does not start its wave afresh.
  EXPECT_EQ(all.size(), 9u);
  EXPECT_EQ(all.back(), ERoleJoinGame);
  const int counter = MapOf(*ann).turncounter();
  EXPECT_THAT(ann->Ask(ERoleJoinGame, Number(kStart)), ElementsAre(ERoleJoinGame));
  EXPECT_EQ(MapOf(*ann).turncounter(), counter);
}

TEST_F(GameServerTest, LeadsTravellersFromMapToMap) {
  const auto ann = Join("Ann");
  // Returns the number of answers, the map of the latest EMapLoad and how many maps are still
  // ahead. With no new answer, Last still finds the earlier load, which is why asking twice gives
  // 0 with the same map.
  const auto travel = [&](int map) {
    const auto ids = ann->Ask(EChangeMap, Number(map));
    const auto arrived = ann->Last<proto::RoleMapData>(EMapLoad);
    return std::pair(ids.size(), std::pair(arrived.mapindex(), arrived.changemapindexes_size()));
  };
  // A journey first loads the village with one map still to come, and the goal itself loads 4000
  // ms later. At 3999 nothing may arrive yet.
  EXPECT_THAT(travel(kForest), Pair(1, Pair(kVillage, 1)));
  EXPECT_THAT(travel(kForest), Pair(0, Pair(kVillage, 1)));  // asked again, still on the way
  now += 3999;
  EXPECT_THAT(ann->Hear(), IsEmpty());
  now += 1;
  EXPECT_THAT(ann->Hear(), ElementsAre(EMapLoad));
  EXPECT_EQ(ann->Last<proto::RoleMapData>(EMapLoad).mobdamages(0).mobleftnum(), 5);

  // No way, a condition that is not met, the own map: the role stays, and is told so.
  for (const int map : {-1, 12, kSummit, kSummit + 1, kSummit + 2, kForest}) {
    now += 4000;
    EXPECT_THAT(travel(map), Pair(1, Pair(kForest, 0))) << map;
  }

  // Whoever closes the game on the way, and opens it at once, arrives.
  now += 4000;
  EXPECT_THAT(travel(kStart), Pair(1, Pair(kVillage, 1)));
  ann->Reconnect();
  // The clock has not moved since travel, so the load of kStart shows that joining again ends the
  // wait at once.
  EXPECT_EQ(ann->Ask(ERoleJoinGame, Number(kVillage)).back(), EMapLoad);
  EXPECT_EQ(ann->Last<proto::RoleMapData>(EMapLoad).mapindex(), kStart);
  now += 4000;
  EXPECT_THAT(travel(kForest), Pair(1, Pair(kVillage, 1)));
  now += 4000;
  // Takes the arrival out of the queue; otherwise the next part would hear it as its own.
  ann->Hear();

  // Whoever stops on the way has nothing left of it.
  now += 4000;
  EXPECT_THAT(travel(kStart), Pair(1, Pair(kVillage, 1)));
  ann->Ask(EChangeMap, Number(kVillage));
  now += 4000;
  EXPECT_THAT(ann->Hear(), ElementsAre(EMapLoad));
  EXPECT_EQ(ann->Last<proto::RoleMapData>(EMapLoad).changemapindexes_size(), 0);
}

TEST_F(GameServerTest, ShowsWhoStandsInTheVillage) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  proto::OtherPlayerStatus place;
  EXPECT_THAT(ann->Ask(EMapOtherRole, place), IsEmpty());  // not among monsters
  ann->Ask(EChangeMap, Number(kVillage));
  bea->Ask(EChangeMap, Number(kVillage));
  place.set_positionx(1.5f);
  // Stores where Ann stands. The made-up players come first in Bea's list, at 0 to 2, so Ann is at
  // 3.
  ann->Ask(EMapOtherRole, place);
  EXPECT_THAT(bea->Ask(EMapOtherRole, place), ElementsAre(EMapOtherRole));
  const auto others = bea->Last<proto::OtherPlayerData>(EMapOtherRole);
  ASSERT_EQ(others.otherplayervalues_size(), 5);  // three of them made up
  EXPECT_EQ(others.otherplayervalues(3).rolename(), "Ann");
  EXPECT_EQ(others.otherplayervalues(3).positionx(), 1.5f);

  now += 4000;  // until the curtain is open
  // The duel takes Ann out of the village, so Bea's list shrinks from 5 to 4.
  ann->Ask(EFriendPk, LongNumber(1001));
  bea->Ask(EMapOtherRole, place);
  EXPECT_EQ(bea->Last<proto::OtherPlayerData>(EMapOtherRole).otherplayervalues_size(), 4);
}

TEST_F(GameServerTest, CarriesWhatPlayersSay) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  // Speaks as Ann on channel 0 for everyone, 1 for the team, 2 for one partner or 3 for the guild.
  // The partner counts on channel 2. A line that went out comes back to Ann as ERoleChat, one that
  // did not as a notice.
  const auto say = [&](int channel, std::int64_t partner, const std::string& text) {
    proto::RoleChatData line;
    line.set_chatmsg(text);
    line.set_chattype(channel);
    line.set_targetroleid(partner);
    return ann->Ask(ERoleChat, line);
  };
  EXPECT_THAT(say(0, 0, "hello"), ElementsAre(ERoleChat));
  EXPECT_THAT(bea->Hear(), ElementsAre(ERoleChat));
  const auto heard = bea->Last<proto::RoleChatData>(ERoleChat);
  EXPECT_EQ(heard.chatname() + ": " + heard.chatmsg(), "Ann: hello");
  EXPECT_EQ(heard.roleid(), ann->roleId);

  std::string log;
  // The sink holds a reference to the local log, so it has to be taken out again before the test
  // ends. It keeps just the latest line, which must quote the text complained about.
  engine::SetLogSink([&log](std::string_view line) { log = line; });
  EXPECT_THAT(bea->Ask(EChatComplaint, LongNumber(heard.chatid())), ElementsAre(EServerTargetMsg));
  engine::SetLogSink({});
  EXPECT_THAT(log, testing::HasSubstr("hello"));

  EXPECT_THAT(say(1, 0, "to my team"), ElementsAre(EServerTargetMsg)) << "without one";
  EXPECT_THAT(bea->Hear(), IsEmpty());
  EXPECT_THAT(say(2, bea->roleId, "to you"), ElementsAre(ERoleChat));
  EXPECT_THAT(bea->Hear(), ElementsAre(ERoleChat));
  bea->Ask(EAddBlack, LongNumber(ann->roleId));
  for (const int channel : {0, 2}) say(channel, bea->roleId, "do you hear me?");
  EXPECT_THAT(bea->Hear(), IsEmpty());
  bea->Ask(EAddBlack, LongNumber(ann->roleId));  // which ends it
  // A line to Bea is answered with one ERoleChat, Ann's own; 1001 has no device here and yet a
  // second one follows.
  EXPECT_THAT(say(2, 1001, "who are you?"), ElementsAre(ERoleChat, ERoleChat));
  EXPECT_THAT(say(9, 0, "nowhere"), IsEmpty());
  EXPECT_THAT(say(3, 0, "to my guild"), ElementsAre(EServerTargetMsg)) << "without one";
  EXPECT_THAT(say(2, 99, "to nobody"), ElementsAre(EServerTargetMsg));
  EXPECT_THAT(say(0, 0, std::string(201, 'x')), ElementsAre(EServerTargetMsg));
  Cut(*bea);
  say(2, bea->roleId, "are you there?");
  EXPECT_EQ(Notice{ann->Last<proto::Int32Data>(EServerTargetMsg).value()}, Notice::kNotOnline);
}

TEST_F(GameServerTest, RaisesAttributesAndSkillsWithinTheirPoints) {
  const auto ann = Join("Ann");
  // A new role has one point, for any attribute.
  EXPECT_THAT(ann->Ask(ERoleAddAbility, Numbers({1, 0, 0, 1, 0})), ElementsAre(ERoleAddAbility));
  EXPECT_THAT(ann->Ask(ERoleAddAbility, Numbers({1, 0, 0, 0, 0})),
              ElementsAre(ERoleAddAbility, ERefreshTeamMember));
  // The sum is 0, which would fit the points left, but taking from one attribute to feed another
  // is refused, and strength stays 1.
  EXPECT_THAT(ann->Ask(ERoleAddAbility, Numbers({-1, 0, 0, 1, 0})), ElementsAre(ERoleAddAbility));
  EXPECT_EQ(ann->Last<proto::RoleStateData>(ERoleAddAbility).strength(), 1);

  EXPECT_THAT(ann->Ask(ERoleAddSkill, Number(1)), ElementsAre(ERoleAddSkill));
  // Changes the role inside With, where the test has the world to itself, so that the skill's
  // unlock level of 4 lies within the role's 5. Before that, the same request changed nothing.
  server->With([&](server::World& world) {
    server::Role& role = world.roles.at(ann->roleId);
    role.state().set_unlock_level(5);
    role.data.mutable_skilldata()->mutable_roleskillvalues(0)->set_skillunlocklevel(4);
  });
  EXPECT_THAT(ann->Ask(ERoleAddSkill, Number(1)), ElementsAre(ERoleAddSkill, ERefreshTeamMember));
  EXPECT_EQ(ann->Last<proto::RoleSkillValue>(ERoleAddSkill).skilllearnlevel(), 2);
  EXPECT_THAT(ann->Ask(ERoleDisableSkill, Number(1)),
              ElementsAre(ERoleDisableSkill, ERefreshTeamMember));
}

TEST_F(GameServerTest, SellsSkinsForGems) {
  const auto ann = Join("Ann");
  const auto wear = [&](int skin) {
    return ann->Ask(EChangeSkin, IdsAndNumbers({ann->roleId}, {1, skin}));
  };
  const auto worn = [this](const Device& player) {
    return WithRole(player, [](auto&, server::Role& role) { return role.state().skinindex(); });
  };
  EXPECT_THAT(wear(3), ElementsAre(EServerTargetMsg));
  // The second purchase of the same skin costs nothing: 100 - 60 = 40 after both rounds. Just the
  // first brings a notice.
  for (int copies = 0; copies < 2; ++copies) {
    const auto answers = ann->Ask(EUnlockSkin, Numbers({1, 3}));
    EXPECT_THAT(std::vector(answers.begin(), answers.begin() + 2),
                ElementsAre(EInventoryInfo, EGetJobUnlockSkins));
    EXPECT_EQ(ann->Last<proto::RoleInventoryData>(EInventoryInfo).gem(), 40);
    EXPECT_EQ(std::ranges::count(answers, EServerTargetMsg), copies == 0 ? 1 : 0);
  }
  EXPECT_THAT(ann->Last<proto::Int32Array2Data>(EGetJobUnlockSkins).values(), ElementsAre(1, 3));
  EXPECT_EQ(worn(*ann), 3) << "put on at once";
  EXPECT_THAT(wear(0), ElementsAre(ERefreshTeamMember, EChangeSkin));
  EXPECT_EQ(ann->Last<proto::TeamMemberValue>(ERefreshTeamMember).statedata().skinindex(), 0);

  // Bea has a role but has not joined the world, unlike Ann, whom Join brought in. The skin is
  // bought but not put on.
  Device bea(*server, "bea");
  bea.CreateRole("Bea");
  bea.Ask(EUnlockSkin, Numbers({1, 3}));
  EXPECT_EQ(worn(bea), 0) << "in the list of roles it may be for another";
}

TEST_F(GameServerTest, AnswersPollsOnlyWithNews) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  // Sends the version the client holds; an answer comes when the server has something newer. Even
  // version 0 gets none for the global buffs and events, as there is nothing to tell.
  const auto poll = [&](std::int32_t id, std::int64_t version) {
    proto::Int64Data held;
    held.set_value(version);
    return ann->Ask(id, held);
  };
  const std::int64_t alone = ann->Last<proto::RoleJoinGameData>(ERoleJoinGame).teamdata().version();
  EXPECT_THAT(poll(ECheckTeamData, alone), IsEmpty());
  EXPECT_THAT(poll(ERoleGlobalBuffList, 0), IsEmpty());
  EXPECT_THAT(poll(EServerEventList, 0), IsEmpty());
  EXPECT_THAT(poll(ERoleBuffList, alone - 100), ElementsAre(ERoleBuffList));

  // The first id becomes the leader. Both members with devices and 1001 and 1002 without count,
  // and forming the team raises its version above the one Ann held.
  server->With([&](server::World& world) {
    server::FormTeam(world, {bea->roleId, ann->roleId, 1001, 1002});
  });
  EXPECT_THAT(ann->Hear(), ElementsAre(ERefreshTeamAllMember));
  const auto team = ann->Last<proto::TeamData>(ERefreshTeamAllMember);
  EXPECT_EQ(team.teammembervalues_size(), 4);
  EXPECT_EQ(team.leaderid(), bea->roleId);
  EXPECT_THAT(poll(ECheckTeamData, alone), ElementsAre(ERefreshTeamAllMember));
}

TEST_F(GameServerTest, LogsInADeviceThatShowsACode) {
  Device ann(*server, "ann");
  Device fresh(*server, "");
  // The first call has no code and receives one; the same call with that code later asks whether
  // somebody has granted it. Until then the account id stays below 1.
  const auto [code, waiting] =
      fresh.PostRecord<TempLoginInfo>("/ApiGetQrLoginCode", TempLoginInfo{});
  EXPECT_EQ(code, 200);
  EXPECT_LT(waiting.accountId, 1);

  TempLoginInfo grant{ann.login.accountId, ann.login.pass + 1, waiting.deviceCode, 0};
  EXPECT_EQ(ann.PostRecord<TempLoginInfo>("/ApiQrLogin", grant).first, 401);
  grant.pass = ann.login.pass;
  EXPECT_EQ(ann.PostRecord<TempLoginInfo>("/ApiQrLogin", grant).first, 200);
  const Device ben(*server, "ben");  // who is too late
  // Ben's own id and pass are right, so the 401 is due to the code, which Ann has already granted.
  grant.accountId = ben.login.accountId;
  grant.pass = ben.login.pass;
  EXPECT_EQ(ann.PostRecord<TempLoginInfo>("/ApiQrLogin", grant).first, 401);
  const auto granted = fresh.PostRecord<TempLoginInfo>("/ApiGetQrLoginCode", waiting).second;
  EXPECT_EQ(granted.accountId, ann.login.accountId);
  EXPECT_EQ(granted.pass, ann.login.pass);
}

TEST_F(GameServerTest, GoesOnWhereTheLastRunEnded) {
  const auto ann = Join("Ann");
  // Both mobs of the first kind are dead and one of the second is left when the server starts
  // again. The report after it ends the same wave and levels the role up, so the kills before the
  // restart were kept.
  ann->Ask(EMapMobKill, Report(MapOf(*ann), {0, 1}));
  const std::int64_t version =
      ann->Last<proto::RoleJoinGameData>(ERoleJoinGame).teamdata().version();
  Start();
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(EMapMobKill, Report(MapOf(*ann), {0, 0})),
              ElementsAreArray(AfterTheBag({EMatchCancelList, ERoleAddAbility, ERoleSkillList,
                                            ERefreshTeamAllMember, ERefreshTeamMember, ERoleLevelUp,
                                            ERoleGainExp, ERoleGainSoulExp, ERefreshTeamMember,
                                            EInventoryInfo, EMapNextTurn})));
  ann->Ask(ERoleJoinGame, Number(kStart));
  // Versions must keep growing across a restart, or a client holding the old one would take newer
  // data for old.
  EXPECT_GT(ann->Last<proto::RoleJoinGameData>(ERoleJoinGame).teamdata().version(), version);
  EXPECT_EQ(Device(*server, "Ann").login.accountId, ann->login.accountId);
}

// Signing in a second time disturbs nobody; it is the newer window's join that takes the role
// over. From then on the older one gets ENotLogin, while the newer may even reconnect.
TEST_F(GameServerTest, EndsTheGameOfAnOlderWindow) {
  const auto older = Join("Ann");
  Device newer(*server, "Ann");
  newer.roleId = older->roleId;
  EXPECT_THAT(newer.Ask(ECheckGems), ElementsAre(ECheckGems));
  EXPECT_THAT(older->Ask(ECheckGems), ElementsAre(ECheckGems));
  newer.Ask(ERoleJoinGame, Number(kStart));
  older->Send(ECheckGems);
  EXPECT_EQ(older->Next()->data_type(), ENotLogin);
  newer.Reconnect();
  EXPECT_THAT(newer.Ask(ECheckGems), ElementsAre(ECheckGems));
}

// As programs wrote it that knew less, and a topic that none knows any more.
TEST_F(GameServerTest, OpensAnOlderFile) {
  // The old server has to be gone before the file is written, so that it cannot save over it. The
  // temporary stream closes at the end of its statement, which puts the whole text on disk before
  // Start reads it.
  server.reset();
  std::ofstream(file) << R"({"lastAccountId": 1, "lastRoleId": 10001, "lastNumber": 5,
    "accounts": [{"id": 1, "token": "ann", "pass": 7}],
    "roles": [{"accountId": 1, "data": {"stateData": {"id": "10001", "name": "Ann"}},
               "notes": {"challenges": {"made": 2}, "cards": {"lastDays": [[2, 19680]]}, "forgotten": [1]}}]})";
  Start();
  Device ann(*server, "ann");
  EXPECT_EQ(ann.login.pass, 7);
  ann.roleId = 10001;
  EXPECT_THAT(ann.Ask(EMapBattleGetChallengeValue), testing::Contains(EMapBattleGetChallengeValue));
  EXPECT_EQ(ann.Last<proto::Int32Data>(EMapBattleGetChallengeValue).value(), 3);
  ann.Ask(EGetRoleVipLeftTimes, Number(2));
  EXPECT_EQ(ann.Last<proto::Int32Array2Data>(EGetRoleVipLeftTimes).values(1), 6);
  // Starting again sends the unknown topic through a save and a second load. Its text must come
  // out as it went in, and two challenges already made must have left 3.
  Start();
  server->With([](server::World& world) {
    EXPECT_EQ(world.roles.at(10001).notes.byName.at("forgotten").saved, "[1]");
    EXPECT_EQ(world.roles.at(10001).state().name(), "Ann");
  });
}

TEST_F(GameServerTest, SavesWhatTheLastPlayerLeaves) {
  auto ann = Join("Ann");
  Raise(*ann);
  ann.reset();
  // The save runs beside the test, so it is looked for every 10 ms for up to 5 seconds. The file
  // may not exist at first, and 1000000 is what Raise leaves in the role.
  const auto isSaved = [this] {
    return std::filesystem::exists(file) &&
           engine::Files::ReadWhole(file).find("1000000") != std::string::npos;
  };
  for (int tries = 0; !isSaved() && tries < 500; ++tries) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_TRUE(isSaved());
}

TEST_F(GameServerTest, TellsOnceThatNothingIsSavedAndOnceThatItIsAgain) {
  engine::SetLogSink([](std::string_view) {});
  server.reset();
  GameServer::Options options;
  options.file = file;
  options.betweenSaves = std::chrono::milliseconds(5);
  server = std::make_unique<GameServer>(server::AllTopics(), std::move(options));
  const auto ann = Join("Ann");
  // Waits up to 5,000 rounds of 2 ms for a first notice. Once one is there the limit falls to 100
  // rounds, so a notice that comes early leaves time to catch a second, which would break the
  // expectation of exactly one.
  const auto listen = [&ann] {
    std::vector<std::string> news;
    for (int i = 0; i < (news.empty() ? 5'000 : 100); ++i) {
      for (const int id : ann->Hear()) {
        if (id != EServerNoticeMsg) continue;
        news.push_back(ann->Last<proto::NoticeData>(EServerNoticeMsg).noticecontent());
      }
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return news;
  };
  // What the server writes stands there for a moment.
  const std::string inTheWay = file + ".new";
  // create_directory gives false while the server's own file has that name, so the loop tries
  // until it falls between two saves. From then on the directory blocks the name and each save
  // fails, until it is removed.
  std::error_code ignored;
  while (!std::filesystem::create_directory(inTheWay, ignored)) std::this_thread::yield();
  EXPECT_THAT(listen(), ElementsAre("服务器暂时无法保存进度"));
  std::filesystem::remove(inTheWay);
  EXPECT_THAT(listen(), ElementsAre("进度又能保存了"));
  engine::SetLogSink({});
}

TEST_F(GameServerTest, NamesAFileThatItCannotRead) {
  server.reset();
  // An empty file counts as a new start and must not throw. The two texts below must: one breaks
  // off in the middle, the other is valid JSON with a number where the role's state belongs. The
  // message has to begin with the file's path.
  std::ofstream(file) << "";  // a power cut has left nothing to read
  Start();
  server.reset();
  for (const char* text :
       {R"({"accounts": [)", R"({"accounts": [], "roles": [{"data": {"stateData": 5}}]})"}) {
    std::ofstream(file) << text;
    EXPECT_THAT([this] { Start(); },
                testing::ThrowsMessage<std::runtime_error>(testing::StartsWith(file)));
  }
}

TEST_F(GameServerTest, SurvivesWhateverArrives) {
  std::vector<std::string> log;
  engine::SetLogSink([&log](std::string_view line) { log.emplace_back(line); });
  const auto ann = Join("Ann");
  // The fixed seed makes every run send the same messages, so a failure can be repeated.
  engine::Random random(1);
  const auto draw = [&random] {
    // Draws -3 to 3, as the upper bound is left out, and multiplies half of them by 700,000,000.
    // The largest, 2,100,000,000, still fits an int; a factor of 4 would not.
    return random.Whole(-3, 4) * (random.Whole(0, 2) == 0 ? 1 : 700'000'000);
  };
  for (int round = 0; round < 6; ++round) {
    // Covers 54 areas with 24 ids each, 1,296 messages a round, whether or not an id means
    // anything to the server.
    for (int area = 11; area < 65; ++area) {
      for (int id = area * 1000; id < area * 1000 + 24; ++id) {
        // A number, or lists of up to five: small, huge and negative ones. All are field 1 or 2.
        if (random.Whole(0, 2) == 0) {
          ann->Send(id, LongNumber(draw()));
          continue;
        }
        proto::IntArrayData body;
        for (int i = random.Whole(0, 6); i > 0; --i) {
          const int number = draw();
          body.add_int32values(number);
          body.add_int64values(number);
        }
        ann->Send(id, body);
      }
    }
    // Lets things that wait for time fall due between rounds, and Hear clears away what was sent
    // meanwhile.
    now += 5000;
    ann->Hear();
  }
  // After all rounds Ann must still be signed in and get exactly the usual answer, and the server
  // must not have logged a single line.
  EXPECT_THAT(ann->Ask(ERoleSkillList), ElementsAre(ERoleSkillList));
  engine::SetLogSink({});
  EXPECT_THAT(log, IsEmpty());
}

}  // namespace
}  // namespace game
