#include <gmock/gmock.h>

#include <algorithm>
#include <string>
#include <vector>

#include "combat/actors/combat_module.h"
#include "combat/actors/local_hero.h"
#include "combat/targeting/combat_targets.h"
#include "combat/unit/combat_unit.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "support/bad_line.h"
#include "traveller.h"
#include "world/maps/map_entry.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/maps/other_players.h"
#include "world/party/team.h"

namespace game {
namespace {

std::vector<UnitRef> Living(CombatTag tag) {
  std::vector<UnitRef> units = CombatTargetManager::GetInstance().GetUnitsOfTags({&tag, 1});
  std::erase_if(units, [](const UnitRef& unit) { return unit->IsDeadOrInactive(); });
  return units;
}

bool IsOn(const std::string& map) {
  const BaseMapModule* open = MapManager::GetInstance().GetCurrentMap();
  return open && open->object().name() == map;
}

std::ptrdiff_t ShownPlayers(Traveller& ann) {
  return std::ranges::count_if(ann.client().runtime.scene.tops(), [](const auto& object) {
    return object->shown() && object->template Find<OtherHeroModule>();
  });
}

// Whoever stands now won't fall any more.
void Spare(CombatTag tag) {
  for (const UnitRef& unit : Living(tag)) unit->vitals.hp = 1'000'000;
}

// What has been won, as the server knows it and as the player sees it.
void ExpectWon(Traveller& ann, std::int64_t exp, std::int64_t soulStones) {
  const server::Role known = ann.GetRole();
  EXPECT_EQ(known.state().exp(), exp);
  EXPECT_EQ(known.data.roleinventorydata().spritestones(), 1000 + soulStones);
  // The server's last word may still be on its way.
  ann.Await([&] {
    return RoleStateManager::GetInstance().CurrentRole()->exp.Value() == exp &&
           InventoryManager::GetInstance().GetSoulStones() == 1000 + soulStones;
  });
}

TEST(Road, LeadsThroughTheFirstFightsToTheVillageAndBack) {
  Traveller ann;
  ann.Join();
  ann.Await([] { return IsOn("map_grassland"); });

  const CombatModule& hero = *LocalHeroManager::GetInstance().GetLocalHero();
  const engine::Vec3 place{-4, 2, 0};
  ann.TapGround({place.x, place.y});
  ann.Await([&] { return Distance(hero.object().world_position(), place) < 0.3f; });

  // Both waves; then the first comes again.
  for (const std::size_t mobs : {3, 1, 3, 1, 3}) {
    ann.Await([&] { return Living(CombatTag::Mob).size() == mobs; });
  }
  Spare(CombatTag::Mob);
  ann.Await([&] { return ann.GetRole().state().level() == 2; });
  ExpectWon(ann, 2, 13);

  MapEntryManager::GetInstance().RequestMapChange(kVillage);
  ann.Await([] { return IsOn("map_village"); });
  ann.Await([&] { return ShownPlayers(ann) == 3; });
  MapEntryManager::GetInstance().RequestMapChange(kGrassland);
  ann.Await([] { return IsOn("map_grassland") && !Living(CombatTag::Mob).empty(); });
}

// Until the second wave stands before the hero, however the connection breaks on the way there.
TEST(Road, ArrivesWhereverTheConnectionBreaks) {
  int message = 1;
  for (bool isCut = true; isCut; message += 3) {
    SCOPED_TRACE(testing::Message() << "cut after message " << message);
    BadLine line;
    Traveller ann([&line] { line.StepBetween(GameManager::config()); });
    line.CutAfter(message);
    ann.Join();
    for (const std::size_t mobs : {3, 1, 3}) {
      ann.Await([&] { return Living(CombatTag::Mob).size() == mobs; });
    }
    ExpectWon(ann, 12, 6);
    isCut = line.BreaksLeft() == 0;
    if (testing::Test::HasFailure()) break;
  }
  EXPECT_GT(message, 10);
}

TEST(Road, ANewLookBringsNoMonsterBack) {
  Traveller ann;
  ann.Join();
  const auto change_looks = [&] {
    // None falls while the curtain closes.
    Spare(CombatTag::Mob);
    TeamManager::GetInstance().ReapplyAfterSceneSwitch();
    ann.Await([] { return Living(CombatTag::Mob).empty(); });
    ann.Await([] { return !Living(CombatTag::Mob).empty(); });
    return Living(CombatTag::Mob).size();
  };
  ann.Await([] { return Living(CombatTag::Mob).size() == 3; });
  ann.Await([] { return Living(CombatTag::Mob).size() == 1; });
  EXPECT_EQ(change_looks(), 1u);
  ann.Await([] { return Living(CombatTag::Mob).size() == 3; });
  EXPECT_EQ(change_looks(), 3u);
  for (const std::size_t mobs : {1, 3}) {
    ann.Await([&] { return Living(CombatTag::Mob).size() == mobs; });
  }
  Spare(CombatTag::Mob);
  ann.Await([&] { return ann.GetRole().state().level() == 2; });
  ExpectWon(ann, 2, 13);
}

TEST(Road, AFallenMemberOfThePartyComesBack) {
  Traveller ann;
  ann.Join();
  ann.Await([] { return IsOn("map_grassland"); });
  ann.MeetFriends();
  ann.Await([] { return Living(CombatTag::PlayerHero).size() == 4; });
  ann.Await([] { return !Living(CombatTag::Mob).empty(); });

  const UnitRef fallen = TeamManager::GetInstance().MemberModules().at(2).value->GetCombat();
  fallen->TakeDamage(Living(CombatTag::Mob).front(), 0, fallen->vitals.hp.Value());
  EXPECT_EQ(Living(CombatTag::PlayerHero).size(), 3u);
  ann.Await([] { return Living(CombatTag::PlayerHero).size() == 4; });
  EXPECT_TRUE(fallen->IsDeadOrInactive());
}

}  // namespace
}  // namespace game
