#pragma once

#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"

namespace game {

// The base of everything that has a number in the static data. `name` is the Chinese name, the
// others stand in `globalNames`.
struct IndexTemplate {
  std::string name;
  engine::Sprite sprite;
  IntValue index;
  std::vector<KeyValue<LanguageType, std::string>> globalNames;
  std::string description;
  std::vector<KeyValue<LanguageType, std::string>> globalDescriptions;

  virtual ~IndexTemplate() = default;

  // In the language shown now.
  virtual std::string GetName() const;
  // The same, with spaces that never break a line.
  std::string GetDescription() const;

  FIELDS(name, sprite, index, globalNames, description, globalDescriptions)
};

// The text of a language among translations; `otherwise` when there is none, and in Chinese.
const std::string& Translated(const std::vector<KeyValue<LanguageType, std::string>>& texts,
                              const std::string& otherwise);

}  // namespace game
