#pragma once

#include <unordered_map>

#include "core/data/fwd.h"
#include "core/data/item_texts.h"
#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "proto/default_data.pb.h"
#include "proto/meanings.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"

namespace game {

// Shows what forging a piece of equipment once more takes and brings, and asks whether to do it.
// What happens then is up to who asks:
//   ForgeConfirmDialog::GetInstance().Create().AddOkButton(action).SetData(piece, item).Show();
class ForgeConfirmDialog : public BaseDialog<ForgeConfirmDialog> {
 public:
  engine::Handle<ItemCell> image1;  // as it is
  engine::Handle<ItemCell> image2;  // as it would be
  engine::Handle<engine::Label> txForgeRate;
  engine::Handle<engine::Label> txForgeDetail;
  engine::Handle<engine::Label> txContent;  // the material
  engine::Handle<ItemCell> imgItem;
  engine::Handle<engine::Label> txNumber;
  engine::Handle<engine::Button> btOk;
  engine::Handle<engine::Button> btCancel;
  engine::Handle<engine::Object> enchant;  // while it may fail
  engine::Handle<ItemCell> enchantScrollIcon;
  engine::Handle<engine::Label> txEnchantScrollNumber;
  engine::Handle<engine::Toggle> tgEnchantScroll;
  engine::Handle<engine::Box> content;

  // Forgets who asked before.
  ForgeConfirmDialog& Create();
  ForgeConfirmDialog& AddOkButton(engine::Action<> action);
  ForgeConfirmDialog& AddCancelButton(engine::Action<> action);
  ForgeConfirmDialog& SetData(const EquipmentTemplate& piece, const EncryptionItemData& item);
  ForgeType GetForgeType() const { return tgEnchantScroll->on() ? kScrollForge : kPlainForge; }

  void Show() override;
  void Hide() override;

  FIELDS(btClose, image1, image2, txForgeRate, txForgeDetail, txContent, imgItem, txNumber, btOk,
         btCancel, enchant, enchantScrollIcon, txEnchantScrollNumber, tgEnchantScroll, content)

 protected:
  void InitDialog() override;

 private:
  void OnOkClick();
  void OnCancelClick();
  void OnEnchantScrollToggle();
  void AskAgain(const ItemSnapshot& item);
  float GetRate(const ForgeStep& step) const;
  void ShowRate();
  void ShowScroll();
  void ShowMaterial(const ItemTemplate& material);

  engine::Event<> okEvent_;
  engine::Event<> cancelEvent_;
  const EquipmentTemplate* equipmentTemplate_ = nullptr;
  ForgeStep step_;        // of the piece as it is
  float rateBefore_ = 0;  // how sure the step seemed that has just succeeded
  proto::IntArrayData forgeStatus_;
  std::unordered_map<int, bool> enchantScrollChoice_;  // by equipment template
};

// Asks whether to forge a piece, and then has the server do it. It also opens by itself after each
// success, while the piece can get better.
struct ForgeAgainPrompt {
  static void Open(const ItemSnapshot& item);
};

}  // namespace game
