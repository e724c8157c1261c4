/*
 * Sets the pictures, views and sounds of a data template from the names noted for them, and lists
 * the names that lead to nothing. Both passes go through the same asset list, where the type of
 * the field pointer picks the overload of Fill or Missing. A new kind of asset therefore needs one
 * of each.
 */
#include "core/data/data_check.h"
#include "core/data/data_template.h"
#include "engine/data/files.h"
#include "engine/data/views.h"

namespace game {

namespace {

void Fill(engine::Sprite& sprite, const std::string& name) {
  sprite = engine::Sprite::Find(name);
}
void Fill(engine::Template& view, const std::string& name) {
  // Without Views, or without a view of that name, the field stays as it was.
  if (!engine::Views::exists()) return;
  engine::Views& views = engine::Views::Get();
  if (views.Has(name)) view = views.Get(name);
}
void Fill(engine::Clip& clip, const std::string& name) {
  clip.name = name;
}

// What a field wants when there is no such thing; empty when there is.
std::string_view Missing(const engine::Sprite*, const std::string& name) {
  return engine::Sprite::Find(name) ? "" : "picture";
}
// Asks the files and not Views, so it gives an answer even where no Views exist.
std::string_view Missing(const engine::Template*, const std::string& name) {
  return engine::Files::Get().Find("views", name, ".json").empty() ? "view" : "";
}
std::string_view Missing(const engine::Clip*, const std::string& name) {
  return engine::Files::Get().Find("art", name, ".wav").empty() ? "sound" : "";
}

}  // namespace

void FillAssets(DataTemplate& data) {
  for (const AssetField& asset : data.assets) {
    std::visit([&](auto* field) { Fill(*field, asset.name); }, asset.field);
  }
}

std::vector<std::string> FindMissingAssets(const DataTemplate& data) {
  std::vector<std::string> lines;
  for (const AssetField& asset : data.assets) {
    const std::string_view kind =
        std::visit([&](const auto* field) { return Missing(field, asset.name); }, asset.field);
    if (kind.empty()) continue;
    lines.push_back(engine::Format("{0}: there is no {1} \"{2}\"", asset.where, kind, asset.name));
  }
  return lines;
}

}  // namespace game
