/*
 * Tests the rest of the in-game panel: experience and purse, fight timer, buffs, party rows,
 * damage count and the dialogs that hang on them. Most tests enter a map, feed the client server
 * messages or change combat units directly, step the client and then read the visible rows. Some
 * parts follow a change at once and others refresh about once a second, which is why certain
 * checks wait first. The last test floods the client with extreme numbers in many kinds of message
 * and is mainly meant to run under the sanitizers.
 */
#include <gmock/gmock.h>

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/time_helper.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "engine/ui/input.h"
#include "hud_test.h"
#include "screens/arena/map_battle_list.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/hud/damage_row.h"
#include "screens/hud/member_row.h"
#include "screens/settings/settings_dialog.h"
#include "world/party/team.h"

namespace game {
namespace {

using engine::Click;
using testing::ElementsAre;
using testing::IsEmpty;

class HudPanelTest : public HudTest {
 protected:
  // Fifty steps make a second; the added half rounds to the nearest step.
  void Seconds(double seconds) { client.Steps(static_cast<int>(seconds * 50 + 0.5)); }

  // Works only once a map has been entered, since the local hero must exist.
  static const UnitRef& Hero() {
    return LocalHeroManager::GetInstance().GetLocalHero()->GetCombat();
  }
  // Puts a buff on the hero's unit directly, as combat would, without the server's list knowing of
  // it. It ends by itself after the given seconds.
  static void AddBuff(int index, float seconds) {
    CombatBuffData buff;
    buff.buffCreator = Hero();
    buff.buffTemplate = ScriptObjectManager::GetInstance().GetBuffTemplate(index);
    buff.stack = 1;
    buff.buffLeftDuring = seconds;
    Hero()->buffComponent->AddBuff(buff);
  }
  // Sends the server's whole list, which replaces the one before; an empty list therefore takes
  // its buffs away. Each buff ends 90 seconds from now.
  void GiveBuffs(const std::vector<int>& indexes) {
    proto::BuffData data;
    for (const int index : indexes) {
      proto::BuffValue& buff = *data.add_buffvalues();
      buff.set_buffindex(index);
      buff.set_buffovertime(TimeHelper::GetInstance().UnixNowSeconds() + 90);
    }
    client.Receive(ERoleBuffList, data);
  }

  // The shown rows of a list, in order.
  template <class Row>
  static std::vector<Row*> Rows(const engine::Handle<engine::Object>& list) {
    std::vector<Row*> rows;
    for (std::size_t i = 0; i < list->child_count(); ++i) {
      // Hidden rows are left out, so an index into the result counts what the player sees and can
      // differ from the child index.
      if (list->child(i).shown()) rows.push_back(list->child(i).Find<Row>());
    }
    return rows;
  }
};

TEST_F(HudPanelTest, FollowsTheRoleAndItsPurse) {
  proto::RoleList list;
  for (const int id : {1, 2}) *list.add_roles()->mutable_statedata() = State(id, kVillage);
  RoleStateManager::GetInstance().SetRoleList(list);
  // The profiles come from the list set just above, and the role has to be chosen before Enter.
  role = RoleStateManager::GetInstance().roleProfiles()[0];
  InGamePanel& hud = Enter(Map(kVillage));
  proto::IntArrayData level;
  // The first list names the role and the second holds its new level.
  level.add_int64values(1);
  level.add_int32values(2);
  client.Receive(ERoleLevelUp, level);
  const std::int64_t need = LocalHeroManager::GetLevelUpExp(2);
  proto::Int64Array2Data exp;
  // The first value is the role's id. The needed amount is sent in both other places, so the bar
  // has to be exactly full.
  for (const std::int64_t value : {std::int64_t{1}, need, need}) exp.add_values(value);
  client.Receive(ERoleGainExp, exp);
  level.set_int64values(0, 2);  // another role of the account
  level.set_int32values(0, 9);
  client.Receive(ERoleLevelUp, level);
  EXPECT_EQ(hud.txExp->text(), engine::Format("Lv.2[0]({0}/{0} 100.00%)\n", need));
  EXPECT_EQ(hud.slExp->value(), 1);
  // Changes the value after the id and keeps the id, so the soul experience is meant for the same
  // role.
  exp.set_values(1, 1234567);
  client.Receive(ERoleGainSoulExp, exp);
  EXPECT_EQ(hud.txSoulExp->text(), "1,234,567");

  proto::RoleInventoryData purse;
  purse.set_spritestones(1234567);
  purse.set_gem(1234567);
  client.Receive(EInventoryInfo, purse);
  // Gold is grouped by thousands, gems are not.
  EXPECT_EQ(hud.txGold->text(), "1,234,567");
  EXPECT_EQ(hud.txGem->text(), "1234567");

  Click(*hud.btSettings);
  EXPECT_TRUE(SettingsDialog::GetInstance().object().shown());
}

TEST_F(HudPanelTest, OffersNoFightWithWhoIsAMateByNowOrOnAnotherMap) {
  Enter(Map(kForest, {1}));
  MapBattleDialog& list = MapBattleDialog::GetInstance();
  const engine::Object& challenge = MapBattleActionDialog::GetInstance().object();
  list.Show();
  proto::MapBattleRoleInfo here;
  here.add_mapbattlerolevalues()->set_roleid(2);
  client.Receive(EMapBattleGetMapRoleList, here);
  // The button is kept by reference: the same row is checked again after the team has changed.
  engine::Button& row = *Rows<UiMapBattleItem>(list.content).at(0)->btClick;
  client.Step();
  Click(row);
  EXPECT_TRUE(challenge.shown());

  proto::TeamData team;
  team.set_version(2);
  // Role 2, whose challenge is open, now becomes a mate of role 1. The open dialog must close and
  // the row must refuse clicks, without a new list from the server.
  for (const int id : {1, 2}) {
    *team.add_teammembervalues()->mutable_statedata() = State(id, kForest);
  }
  client.Receive(ERefreshTeamAllMember, team);
  EXPECT_FALSE(challenge.shown());
  EXPECT_FALSE(row.interactable());
  client.Receive(EMapLoad, Map(kVillage));
  Seconds(3);  // behind the curtain
  EXPECT_FALSE(list.object().shown());
}

TEST_F(HudPanelTest, TimesTheFightForTheMap) {
  InGamePanel& hud = Enter(Map(kGrassland, {1}));
  const engine::Object& timer = hud.txBattleTimes->object();
  EXPECT_FALSE(timer.shown());
  // The timer does not show on arrival but must be there after these two seconds.
  Seconds(2.1);
  ASSERT_TRUE(timer.shown());
  const std::string start = hud.txBattleTimes->text();
  Seconds(1);
  EXPECT_NE(hud.txBattleTimes->text(), start);

  constexpr CombatTag kMobs[] = {CombatTag::Mob};
  // Ends the fight by taking away the mob. The time must then stand still but remain readable
  // until another map is loaded.
  CombatTargetManager::GetInstance().GetUnitsOfTags(kMobs).at(0)->Release();
  const std::string end = hud.txBattleTimes->text();
  Seconds(1);
  EXPECT_EQ(hud.txBattleTimes->text(), end);
  EXPECT_TRUE(timer.shown());
  client.Receive(EMapLoad, Map(kVillage));
  Seconds(1);  // behind the curtain
  EXPECT_FALSE(timer.shown());
}

TEST_F(HudPanelTest, ShowsTheBuffsOfTheHero) {
  InGamePanel& hud = Enter(Map(kVillage));
  const auto icons = [&] { return Rows<UiBuffIcon>(hud.buffListParent).size(); };
  GiveBuffs({1, 2});
  // Buff 2 now comes from both the server and combat, buff 3 from combat alone. Together with buff
  // 1 that makes three kinds, not four.
  AddBuff(2, 3);
  AddBuff(3, 3);
  // The icons are not refreshed at once, hence the wait of a little over a second.
  EXPECT_EQ(icons(), 0u);
  Seconds(1.1);
  EXPECT_EQ(icons(), 3u);  // one for each kind

  BuffListDialog& list = BuffListDialog::GetInstance();
  Click(*hud.btBuffCheckArea);
  EXPECT_FALSE(hud.buffListParent->shown());
  const auto rows = Rows<UiBuffDetailItem>(list.content);
  ASSERT_EQ(rows.size(), 3u);
  // Buffs 1 and 2 have nearly 89 seconds left, which is cut down to "1m"; for buff 2 the server's
  // time counts, not the 3 seconds from combat. Buff 3 has about 1.9 seconds left, which is
  // rounded up to "2s".
  EXPECT_THAT(std::vector({rows[0]->txLeftDuring->text(), rows[1]->txLeftDuring->text(),
                           rows[2]->txLeftDuring->text()}),
              testing::UnorderedElementsAre("1m", "1m", "2s"));
  // 150 steps are three seconds, enough for both combat buffs to end. Checking at each step
  // catches a list that is emptied for a moment while it is refilled, or that drops buff 2 along
  // with its shorter twin.
  for (int i = 0; i < 150; ++i) {
    client.Step();
    ASSERT_GE(Rows<UiBuffDetailItem>(list.content).size(), 2u);  // the server's stay throughout
  }
  EXPECT_EQ(Rows<UiBuffDetailItem>(list.content).size(), 2u);
  Click(*list.btClose);
  // The icons give way to the dialog while it is open and come back when it closes.
  EXPECT_TRUE(hud.buffListParent->shown());

  GiveBuffs({});
  Seconds(1.1);
  EXPECT_EQ(icons(), 0u);
}

TEST_F(HudPanelTest, HasARowForEverybodyOnThePlayersSide) {
  InGamePanel& hud = Enter(Map(kGrassland, {0}), 3);
  // Looks the rows up anew at each call, because a change of the team can fill or reorder them.
  const auto rows = [&] { return Rows<UiTeamMemberItem>(hud.uiTeamMemberTransform); };
  ASSERT_EQ(rows().size(), 3u);
  UiTeamMemberItem& own = *rows()[0];
  EXPECT_EQ(own.txRoleName->text(), "Role 1");
  // The first sprite marks the player's own row, the second those of the others.
  EXPECT_EQ(own.background->sprite(), own.sprites[0]);
  EXPECT_EQ(rows()[1]->background->sprite(), own.sprites[1]);

  const UnitRef hero = Hero();
  const int highest = hero->GetState(StateType::MaxHp);
  // Integer division: with an odd maximum the half is rounded down, and the expected text and bar
  // value below use the same rounded number.
  hero->SetHp(highest / 2);
  EXPECT_EQ(own.txHp->text(), engine::Format("{0}/{1}", highest / 2, highest));
  EXPECT_FLOAT_EQ(own.sliderHp->value(),
                  static_cast<float>(highest / 2) / static_cast<float>(highest));

  hero->SetState(StateType::MaxHp, 12345);  // would leave nothing of the bar to see
  // At this size the text drops the maximum and shows the current value alone.
  hero->SetHp(10001);
  EXPECT_EQ(own.txHp->text(), "10001");

  proto::Int64Array2Data status;
  // Role 2 and its status, so the icon belongs to the second row and not to the player's.
  for (const std::int64_t value : {2, 5}) status.add_values(value);
  client.Receive(ETeamMemberStatus, status);
  EXPECT_TRUE(rows()[1]->statusIcon->object().shown());
  EXPECT_FALSE(own.statusIcon->object().shown());

  hero->setup.level = 40;  // and so away for 11 seconds
  hero->Release();
  Seconds(2);
  const TeamManager& team = TeamManager::GetInstance();
  for (int refreshed = 0; refreshed < 2; ++refreshed) {
    ASSERT_EQ(rows().size(), 3u);
    EXPECT_TRUE(rows()[0]->rebornCover->shown());
    // Two of the 11 seconds are gone; the neighbouring value is allowed because the exact step of
    // the count is not what matters here.
    EXPECT_THAT(rows()[0]->txReborn->text(), testing::AnyOf("9s", "10s"));
    // The first round checks the rows as they are and the second after this refill, which must not
    // lose the cover or the countdown. The listener does nothing and holds nothing, so it may
    // outlive the test.
    TeamManager::GetInstance().AddTeamChangedListener([] {});  // fills all rows anew
  }

  // The party of another fight until its end, whatever happens to the team.
  PartyCombatMembers::GetInstance().SetPartyMembers(
      {{team.Team().teamMemberValues.at(1), team.MemberModules().at(0).value}});
  // While party members are set, they replace the team's three rows with one. The refill in
  // between must not bring the team back.
  for (int refreshed = 0; refreshed < 2; ++refreshed) {
    ASSERT_EQ(rows().size(), 1u);
    EXPECT_EQ(rows()[0]->txRoleName->text(), "Role 2");
    EXPECT_FALSE(rows()[0]->rebornCover->shown());
    TeamManager::GetInstance().AddTeamChangedListener([] {});
  }
  // An empty party hands the rows back to the team, in its own order.
  PartyCombatMembers::GetInstance().SetPartyMembers({});
  ASSERT_EQ(rows().size(), 3u);
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(rows()[i]->txRoleName->text(), engine::Format("Role {0}", i + 1));
  }

  // Whoever joins others stands where the team has him.
  proto::TeamData joined;
  joined.set_version(9);
  for (const int role : {2, 1}) {
    *joined.add_teammembervalues()->mutable_statedata() = State(role, kGrassland);
  }
  client.Receive(ERefreshTeamAllMember, joined);
  ASSERT_EQ(rows().size(), 2u);
  // The player is role 1 but comes second in the message, so his row is not moved to the front.
  EXPECT_EQ(rows()[0]->txRoleName->text(), "Role 2");
}

TEST_F(HudPanelTest, CountsTheDamageWhenAsked) {
  InGamePanel& hud = Enter(Map(kVillage), 2);
  const auto rows = [&] {
    std::vector<std::string> texts;
    for (const auto* row : Rows<UiTeamMemberDamage>(hud.UiTeamMemberDamageTransform)) {
      texts.push_back(row->txName->text() + row->txDamage->text());
    }
    return texts;
  };
  // Deals damage with the member as both source and target. The lock keeps its health from running
  // out, while the damage is still counted.
  const auto hit = [&](std::size_t member, int damage) {
    const UnitRef& unit = TeamManager::GetInstance().MemberModules().at(member).value->GetCombat();
    unit->hpLocked = true;  // they hit themselves
    unit->TakeDamage(unit, 0, damage);
  };
  hit(0, 3000);
  hit(1, 1000);
  // Nothing is shown yet, but the hits are recorded: they appear as soon as the view is opened.
  EXPECT_THAT(rows(), IsEmpty());
  Click(*hud.btShowDamage);
  // Shares are of the party's sum: 3000 of 4000 is 75% and 1000 of 4000 is 25%. Each click moves
  // on, from hidden to totals, to damage per second, and back to hidden.
  EXPECT_THAT(rows(), ElementsAre("Role 1(75%) 伤害:3,000", "Role 2(25%) 伤害:1,000"));
  Click(*hud.btShowDamage);
  EXPECT_THAT(rows(), ElementsAre("Role 1(75%) 秒伤:0", "Role 2(25%) 秒伤:0"));
  Click(*hud.btShowDamage);
  EXPECT_THAT(rows(), IsEmpty());
  EXPECT_FALSE(hud.UiTeamMemberDamageTransform->shown());
}

// With numbers that no server would say; but indexes and ids name something that there is.
void Fill(google::protobuf::Message& message, std::int64_t number, int depth = 0) {
  using Field = google::protobuf::FieldDescriptor;
  // Reflection reaches the fields of any message type, so a new field is covered without a change
  // here. Fields that are neither integers of these two kinds nor messages keep their defaults.
  const google::protobuf::Reflection& reflection = *message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const Field* field = message.GetDescriptor()->field(i);
    const std::string& name = field->lowercase_name();
    // Goes by the lowercase name: "roleid" and "buffindex" both get 1, whatever the number.
    const bool isName = name.ends_with("id") || name.find("index") != std::string::npos;
    const std::int64_t value = isName ? 1 : number;
    // Brings the value to the matching end of 32 bits: INT64_MIN becomes INT32_MIN, INT64_MAX
    // becomes INT32_MAX, and the 1 of an id stays 1.
    const int narrow = value < 0 ? INT32_MIN : value > 1 ? INT32_MAX : 1;
    const bool isList = field->is_repeated();
    if (field->cpp_type() == Field::CPPTYPE_INT32) {
      if (!isList) reflection.SetInt32(&message, field, narrow);
      // Lists get three entries. The first is 1 because in lists such as that of the gained
      // experience it names the role, and a message for an unknown role could be ignored before
      // its numbers are used. For a single field the loop does nothing.
      for (const int each : {1, narrow, narrow}) {
        if (isList) reflection.AddInt32(&message, field, each);
      }
    } else if (field->cpp_type() == Field::CPPTYPE_INT64) {
      if (!isList) reflection.SetInt64(&message, field, value);
      for (const std::int64_t each : {std::int64_t{1}, value, value}) {
        if (isList) reflection.AddInt64(&message, field, each);
      }
    } else if (field->cpp_type() == Field::CPPTYPE_MESSAGE && depth < 4) {
      // A list of messages gets one entry. Depth ends the descent four levels below the top
      // message, which also stops types that contain themselves.
      Fill(isList ? *reflection.AddMessage(&message, field)
                  : *reflection.MutableMessage(&message, field),
           number, depth + 1);
    }
  }
}

// The sanitizers show each sum that leaves its type.
TEST_F(HudPanelTest, StandsNumbersThatMeanNothing) {
  const InGamePanel& hud = Enter(Map(kVillage));
  // Pairs each message id with the type that its handler reads. The default instances serve as
  // patterns only and are never filled.
  const std::pair<int, const google::protobuf::Message*> kMessages[] = {
      {ERoleSkillList, &proto::RoleSkillData::default_instance()},
      {ERoleAddAbility, &proto::RoleStateData::default_instance()},
      {ERoleGainExp, &proto::Int64Array2Data::default_instance()},
      {ERoleGainSoulExp, &proto::Int64Array2Data::default_instance()},
      {ERoleBuffList, &proto::BuffData::default_instance()},
      {ERefreshTeamMember, &proto::TeamMemberValue::default_instance()},
      {ETeamMemberStatus, &proto::Int64Array2Data::default_instance()},
      {EGetRecruitTeamList, &proto::TeamRecruitData::default_instance()},
      {EPkStatus, &proto::PkRankData::default_instance()},
      {EMatchData, &proto::MatchData::default_instance()},
      {EGetFriendList, &proto::FriendListData::default_instance()},
      {ECheckOtherPlayerInfo, &proto::OtherPlayerInfo::default_instance()},
      {ECheckGuildInfo, &proto::RoleGuildInfo::default_instance()},
      {EGetGuildMember, &proto::GuildMemberListData::default_instance()},
      {EGainGuildExp, &proto::Int32Data::default_instance()},
      {EGuildHunterBossInfo, &proto::GuildShareBossInfo::default_instance()},
      {EGuildHunterBossDamageRankInfo, &proto::GuildShareBossDamageData::default_instance()},
      {ERoleMail, &proto::RoleMail::default_instance()},
      {EMapBattleGetMapRoleList, &proto::MapBattleRoleInfo::default_instance()},
      {EWorldBossList, &proto::WorldBossData::default_instance()},
      {ESummonWorldBossList, &proto::SummonWorldBossData::default_instance()},
      {EDungeonTimesCheck, &proto::IntArrayData::default_instance()},
      {EDungeonCostTime, &proto::Int32Array2Data::default_instance()},
      {EDungeonCostTimeRank, &proto::DungeonRankData::default_instance()},
      {EInventoryInfo, &proto::RoleInventoryData::default_instance()},
      {EInventoryItemList, &proto::RoleInventoryItemData::default_instance()},
      {EInventoryEquipmentList, &proto::RoleInventoryItemData::default_instance()},
      {EInventorySuppliesList, &proto::RoleInventoryItemData::default_instance()},
      {EInventoryItemUpdate, &proto::ItemData::default_instance()},
      {EInventoryItemAdd, &proto::ItemData::default_instance()},
      {EEquipmentList, &proto::RoleEquipmentData::default_instance()},
      {EInventoryBagList, &proto::BagData::default_instance()},
      {EExGetGoodsList, &proto::ExGoodsData::default_instance()},
      {EExGemGetGoodsList, &proto::ExGemGoodsData::default_instance()},
      {EDungeonRefreshState, &proto::DungeonState::default_instance()},
  };
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  // Both extremes go through the same client, so the second round also meets the state that the
  // first has left, and differences between the two can overflow.
  for (const std::int64_t number : {INT64_MIN, INT64_MAX}) {
    // The panels are opened before the messages come, so that they have to display the numbers and
    // not merely store them.
    for (const auto& panel : {hud.inventoryPanel, hud.roleSkillPanel, hud.roleStatePanel,
                              hud.craftPanel, hud.exchangePanel, hud.mailPanel})
      panel->Show();
    DungeonDialog::GetInstance().Show(*data.GetDungeonTemplate(1));
    for (const auto& [id, kind] : kMessages) {
      // New() makes an empty message of the same type, owned here and freed after each turn.
      const std::unique_ptr<google::protobuf::Message> message(kind->New());
      Fill(*message, number);
      client.Receive(id, *message);
      // A step after each message lets the panels work with it before the next one overwrites the
      // state.
      client.Step();
    }
    // Two more seconds reach what is refreshed by time and not by a message.
    client.Steps(100);
  }
  // Getting this far is the main result; the check adds that the panel is still on the screen.
  EXPECT_TRUE(hud.object().shown());
}

}  // namespace
}  // namespace game
