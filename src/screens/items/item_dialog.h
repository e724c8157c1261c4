#pragma once

#include <string_view>
#include <vector>

#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "screens/items/weapon_scale.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"

namespace game {

// What pressing a button of the item dialog means, which is how it looks.
enum class ItemAction {
  Main,   // what the player most likely came for
  Plain,  // anything else
  Risky,  // what gives something away
};

// The one dialog for a single item of whatever kind. It knows nothing of items: who opens it says
// what it shows, anew each time, with Create first and Show last:
//   ItemDialog::GetInstance().Create().SetTile(name, colour).SetContent(text).Show();
class ItemDialog : public BaseDialog<ItemDialog> {
 public:
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txDesc2;
  engine::Handle<ItemCell> imgIcon;
  engine::Handle<engine::Image> imgFlag;
  engine::Handle<engine::Toggle> tgLock;
  engine::Handle<engine::Button> btShare;
  engine::Handle<engine::Object> buttonGroup;
  std::vector<engine::Template> btTemplates;  // by ItemAction
  engine::Handle<WeaponScale> weaponScale;
  std::vector<engine::Sprite> defaultFlags;

  // Without buttons, lock, share and scales; all else stays until it is set.
  ItemDialog& Create();
  ItemDialog& SetTile(std::string_view title, const engine::Colour& colour);
  ItemDialog& SetIcon(const engine::Sprite& sprite, ItemRarity rarity);
  // 0: no equipment; else one above the slot. A number without a picture shows none.
  ItemDialog& SetFlag(int index);
  void SetFlag(engine::Image& image, int index) const;
  ItemDialog& SetContent(std::string_view text);
  ItemDialog& SetWeaponScale(const EquipmentTemplate& piece);
  void SetLock(bool locked);
  void AddLockListener(engine::Action<bool> action) { lockAction_ = std::move(action); }
  void AddShareListener(engine::Action<> action);
  // While it shows this, each change in the bag calls back.
  void AddBagListener(engine::Action<> action) { bagAction_ = std::move(action); }
  // They stand in the order in which they are added, and leave the dialog open.
  ItemDialog& AddButton(std::string_view label, ItemAction meaning, engine::Action<> action);

  FIELDS(btClose, txName, txDesc2, imgIcon, imgFlag, tgLock, btShare, buttonGroup, btTemplates,
         weaponScale, defaultFlags)

 protected:
  void InitDialog() override;

 private:
  engine::Action<bool> lockAction_;
  engine::Action<> shareAction_;
  engine::Action<> bagAction_;
};

}  // namespace game
