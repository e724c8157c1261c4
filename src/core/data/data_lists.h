/*
 * Ties each list of templates to the stem of its file, and turns the numbers in files into
 * pointers to templates. ForEachList hands stem and list to a callback; ReadReference uses the
 * same walk to find the list whose type matches the wanted pointer. The lists must already hold
 * their templates by then, since a missing number fails at once.
 */
#pragma once

#include <limits>
#include <string>
#include <type_traits>

#include "core/data/boss_templates.h"
#include "core/data/buff_template.h"
#include "core/data/content_templates.h"
#include "core/data/data_template.h"
#include "core/data/item_template.h"
#include "core/data/job_template.h"
#include "core/data/map_node_template.h"
#include "core/data/monster_template.h"
#include "core/data/skill_template.h"
#include "engine/data/source.h"

// For the sources that go through the data list by list.

namespace game {

// Calls list(stem of its file, list) for each list of templates.
template <class Data, class F>
void ForEachList(Data& data, F&& list) {
  // Recipes are left out: they stand in a plain vector, not a TemplateList, so a source has to go
  // through them separately.
  list("skills", data.skillTemplates);
  list("buffs", data.buffTemplates);
  list("jobs", data.jobTemplates);
  list("equipment", data.equipmentTemplates);
  list("items", data.itemTemplates);
  list("map_nodes", data.mapNodeTemplates);
  list("monsters", data.monsterTemplates);
  list("world_bosses", data.worldBossTemplates);
  list("dungeons", data.dungeonTemplates);
  list("shops", data.shopTemplates);
  list("adventures", data.adventureTemplates);
  list("guild_bosses", data.guildHunterBossTemplates);
  list("artifacts", data.artifactTemplates);
}

// The template whose number a file gives; 0 is none.
template <class T>
void ReadReference(const engine::Source& source, const DataTemplate& data, const T*& reference) {
  const auto number = static_cast<int>(source.Whole(0, std::numeric_limits<int>::max()));
  reference = nullptr;
  if (number == 0) return;
  ForEachList(data, [&](const char* stem, const auto& list) {
    // The callback is compiled for all lists, so the type test must be constexpr; it leaves just
    // one list to search.
    if constexpr (std::is_same_v<decltype(list), const TemplateList<T>&>) {
      reference = FindTemplate(list, number);
      if (!reference) source.Fail(std::string(stem) + " has no " + std::to_string(number));
    }
  });
}

// Equipment among items is written {"equipment": 12}.
inline void ReadReference(const engine::Source& source, const DataTemplate& data,
                          const ItemTemplate*& reference) {
  // The explicit template argument selects the template above; a plain call would come back to
  // this overload without end.
  if (!source.IsRecord()) return ReadReference<ItemTemplate>(source, data, reference);
  const auto piece = source.Member("equipment");
  if (!piece || source.size() != 1) source.Fail("a number or {\"equipment\": number} is wanted");
  const EquipmentTemplate* equipment = nullptr;
  ReadReference(*piece, data, equipment);
  // Still null for {"equipment": 0}, which gives none.
  reference = equipment;
}

}  // namespace game
