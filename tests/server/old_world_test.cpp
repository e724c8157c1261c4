/*
 * Starts the server on a world file saved earlier and checks that its players find their goods,
 * fights and journeys as they were. The fixture puts the file in place and sets the clock before
 * Start, and collects log lines, of which there must be none. Return gives a client to a hero whom
 * the file already holds, and Ask sends a request and reads the reply of the same id. Heroes of
 * one test share a server and a clock, so what one does stands for the next.
 */
#include <algorithm>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "core/data/item_template.h"
#include "engine/text/log.h"
#include "proto/meanings.h"
#include "server_test.h"

namespace game {
namespace {

using testing::_;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kHalsMap = 60;
constexpr int kTradersCard = static_cast<int>(Card::kShop);

// Counts on from 10001, the role ids in the file. Return relies on there being no gaps.
enum Hero : std::int64_t { kAnn = 10001, kBen, kCleo, kDora, kEve, kFinn, kGil, kHal, kIda };

// What players have must outlast every change of the server. world_of_2027.json is a small world
// that it saved in January 2027, without what repeats. Each kind of record stands there, and
// numbers of enumeration members. Write no newer one over it: worlds like this one are what players
// have.
class OldWorldTest : public ServerTest {
 protected:
  void SetUp() override {
    // Set before Start, so that complaints about reading the file are caught as well.
    engine::SetLogSink([this](std::string_view line) { log.emplace_back(line); });
    std::filesystem::copy_file("tests/server/world_of_2027.json", file);
    now = 1'800'000'000'000;  // when it was saved
    // The server is started here and not by the SetUp of the base class, which is not called: file
    // and clock have to be ready first.
    Start();
  }
  void TearDown() override {
    // The server goes first, so that what it logs on its way down is checked too.
    server.reset();
    EXPECT_THAT(log, IsEmpty()) << "not all could be read";
    EXPECT_FALSE(std::filesystem::exists(Kept(1)));
    ServerTest::TearDown();
    // The sink points to this fixture and must not outlive it.
    engine::SetLogSink({});
  }

  // The hero's player, whose line was gone for a moment.
  std::unique_ptr<Device> Return(Hero hero) {
    constexpr const char* kNames[] = {"Ann",  "Ben", "Cleo", "Dora", "Eve",
                                      "Finn", "Gil", "Hal",  "Ida"};
    // The index is the distance from the first id: kDora is 10004, less 10001 gives 3, which is
    // "Dora". The role exists already, so its id is set by hand.
    auto device = std::make_unique<Device>(*server, kNames[hero - kAnn]);
    device->roleId = hero;
    return device;
  }

  template <class T>
  static T Ask(Device& device, std::int32_t id, const Device::Body& body = Device::Nothing()) {
    // Fits requests that are answered under their own id. For what comes along under another id,
    // call Last with that one.
    device.Ask(id, body);
    return device.Last<T>(id);
  }
  static std::vector<int> AskNumbers(Device& device, std::int32_t id,
                                     const Device::Body& body = Device::Nothing()) {
    const auto answer = Ask<proto::Int32Array2Data>(device, id, body);
    return {answer.values().begin(), answer.values().end()};
  }

  const std::unique_ptr<DataTemplate> data = LoadData();
  std::vector<std::string> log;
};

TEST_F(OldWorldTest, AHeroKeepsWhatSheHas) {
  const auto ann = Return(kAnn);
  const auto entered = Ask<proto::RoleJoinGameData>(*ann, ERoleJoinGame, Number(kStart));
  EXPECT_EQ(entered.teamdata().teammembervalues_size(), 2);
  const auto worn = ann->Last<proto::RoleEquipmentData>(EEquipmentList);
  EXPECT_EQ(worn.equipmentvalue_size(), 11);
  for (const proto::RoleEquipmentValue& piece : worn.equipmentvalue()) {
    const auto index = static_cast<std::size_t>(piece.equipmentdata().itemindex());
    const EquipmentTemplate& kind = *data->equipmentTemplates.at(index);
    // The type that the server sends must still agree with the template's, which shows whether the
    // saved index leads to the right kind of piece.
    EXPECT_EQ(piece.equipmenttype(), static_cast<int>(kind.equipmentType)) << kind.name;
  }
  EXPECT_EQ(ann->Last<proto::BagData>(EInventoryBagList).bagvalue_size(), 1);
  const auto potion = ann->Last<proto::RoleInventoryItemData>(EInventorySuppliesList).itemdata(1);
  // An ASSERT, since the next line reads the first buff of this message.
  ASSERT_THAT(ann->Ask(EUseItem, LongNumber(potion.id())), Contains(ERoleBuffList));
  const auto buff = ann->Last<proto::BuffData>(ERoleBuffList).buffvalues(0);
  // The clock runs in milliseconds, buffs in seconds. A first potion would end at 1'800'000'000 +
  // buffduring, so a later end shows that the rest of the old one was added.
  EXPECT_GT(buff.buffovertime(), now / 1000 + buff.buffduring()) << "she had drunk one before";
  EXPECT_EQ(ann->Last<proto::NoticeData>(EServerNoticeMsg).noticecontent(),
            "Cleo夺走了你1点挑战点");
  EXPECT_EQ(Ask<proto::Int32Data>(*ann, EMapBattleGetChallengeValue).value(), 2);

  EXPECT_EQ(Ask<proto::FriendListData>(*ann, EGetFriendList).friendvalues(3).roleid(), kBen);
  EXPECT_EQ(Ask<proto::RoleFriendList>(*ann, EGetBlackList).rolefriendvalues(0).roleid(), kGil);
  EXPECT_THAT(Ask<proto::RoleGuildInfo>(*ann, ECheckGuildInfo).managerroleids(), ElementsAre(kAnn));
  const auto lamp = Ask<proto::ArtifactRowInfo>(*ann, EAccountCompleteArtifactInfo, Number(1));
  EXPECT_EQ(lamp.artifactrowvalues(0).currentlevel(), 1);
  EXPECT_THAT(AskNumbers(*ann, EGetJobUnlockSkins, Number(1)), ElementsAre(1, 2));
  EXPECT_THAT(AskNumbers(*ann, EGetRoleVipLeftTimes, Number(kTradersCard)),
              ElementsAre(kTradersCard, 30));
  EXPECT_THAT(AskNumbers(*ann, EDungeonCostTime, Number(1)), ElementsAre(1, 30));

  // Goods that she offers, one of them for gems, and what she has bought.
  EXPECT_THAT(AskNumbers(*ann, ECheckRoleTradeSlot), ElementsAre(2, 20));
  EXPECT_THAT(AskNumbers(*ann, EExGemCheckRoleTradeSlot), ElementsAre(2, 20));
  // The first three numbers repeat the request and the fourth is how often she may still buy. The
  // fifth is left open.
  EXPECT_THAT(AskNumbers(*ann, EGetItemLeftBuyTimes, Numbers({5, 1, 2})),
              ElementsAre(5, 1, 2, 2, _));
  EXPECT_THAT(AskNumbers(*ann, EGetItemLeftBuyTimes, Numbers({1, 12, 1})),
              ElementsAre(1, 12, 1, 4, _));

  // Nothing is given twice.
  const ApplePayData payment{ann->login.accountId, kAnn, "gems_3000 7"};
  // The payment is answered with 200 and still adds no gems, as it was credited before the world
  // was saved.
  EXPECT_EQ((ann->PostRecord<ResponseData>("/ApiGemCheckOder", payment).first), 200);
  EXPECT_EQ(Ask<proto::Int64Data>(*ann, ECheckGems).value(), 1815);
  proto::StringArrayData code;
  code.add_values("FAIRDEAL");
  ann->Ask(EUseCdKey, code);
  EXPECT_EQ(Ask<proto::RoleMail>(*ann, ERoleMail).rolemailvalues_size(), 2);
}

TEST_F(OldWorldTest, FightsAndJourneysGoOn) {
  const auto ann = Return(kAnn);
  EXPECT_THAT(ann->Ask(EDungeonRefreshState, Number(1)), Contains(ECheckGuildInfo))
      << "she had its page open";
  EXPECT_EQ(ann->Last<proto::DungeonState>(EDungeonRefreshState).turnindex(), 1);

  const auto dora = Return(kDora);
  EXPECT_THAT(dora->Ask(ECheckTeamData), Contains(EPk));
  // Compared as text, since protobuf messages have no operator== of their own. The duel must show
  // Dora just as her team does.
  EXPECT_EQ(
      dora->Last<proto::PkData>(EPk).ownteammembervalues(0).ShortDebugString(),
      dora->Last<proto::TeamData>(ERefreshTeamAllMember).teammembervalues(0).ShortDebugString());
  EXPECT_EQ(Ask<proto::PkRankData>(*dora, EPkStatus, Number(1)).pkrolestatus().score(), 1025);

  const auto eve = Return(kEve);
  EXPECT_EQ(Ask<proto::Int32Data>(*eve, EGuildBossChallengeLeftTimes).value(), 2);
  EXPECT_EQ(eve->Last<proto::GuildBossValue>(EGuildBossDamage).totaldamage(), 1500);
  const auto finn = Return(kFinn);
  const auto shared = Ask<proto::GuildShareBossInfo>(*finn, EGuildHunterBossInfo, Numbers({2}));
  EXPECT_EQ(shared.guildbossvalues(0).currenthp(), 4800);
  EXPECT_EQ(finn->Last<proto::GuildBossValue>(EGuildHunterBossDamage).totaldamage(), 700);

  // What Gil has done to a boss, and what he had been paid for before, counts at its end.
  const auto gil = Return(kGil);
  const auto boss = Ask<proto::WorldBossData>(*gil, EWorldBossList).worldbossvalues(0);
  // Index and version together name the boss, and 3470 is enough to finish off what is left of it.
  EXPECT_THAT(gil->Ask(EMapWorldBossDamage, IdsAndNumbers({3470}, {boss.index(), boss.version()})),
              Contains(EWorldBossDead));
  EXPECT_EQ(gil->Last<proto::Int64Array2Data>(ERoleGainExp).values(2), 145);
  const auto hal = Return(kHal);
  hal->Ask(EChangeMap, Number(kHalsMap));
  EXPECT_EQ(hal->Last<proto::Int64Array2Data>(ERoleGainExp).values(2), 55);

  const auto ida = Return(kIda);
  EXPECT_THAT(ida->Ask(ECheckTeamData), Contains(EMapLoad));
  EXPECT_EQ(ida->Last<proto::RoleMapData>(EMapLoad).mapindex(), kForest);

  const auto ben = Return(kBen);
  const auto cleo = Return(kCleo);
  for (Device* player : {ben.get(), cleo.get()}) player->Ask(ERoleJoinGame, Number(kStart));
  // What Ben and Cleo see of their adventures comes after the curtain, so the clock moves before
  // they listen.
  now += 4000;  // the curtain opens
  for (Device* player : {ben.get(), cleo.get(), hal.get()}) player->Hear();
  EXPECT_EQ(
      hal->Last<proto::AdventureMapFragmentData>(EMapFragment).adventuremapfragmentvalues_size(),
      4);
  const auto room = ben->Last<proto::AdventureStatus>(EAdventureStatus);
  EXPECT_EQ(room.roomindex(), 1);
  // Checked against the enumeration member and not a bare number, so that a renumbering would
  // show.
  EXPECT_EQ(room.currentadventuredoordata().doorrarity(), static_cast<int>(ItemRarity::SuperRare));
  const auto doors = cleo->Last<proto::AdventureStatus>(EAdventureStatus).adventuredoordata();
  ASSERT_EQ(doors.size(), 3);
  EXPECT_EQ(doors[2].doortype(), static_cast<int>(AdventureNodeType::SoulStone));
}

}  // namespace
}  // namespace game
