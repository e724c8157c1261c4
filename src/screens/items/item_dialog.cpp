/*
 * Fills one shared dialog with whatever its caller passes in. The controls are wired once, in
 * InitDialog, to handlers that look up the stored actions when they fire, so a caller changes what
 * happens by replacing an action. Create drops the actions and buttons of the previous item, which
 * is why it must come before the other setters.
 */
#include "screens/items/item_dialog.h"

#include <utility>

#include "core/data/item_template.h"
#include "core/sound/sound_effects.h"
#include "engine/text/texts.h"
#include "stores/inventory.h"
#include "ui/item_pool.h"

namespace game {

void ItemDialog::InitDialog() {
  tgLock->on_change.Add({this, [this](bool locked) { lockAction_(locked); }});
  btShare->on_click.Add({this, [this] { shareAction_(); }});
  InventoryManager::GetInstance().AddEntriesListener({this, [this] {
                                                        if (object().shown()) bagAction_();
                                                      }});
}

ItemDialog& ItemDialog::Create() {
  lockAction_ = {};
  bagAction_ = {};
  tgLock->object().SetShown(false);
  btShare->object().SetShown(false);
  weaponScale->SetPiece(nullptr);
  // Buttons go back to the pool from which AddButton takes them, so that the next item starts
  // without any.
  for (const auto& button : btTemplates) UiItemPool::GetInstance().RecycleAll(button);
  return *this;
}

ItemDialog& ItemDialog::SetTile(std::string_view title, const engine::Colour& colour) {
  txName->SetText(title);
  txName->SetColour(colour);
  return *this;
}

ItemDialog& ItemDialog::SetIcon(const engine::Sprite& sprite, ItemRarity rarity) {
  imgIcon->SetPicture(sprite, rarity);
  return *this;
}

ItemDialog& ItemDialog::SetFlag(int index) {
  SetFlag(*imgFlag, index);
  return *this;
}

void ItemDialog::SetFlag(engine::Image& image, int index) const {
  // A negative index turns into a huge unsigned number and so fails the same test as one past the
  // end.
  const auto place = static_cast<std::size_t>(index);
  const bool known = place < defaultFlags.size();
  if (known) image.SetSprite(defaultFlags[place]);
  // Without a picture the old sprite stays in the image, but fully transparent.
  image.SetColour(known ? engine::Colour{1, 1, 1, 0.4f} : engine::Colour{0, 0, 0, 0});
}

ItemDialog& ItemDialog::SetContent(std::string_view text) {
  txDesc2->SetText(engine::Trim(text));
  return *this;
}

ItemDialog& ItemDialog::SetWeaponScale(const EquipmentTemplate& piece) {
  weaponScale->SetPiece(&piece);
  return *this;
}

void ItemDialog::SetLock(bool locked) {
  tgLock->object().SetShown(true);
  tgLock->SetQuietly(locked);
}

void ItemDialog::AddShareListener(engine::Action<> action) {
  shareAction_ = std::move(action);
  btShare->object().SetShown(true);
}

ItemDialog& ItemDialog::AddButton(std::string_view label, ItemAction meaning,
                                  engine::Action<> action) {
  const engine::Template& look = btTemplates.at(static_cast<std::size_t>(meaning));
  auto& button = UiItemPool::GetInstance().Get<engine::Button>(look, buttonGroup.get());
  // A button from the pool may still stand at an earlier place in the group.
  button.object().MoveToLast();
  button.object().FindBelow<engine::Label>()->SetText(label);
  // It may also carry the handler of its last use, which would otherwise run along with the new
  // one.
  button.on_click.Clear();
  button.on_click.Add([action = std::move(action)] {
    AudioManager::GetInstance().PlayOnce(kItemSound);
    action();
  });
  return *this;
}

}  // namespace game
