/*
 * Checks the figures that stand for other players on a map. A test joins a map, hands the client a
 * list of players through Report or a message built by hand, and then reads the scene. Report puts
 * a player at an x equal to the role id, so the places that Shown collects tell which players are
 * visible. Within a test the messages build on one another, as the later ones meet the figures
 * that the earlier ones left.
 */
#include "world/maps/other_players.h"

#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "../world_test.h"
#include "combat/battle_modes.h"
#include "combat/fighters/pets.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"

namespace game {
namespace {

using testing::IsEmpty;
using testing::UnorderedElementsAre;

class OtherPlayersTest : public WorldTest {
 protected:
  void Report(std::initializer_list<int> roles, std::int64_t version = 1) {
    proto::OtherPlayerData data;
    data.set_version(version);
    for (const int role : roles) {
      proto::OtherPlayerValue& player = *data.add_otherplayervalues();
      player.set_roleid(role);
      // The tag is left open, so each list also brings names with markup in them.
      player.set_rolename("<b>" + std::to_string(role));
      player.set_rolejobid(1);
      player.set_positionx(static_cast<float>(role));
    }
    client.Receive(EMapOtherRole, data);
  }

  // Where the figures stand.
  std::vector<float> Shown() const {
    std::vector<float> places;
    for (const auto& top : client.runtime.scene.tops()) {
      if (top->active() && top->Find<OtherHeroModule>()) places.push_back(top->position().x);
    }
    return places;
  }
};

TEST_F(OtherPlayersTest, EachListReplacesThePicture) {
  Join(Map(kVillage));
  // Role 3 comes twice but must get one figure, so four entries leave two figures.
  Report({2, 3, 1, 3});  // 1 is the player's own role
  EXPECT_THAT(Shown(), UnorderedElementsAre(2, 3));
  Report({3, 4, 5});
  EXPECT_THAT(Shown(), UnorderedElementsAre(3, 4, 5));
  Report({2});
  EXPECT_THAT(Shown(), UnorderedElementsAre(2));
  // Those who left make room for those who come.
  const std::size_t objects = client.runtime.scene.tops().size();
  // The count was taken after a list of one player and is compared after another such list. One
  // object left behind by each round would make it grow by five.
  for (int i = 0; i < 5; ++i) {
    Report({3, 4, 5});
    Report({2});
  }
  EXPECT_EQ(client.runtime.scene.tops().size(), objects);
}

TEST_F(OtherPlayersTest, AreSeenOnlyWhereNobodyFights) {
  Join(Map(kGrassland, {1}));
  Report({2, 3});
  EXPECT_THAT(Shown(), IsEmpty());
  Join(Map(kVillage));
  EXPECT_THAT(Shown(), IsEmpty()) << "they are on the map that he has left";
  Report({2, 3});
  EXPECT_THAT(Shown(), UnorderedElementsAre(2, 3));
  // Joining the same map again brings no new list, so the figures from the last one must stay.
  Join(Map(kVillage));  // out of a fight
  EXPECT_THAT(Shown(), UnorderedElementsAre(2, 3));

  BattleModes::GetInstance().Register(BattleMode::kDungeon, {.keepsBusy = [] { return true; }});
  Report({2, 3});
  EXPECT_THAT(Shown(), IsEmpty());
}

TEST_F(OtherPlayersTest, BringTheirPetsAlong) {
  // The game's own data has no equipment yet.
  auto& list = const_cast<DataTemplate&>(ScriptObjectManager::GetInstance().dataTemplate())
                   .equipmentTemplates;
  // Index 7 needs eight places. The player's pet index below points at this entry.
  list.resize(8);
  list[7] = std::make_unique<EquipmentTemplate>();
  list[7]->petModules = {client.views.Get("pet_1")};

  Join(Map(kVillage), 2);
  proto::OtherPlayerData data;
  proto::OtherPlayerValue& player = *data.add_otherplayervalues();
  player.set_roleid(2);
  player.set_rolepetindex(7);
  client.runtime.random.ScriptWhole({0});
  client.Receive(EMapOtherRole, data);
  const auto* pet = client.runtime.scene.FindFirst<PetModule>();
  ASSERT_TRUE(pet);
  EXPECT_EQ(pet->GetPosition(), engine::Vec3(-1, 0, 0));

  // The reference points into data, so the same message goes out again with a new x. The pet
  // starts at -1 and has 100 steps to get past 2 on its way to the player at 4.
  player.set_positionx(4);
  client.Receive(EMapOtherRole, data);
  client.Steps(100);
  EXPECT_GT(pet->GetPosition().x, 2);
  // Somebody of the party also has a hero here, whom nobody sees.
  proto::TeamMemberValue member;
  *member.mutable_statedata() = State(2, kVillage);
  client.Receive(ERefreshTeamMember, member);
  EXPECT_TRUE(pet->object().shown());
  client.Receive(EMapOtherRole, proto::OtherPlayerData());
  EXPECT_FALSE(pet->object().shown());
}

TEST_F(OtherPlayersTest, HearWhereThePlayerStands) {
  Join(Map(kVillage));
  Report({2}, 77);
  // One step more than five seconds, at 50 steps a second, and exactly one report may have gone
  // out by then.
  client.Steps(251);
  const auto reports = client.Sent<proto::OtherPlayerStatus>(EMapOtherRole);
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_EQ(reports[0].otherplayerdataversion(), 77);
  EXPECT_NE(reports[0].positiony(), 0);
}

}  // namespace
}  // namespace game
