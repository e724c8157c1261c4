/*
 * Drives the client's side of an adventure with messages that the test sends in the server's
 * place, and looks at the monsters, the dialogs and what the client reports. Room builds a status
 * with three groups of mobs, Tell delivers it, and Seconds lets the waves come. Releasing a unit
 * stands for its death, after which LastReport shows how many of each kind are left. The map
 * changes only some time after a status has arrived, so the tests wait before they count monsters.
 */
#include "world/adventures/adventure_run.h"

#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "../world_test.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "engine/scene/object.h"
#include "proto/numbers.h"
#include "ui/confirm_dialog.h"
#include "world/adventures/adventure_doors.h"
#include "world/adventures/adventure_progress.h"
#include "world/bosses/boss_health_dialog.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_counter.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr int kOwlroots = 1;
constexpr int kTurtle = 6;  // has a bar of its own

class AdventureRunTest : public WorldTest {
 protected:
  AdventureRunTest() {
    Join(Map(kGrassland, {2}), 2);
    client.Steps(110);
  }

  using Mobs = std::vector<std::pair<int, int>>;  // kind and number

  static void Fill(google::protobuf::RepeatedPtrField<proto::MobDamage>* group, const Mobs& mobs) {
    for (const auto& [kind, left] : mobs) {
      proto::MobDamage& entry = *group->Add();
      entry.set_mobindex(kind);
      entry.set_mobleftnum(left);
    }
  }
  // The three groups stay apart all the way to the report: the normal ones, the special ones, and
  // the global ones that all players share.
  static proto::AdventureStatus Room(const Mobs& normal, const Mobs& special = {},
                                     const Mobs& global = {}) {
    proto::AdventureStatus status;
    status.set_index(kOwlroots);
    status.set_progress(35);
    Fill(status.mutable_normalmobdamages(), normal);
    Fill(status.mutable_specialmobdamages(), special);
    Fill(status.mutable_globalmobdamages(), global);
    return status;
  }
  static proto::AdventureDoorData Door(AdventureNodeType kind, int rarity) {
    proto::AdventureDoorData door;
    door.set_doorindex(7);
    door.set_doortype(static_cast<int>(kind));
    door.set_doorrarity(rarity);
    return door;
  }

  void Tell(const proto::AdventureStatus& status) { client.Receive(EAdventureStatus, status); }
  // There are 50 steps to a second, and the added half rounds to the nearest step: 2.1 seconds are
  // 105.
  void Seconds(double seconds) { client.Steps(static_cast<int>(seconds * 50 + 0.5)); }

  static std::vector<UnitRef> Monsters() {
    constexpr CombatTag kMob[] = {CombatTag::Mob};
    return CombatTargetManager::GetInstance().GetUnitsOfTags(kMob);
  }
  static const std::string& MapName() {
    return MapManager::GetInstance().GetCurrentMap()->object().name();
  }
  // How many are left by the last report.
  std::vector<int> LastReport() {
    // Only the newest report counts. Its groups are strung together in the order of Room, so two
    // kinds in one group give two numbers side by side. Without a report the list is empty.
    const auto reports = client.Sent<proto::AdventureStatus>(EAdventureMobKilled);
    std::vector<int> left;
    if (reports.empty()) return left;
    for (const auto* group :
         {&reports.back().normalmobdamages(), &reports.back().specialmobdamages(),
          &reports.back().globalmobdamages()}) {
      for (const proto::MobDamage& kind : *group) left.push_back(kind.mobleftnum());
    }
    return left;
  }

  MapEntryManager& entry = MapEntryManager::GetInstance();
  AdventureProgressDialog& progress = AdventureProgressDialog::GetInstance();
  CommonBossStateDialog& boss = CommonBossStateDialog::GetInstance();
  UiSpawnMobNumController& counter = UiSpawnMobNumController::GetInstance();
};

// A wave holds one mob here. If the five of kind 999 were counted into it, the known kind behind
// them would not appear.
TEST_F(AdventureRunTest, AnUnknownKindTakesNoPlaceInTheWave) {
  counter.SetMaxValue(9);
  counter.SetValue(1);
  Tell(Room({{999, 5}, {1, 2}}));
  Seconds(6);
  EXPECT_THAT(Monsters(), SizeIs(1));
}

TEST_F(AdventureRunTest, GoesWaveByWaveAndRoomByRoom) {
  counter.SetMaxValue(9);
  // The size of a wave. The room holds 2 + 2 + 1 = 5 mobs, so they come as three and then two.
  counter.SetValue(3);
  counter.helpPanel->SetShown(true);
  Tell(Room({{1, 2}}, {{2, 2}}, {{kTurtle, 1}}));
  EXPECT_TRUE(entry.IsBusy());
  EXPECT_TRUE(counter.object().shown());
  EXPECT_EQ(progress.txProgress->text(), "进度:35%[5]");
  EXPECT_FALSE(progress.doorPanel->shown());
  while (MapName() != "map_deep") client.Step();
  EXPECT_FALSE(counter.helpPanel->shown());
  EXPECT_THAT(Monsters(), IsEmpty());
  Seconds(2.1);
  ASSERT_THAT(Monsters(), SizeIs(3));  // as many as the player has chosen
  // Kept to compare with the life of the same kind behind the door of rarity 2.
  const int usual = Monsters().at(0)->GetState(StateType::MaxHp);

  // The next wave comes as soon as the last one is dead.
  for (const UnitRef& mob : Monsters()) mob->Release();
  EXPECT_EQ(progress.txProgress->text(), "进度:35%[2]");
  Seconds(0.6);
  // The first wave was both of kind 1 and one of the two of kind 2. That leaves 0, 1 and the
  // shared one.
  EXPECT_THAT(LastReport(), ElementsAre(0, 1, 1));
  ASSERT_THAT(Monsters(), SizeIs(2));
  EXPECT_TRUE(boss.object().shown());

  // Somebody else kills the one that all share. When it alone is left, no wave comes for it.
  client.Receive(EAdventureGlobalMobDead, Number(kTurtle));
  // Checked without a step in between: the message alone takes the shared mob away.
  ASSERT_THAT(Monsters(), SizeIs(1));
  Seconds(0.6);
  EXPECT_FALSE(boss.object().shown());
  Monsters().at(0)->Release();
  Seconds(3);
  EXPECT_THAT(LastReport(), ElementsAre(0, 0, 0));
  EXPECT_THAT(Monsters(), IsEmpty());

  // While there are doors to choose from nothing is reported.
  proto::AdventureStatus doors = Room({{1, 0}});
  *doors.add_adventuredoordata() = Door(AdventureNodeType::Exp, 0);
  Tell(doors);
  // Counted after the status has come, so that only reports sent during the choice would make a
  // difference.
  const std::size_t reports = client.Sent(EAdventureMobKilled).size();
  Seconds(6);
  EXPECT_THAT(client.Sent(EAdventureMobKilled), SizeIs(reports));
  EXPECT_NE(engine::Scene::Get().FindFirst<AdventureDoor>(), nullptr);

  // Behind a door of rarity 2 everything has 1.45 times its life, whatever happens to it.
  proto::AdventureStatus next = Room({{1, 1}});
  *next.mutable_currentadventuredoordata() = Door(AdventureNodeType::SoulStone, 2);
  Tell(next);
  // Waits for five seconds at most, and the size is asserted below, so a wave that fails to come
  // ends the test instead of hanging it.
  for (int i = 0; i < 50 * 5 && Monsters().empty(); ++i) client.Step();
  EXPECT_EQ(progress.txAddition->text(), "魂石 +150%");
  EXPECT_TRUE(progress.doorPanel->shown());
  ASSERT_THAT(Monsters(), SizeIs(1));
  CombatUnit& mob = *Monsters().at(0);
  // Working out the attributes anew must neither lose the factor of the door nor apply it twice.
  mob.RecalculateAttributes();
  // The cast cuts off the fraction: a usual life of 101 would give 146.45 and so 146.
  EXPECT_EQ(mob.GetState(StateType::MaxHp), static_cast<int>(1.45f * static_cast<float>(usual)));
  EXPECT_EQ(mob.vitals.hp.Value(), mob.GetState(StateType::MaxHp));

  client.Receive(EAdventureOver);
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_THAT(Monsters(), IsEmpty());
  EXPECT_FALSE(progress.object().shown());
  // The way out leads back to the map on which the run began.
  EXPECT_EQ(client.Sent<proto::Int32Data>(EChangeMap).at(0).value(), kGrassland);
}

// For a moment. One that others may still kill doesn't fall, and nothing more is reported.
TEST_F(AdventureRunTest, IsSeenToBeWon) {
  Tell(Room({{1, 1}}, {}, {{kTurtle, 1}}));
  Seconds(4);
  ASSERT_THAT(Monsters(), SizeIs(2));
  const UnitRef turtle = Monsters().at(1);
  // Only the shared mob is left now, which is the state in which others may finish the room.
  Monsters().at(0)->Release();
  Seconds(0.6);
  const std::size_t reports = client.Sent(EAdventureMobKilled).size();
  client.Receive(EAdventureOver);
  EXPECT_EQ(turtle->actionState, ActionState::Destroy);
  Seconds(1);
  EXPECT_EQ(progress.txProgress->text(), "进度:100%[0]");
  EXPECT_TRUE(progress.object().shown());
  EXPECT_FALSE(boss.object().shown());
  EXPECT_EQ(MapName(), "map_deep");
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());
  // The victory is still on show after 1 second and gone after 1.6, so the two checks enclose the
  // moment of leaving.
  Seconds(0.6);
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_FALSE(progress.object().shown());
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));
  // The shared mob's end comes from the victory and not from a kill, so the count from before it
  // must stand.
  EXPECT_THAT(client.Sent(EAdventureMobKilled), SizeIs(reports));
}

// By the exit, by the server, by a change of maps.
TEST_F(AdventureRunTest, HasThreeWaysOut) {
  // Each way starts from a fresh run and must end it completely, or the next round would begin
  // inside the old one. The journey to the village comes last because the check after the loop
  // looks at the counter there.
  const std::function<void()> ways[] = {
      [&] {
        engine::Click(*progress.btExit);
        engine::Click(*ConfirmDialog::GetInstance().btOk);
      },
      [&] { client.Receive(EAdventureOver); },
      [&] {
        client.Receive(EMapLoad, Map(kVillage));
        Seconds(1);
      },
  };
  for (const auto& leave : ways) {
    Tell(Room({{1, 1}}));
    Seconds(3);
    EXPECT_TRUE(entry.IsBusy());
    leave();
    EXPECT_FALSE(entry.IsBusy());
    EXPECT_FALSE(progress.object().shown());
  }
  EXPECT_FALSE(counter.object().shown());  // nobody fights there
}

TEST_F(AdventureRunTest, IgnoresWhatBelongsToNoRun) {
  // No adventure has the index 99, so no run begins, and the two messages after it find nothing to
  // end or to kill.
  proto::AdventureStatus unknown = Room({{1, 1}});
  unknown.set_index(99);
  Tell(unknown);
  client.Receive(EAdventureOver);
  client.Receive(EAdventureGlobalMobDead, Number(1));
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());

  // Left before the curtain has closed.
  Tell(Room({{1, 1}}));
  client.Receive(EAdventureOver);
  // Long enough for the curtain, the change of map and a first wave, had the run not been called
  // off.
  Seconds(7);
  EXPECT_EQ(MapName(), "map_grassland");
  EXPECT_THAT(client.Sent(EAdventureMobKilled), IsEmpty());
}

}  // namespace
}  // namespace game
