/*
 * Answers questions about crafting straight from the loaded static data and keeps no copy, so the
 * references and pointers it returns point into that data.
 */
#include "core/data/recipes.h"

#include <algorithm>

#include "core/data/data_store.h"
#include "core/data/item_template.h"

namespace game {

const std::vector<CombineTargetDetail>& CombineManager::GetAllCombineTargetDetail() const {
  return ScriptObjectManager::GetInstance().dataTemplate().combineTargetDetails;
}

const CombineTargetDetail* CombineManager::GetCombineTargetDetail(int index) const {
  const auto& recipes = GetAllCombineTargetDetail();
  // The index is a place in the list, not the recipe's own `index` field. A negative one turns
  // into a huge unsigned number, so the single comparison below rejects it too: -1 gives null.
  const auto place = static_cast<std::size_t>(index);
  return place < recipes.size() ? &recipes[place] : nullptr;
}

std::vector<const ItemTemplate*> CombineManager::GetCraftList(int itemIndex) const {
  std::vector<const ItemTemplate*> products;
  for (const CombineTargetDetail& recipe : GetAllCombineTargetDetail()) {
    // The search stops at the first match, so a recipe that lists the item twice still adds its
    // product once.
    const bool uses_it = std::ranges::any_of(recipe.materialItems, [&](const MaterialItem& used) {
      const ItemTemplate* material = used.itemTemplate;
      // Equipment has numbers of its own.
      return material && material->itemType != ItemType::Equipment &&
             material->index.Value() == itemIndex;
    });
    if (uses_it) products.push_back(recipe.targetItemTemplate);
  }
  return products;
}

}  // namespace game
