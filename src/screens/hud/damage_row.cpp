/*
 * Writes a fighter's name and one damage figure into a row, labelled in the player's language.
 */
#include "screens/hud/damage_row.h"

#include "core/text/language.h"
#include "engine/text/format.h"

namespace game {

void UiTeamMemberDamage::SetData(std::string_view displayName, int mode, int damage,
                                 LongValue damagePerSecond) {
  txName->SetText(displayName);
  const LanguageManager& language = LanguageManager::GetInstance();
  // Both figures come with the call, and the mode picks the one to write.
  if (mode == 1) {
    txDamage->SetText(engine::Format("{0}:{1:N0}", language.GetWord("伤害"), damage));
  } else if (mode == 2) {
    txDamage->SetText(engine::Format("{0}:{1:N0}", language.GetWord("秒伤"), damagePerSecond));
  }
}

}  // namespace game
