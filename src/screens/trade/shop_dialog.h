/*
 * Puts shops and tabs side by side in two lists, where place n means both shopTemplates[n] and
 * buttons[n]. Show without arguments opens place 0, while the overload for a template lists that
 * shop and leaves the tabs alone.
 */
#pragma once

#include <vector>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/toggle.h"
#include "screens/trade/shop_row.h"
#include "ui/base_dialog.h"

namespace game {

// Several shops in one window, a tab for each.
class ShopDialog : public BaseDialog<ShopDialog> {
 public:
  engine::Handle<UiShopAdapter> uiShopAdapter;
  std::vector<const ShopTemplate*> shopTemplates;
  std::vector<engine::Handle<engine::Toggle>> buttons;  // by shop

  void Show() override { Show(0); }
  void Show(int place);
  void Show(const ShopTemplate& shop);

  FIELDS(btClose, uiShopAdapter, shopTemplates, buttons)
  template <class F>
  void Operations(F&& operation) {
    operation("Open", &ShopDialog::ShowFirst);
  }

 protected:
  void InitDialog() override;

 private:
  // Gives Operations a name without overloads to point to.
  void ShowFirst() { Show(); }
};

}  // namespace game
