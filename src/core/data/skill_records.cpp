/*
 * Builds the display texts of artifact rows and job skins for the current language.
 */
#include "core/data/skill_records.h"

#include "core/data/index_template.h"
#include "core/data/item_texts.h"
#include "core/text/language.h"

namespace game {

std::string ArtifactStateInfo::GetName() const {
  return KeyValueLookup(globalNames, LanguageManager::GetInstance().GetCurrentLanguageType());
}

std::string JobSkinInfo::GetName() const {
  // Passes skinName along as the text to fall back on; an artifact row has no such name.
  return Translated(globalNames, skinName);
}

std::string JobSkinInfo::GetStatesText() const {
  std::string text;
  for (const EquipmentMainState& state : combatState) {
    // Added only once there is text, so no comma leads.
    if (!text.empty()) text += ',';
    text += ItemTexts::GetInstance().FormatStateLine(state.stateType, state.fixedValue.Value());
  }
  return text;
}

}  // namespace game
