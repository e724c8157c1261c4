#pragma once

#include <memory>

#include "base/singletons.h"
#include "core/data/data_template.h"

namespace game {

struct EncryptionItemData;

// Where everybody looks up the static data by number. Numbers come from the server and from other
// players too: one that no template has gives none, and every caller stands that.
class ScriptObjectManager : public SingletonComponent<ScriptObjectManager> {
 public:
  const DataTemplate& dataTemplate() const { return *dataTemplate_; }
  // In place of what the data files hold, for tests; nobody may have looked anything up yet.
  void SetDataTemplate(std::unique_ptr<DataTemplate> data);

  const SkillTemplate* GetSkillTemplate(int index) const {
    return FindTemplate(dataTemplate_->skillTemplates, index);
  }
  const BuffTemplate* GetBuffTemplate(int index) const {
    return FindTemplate(dataTemplate_->buffTemplates, index);
  }
  const JobTemplate* GetJobTemplate(int index) const {
    return FindTemplate(dataTemplate_->jobTemplates, index);
  }
  const EquipmentTemplate* GetEquipmentTemplate(int index) const {
    return FindTemplate(dataTemplate_->equipmentTemplates, index);
  }
  const ItemTemplate* GetItemTemplate(int index) const {
    return FindTemplate(dataTemplate_->itemTemplates, index);
  }
  // Pieces of equipment are numbered apart from all other items.
  const ItemTemplate* GetItemTemplate(ItemType type, int index) const;
  const ItemTemplate* GetItemTemplate(const EncryptionItemData& item) const;
  const MapNodeTemplate* GetMapNodeTemplate(int index) const {
    return FindTemplate(dataTemplate_->mapNodeTemplates, index);
  }
  const MonsterTemplate* GetMonsterTemplate(int index) const {
    return FindTemplate(dataTemplate_->monsterTemplates, index);
  }
  const WorldBossTemplate* GetWorldBossTemplate(int index) const {
    return FindTemplate(dataTemplate_->worldBossTemplates, index);
  }
  const DungeonTemplate* GetDungeonTemplate(int index) const {
    return FindTemplate(dataTemplate_->dungeonTemplates, index);
  }
  const ShopTemplate* GetShopTemplate(int index) const {
    return FindTemplate(dataTemplate_->shopTemplates, index);
  }
  const AdventureTemplate* GetAdventureTemplate(int index) const {
    return FindTemplate(dataTemplate_->adventureTemplates, index);
  }
  const GuildHunterBossTemplate* GetGuildHunterBossTemplate(int index) const {
    return FindTemplate(dataTemplate_->guildHunterBossTemplates, index);
  }
  const ArtifactTemplate* GetArtifactTemplate(int index) const {
    return FindTemplate(dataTemplate_->artifactTemplates, index);
  }

  // Of somebody with this job in this skin; none for a job that the data doesn't have.
  engine::Sprite GetRolePicture(int job, int skin) const;

  const TemplateList<SkillTemplate>& GetSkillTemplates() const {
    return dataTemplate_->skillTemplates;
  }
  const TemplateList<EquipmentTemplate>& GetEquipmentTemplates() const {
    return dataTemplate_->equipmentTemplates;
  }
  const TemplateList<ItemTemplate>& GetItemTemplates() const {
    return dataTemplate_->itemTemplates;
  }
  const TemplateList<MapNodeTemplate>& GetMapNodeTemplates() const {
    return dataTemplate_->mapNodeTemplates;
  }
  const TemplateList<MonsterTemplate>& GetMonsterTemplates() const {
    return dataTemplate_->monsterTemplates;
  }
  const TemplateList<WorldBossTemplate>& GetWorldBossTemplates() const {
    return dataTemplate_->worldBossTemplates;
  }
  const TemplateList<DungeonTemplate>& GetDungeonTemplates() const {
    return dataTemplate_->dungeonTemplates;
  }
  const TemplateList<GuildHunterBossTemplate>& GetGuildHunterBossTemplates() const {
    return dataTemplate_->guildHunterBossTemplates;
  }
  const TemplateList<ArtifactTemplate>& GetArtifactTemplates() const {
    return dataTemplate_->artifactTemplates;
  }

 protected:
  void InitSingleton() override;

 private:
  std::unique_ptr<DataTemplate> dataTemplate_ = std::make_unique<DataTemplate>();
};

}  // namespace game
