/*
 * Shows the list of artifacts and two panels that fold out, one with help and one with what the
 * hero gains from his artifacts. Show fills everything anew at each opening, and the totals are
 * not followed while the list stays open. A tap on an entry opens the detail page and hides the
 * list; closing that page calls Show again.
 */
#include "screens/craft/artifact_list.h"

#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "core/data/content_templates.h"
#include "core/data/item_texts.h"
#include "screens/craft/artifact_detail.h"
#include "ui/folding.h"
#include "ui/item_pool.h"

namespace game {

namespace {

// One line for each thing that the hero's artifacts add.
std::string TotalStateOf(const CombatUnit& hero) {
  std::string text;
  // An empty text is also the sign by which Show turns on the hint that there is no bonus.
  if (!hero.artifactData) return text;
  for (const auto& [type, value] : hero.artifactData->encryptionRoleArtifactValues) {
    if (StateIndex(type) >= kStateTypeCount) continue;  // the server names it: it has no name here
    text += "- " + ItemTexts::GetInstance().FormatStateLine(type, value.Value()) + "\n";
  }
  return text;
}

}  // namespace

void UiArtifactItem::OnStart() {
  btClick->on_click.Add({this, &UiArtifactItem::OnClick});
}

void UiArtifactItem::SetData(const ArtifactTemplate* artifact) {
  artifactTemplate_ = artifact;
  icon->SetPicture(artifact->sprite);
  txName->SetText(artifact->GetName());
}

void UiArtifactItem::OnClick() {
  ArtifactInfoDialog::GetInstance().Show(*artifactTemplate_);
  ArtifactDialog::GetInstance().Hide();
}

void ArtifactDialog::InitDialog() {
  const auto fold = [](engine::Button& open, engine::Button& close, engine::Object& panel) {
    // The captured reference leads to the panel itself and not to fold's parameter, so it stays
    // good after fold returns.
    open.on_click.Add([&panel] { ShowOrHide(panel); });
    close.on_click.Add([&panel] { panel.SetShown(false); });
  };
  fold(*btHelp, *btHelpClose, *helpPanel);
  fold(*btTotalState, *btTotalStateClose, *totalStatePanel);
}

void ArtifactDialog::Show() {
  ShowRows<UiArtifactItem>(uiArtifactItemPrefab, *rectTransform, artifactTemplates);
  txHelp->SetText(Translated(globalDescriptions, description));
  // Without a hero the total and the hint keep what they showed before.
  if (const UnitRef& hero = LocalHeroManager::GetInstance().GetHeroUnit()) {
    txTotalState->SetText(TotalStateOf(*hero));
    noBonusHint->SetShown(txTotalState->text().empty());
  }
  BaseDialog::Show();
}

}  // namespace game
