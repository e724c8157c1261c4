/*
 * Checks the attributes that a unit ends up with from its level, primary attributes, job, skin,
 * equipment, skills, artifacts and server buffs. Templates are found by index through
 * ScriptObjectManager, so a test fills a DataTemplate and hands it over before it makes units or
 * gives them equipment. Setting equipment or skills brings the attributes up to date, and GetState
 * reads the result.
 */
#include <limits>

#include "../unit_test.h"
#include "combat/battle_modes.h"
#include "combat/fighters/server_buffs.h"
#include "core/data/data_template.h"
#include "proto/game_data.pb.h"

namespace game {
namespace {

using enum StateType;
using Expected = std::vector<std::pair<StateType, int>>;

class AttributesTest : public UnitTest {
 protected:
  // Compares just the attributes listed; others may have any value without failing the test.
  static void Expect(const CombatUnit& unit, const Expected& expected) {
    for (const auto& [type, value] : expected) {
      EXPECT_EQ(unit.GetState(type), value) << static_cast<int>(type);
    }
  }

  // A weapon in the main hand.
  EquipmentTemplate& AddSword(DataTemplate& data, int index) {
    EquipmentTemplate& sword = Put(data.equipmentTemplates, index);
    sword.equipmentType = EquipmentSlotType::MainHands;
    sword.mainAttackSpeed = 120;
    sword.attackDistance = 30;
    sword.meleeDamageScale = 150;
    sword.mainState = {{MinAttack, 10}, {MaxAttack, 20}};
    return sword;
  }
  static EncryptionRoleEquipmentValue Item(int index, int forgeLevel = 0) {
    EncryptionItemData item;
    item.ItemIndex = index;
    item.ItemExtraValue2 = forgeLevel;
    return {0, std::make_shared<const EncryptionItemData>(item)};
  }
};

TEST_F(AttributesTest, ComeFromLevelAndPrimaryOnes) {
  // The monster's 540 is 500 plus 4 for each of its 10 levels. A percentage works on the sum: 250
  // and 10 percent give 275. Rounding takes a half to the even number, so 5 less 50 percent is 2.5
  // and becomes 2, where ordinary rounding would give 3.
  const struct {
    const char* what;
    CombatUnitSetup setup;
    Expected expected;
  } kCases[] = {
      {"monster",
       {.combatTag = CombatTag::Mob, .level = 10, .states = States({{MaxHp, 500}})},
       {{MaxHp, 540},
        {MaxMp, 20},
        {MaxCp, 1},
        {HpRecover, 2},
        {MpRecover, 5},
        {AttackDistance, 100},
        {AttackSpeed, 0}}},
      {"hero without a job",
       {.combatTag = CombatTag::EnemyHero, .level = 1, .states = States({{Strength, 30}})},
       {{AttackSpeed, 75}, {MeleeMinAttack, 20}, {MeleeMaxAttack, 20}, {Critical, 0}}},
      {"faster by percent",
       {.combatTag = CombatTag::Mob, .states = States({{MoveSpeed, 250}, {MoveSpeedPercent, 10}})},
       {{MoveSpeed, 275}}},
      {"half a point goes to the even number",
       {.combatTag = CombatTag::Mob, .states = States({{MoveSpeed, 5}, {MoveSpeedPercent, -50}})},
       {{MoveSpeed, 2}}},
  };
  for (const auto& [what, setup, expected] : kCases) {
    SCOPED_TRACE(what);
    Expect(*Make(setup), expected);
  }
}

TEST_F(AttributesTest, OfAHeroRestOnJobSkinAndWeapon) {
  JobTemplate job;
  job.states = {{MeleePower, 10}};
  job.skins.resize(2);
  // The skin is chosen by comparing this index with stateSkinIndex, not by its place in the list.
  // Defence 4 below proves the match; skinNumber has a different value and does not disturb it.
  job.skins[1].index = 7;
  job.skins[1].combatState = {{Defence, 4}};
  auto data = std::make_unique<DataTemplate>();
  AddSword(*data, 1);
  ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));

  const UnitRef hero = Make({.combatTag = CombatTag::PlayerHero,
                             .level = 1,
                             .stateSkinIndex = 7,
                             .states = States({{Strength, 30}}),
                             .skinNumber = 5},
                            &job);
  Expect(*hero, {{AttackSpeed, 75},
                 {MeleeMinAttack, 20},
                 {MeleeMaxAttack, 20},
                 {DamageReduce, 2},
                 {Critical, 5},
                 {Defence, 4},
                 {MaxHp, 15 + 4}});

  hero->SetEquipmentData({{Item(1)}});
  // The weapon's speed replaces the 75, while its distance is added: 100 + 30. The attacks fit (20
  // + 10) x 1.6 = 48 and (20 + 20) x 1.6 = 64, where 20 comes from the unarmed hero and 1.6 is the
  // scale of 150 percent with the 10 of MeleePower on top.
  Expect(*hero, {{AttackSpeed, 120},
                 {AttackDistance, 130},
                 {MeleeMinAttack, 48},
                 {MeleeMaxAttack, 64},
                 {RangeMaxAttack, 0}});  // the weapon gives range no scale
  EXPECT_EQ(hero->GetAttackMinMax(), std::pair(48, 64));
}

TEST_F(AttributesTest, WeaponDataFollowsTheWornPieces) {
  JobTemplate job;
  auto data = std::make_unique<DataTemplate>();
  AddSword(*data, 1);
  EquipmentTemplate& bow = AddSword(*data, 2);
  bow.weaponType = WeaponType::Bow;
  bow.rangeDamageScale = 110;
  bow.mainState.resize(1);
  EquipmentTemplate& shield = Put(data->equipmentTemplates, 3);
  shield.equipmentType = EquipmentSlotType::SubHands;
  shield.subHandsType = SubHandsType::Shield;
  shield.meleeDamageScale = 5;
  shield.mainState = {{Defence, 8}};
  ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));
  const UnitRef hero = Make({.combatTag = CombatTag::PlayerHero}, &job);

  // With two weapons and a shield the melee scales make 150 + 150 + 5 = 305, while the attacks are
  // those of the bow alone: 10, and 0 because its second main state was cut off. Forge level 3
  // lifts 10 and 20 to 15 and 27. Pieces without a template count as nothing worn.
  const struct {
    const char* what;
    EncryptionRoleEquipmentData worn;
    WeaponType weapon;
    SubHandsType subHands;
    std::array<int, 2> attacks;
    std::array<int, 3> scales;
    int defence;
  } kCases[] = {
      {"nothing", {}, kUnarmed, SubHandsType::UnKnow, {0, 0}, {0, 0, 0}, 0},
      {"unknown pieces", {{Item(-1), Item(99)}}, kUnarmed, SubHandsType::UnKnow, {0, 0}, {}, 0},
      {"forged", {{Item(1, 3)}}, WeaponType::Sword, SubHandsType::UnKnow, {15, 27}, {150, 0, 0}, 0},
      {"a shield alone", {{Item(3)}}, kUnarmed, SubHandsType::Shield, {0, 0}, {5, 0, 0}, 8},
      // The last weapon counts, but the scales of all add up. A missing main state is 0.
      {"two weapons",
       {{Item(1), Item(2), Item(3)}},
       WeaponType::Bow,
       SubHandsType::Shield,
       {10, 0},
       {305, 110, 0},
       8},
  };
  for (const auto& [what, worn, weapon, subHands, attacks, scales, defence] : kCases) {
    SCOPED_TRACE(what);
    // One hero goes through all the cases, so each call must replace the former equipment
    // entirely; the shield alone, for example, follows a sword and has to read as unarmed.
    hero->SetEquipmentData(worn);
    const WeaponAttackData& made = *hero->equipmentComponent->weaponData();
    EXPECT_EQ(made.weaponType, weapon);
    EXPECT_EQ(made.subHandsType, subHands);
    for (std::size_t i = 0; i < 2; ++i) EXPECT_EQ(made.weaponAttacks[i].Value(), attacks[i]);
    for (std::size_t i = 0; i < 3; ++i) EXPECT_EQ(made.weaponDamageScales[i].Value(), scales[i]);
    EXPECT_EQ(hero->GetState(Defence), defence);
  }
}

TEST_F(AttributesTest, TransfersMeasureWhatWasThereBefore) {
  SkillTemplate skill;
  // Both transfers take 50 percent of the original 100. If the second worked on what the first had
  // left, Intelligence would be 25 and Strength 25 instead of 50 and 0.
  skill.stateTransDetails = {{Strength, {50}, Dexterity}, {Strength, {50}, Intelligence}};
  const UnitRef unit = Make({.combatTag = CombatTag::Mob, .states = States({{Strength, 100}})});
  unit->SetSkills({std::make_shared<CombatSkillData>(CombatSkillData{&skill, 1})});
  Expect(*unit, {{Strength, 0}, {Dexterity, 50}, {Intelligence, 50}});
}

TEST_F(AttributesTest, ArtifactsOutsideTheAttributesAreLeftOut) {
  const UnitRef unit = MakeMonster();
  // Two entries for Defence add up to 7. The distance stays at 100 because artifacts may not
  // change it. The last three types lie outside the known attributes and must be dropped before
  // they serve as an index.
  unit->SetArtifactData({{{Defence, 3},
                          {Defence, 4},
                          {AttackDistance, 900},
                          {StateType(55), 1},
                          {StateType(-1), 1},
                          {StateType(std::numeric_limits<int>::max()), 1}}});
  unit->RecalculateAttributes();
  Expect(*unit, {{Defence, 7}, {AttackDistance, 100}, {MaxHp, 1000}});
}

TEST_F(AttributesTest, ServerBuffsHelpThePlayersHeroesOutsideMapBattles) {
  auto data = std::make_unique<DataTemplate>();
  BuffTemplate& blessing = Put(data->buffTemplates, 3);
  blessing.passiveMaxEffectStack = {1};
  blessing.passives = {{MaxHp, {50}}, {ExpAddition, {20}}};
  ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));

  proto::BuffData list;
  for (const int index : {3, 99, -1}) {  // the last two name no buff
    proto::BuffValue& value = *list.add_buffvalues();
    value.set_buffindex(index);
    value.set_bufflevel(1);
    // The end is given in Unix seconds, so one minute from now is read back as 60 seconds left.
    value.set_buffovertime(runtime.clocks.UnixMillis() / 1000 + 60);
  }
  BuffManager& server = BuffManager::GetInstance();
  int told = 0;
  server.AddStatesListener([&](const StateArray&) { ++told; });
  const UnitRef early = Make({.combatTag = CombatTag::PlayerHero});
  server.OnBuffData32004(list);
  EXPECT_EQ(early->GetState(MaxHp), 50) << "he came before the list";
  ASSERT_EQ(server.buffs().size(), 1u);
  EXPECT_EQ(server.buffs()[0]->buffLeftDuring.Value(), 60);
  // The buff also carries ExpAddition 20, but that does not enter the states meant for fighters.
  EXPECT_EQ(server.states()[StateIndex(ExpAddition)].Value(), 0);

  bool battle = false;
  // The mode asks this function whenever it is needed and sees the local variable by reference, so
  // changing `battle` later is enough to enter the map battle.
  BattleModes::GetInstance().Register(BattleMode::kMapBattle, {[&] { return battle; }, {}, {}});
  const UnitRef hero = Make({.combatTag = CombatTag::PlayerHero});
  const UnitRef enemy = Make({.combatTag = CombatTag::EnemyHero});
  EXPECT_EQ(hero->GetState(MaxHp), 50);
  EXPECT_EQ(enemy->GetState(MaxHp), 0);
  battle = true;
  // The change of mode tells the units nothing; the bonus goes when the attributes are next
  // computed.
  hero->RecalculateAttributes();
  EXPECT_EQ(hero->GetState(MaxHp), 0);

  server.OnBuffData32004({});
  EXPECT_TRUE(server.buffs().empty());
  // Each list is told once, the empty one too, which takes the place of the former list and leaves
  // no buffs.
  EXPECT_EQ(told, 2);
}

}  // namespace
}  // namespace game
