/*
 * Checks the loaded data for gaps that would show only in play, and returns one readable line for
 * each rule that is broken. The constructor of Check does the whole work: it walks the lists, the
 * type of a record picks its CheckRecord overload, and each rule ends in Want, which adds to
 * `lines`. Nothing stops at the first fault, so one pass reports them all, and an empty result
 * means that every rule held.
 */
#include "core/data/data_check.h"

#include <algorithm>
#include <functional>

#include "core/data/data_lists.h"
#include "core/data/item_texts.h"
#include "engine/text/texts.h"

namespace game {

namespace {

class Check {
 public:
  // A list whose record type has no CheckRecord overload does not compile, so a new list needs its
  // rules first.
  explicit Check(const DataTemplate& data) {
    CheckEach(data.skillTemplates);
    CheckEach(data.jobTemplates);
    CheckEach(data.equipmentTemplates);
    CheckEach(data.mapNodeTemplates);
    CheckEach(data.monsterTemplates);
    CheckEach(data.worldBossTemplates);
    CheckEach(data.guildHunterBossTemplates);
    CheckEach(data.shopTemplates);
    CheckEach(data.artifactTemplates);
    // Recipes are held by value, so there is no empty slot to skip as in the other lists.
    for (const CombineTargetDetail& recipe : data.combineTargetDetails) CheckRecord(recipe);
  }

  std::vector<std::string> lines;

 private:
  template <class T>
  void CheckEach(const TemplateList<T>& list) {
    for (const auto& record : list) {
      // Empty slots are passed over without a message.
      if (record) CheckRecord(*record);
    }
  }

  // Writes a line only when `good` is false, for example "skills.json: 12.aoeEffects: an entry
  // names no skill or buff". Any record will do that has an `index`.
  void Want(bool good, std::string_view file, const auto& record, std::string_view field,
            std::string_view wanted) {
    if (good) return;
    lines.push_back(engine::Format("{0}.json: {1}.{2}: {3}", file, record.index, field, wanted));
  }

  void CheckRecord(const SkillTemplate& skill) {
    CheckLevelTable(skill, "description", skill.description);
    for (const auto& translation : skill.globalDescriptions) {
      CheckLevelTable(skill, "globalDescriptions", translation.value);
    }
    CheckReferences(skill);
  }

  // A fight takes for granted that there is whatever a skill casts, gives or ends.
  void CheckReferences(const SkillTemplate& skill) {
    // `reference` is a pointer to the member to test, so one helper serves entries of different
    // types. Each null gives a line of its own, which names the field but not the entry.
    const auto check = [&](std::string_view field, const auto& entries, auto reference) {
      for (const auto& entry : entries) {
        Want(std::invoke(reference, entry), "skills", skill, field,
             "an entry names no skill or buff");
      }
    };
    using Removal = KeyValue<IntValue, const BuffTemplate*>;
    check("ownerSkillBuffDetails", skill.ownerSkillBuffDetails, &SkillBuffDetail::buffTemplate);
    check("targetSkillBuffDetails", skill.targetSkillBuffDetails, &SkillBuffDetail::buffTemplate);
    // Removals are pairs; the buff is the value, and the key is not looked at.
    check("ownerRemoveBuffs", skill.ownerRemoveBuffs, &Removal::value);
    check("targetRemoveBuffs", skill.targetRemoveBuffs, &Removal::value);
    check("specialSkillEffectDetails", skill.specialSkillEffectDetails,
          &SpecialSkillEffectDetail::skillTemplate);
    // Areas have their own lists of skills and buffs, one level further down.
    for (const AoeDetail& area : skill.aoeEffects) {
      check("aoeEffects", area.triggerSkillInfos, &AoeSkillInfo::skillTemplate);
      check("aoeEffects", area.triggerBuffInfos, &AoeBuffInfo::buffTemplate);
    }
  }

  // "text~name:value,value", a line for each name.
  void CheckLevelTable(const SkillTemplate& skill, std::string_view field, std::string_view text) {
    const std::vector<std::string_view> parts = engine::Split(text, '~');
    // Text that does not split into exactly two parts counts as having no table.
    // "Burns~power:10,20" has one table line, and it passes; "Burns~power 10,20" is reported.
    if (parts.size() != 2) return;
    for (const std::string_view line : engine::Split(parts[1], '\n')) {
      Want(engine::Contains(line, ":"), "skills", skill, field,
           "a line of the value table has no \":\"");
    }
  }

  void CheckRecord(const JobTemplate& job) {
    CheckStates(
        "jobs", job, job.states,
        {StateType::MaxHp, StateType::MoveSpeed, StateType::Strength, StateType::Dexterity,
         StateType::Intelligence, StateType::Mana, StateType::Constitution, StateType::MaxAttack});
    // The count of nulls must be 0; one line covers the whole list.
    Want(!std::ranges::count(job.shareSkills, nullptr), "jobs", job, "shareSkills",
         "an entry names no skill");
  }

  // The three kinds of fighter share their rules and differ only in the file that the message
  // names.
  void CheckRecord(const MonsterTemplate& monster) { CheckFighter("monsters", monster); }
  void CheckRecord(const WorldBossTemplate& boss) { CheckFighter("world_bosses", boss); }
  void CheckRecord(const GuildHunterBossTemplate& boss) { CheckFighter("guild_bosses", boss); }

  void CheckFighter(std::string_view file, const FighterTemplate& fighter) {
    const int element = static_cast<int>(fighter.attackDamageElementType);
    // Takes for granted that the highest attacks of the elements lie two apart in StateType, in
    // the order of the elements: element 0 gives MeleeMaxAttack, element 2 the member four further
    // on. A change to either enumeration must keep this.
    const auto highest_attack =
        static_cast<StateType>(static_cast<int>(StateType::MeleeMaxAttack) + 2 * element);
    CheckStates(file, fighter, fighter.states,
                {StateType::MaxHp, StateType::MoveSpeed, StateType::AttackSpeed, highest_attack});
  }

  // Units have no defaults: without these they stand still or never hurt anybody.
  void CheckStates(std::string_view file, const IndexTemplate& record,
                   const std::vector<KeyValue<StateType, IntValue>>& states,
                   std::initializer_list<StateType> wanted) {
    for (const StateType type : wanted) {
      // The value serves as a place in the member list, so the members of StateType must count up
      // from 0 without gaps.
      const std::string_view name = Members(type)[static_cast<std::size_t>(type)].name;
      // The lookup gives 0 when there is no entry, so a missing attribute and one set to 0 are
      // reported alike.
      Want(KeyValueLookup(states, type) > 0, file, record, "states",
           engine::Format("{0} must be above 0", name));
    }
  }

  void CheckRecord(const EquipmentTemplate& piece) {
    const auto want = [&](bool good, std::string_view field, std::string_view wanted) {
      Want(good, "equipment", piece, field, wanted);
    };
    // A material of 0 stands for a level that has none.
    want(ItemTexts::GetForgeMaterial(piece.level.Value()) != 0, "level",
         "a level from 1 to 69 is wanted, or nothing forges it");
    want(piece.equipmentType != EquipmentSlotType::UnKnow, "equipmentType", "a slot is wanted");
    // The rules below are for weapons, so other slots are done here.
    if (piece.equipmentType != EquipmentSlotType::MainHands) return;
    want(piece.mainState.size() >= 2, "mainState", "a weapon has a lowest and a highest attack");
    want(piece.mainAttackSpeed > 0, "mainAttackSpeed", "a weapon's speed is above 0");
  }

  void CheckRecord(const ShopTemplate& shop) {
    for (const ShopItemDetail& goods : shop.shopItemDetails) {
      // One way to pay is enough. An item as price counts only with a number above 0, so goods
      // with a costItem but neither number, price nor gem are reported.
      const bool costs =
          goods.price > 0 || goods.gem > 0 || (goods.costItem && goods.costItemNum > 0);
      Want(goods.itemTemplate && goods.num > 0 && costs, "shops", shop, "shopItemDetails",
           "goods need an item, a number and a price");
    }
  }

  // The server and the page of an artifact know a row by its number.
  void CheckRecord(const ArtifactTemplate& artifact) {
    int number = 0;
    for (const ArtifactStateInfo& row : artifact.artifactInfos) {
      // The count goes up for every row, even a bad one. Rows numbered 1, 3, 4 give two lines,
      // since 3 stands where 2 belongs and 4 where 3 does.
      Want(row.rowIndex.Value() == ++number && !row.artifactValues.empty(), "artifacts", artifact,
           "artifactInfos", "rows count up from 1 and have levels");
    }
  }

  void CheckRecord(const CombineTargetDetail& recipe) {
    Want(recipe.targetItemTemplate, "recipes", recipe, "targetItemTemplate", "an item is wanted");
    // Looks at the itemTemplate of each material, not at the material itself.
    Want(!std::ranges::count(recipe.materialItems, nullptr, &MaterialItem::itemTemplate), "recipes",
         recipe, "materialItems", "an entry names no item");
  }

  // The way between two nodes is found by their weights.
  void CheckRecord(const MapNodeTemplate& node) {
    const auto want = [&](bool good, std::string_view field, std::string_view wanted) {
      Want(good, "map_nodes", node, field, wanted);
    };
    const MapNodeTemplate* parent = node.rodeNode.parent;
    // A node without a parent is a root and has only its children checked.
    if (parent) {
      // Weights that rise strictly from parent to child also rule out a circle of parents.
      want(node.rodeNode.weight > parent->rodeNode.weight, "rodeNode.weight",
           "the parent's weight must be lower");
      const auto& siblings = parent->rodeNode.childMapNodeTemplates;
      // None would mean a link known from one side only, two a double entry.
      want(std::ranges::count(siblings, &node) == 1, "rodeNode.parent",
           "the parent must list the node once among its children");
    }
    // The same link seen from above: with both tests passed, parent and child agree. An empty
    // entry is reported too.
    for (const MapNodeTemplate* child : node.rodeNode.childMapNodeTemplates) {
      want(child && child->rodeNode.parent == &node, "rodeNode.childMapNodeTemplates",
           "every child must name the node as its parent");
    }
  }
};

}  // namespace

std::vector<std::string> CheckData(const DataTemplate& data) {
  // The checker lives only for this line, and its list is moved out to the caller.
  return Check(data).lines;
}

}  // namespace game
