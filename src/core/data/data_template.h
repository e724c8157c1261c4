#pragma once

#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "core/data/fwd.h"
#include "core/data/reward_records.h"
#include "engine/draw/sprite.h"
#include "engine/scene/template.h"
#include "engine/sound/clip.h"

namespace game {

// A field that shows or plays something, and the name that its file gives.
struct AssetField {
  std::variant<engine::Sprite*, engine::Template*, engine::Clip*> field;
  std::string name;
  std::string where;  // file and field, for messages
};

// All lists of the static data. A template stands at the place of its number, and places between
// may hold nothing; recipes have no gaps.
struct DataTemplate {
  std::vector<CombineTargetDetail> combineTargetDetails;
  TemplateList<SkillTemplate> skillTemplates;
  TemplateList<BuffTemplate> buffTemplates;
  TemplateList<JobTemplate> jobTemplates;
  TemplateList<EquipmentTemplate> equipmentTemplates;
  TemplateList<ItemTemplate> itemTemplates;
  TemplateList<MapNodeTemplate> mapNodeTemplates;
  TemplateList<MonsterTemplate> monsterTemplates;
  TemplateList<WorldBossTemplate> worldBossTemplates;
  TemplateList<DungeonTemplate> dungeonTemplates;
  TemplateList<ShopTemplate> shopTemplates;
  TemplateList<AdventureTemplate> adventureTemplates;
  TemplateList<GuildHunterBossTemplate> guildHunterBossTemplates;
  TemplateList<ArtifactTemplate> artifactTemplates;

  // Every such field of the lists above. The fields are unset until FillAssets.
  std::vector<AssetField> assets;

  DataTemplate();
  ~DataTemplate();
};

// The template with a number; none where the list has none.
template <class T>
const T* FindTemplate(const TemplateList<T>& list, int index) {
  const auto place = static_cast<std::size_t>(index);  // a negative one is beyond every list
  return place < list.size() ? list[place].get() : nullptr;
}

// Reads every list from its file below data/; the client and the local server both start with it.
// Stops with an engine::DataError that names file, place and field.
std::unique_ptr<DataTemplate> LoadData();

// Puts pictures, sounds, figures, maps and effects into the fields that name them, which only a
// client needs. One that does not exist stays unset.
void FillAssets(DataTemplate& data);

}  // namespace game
