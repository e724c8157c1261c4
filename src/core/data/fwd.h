#pragma once

#include <memory>
#include <vector>

namespace engine {
class Source;
}

// All templates and records of the static data, for headers that only name them.

namespace game {

class ItemTexts;
struct DataTemplate;
struct IndexTemplate;
struct AdventureTemplate;
struct ArtifactTemplate;
struct BuffTemplate;
struct DungeonTemplate;
struct EquipmentTemplate;
struct FighterTemplate;
struct GuildHunterBossTemplate;
struct ItemTemplate;
struct JobTemplate;
struct MapNodeTemplate;
struct MonsterTemplate;
struct ShopTemplate;
struct SkillTemplate;
struct WorldBossTemplate;

struct AoeDetail;
struct BuffInfo;
struct ChargeDetail;
struct CombatSkillData;
struct CombineTargetDetail;
struct DropDetail;
struct DropInfoValue;
struct GFXDetail;
struct JobSkinInfo;
struct MobInfoValue;
struct RemoveBuffInfo;
struct ShopItemDetail;
struct SkillBuffDetail;
struct SkillDamageDetail;
struct SkillHealDetail;
struct SkillInfo;
struct SpawnDetail;
struct SpecialSkillEffectDetail;
struct TurnValue;

// A list of templates by number. Places between may hold nothing.
template <class T>
using TemplateList = std::vector<std::unique_ptr<T>>;

// A field that names a template holds its number in data and view files; 0 is none. Equipment among
// items is written {"equipment": 12}.
template <class T>
void Read(const engine::Source& source, const T*& reference);

}  // namespace game
