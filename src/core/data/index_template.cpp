/*
 * Picks names and descriptions in the current language, from translations stored beside the
 * Chinese text.
 */
#include "core/data/index_template.h"

#include <algorithm>

#include "core/text/language.h"
#include "engine/text/texts.h"

namespace game {

// The result refers into one of the arguments, so it must not outlive them; a temporary
// `otherwise` would leave it dangling after the statement.
const std::string& Translated(const std::vector<KeyValue<LanguageType, std::string>>& texts,
                              const std::string& otherwise) {
  const LanguageType language = LanguageManager::GetInstance().GetCurrentLanguageType();
  if (language == LanguageType::CN) return otherwise;
  const auto found = std::ranges::find(texts, language, &KeyValue<LanguageType, std::string>::key);
  return found == texts.end() ? otherwise : found->value;
}

std::string IndexTemplate::GetName() const {
  return Translated(globalNames, name);
}

std::string IndexTemplate::GetDescription() const {
  return engine::Replace(Translated(globalDescriptions, description), " ", "\u00a0");
}

}  // namespace game
