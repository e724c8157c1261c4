/*
 * Plays long stretches of the game with a whole client on a local server: waves of monsters, a
 * journey and back, broken connections, changed looks and a fallen friend. The helpers read the
 * client's managers directly and ask the server for its view of the role. AwaitWave demands that
 * both sides agree on the wave, and ExpectWon works out the reward from the map's template and
 * holds it against both. Time passes through the traveller, so waiting is also what keeps the
 * fight going.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <span>
#include <string>
#include <vector>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "core/data/data_store.h"
#include "core/data/level_table.h"
#include "core/data/map_node_template.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "support/bad_line.h"
#include "traveller.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/maps/other_players.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

std::vector<UnitRef> Living(CombatTag tag) {
  std::vector<UnitRef> units = CombatTargetManager::GetInstance().GetUnitsOfTags({&tag, 1});
  // Units that are dead or inactive can still be listed under their tag, so they are dropped here.
  std::erase_if(units, [](const UnitRef& unit) { return unit->IsDeadOrInactive(); });
  return units;
}

bool IsOn(const std::string& map) {
  // There may be no map yet early in a test. That counts as not being there.
  const BaseMapModule* open = MapManager::GetInstance().GetCurrentMap();
  return open && open->object().name() == map;
}

std::ptrdiff_t ShownPlayers(Traveller& ann) {
  // Looks at the top objects of the scene and skips hidden ones, so a player who is loaded but not
  // shown isn't counted.
  return std::ranges::count_if(ann.client().runtime.scene.tops(), [](const auto& object) {
    return object->shown() && object->template Find<OtherHeroModule>();
  });
}

// Whoever stands now won't fall any more.
void Spare(CombatTag tag) {
  for (const UnitRef& unit : Living(tag)) unit->vitals.hp = 1'000'000;
}

// Those of the first map.
const std::vector<TurnValue>& Waves() {
  return ScriptObjectManager::GetInstance().GetMapNodeTemplate(kGrassland)->spawnDetail.turnValues;
}

std::size_t SizeOf(const TurnValue& wave) {
  int size = 0;
  for (const MobInfoValue& mobs : wave.mobInfoValues) size += mobs.spawnNum.Value();
  return static_cast<std::size_t>(size);
}

// Fights on until that wave stands whole before the hero. After the last comes the first.
void AwaitWave(Traveller& ann, std::size_t number) {
  SCOPED_TRACE(testing::Message() << "for wave " << number);
  // With five waves, number 5 would be turn 0 again, the first wave of the next round.
  const std::size_t turn = number % Waves().size();
  // Both parts are needed. The server's turn may change before the monsters stand here, and the
  // number alone could fit what is left of another wave.
  ann.Await([&] {
    return ann.GetRole().data.mapdata().turnindex() == static_cast<int>(turn) &&
           Living(CombatTag::Mob).size() == SizeOf(Waves()[turn]);
  });
}

// What the first waves have brought a newcomer, as the server knows it and as the player sees it.
void ExpectWon(Traveller& ann, std::size_t waves) {
  std::int64_t exp = 0;
  // What a newcomer owns before the first fight.
  std::int64_t soulStones = 1000;
  std::int64_t byChance = 0;  // as many more at most
  const auto add = [&](const DropDetail& drop, int times) {
    // A wave's own drop counts once, that of a monster once for each of its kind. The extra stones
    // depend on luck, so they just widen the upper bound.
    exp += times * drop.exp.Value();
    soulStones += times * drop.baseSpriteStone.Value();
    byChance += times * drop.extraSpriteStone.Value();
  };
  for (const TurnValue& wave : std::span(Waves()).first(waves)) {
    add(wave.dropDetail, 1);
    for (const MobInfoValue& mobs : wave.mobInfoValues) {
      add(mobs.dropDetail, mobs.spawnNum.Value());
    }
  }
  int level = 1;
  // Turns the total into a level and a rest. If the first two levels cost 100 and 200, a total of
  // 250 would give level 2 with 150 left.
  for (; exp >= GetLevelUpExp(level); ++level) exp -= GetLevelUpExp(level);

  // A copy, so level, experience and purse all belong to the same moment.
  const server::Role known = ann.GetRole();
  const std::int64_t purse = known.data.roleinventorydata().spritestones();
  EXPECT_EQ(known.state().level(), level);
  EXPECT_EQ(known.state().exp(), exp);
  EXPECT_GE(purse, soulStones);
  EXPECT_LE(purse, soulStones + byChance);
  // The server's last word may still be on its way.
  ann.Await([&] {
    return RoleStateManager::GetInstance().CurrentRole()->exp.Value() == exp &&
           InventoryManager::GetInstance().GetSoulStones() == purse;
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

  const std::size_t all = Waves().size();
  // Runs one number past the last wave. Seeing the first wave again is the proof that the last one
  // was beaten.
  for (std::size_t wave = 0; wave <= all; ++wave) AwaitWave(ann, wave);
  // With nothing falling any more, experience and purse stand still while ExpectWon compares them.
  Spare(CombatTag::Mob);
  ExpectWon(ann, all);

  MapEntryManager::GetInstance().RequestMapChange(kVillage);
  ann.Await([] { return IsOn("map_village"); });
  ann.Await([&] { return ShownPlayers(ann) == 3; });
  MapEntryManager::GetInstance().RequestMapChange(kGrassland);
  ann.Await([] { return IsOn("map_grassland") && !Living(CombatTag::Mob).empty(); });
}

// Until the second wave stands before the hero, however the connection breaks on the way there.
TEST(Road, ArrivesWhereverTheConnectionBreaks) {
  // Each round breaks the line three messages later than the one before: after 1, 4, 7 and so on.
  // The search ends when a round arrives with its break still unused, because the way is then
  // shorter than the cut.
  int message = 1;
  for (bool isCut = true; isCut; message += 3) {
    SCOPED_TRACE(testing::Message() << "cut after message " << message);
    // Declared before the traveller and so destroyed after it, as the client talks through this
    // line until it ends.
    BadLine line;
    // The line steps in while the client prepares, when the settings already name the server but
    // the client hasn't finished starting.
    Traveller ann([&line] { line.StepBetween(GameManager::config()); });
    line.CutAfter(message);
    ann.Join();
    AwaitWave(ann, 1);
    ExpectWon(ann, 1);
    isCut = line.BreaksLeft() == 0;
    if (testing::Test::HasFailure()) break;
  }
  // Four rounds leave 1 + 4 * 3 = 13 here and three leave just 10. So at least the cuts after
  // messages 1, 4 and 7 really happened.
  EXPECT_GT(message, 10);
}

TEST(Road, ANewLookBringsNoMonsterBack) {
  Traveller ann;
  ann.Join();
  const auto change_looks = [&] {
    // None falls while the curtain closes.
    Spare(CombatTag::Mob);
    TeamManager::GetInstance().ReapplyAfterSceneSwitch();
    // First the old scene must be empty and then filled again. Waiting for monsters alone would be
    // satisfied by those from before the change.
    ann.Await([] { return Living(CombatTag::Mob).empty(); });
    ann.Await([] { return !Living(CombatTag::Mob).empty(); });
    return Living(CombatTag::Mob).size();
  };
  AwaitWave(ann, 0);
  // Leaves one monster of the first wave, so a change that brought back the fallen ones would show
  // more than one.
  ann.Await([] { return Living(CombatTag::Mob).size() == 1; });
  EXPECT_EQ(change_looks(), 1u);
  AwaitWave(ann, 1);
  EXPECT_EQ(change_looks(), SizeOf(Waves()[1]));
  const std::size_t all = Waves().size();
  for (std::size_t wave = 2; wave <= all; ++wave) AwaitWave(ann, wave);
  Spare(CombatTag::Mob);
  // The changes in between must neither lose nor double a reward: the sum is that of a plain
  // round.
  ExpectWon(ann, all);
}

TEST(Road, AFallenMemberOfThePartyComesBack) {
  Traveller ann;
  ann.Join();
  ann.Await([] { return IsOn("map_grassland"); });
  ann.MeetFriends();
  ann.Await([] { return Living(CombatTag::PlayerHero).size() == 4; });
  ann.Await([] { return !Living(CombatTag::Mob).empty(); });

  // Index 2 is the third member in the party's order, one of the friends. The reference outlives
  // the fall.
  const UnitRef fallen = TeamManager::GetInstance().MemberModules().at(2).value->GetCombat();
  fallen->TakeDamage(Living(CombatTag::Mob).front(), 0, fallen->vitals.hp.Value());
  EXPECT_EQ(Living(CombatTag::PlayerHero).size(), 3u);
  ann.Await([] { return Living(CombatTag::PlayerHero).size() == 4; });
  // The old unit stays dead, so the fourth hero is a new unit and not this one revived.
  EXPECT_TRUE(fallen->IsDeadOrInactive());
}

}  // namespace
}  // namespace game
