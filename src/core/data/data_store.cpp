/*
 * Finds items whose list depends on their type, picks role pictures by job and skin, and installs
 * the data behind all lookups, at start or for a test.
 */
#include "core/data/data_store.h"

#include "core/data/item_template.h"
#include "core/data/job_template.h"
#include "core/data/role_snapshots.h"
#include "engine/data/files.h"

namespace game {

const ItemTemplate* ScriptObjectManager::GetItemTemplate(ItemType type, int index) const {
  if (type == ItemType::Equipment) return GetEquipmentTemplate(index);
  return GetItemTemplate(index);
}

engine::Sprite ScriptObjectManager::GetRolePicture(int job, int skin) const {
  const JobTemplate* known = GetJobTemplate(job);
  return known ? known->PictureOf(skin) : engine::Sprite();
}

const ItemTemplate* ScriptObjectManager::GetItemTemplate(const EncryptionItemData& item) const {
  return GetItemTemplate(static_cast<ItemType>(item.ItemType.Value()), item.ItemIndex.Value());
}

void ScriptObjectManager::InitSingleton() {
  // Without engine::Files the manager keeps the empty lists it was made with, so lookups give
  // none.
  if (engine::Files::exists()) SetDataTemplate(LoadData());
}

void ScriptObjectManager::SetDataTemplate(std::unique_ptr<DataTemplate> data) {
  // This destroys the previous lists, so pointers from earlier lookups dangle afterwards.
  dataTemplate_ = std::move(data);
  // Only now, since views name templates by number too.
  FillAssets(*dataTemplate_);
}

}  // namespace game
