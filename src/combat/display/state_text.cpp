/*
 * Builds one text from the bound unit and sets it whole at each change. Changes of state lead
 * straight to RefreshText; changes of buffs first renew buffText_, which is kept so that the other
 * refreshes can append it without asking for the buffs.
 */
#include "combat/display/state_text.h"

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/unit_buffs.h"
#include "core/data/buff_template.h"
#include "engine/text/format.h"
#include "engine/ui/label.h"

namespace game {

using engine::Format;

void UiShowPlayerState::OnStart() {
  started_ = true;
  Listen();
}

// The module must already have its unit, since the text is built at once, even before OnStart.
void UiShowPlayerState::BindPlayer(CombatModule* module) {
  combatModule_ = module;
  RefreshText();
  Listen();
}

void UiShowPlayerState::Listen() {
  // OnStart and BindPlayer may come in either order: the later one gets past this check, and
  // listening_ keeps further calls from adding the listeners twice.
  if (listening_ || !started_ || !combatModule_) return;
  listening_ = true;
  CombatUnit& unit = *combatModule_->GetCombat();
  unit.AddStateChangedListener({this, &UiShowPlayerState::RefreshText});
  unit.buffComponent->AddBuffsListener({this, &UiShowPlayerState::OnBuffsChanged});
}

void UiShowPlayerState::RefreshText() {
  const CombatUnit& unit = *combatModule_->GetCombat();
  std::string text =
      Format("HP:{0}/{1} MP:{2}/{3} CP:{4}/{5}\n", unit.vitals.hp, unit.GetState(StateType::MaxHp),
             unit.vitals.mp, unit.GetState(StateType::MaxMp), unit.vitals.cp,
             unit.GetState(StateType::MaxCp));
  for (const auto& [name, type] : Members(StateType())) {
    if (const int value = unit.GetState(type); value > 0) text += Format("{0}:{1}\n", name, value);
  }
  txText->SetText(text + buffText_ + "\n");
}

void UiShowPlayerState::OnBuffsChanged(BuffChangeKind,
                                       const std::vector<std::shared_ptr<CombatBuffData>>& buffs) {
  // The given list replaces the old lines, so an empty one clears them.
  buffText_.clear();
  for (const auto& buff : buffs) {
    buffText_ += Format("Lv.{0} {1}[{2}]:{3:0}s\n", buff->buffLevel, buff->buffTemplate->name,
                        buff->stack, buff->buffLeftDuring);
  }
  RefreshText();
}

}  // namespace game
