/*
 * Checks how JSON records become linked objects, and that the game's own records are sound.
 * DataLoaderTest writes small files into a scratch folder and loads them to see links, fault
 * messages and the rules of CheckData. The Data tests read the real folder and ask for more than
 * the loader does, such as names in each language, equal waves and places far enough apart.
 * LoadData throws on a fault, whereas CheckData and FindMissingAssets take loaded data and return
 * a list of what they find.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <utility>

#include "../../engine/data/scratch_folder.h"
#include "core/data/buff_template.h"
#include "core/data/content_templates.h"
#include "core/data/data_check.h"
#include "core/data/data_lists.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/data/job_manager.h"
#include "core/data/job_template.h"
#include "core/data/map_node_template.h"
#include "core/data/monster_template.h"
#include "core/data/skill_template.h"
#include "engine/data/fields.h"
#include "engine/data/files.h"
#include "engine/data/views.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Le;
using testing::SizeIs;

class DataLoaderTest : public testing::Test {
 protected:
  // The data as the server has it: nothing but the files.
  std::unique_ptr<DataTemplate> Load() {
    const engine::Files files(folder.Path(""));
    return LoadData();
  }

  engine::ScratchFolder folder;
};

TEST_F(DataLoaderTest, PutsRecordsInPlaceAndLinksThem) {
  // Item and equipment share the number 3, so that the recipe below shows which list a link goes
  // to.
  folder.Write("data/items.json", R"([{"index": 3, "rarity": "Epic"}])");
  folder.Write("data/equipment.json", R"([{"index": 3, "equipmentType": "UnKnow"}])");
  // The buff names a skill and the skill names the buff, so the links can't be completed before
  // both lists are read. The 0 stands for no skill and becomes null.
  folder.Write("data/buffs.json", R"([
    {"index": 2, "skillStrengthenDetails": [{"skillTemplate": 1, "strengthenSkillTemplate": 0}]}
  ])");
  // A null leaves gfxDetail with its defaults, seen below as the -1 of animationIndex.
  folder.Write("data/skills.json", R"([
    {"index": 1, "coolTime": [6, -1, 0.5], "ownerRemoveBuffs": [[50, 2]], "gfxDetail": null}
  ])");
  folder.Write("data/recipes.json", R"([{
    "index": 0, "targetItemTemplate": {"equipment": 3},
    "materialItems": [{"itemTemplate": 3, "requireNum": 2}]
  }])");
  const auto data = Load();

  // An index is the place in the list: number 3 alone makes four places, and the ones without a
  // record hold null.
  ASSERT_EQ(data->itemTemplates.size(), 4u);
  EXPECT_EQ(data->itemTemplates[1], nullptr);
  EXPECT_EQ(data->itemTemplates[3]->rarity, ItemRarity::Epic);
  const SkillTemplate& skill = *data->skillTemplates[1];
  EXPECT_EQ(skill.coolTime.ValueAtLevel(4), 3.5f);
  EXPECT_EQ(skill.ownerRemoveBuffs[0].value, data->buffTemplates[2].get());
  EXPECT_EQ(skill.gfxDetail.animationIndex, -1);
  const SkillStrengthenDetail& strengthen = data->buffTemplates[2]->skillStrengthenDetails[0];
  EXPECT_EQ(strengthen.skillTemplate, &skill);
  EXPECT_EQ(strengthen.strengthenSkillTemplate, nullptr);
  const CombineTargetDetail& recipe = data->combineTargetDetails[0];
  EXPECT_EQ(recipe.targetItemTemplate, data->equipmentTemplates[3].get());
  EXPECT_EQ(recipe.materialItems[0].itemTemplate, data->itemTemplates[3].get());
  // No monsters.json was written: a list without a file is empty, not a fault.
  EXPECT_THAT(data->monsterTemplates, IsEmpty());
}

TEST_F(DataLoaderTest, TellsWhereAFaultStands) {
  // A message leads to the fault by file, record and field. While the index itself is in doubt, a
  // record goes by its place in brackets, afterwards by its index: in the fifth case the second
  // record is called 3, not [1].
  const struct {
    const char* stem;
    const char* text;
    const char* fault;
  } kCases[] = {
      {"jobs", R"([{"name": "x"}])", "jobs.json: [0]: the record has no index"},
      {"jobs", R"([{"index": 0}])", "jobs.json: [0].index: the number is out of range"},
      {"jobs", R"([{"index": 1}, {"index": 1}])", "jobs.json: [1]: another record has the index 1"},
      {"jobs", R"([{"index": 1, "skins": [{"prise": 1}]}])",
       "jobs.json: 1.skins[0].prise: unknown field"},
      {"jobs", R"([{"index": 4}, {"index": 3, "raceType": "Trolls"}])",
       "jobs.json: 3.raceType: unknown name \"Trolls\""},
      {"jobs", R"([{"index": 1, "skillTemplates": [[1, 7]]}])",
       "jobs.json: 1.skillTemplates[0][1]: skills has no 7"},
      {"shops", R"([{"index": 1, "shopItemDetails": [{"itemTemplate": {"equipment": 7}}]}])",
       "shops.json: 1.shopItemDetails[0].itemTemplate.equipment: equipment has no 7"},
      {"recipes", R"([{"index": 0}, {"index": 2}])",
       "recipes.json: [1]: recipes count up from 0 without a gap"},
  };
  for (const auto& [stem, text, fault] : kCases) {
    folder.Write(std::string("data/") + stem + ".json", text);
    try {
      Load();
      ADD_FAILURE() << text << " is read";
    } catch (const engine::DataError& error) {
      EXPECT_STREQ(error.what(), fault);
    }
    // Emptied again, or the old fault would still stand there when the next case writes another
    // file.
    folder.Write(std::string("data/") + stem + ".json", "[]");
  }
}

struct Keeper : engine::Component {
  const ShopTemplate* shop = nullptr;

  // Names the field that a view may set. The view gives a number, which becomes a pointer to that
  // shop.
  FIELDS(shop)
};

// A map that the data names has a shop in it, which the map names by number.
TEST_F(DataLoaderTest, BringsDataAndViewsTogetherInAClient) {
  folder.Write("views/map_village.json", R"({"Keeper": {"shop": 2}})");
  folder.Write("data/shops.json", R"([{"index": 2}])");
  folder.Write("data/map_nodes.json", R"([
    {"index": 1, "mapModulePrefab": "map_village"},
    {"index": 2, "mapModulePrefab": "map_moon", "sprite": "moon"}
  ])");
  const engine::Files files(folder.Path(""));
  engine::Runtime runtime;
  engine::Views views;
  views.Register<Keeper>();

  const ScriptObjectManager& store = ScriptObjectManager::GetInstance();
  const auto& map = store.GetMapNodeTemplate(1)->mapModulePrefab;
  EXPECT_EQ(map, views.Get("map_village"));
  EXPECT_EQ(map.Copy<Keeper>().shop, store.GetShopTemplate(2));
  EXPECT_FALSE(store.GetMapNodeTemplate(2)->mapModulePrefab);
  // A missing picture or view doesn't stop the loading: the prefab is merely empty, and this
  // search tells what is absent.
  EXPECT_THAT(FindMissingAssets(store.dataTemplate()),
              ElementsAre("map_nodes.json: 2.sprite: there is no picture \"moon\"",
                          "map_nodes.json: 2.mapModulePrefab: there is no view \"map_moon\""));

  // Below the list, the place 0 that no record has, one past the end, and far beyond it: each
  // gives null.
  for (const int index : {-1, 0, 3, 1 << 30}) EXPECT_EQ(store.GetMapNodeTemplate(index), nullptr);
}

// The records below break some rules and keep others, so that each message can be traced to its
// cause. ElementsAre wants exactly these messages in this order, so a new rule that the records
// happen to break must be added to the list.
TEST_F(DataLoaderTest, ChecksWhatTheGameTakesForGranted) {
  folder.Write("data/jobs.json", R"([{"index": 1, "states": [
    ["MaxHp", 1], ["Strength", 1], ["Dexterity", 1], ["Intelligence", 1], ["Mana", 1],
    ["Constitution", 1], ["MaxAttack", 1]]}])");
  // The attack that is asked for goes by the element type: a monster of Range gets no credit for
  // its MeleeMaxAttack.
  folder.Write("data/monsters.json",
               R"([{"index": 4, "attackDamageElementType": "Range", "states": [
    ["MaxHp", 1], ["MoveSpeed", 1], ["AttackSpeed", 1], ["MeleeMaxAttack", 1]]}])");
  // Level 70 is the first that fails and 69 the last that passes. The second piece is a weapon
  // with one main state and no speed, which makes two faults.
  folder.Write("data/equipment.json", R"([
    {"index": 1, "level": 70, "equipmentType": "UnKnow"},
    {"index": 2, "level": 69, "equipmentType": "MainHands",
     "mainState": [{"stateType": "MinAttack"}]}
  ])");
  // Node 2 weighs as much as its parent. Node 3 is heavier than its parent, but node 1 doesn't
  // list it, and its own child 2 names 1 as the parent.
  folder.Write("data/map_nodes.json", R"([
    {"index": 1, "rodeNode": {"weight": 1, "childMapNodeTemplates": [2]}},
    {"index": 2, "rodeNode": {"weight": 1, "parent": 1}},
    {"index": 3, "rodeNode": {"weight": 2, "parent": 1, "childMapNodeTemplates": [2]}}
  ])");
  // The raw string leaves the \n to JSON, which splits the description in two, and the second
  // line, b, has no colon. In the area one trigger does name a skill; the second, with a level
  // alone, is enough for a fault.
  folder.Write("data/skills.json", R"([
    {"index": 1, "description": "{a}~a:1\nb", "globalDescriptions": [["EN", "{a}~a:1"]],
     "targetSkillBuffDetails": [{"buffRate": 100}], "ownerRemoveBuffs": [[50, 0]],
     "aoeEffects": [{"triggerSkillInfos": [{"skillTemplate": 1}, {"level": 1}]}]}
  ])");
  folder.Write("data/shops.json", R"([
    {"index": 7, "shopItemDetails": [{"itemTemplate": {"equipment": 1}, "num": 1, "costItemNum": 3}]}
  ])");
  folder.Write("data/artifacts.json", R"([{"index": 1, "artifactInfos": [{"rowIndex": 1}]}])");
  folder.Write("data/recipes.json", R"([{"index": 0, "materialItems": [{"requireNum": 1}]}])");
  EXPECT_THAT(
      CheckData(*Load()),
      ElementsAre(
          "skills.json: 1.description: a line of the value table has no \":\"",
          "skills.json: 1.targetSkillBuffDetails: an entry names no skill or buff",
          "skills.json: 1.ownerRemoveBuffs: an entry names no skill or buff",
          "skills.json: 1.aoeEffects: an entry names no skill or buff",
          "jobs.json: 1.states: MoveSpeed must be above 0",
          "equipment.json: 1.level: a level from 1 to 69 is wanted, or nothing forges it",
          "equipment.json: 1.equipmentType: a slot is wanted",
          "equipment.json: 2.mainState: a weapon has a lowest and a highest attack",
          "equipment.json: 2.mainAttackSpeed: a weapon's speed is above 0",
          "map_nodes.json: 2.rodeNode.weight: the parent's weight must be lower",
          "map_nodes.json: 3.rodeNode.parent: the parent must list the node once among its "
          "children",
          "map_nodes.json: 3.rodeNode.childMapNodeTemplates: every child must name the node as its "
          "parent",
          "monsters.json: 4.states: RangeMaxAttack must be above 0",
          "shops.json: 7.shopItemDetails: goods need an item, a number and a price",
          "artifacts.json: 1.artifactInfos: rows count up from 1 and have levels",
          "recipes.json: 0.targetItemTemplate: an item is wanted",
          "recipes.json: 0.materialItems: an entry names no item"));
}

TEST(Data, OpensEveryJob) {
  const engine::Files files(GAME_ROOT);
  engine::Runtime runtime;
  const ScriptObjectManager& store = ScriptObjectManager::GetInstance();
  engine::Views views;
  views.Register<JobManager>();
  EXPECT_THAT(
      JobManager::GetInstance().GetOpenedJobTemplates(),
      ElementsAre(store.GetJobTemplate(1), store.GetJobTemplate(2), store.GetJobTemplate(3)));
  // Released by hand while views, runtime and files are still there, since these locals go only
  // after this line.
  ReleaseSingletons();
}

TEST(Data, OfTheGameIsSound) {
  const engine::Files files(GAME_ROOT);
  const auto data = LoadData();
  EXPECT_THAT(CheckData(*data), IsEmpty());
  EXPECT_THAT(FindMissingAssets(*data), IsEmpty());
  // Empty lists would pass both checks above, and no data at all must not look like sound data.
  EXPECT_FALSE(data->skillTemplates.empty());
}

TEST(Data, SpeaksEveryLanguage) {
  const engine::Files files(GAME_ROOT);
  // The temporary data lives until the whole call has ended, so the lists can be used by
  // reference.
  ForEachList(*LoadData(), [](const char* stem, const auto& list) {
    for (const auto& record : list) {
      if (!record) continue;
      const std::string where = std::string(stem) + " " + std::to_string(record->index.Value());
      EXPECT_FALSE(record->name.empty()) << where;
      EXPECT_EQ(record->globalNames.size(), 7u) << where;
      // A record without a description must have no translated ones either.
      EXPECT_EQ(record->globalDescriptions.size(), record->description.empty() ? 0u : 7u) << where;
    }
  });
}

// The number of monsters that a player has chosen sinks with the smallest wave, and stays there.
TEST(Data, KeepsTheWavesOfAMapEquallyLarge) {
  const engine::Files files(GAME_ROOT);
  const auto data = LoadData();
  for (const auto& node : data->mapNodeTemplates) {
    if (!node) continue;
    // Equal waves leave one number in the set, and a node without waves leaves none: waves of 3 +
    // 2 and of 5 both give 5.
    std::set<int> sizes;
    for (const TurnValue& wave : node->spawnDetail.turnValues) {
      int size = 0;
      for (const MobInfoValue& mobs : wave.mobInfoValues) size += mobs.spawnNum.Value();
      sizes.insert(size);
    }
    EXPECT_THAT(sizes, SizeIs(Le(1u)))
        << "monsters in the waves of map_nodes " << node->index.Value();
  }
}

// A weapon begins where the one before it ends at +6, and looks no poorer.
TEST(Data, MakesEachWeaponBetterThanTheLast) {
  const engine::Files files(GAME_ROOT);
  const auto data = LoadData();
  // Sorted by kind and then by level, so the entry before a weapon is the next lower level of its
  // kind. Of two with the same kind and level the later one stays.
  std::map<std::pair<WeaponType, int>, const EquipmentTemplate*> weapons;  // by kind and level
  for (const auto& piece : data->equipmentTemplates) {
    if (piece && piece->equipmentType == EquipmentSlotType::MainHands) {
      weapons[{piece->weaponType, piece->level.Value()}] = piece.get();
    }
  }
  const EquipmentTemplate* last = nullptr;
  for (const auto& [kind, weapon] : weapons) {
    if (last && last->weaponType == weapon->weaponType) {
      EXPECT_GE(weapon->rarity, last->rarity) << weapon->name;
      const ForgeStep forged = ItemTexts::GetForgeStep(EquipmentSlotType::MainHands, 6);
      // Lowest and highest attack together, each raised by the step for +6. This needs two main
      // states on a weapon, which CheckData asks for. If the sum is 100, the next weapon must have
      // more than 90 unforged.
      const float best = forged.Raise(last->mainState[0].fixedValue.Value()) +
                         forged.Raise(last->mainState[1].fixedValue.Value());
      const int plain =
          weapon->mainState[0].fixedValue.Value() + weapon->mainState[1].fixedValue.Value();
      EXPECT_GT(static_cast<float>(plain), 0.9f * best) << weapon->name;
    }
    last = weapon;
  }
}

// Flags, marks and roads on the world map: a tap must tell which of them is meant.
TEST(Data, KeepsPlacesApart) {
  const engine::Files files(GAME_ROOT);
  const auto data = LoadData();
  struct Mark {
    MapType world;
    engine::Vec2 place;
    float room;
  };
  std::vector<Mark> marks;
  for (const auto& node : data->mapNodeTemplates) {
    if (node) marks.push_back({node->mapType, node->mapNodePosition, 1.5f});
  }
  for (const auto& dungeon : data->dungeonTemplates) {
    if (dungeon) marks.push_back({dungeon->mapType, dungeon->mapNodePosition, 1.5f});
  }
  for (const auto& boss : data->worldBossTemplates) {
    if (!boss) continue;
    EXPECT_FALSE(boss->spawnPositions.empty()) << boss->name << " can't be met";
    for (const engine::Vec2 place : boss->spawnPositions)
      marks.push_back({boss->mapType, place, 2});
  }
  // Each pair is looked at once, also two places of the same boss. The larger room counts: two
  // flags may be 1.5 apart, but a boss keeps 2 from any other mark in his world.
  for (auto one = marks.begin(); one != marks.end(); ++one) {
    for (auto other = std::next(one); other != marks.end(); ++other) {
      if (one->world != other->world) continue;
      EXPECT_GE(Length(one->place - other->place), std::max(one->room, other->room))
          << one->place.x << " " << one->place.y;
    }
  }
}

}  // namespace
}  // namespace game
