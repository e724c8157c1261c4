/*
 * Plays three sorts of fight between players: duels with friends, whose fighters are loaded one
 * after another, ranked duels, whose message brings the fighters along, and battles on the role's
 * own map, which both clients keep in step by status messages. The first two are fought in an
 * arena. A decided fight shows its result on a banner for two seconds and then leads home. The
 * tests drive this with client.Receive and Seconds, and look at what becomes of a fight when
 * something else comes before, during or after it.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cstddef>
#include <string>
#include <utility>
#include <vector>

#include "../world_test.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/pets.h"
#include "engine/scene/object.h"
#include "proto/numbers.h"
#include "screens/settings/settings_dialog.h"
#include "screens/worldmap/map_node_dialog.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/scene_curtain.h"
#include "world/duels/duel_exit.h"
#include "world/duels/duel_loading.h"
#include "world/duels/duel_result.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/maps/other_players.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

// Role 1 of the player, and others who are met.
class DuelsTest : public WorldTest {
 protected:
  DuelsTest() {
    Join(Map(kGrassland, {1}), 2);
    client.Steps(60);
  }

  // A fighter with nothing but the state of its role. That is enough to be set down in a fight.
  static proto::TeamMemberValue Fighter(std::int64_t role) {
    proto::TeamMemberValue fighter;
    *fighter.mutable_statedata() = State(role, kGrassland);
    return fighter;
  }
  void Seconds(double seconds) { client.Steps(static_cast<int>(seconds * 50 + 0.5)); }
  // Takes both the button and the answer to its question, as one click alone gives up nothing.
  void GiveUp() {
    engine::Click(*exit.btExit);
    engine::Click(*ConfirmDialog::GetInstance().btOk);
  }

  static std::vector<UnitRef> Units(CombatTag tag) {
    return CombatTargetManager::GetInstance().GetUnitsOfTags({&tag, 1});
  }
  // Counts the top objects of the scene that are shown and have a T, so those that are merely
  // hidden don't count. The word template is needed because the type of top depends on the
  // lambda's parameter.
  template <class T>
  static std::ptrdiff_t CountShown() {
    return std::ranges::count_if(engine::Scene::Get().tops(), [](const auto& top) {
      return top->shown() && top->template Find<T>();
    });
  }
  static const std::string& MapName() {
    return MapManager::GetInstance().GetCurrentMap()->object().name();
  }
  static std::string Notice() { return RequestTextDialog::GetInstance().txMsg->text(); }
  // What the banner says, while it is there.
  static std::string Result() {
    const DuelResultDialog& banner = DuelResultDialog::GetInstance();
    // The label may still hold the text of an earlier fight, so a hidden banner counts as empty.
    return banner.object().shown() ? banner.txResult->text() : "";
  }
  // The roles in the order in which they were asked for, with repeats, as the repeats are part of
  // what is tested.
  std::vector<std::int64_t> Asked(std::int32_t id) {
    std::vector<std::int64_t> roles;
    for (const auto& request : client.Sent<proto::Int64Data>(id)) roles.push_back(request.value());
    return roles;
  }

  MapEntryManager& entry = MapEntryManager::GetInstance();
  PkProgressDialog& exit = PkProgressDialog::GetInstance();
  FriendPkDialog& loading = FriendPkDialog::GetInstance();
};

TEST_F(DuelsTest, FriendsAreGatheredAndFight) {
  proto::FriendPkData duel;
  duel.add_ownteam(1);
  for (const int role : {8, 0, 9}) duel.add_friendteam(role);  // nobody is role 0
  client.Receive(EFriendPk, duel);
  EXPECT_TRUE(entry.IsBusy());
  // Three fighters are awaited: 1, 8 and 9. Role 7 is a stranger and the second 8 is there
  // already, so two of three have come, which is 67%.
  for (const int role : {1, 7, 8, 8}) client.Receive(ELoadRoleBattleData, Fighter(role));
  EXPECT_EQ(loading.txProgress->text(), "67%");
  client.Receive(ELoadRoleBattleData, Fighter(9));
  EXPECT_FALSE(loading.object().shown());
  // One role is asked for at a time, and any answer is followed by a request for the first who is
  // missing. It starts with 1; the answers 1 and 7 both lead to 8, and the two answers of 8 both
  // lead to 9.
  EXPECT_THAT(Asked(ELoadRoleBattleData), ElementsAre(1, 8, 8, 9, 9));
  while (MapName() != "map_arena") client.Step();
  EXPECT_THAT(Units(CombatTag::PlayerHero), SizeIs(1));
  ASSERT_THAT(Units(CombatTag::EnemyHero), SizeIs(2));

  // The first result stands, whatever happens after it.
  for (const UnitRef& enemy : Units(CombatTag::EnemyHero)) enemy->Release();
  EXPECT_THAT(Result(), HasSubstr("战斗胜利"));
  Seconds(1);
  // Giving up would be a defeat, but the duel is won already. It doesn't start the two seconds
  // anew either: 1 s before it and 1.1 s after it are enough.
  GiveUp();
  EXPECT_THAT(Result(), HasSubstr("战斗胜利"));
  Seconds(1.1);
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_FALSE(exit.object().shown());
  EXPECT_EQ(client.Sent<proto::Int32Data>(EChangeMap).at(0).value(), kGrassland);
}

// Its answer would end the duel.
TEST_F(DuelsTest, TheWayHomeFromAnotherFightIsForgotten) {
  entry.RequestMapChange(kGrassland);
  proto::FriendPkData duel;
  duel.add_ownteam(1);
  duel.add_friendteam(9);
  client.Receive(EFriendPk, duel);
  // Long enough for an unanswered request to be sent again. The one counted below is that from
  // before the duel.
  Seconds(6);
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));
}

TEST_F(DuelsTest, NobodyCanMeetNobody) {
  proto::FriendPkData duel;
  client.Receive(EFriendPk, duel);
  // Role 0 is nobody, so this side is as empty as before.
  duel.add_friendteam(0);
  client.Receive(EFriendPk, duel);
  EXPECT_FALSE(entry.IsBusy());
}

class RankedDuelTest : public DuelsTest {
 protected:
  // The fighters of both sides are in the message itself, so nothing has to be loaded before the
  // duel.
  static proto::PkData Duel(int id) {
    proto::PkData duel;
    duel.set_pkid(id);
    *duel.add_ownteammembervalues() = Fighter(1);
    *duel.add_enemyteammembervalues() = Fighter(9);
    return duel;
  }
  // Waits until an enemy stands in the arena. Enemies of an earlier duel must be gone by then, or
  // the loop would end before the new one has begun.
  void Begin(int id) {
    client.Receive(EPk, Duel(id));
    while (Units(CombatTag::EnemyHero).empty()) client.Step();
  }
  // One entry for each report: the id of the duel, then 1 for a victory or 0 for a defeat.
  std::vector<std::vector<std::int64_t>> Results() {
    std::vector<std::vector<std::int64_t>> results;
    for (const auto& result : client.Sent<proto::Int64Array2Data>(EPkResult)) {
      results.emplace_back(result.values().begin(), result.values().end());
    }
    return results;
  }
};

TEST_F(RankedDuelTest, ReportsItsResultOnce) {
  Begin(5);
  // A ranked duel that is being fought doesn't make the role busy, and so other fights may replace
  // it.
  EXPECT_FALSE(entry.IsBusy());
  Units(CombatTag::EnemyHero).at(0)->Release();
  // Comes after the victory and must neither turn it into a defeat nor send a second report.
  GiveUp();
  EXPECT_THAT(Results(), ElementsAre(ElementsAre(5, 1)));

  // Another one takes its place, and is not ended with it.
  Begin(6);
  // The end of duel 5 was due two seconds after its result. Three seconds later the exit of duel 6
  // is still there, so that end was dropped.
  Seconds(3);
  EXPECT_TRUE(exit.object().shown());
  EXPECT_THAT(Results(), SizeIs(1));
  GiveUp();
  EXPECT_THAT(Result(), HasSubstr("战斗失败"));
  EXPECT_THAT(Results().back(), ElementsAre(6, 0));
  Seconds(2.1);
  EXPECT_FALSE(exit.object().shown());

  // The server may still tell of the duel over a new connection.
  client.Receive(EPk, Duel(6));
  Seconds(4);
  EXPECT_FALSE(exit.object().shown());
  EXPECT_THAT(Results(), SizeIs(2));
}

TEST_F(RankedDuelTest, AFriendWhoWasAskedBeforeItsEndIsMet) {
  Begin(5);
  Units(CombatTag::EnemyHero).at(0)->Release();
  Seconds(1);
  // Once it is decided, the duel does make the role busy until it has led home.
  EXPECT_TRUE(entry.IsBusy());
  proto::FriendPkData duel;
  duel.add_ownteam(1);
  duel.add_friendteam(8);
  client.Receive(EFriendPk, duel);
  // The old duel's end would fall into this time, while the new fighters are still awaited.
  Seconds(2);
  for (const int role : {1, 8}) client.Receive(ELoadRoleBattleData, Fighter(role));
  Seconds(4);
  EXPECT_THAT(Units(CombatTag::EnemyHero), SizeIs(1));
  // The old duel must not ask for the way home any more, as the answer would take the role out of
  // the new one.
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());
}

// A page that hid it may be closed by then.
TEST_F(RankedDuelTest, ItsResultIsNotTakenForThatOfTheNextFight) {
  proto::WorldBossValue boss;
  boss.set_index(1);
  Begin(5);
  Units(CombatTag::EnemyHero).at(0)->Release();
  SettingsDialog::GetInstance().Show();
  // The two seconds are long over, but under the open page the banner stays as it is, text and
  // all.
  Seconds(3);
  EXPECT_THAT(Result(), HasSubstr("战斗胜利"));
  entry.EnterWorldBossBattle(boss);
  while (MapName() != "map_boss") client.Step();
  EXPECT_EQ(Result(), "");

  Begin(6);
  proto::FriendPkData duel;
  duel.add_ownteam(1);
  duel.add_friendteam(9);
  client.Receive(EFriendPk, duel);
  for (const int role : {1, 9}) client.Receive(ELoadRoleBattleData, Fighter(role));
  while (!entry.IsBusy() || Results().size() < 2) client.Step();
  EXPECT_EQ(Result(), "");
}

// It keeps the role from nothing, so whatever comes takes its place.
TEST_F(RankedDuelTest, IsLostWhenTheRoleGoesElsewhere) {
  Begin(5);
  client.Receive(EMapLoad, Map(kForest, {1}));
  Seconds(4);
  // Going elsewhere counts as a defeat and is reported like one.
  EXPECT_THAT(Results(), ElementsAre(ElementsAre(5, 0)));
  EXPECT_FALSE(exit.object().shown());
  // The arena held one own hero; on the map the team of two is back.
  EXPECT_THAT(Units(CombatTag::PlayerHero), SizeIs(2));
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());

  Begin(6);
  proto::WorldBossValue boss;
  boss.set_index(1);
  // The same with a boss fight in place of a map load. It takes the arena's place directly,
  // without a journey home in between.
  entry.EnterWorldBossBattle(boss);
  Seconds(6);
  EXPECT_THAT(Results().back(), ElementsAre(6, 0));
  EXPECT_TRUE(entry.IsBusy());
  EXPECT_EQ(MapName(), "map_boss");
  EXPECT_THAT(Units(CombatTag::PlayerHero), SizeIs(2));
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());
}

// Those who fought there stay with their pets until the curtain has closed: an empty arena would be
// no picture of a victory.
TEST_F(RankedDuelTest, TheArenaEmptiesBehindTheCurtain) {
  constexpr int kWren = 6;
  while (Units(CombatTag::Mob).empty()) client.Step();
  proto::TeamMemberValue fighter = Fighter(1);
  // The item gives its wearer a pet. Both fighters wear it, so two pets are counted below.
  fighter.mutable_roleequipmentdata()->add_equipmentvalue()->mutable_equipmentdata()->set_itemindex(
      kWren);
  proto::PkData duel;
  *duel.add_ownteammembervalues() = fighter;
  // The message copied the fighter when it was added to the own side, so changing the id now makes
  // a second one and leaves the first alone.
  fighter.mutable_statedata()->set_id(9);
  *duel.add_enemyteammembervalues() = fighter;
  client.Receive(EPk, duel);
  while (MapName() != "map_arena") client.Step();
  EXPECT_EQ(CountShown<CombatModule>(), 2);
  EXPECT_EQ(CountShown<PetModule>(), 2);
  while (UiSwitchScene::GetInstance().IsShown()) client.Step();
  GiveUp();
  const auto& banner = *DuelResultDialog::GetInstance().object().Find<engine::Box>();
  client.Step();
  const float height = banner.world_rect().y;
  // The banner may not move while the duel ends, from one step after the result until the way home
  // is asked for.
  while (client.Sent(EChangeMap).empty()) {
    client.Step();
    EXPECT_EQ(banner.world_rect().y, height);
  }
  client.Receive(EMapLoad, Map(kGrassland, {1}));
  // The new map has been received but isn't shown yet. Until it is, both fighters and both pets
  // must stay.
  for (; MapName() == "map_arena"; client.Step()) {
    EXPECT_EQ(CountShown<CombatModule>(), 2);
    EXPECT_EQ(CountShown<PetModule>(), 2);
  }
  EXPECT_THAT(Units(CombatTag::EnemyHero), IsEmpty());
  EXPECT_THAT(Units(CombatTag::PlayerHero), SizeIs(2));  // the team
  EXPECT_EQ(CountShown<PetModule>(), 0);
}

TEST_F(RankedDuelTest, NobodyElseComesToTheArena) {
  Begin(5);
  proto::TeamData team;
  team.set_version(2);
  for (int i = 1; i <= 3; ++i)
    *team.add_teammembervalues()->mutable_statedata() = State(i, kGrassland);
  client.Receive(ERefreshTeamAllMember, team);
  // The team now has three members, but the duel was agreed for one. The others appear when the
  // role is back on a map.
  EXPECT_THAT(Units(CombatTag::PlayerHero), SizeIs(1));
  client.Receive(EMapLoad, Map(kGrassland, {1}));
  Seconds(2);
  EXPECT_THAT(Units(CombatTag::PlayerHero), SizeIs(3));

  // In the village there were others, too.
  client.Receive(EMapLoad, Map(kVillage));
  Seconds(2);
  Begin(6);
  // Counted when the arena is open, since the village may have asked for its other players until
  // then.
  const std::size_t reports = client.Sent(EMapOtherRole).size();
  Seconds(6);
  EXPECT_THAT(client.Sent(EMapOtherRole), SizeIs(reports));
  // A late answer to a request from the village must not bring anyone into the arena.
  proto::OtherPlayerData others;
  others.add_otherplayervalues()->set_roleid(7);
  client.Receive(EMapOtherRole, others);
  EXPECT_EQ(engine::Scene::Get().FindFirst<OtherHeroModule>(), nullptr);
}

class MapBattleTest : public DuelsTest {
 protected:
  // Without a place the position stays empty, which is how a status says nothing about where a
  // fighter stands.
  static void Add(google::protobuf::RepeatedPtrField<proto::MapBattleTeamMemberValue>* side,
                  std::int64_t role, int hp, const std::vector<float>& place = {}) {
    proto::MapBattleTeamMemberValue& fighter = *side->Add();
    fighter.set_roleid(role);
    fighter.set_currenthp(hp);
    fighter.mutable_position()->Assign(place.begin(), place.end());
  }
  // Role 1 is put among the challengers and role 9 among the enemies, whoever is named as the
  // challenger. An hp of -1 fells nobody, while 0 releases the fighter.
  static proto::MapBattleStatus Status(std::int64_t challenger, int ownHp, int otherHp,
                                       const std::vector<float>& place = {}) {
    proto::MapBattleStatus status;
    status.set_challengerroleid(challenger);
    Add(status.mutable_challengerteammembers(), 1, ownHp);
    Add(status.mutable_enemiesteammembers(), 9, otherHp, place);
    return status;
  }
  // The first status names who takes part, but the fighters must be sent one by one before the
  // battle opens.
  void Begin() {
    client.Receive(EMapBattleStatus, Status(1, -1, -1));
    for (const int role : {1, 9}) client.Receive(EMapBattleLoadRoleData, Fighter(role));
    while (Units(CombatTag::EnemyHero).empty()) client.Step();
  }
};

TEST_F(MapBattleTest, BothSidesAreMovedByTheirPlayers) {
  Begin();
  EXPECT_EQ(MapName(), "map_grassland");
  const UnitRef own = Units(CombatTag::PlayerHero).at(0);
  const UnitRef other = Units(CombatTag::EnemyHero).at(0);
  // The sides start at 4 to the left and right of the middle. The 0.6 allows for steps they have
  // taken since.
  EXPECT_NEAR(own->GetPosition().x, -4, 0.6);
  EXPECT_NEAR(other->GetPosition().x, 4, 0.6);
  Seconds(1.1);
  const auto report = client.Sent<proto::MapBattleStatus>(EMapBattleStatusUpdate).back();
  EXPECT_EQ(report.challengerteammembers(0).currenthp(), own->vitals.hp.Value());
  EXPECT_THAT(report.challengerteammembers(0).position(), SizeIs(2));
  // A client tells the places of its own side alone and leaves those of the other side empty.
  EXPECT_THAT(report.enemiesteammembers(0).position(), IsEmpty());

  other->SetHp(10);
  // The hp rise from 10 to the 50 that were told. The place 99 lies outside the field and is cut
  // to 8, while the 2 is kept as it is.
  client.Receive(EMapBattleStatus, Status(1, -1, 50, {99, 2}));
  EXPECT_EQ(other->vitals.hp.Value(), 50);
  EXPECT_EQ(other->GetPosition(), (engine::Vec3{8, 2, 0}));
  client.Receive(EMapBattleStatus, Status(1, -1, 20));
  // The 20 of this status doesn't lower the hp, but the 0 of the next one fells the fighter at
  // once.
  EXPECT_EQ(other->vitals.hp.Value(), 50);
  client.Receive(EMapBattleStatus, Status(1, -1, 0));
  EXPECT_TRUE(other->IsReleased());

  proto::MapBattleStatus over = Status(1, -1, 0);
  over.set_status(1);
  over.set_result(true);
  client.Receive(EMapBattleStatus, over);
  EXPECT_THAT(Result(), HasSubstr("战斗胜利"));
  // The end is told three times in all, yet the way home is asked for once.
  client.Receive(EMapBattleOver);
  client.Receive(EMapBattleStatus, over);
  Seconds(2.1);
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));
}

// It may have been dealt before the other player's eyes alone. The winner may still burn.
TEST_F(MapBattleTest, TheLastBlowIsSeenBeforeItEnds) {
  for (const bool won : {true, false}) {
    Begin();
    UnitRef winner = Units(CombatTag::PlayerHero).at(0);
    UnitRef loser = Units(CombatTag::EnemyHero).at(0);
    if (!won) std::swap(winner, loser);
    // The loser is the one with 0 hp: the other side if the battle is won, the own hero if it is
    // lost.
    proto::MapBattleStatus over = won ? Status(1, -1, 0) : Status(1, 0, 50);
    over.set_status(1);
    over.set_result(won);
    client.Receive(EMapBattleStatus, over);
    client.Receive(EMapBattleOver);  // to a report that was on its way
    EXPECT_TRUE(loser->IsReleased());
    // A blow that would kill the winner must not do so once the battle is decided.
    winner->TakeDamage(loser, 0, 1'000'000);
    Seconds(1.9);
    // Still busy after 1.9 seconds and free after 2.1: the end comes two seconds after the result,
    // for a defeat as for a victory.
    EXPECT_TRUE(entry.IsBusy());
    Seconds(0.2);
    EXPECT_FALSE(entry.IsBusy());
    EXPECT_FALSE(winner->IsReleased());
  }
}

// The other side stands on the role's own map, and the server takes a journey for a flight.
TEST_F(MapBattleTest, TakesTheRoleOutOfWhateverItDoes) {
  proto::WorldBossValue boss;
  boss.set_index(1);
  entry.EnterWorldBossBattle(boss);
  Seconds(3);
  EXPECT_EQ(MapName(), "map_boss");
  client.game().OpenMap();
  const engine::Object& map = MapNodeInfoDialog::GetInstance().object();
  EXPECT_TRUE(map.shown());
  Begin();
  // An open page would hide the battle, so it is closed. The boss fight ends without asking for
  // the way home.
  EXPECT_FALSE(map.shown());
  EXPECT_EQ(MapName(), "map_grassland");
  EXPECT_THAT(Units(CombatTag::Mob), IsEmpty());
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());
}

TEST_F(MapBattleTest, CanBeGivenUpOrEndWhileItLoads) {
  client.Receive(EMapBattleStatus, Status(9, -1, -1));
  EXPECT_TRUE(loading.object().shown());
  // Ends the battle before a single fighter has come, so the loading dialog has to go with it.
  client.Receive(EMapBattleOver);
  EXPECT_FALSE(loading.object().shown());
  Begin();
  GiveUp();
  // Giving up is a message to the server and doesn't end the battle by itself, so the role stays
  // busy.
  EXPECT_THAT(client.Sent(EMapBattleGiveUp), SizeIs(1));
  EXPECT_TRUE(entry.IsBusy());
}

// Else he would stand on a map without monsters.
TEST_F(MapBattleTest, LeadsHomeThoughItIsDecidedBeforeItCanBeSeen) {
  // In the first round no fighter has come when the battle is decided, in the second both have.
  // Requests add up, so the round's number is also how many there must be.
  for (const std::size_t times : {1, 2}) {
    client.Receive(EMapBattleStatus, Status(1, -1, -1));
    const bool isCurtainClosing = times == 2;
    for (const int role : {1, 9}) {
      if (isCurtainClosing) client.Receive(EMapBattleLoadRoleData, Fighter(role));
    }
    proto::MapBattleStatus over = Status(1, -1, 0);
    over.set_status(1);
    client.Receive(EMapBattleStatus, over);
    Seconds(2);
    EXPECT_FALSE(entry.IsBusy());
    EXPECT_THAT(client.Sent(EChangeMap), SizeIs(times));
  }
}

// The loading dialog has no way out.
TEST_F(MapBattleTest, IsGivenUpWhenAFighterNeverComes) {
  proto::FriendPkData duel;
  duel.add_ownteam(1);
  duel.add_friendteam(9);
  client.Receive(EFriendPk, duel);
  // The wait is measured from the last fighter who came. Role 1 comes after 28 seconds, so at 53
  // it has lasted 25 and goes on; 6 seconds later it has lasted 31 and is given up.
  Seconds(28);
  client.Receive(ELoadRoleBattleData, Fighter(1));
  Seconds(25);
  EXPECT_TRUE(loading.object().shown());
  Seconds(6);
  EXPECT_FALSE(loading.object().shown());
  EXPECT_THAT(Notice(), HasSubstr("网络不好"));
  EXPECT_FALSE(entry.IsBusy());
  // The friends' duel asks for the way home when it is given up. The map battle below tells the
  // server that it gives up.
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));

  client.Receive(EMapBattleStatus, Status(1, -1, -1));
  Seconds(31);
  EXPECT_FALSE(loading.object().shown());
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_THAT(client.Sent(EMapBattleGiveUp), SizeIs(1));
}

TEST_F(DuelsTest, AMapChangeThatTakesTheCurtainOverEndsIt) {
  proto::FriendPkData duel;
  duel.add_ownteam(1);
  duel.add_friendteam(9);
  client.Receive(EFriendPk, duel);
  for (const int role : {1, 9}) client.Receive(ELoadRoleBattleData, Fighter(role));
  // The load comes when both fighters are there but the arena isn't open yet. The new map wins,
  // and with it the team of two.
  client.Receive(EMapLoad, Map(kForest, {1}));
  Seconds(3);
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_EQ(MapName(), "map_forest");
  EXPECT_THAT(Units(CombatTag::PlayerHero), SizeIs(2));
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());
}

TEST_F(MapBattleTest, OpensAfterAMapChangeThatTakesTheCurtainOver) {
  client.Receive(EMapBattleStatus, Status(1, -1, -1));
  for (const int role : {1, 9}) client.Receive(EMapBattleLoadRoleData, Fighter(role));
  client.Receive(EMapLoad, Map(kForest, {1}));
  // Unlike a friends' duel, this battle is fought on whatever map the role is on, so the load
  // moves it to the forest instead of ending it.
  Seconds(5);
  EXPECT_EQ(MapName(), "map_forest");
  EXPECT_THAT(Units(CombatTag::EnemyHero), SizeIs(1));
  EXPECT_TRUE(exit.object().shown());
}

}  // namespace
}  // namespace game
